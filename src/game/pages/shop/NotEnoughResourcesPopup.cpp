// Something can't be paid: how much is missing, and up to three rows of the shop that bring it. It closes once money
// was paid, or nothing is missing any more.
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/GameDataHolder.h"
#include "game/content/ShopItemData.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/Deal.h"
#include "game/economy/EnergyManager.h"
#include "game/economy/ShopItems.h"
#include "game/foundation/Constants.h"
#include "game/modes/ExterminationEnergyManager.h"
#include "game/pages/shop/ShopItem.h"
#include "game/player/PlayerItems.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

namespace {

// Ties an item that can run short to its title and to the shop group that sells it. Orders are
// positions within that group. The two energies share one group, so each names its own rows: 0 and
// 2 for one, 1 for the other.
struct Shortfall {
    int itemID;
    const char* header;
    ShopItemTypes group;
    std::vector<int> orders = {};  // of the rows that help; none: those around the amount
};

// The result points into a static table, so it stays valid for the whole run. An item that isn't
// listed gives nullptr.
const Shortfall* Find(int itemID) {
    static const Shortfall known[] = {
        {Constants::DIAMOND_ID, "popup_insufficient_diamonds", ShopItemTypes::Diamonds},
        {Constants::GOLD_ID, "popup_insufficient_gold", ShopItemTypes::Gold},
        {Constants::PVP_CURRENCY, "not_enough_pvp_currency_title", ShopItemTypes::PvPCurrency},
        {Constants::ENERGY_ID, "popup_insufficient_energy", ShopItemTypes::Energy, {0, 2}},
        {Constants::EXTERMINATION_ENERGY_ID, "popup_insufficient_energy", ShopItemTypes::Energy, {1}}};
    const auto found = std::ranges::find(known, itemID, &Shortfall::itemID);
    return found == std::end(known) ? nullptr : found;
}

}

class NotEnoughResourcesPopup : public Popup {
public:
    // The caller's header counts only for goods other than energy, and only if it has text;
    // otherwise the title comes from the table.
    void SetMissing(const Shortfall& shortfall, const StringData& header) {
        const std::string name = StringManager::Get(shortfall.header);
        if (shortfall.group == ShopItemTypes::Energy)  // it tells which of the two, whoever asks
            SetHeader(StringData(name + StringManager::GetSpriteFormat(shortfall.itemID)));
        else SetHeader(header.text.empty() ? StringData(name) : header);
    }

    // Writes the line now and again whenever the owned amount, the open popups or the refill time
    // change. ShowRows must have run before, because the mark is set among the rows it chose.
    void TellMissing(const Price& price) {
        EnergyRefill* refill = FindRefill(price.itemID);
        const auto tell = [this, price, refill] {  // a video, or gold for diamonds, may bring some while it is open
            const Price owned{price.itemID, PlayerItems::Get(price.itemID)};
            // With a price of 50 and 30 owned this is 20; with 60 owned it is -10, so zero or less
            // means the price can be paid.
            const Price missing{price.itemID, price.amount - owned.amount};
            if (!refill) MarkBest(missing.amount);
            // With another popup on top this one stays and shows what is owned. The change of
            // popups runs this again, and it closes once it is the top one.
            if (missing.amount <= 0 && PopupManager::Instance()->GetTopPopup() == this) return Close();
            if (missing.amount <= 0) return line->RefreshText(StringManager::Get("premium_have") + owned.Text());
            if (refill) return line->RefreshWithParams("menu_energy_wait", {FormatTime(refill->GetTimeLeft())});
            const std::string tags = price.TellSource();
            line->RefreshWithParams("menu_short", {StringManager::ColoredText(missing.Text(), NamedColour("danger")),
                                                   tags.empty() ? StringManager::Get("menu_short_source") : tags});
        };
        PlayerItems::Changed(price.itemID).Add(this, tell);
        global<PopupManager::Events>().OnPopupChanged.Add(this, tell);  // what he was asked has been answered
        if (refill) refill->onTimeChange.Add(this, [tell](float) { tell(); });
        tell();
    }

    // The first row that holds more than the price stands between its neighbours.
    void ShowRows(const Shortfall& shortfall, int cost) {
        for (int order = 0; order < GameDataHolder::GetShopItemCount(shortfall.group); ++order) {
            const ShopItemData* row = GameDataHolder::GetShopItem(shortfall.group, order);
            const bool isWanted = shortfall.orders.empty() || std::ranges::count(shortfall.orders, order) > 0;
            if (row && isWanted && ShopItem::IsOnSale(*row)) rows.push_back(row);
        }
        // Say three cards, rewards of 10, 20, 50, 100 and 200, and a cost of 20: the first larger
        // reward is 50 at index 2, so the window starts at 1 and shows 20, 50 and 100. If no
        // reward is larger, the search ends at 5 and the clamp to 2 shows the last three.
        const auto covers =
            std::ranges::find_if(rows, [&](const auto* row) { return ShopItems::GetReward(*row).amount > cost; });
        const int last = std::max(int(rows.size()) - int(shopItems.size()), 0);
        const int first = std::clamp(int(covers - rows.begin()) - 1, 0, last);
        rows.erase(rows.begin(), rows.begin() + first);
        // This can only shorten the list, so no null rows are added when there are fewer rows than
        // cards.
        rows.resize(std::min(rows.size(), shopItems.size()));
        for (std::size_t i = 0; i < shopItems.size(); ++i) {
            ShopItem& item = *shopItems[i];
            // Has to come before Init, whose Refresh does nothing on an inactive card.
            item.Owner().SetActive(i < rows.size());
            if (i >= rows.size()) continue;
            item.Init(*rows[i]);
            // Init leaves the mark as it was. For energy MarkBest isn't called, so the mark has to
            // be cleared here.
            item.best->SetActive(false);
            item.onPaid.Add(this, &Popup::Close);
        }
    }

private:
    // Energy comes by itself.
    static EnergyRefill* FindRefill(int itemID) {
        if (itemID == Constants::ENERGY_ID) return &global<EnergyManager>();
        if (itemID == Constants::EXTERMINATION_ENERGY_ID) return &global<ExterminationEnergyManager>();
        return nullptr;
    }

    // What is free, else the smallest that brings all that is missing.
    void MarkBest(int missing) {
        // Takes the first row that covers the gap, but a later video row that covers it replaces
        // that one. Missing 80 with rows of 50, 100 and 200 marks 100, or 200 if that one is for a
        // video. With nothing missing, best stays null and every mark goes off.
        const ShopItemData* best = nullptr;
        for (const ShopItemData* row : rows)
            if (missing > 0 && ShopItems::GetReward(*row).amount >= missing && (!best || row->IsForVideo())) best = row;
        for (std::size_t i = 0; i < rows.size(); ++i) shopItems[i]->best->SetActive(rows[i] == best);
    }

    // Shares its indices with shopItems and is never longer once ShowRows has run.
    std::vector<const ShopItemData*> rows;  // of shopItems
    std::vector<Ref<ShopItem>> shopItems;
    Ref<StringLabelTMP> line;
    DESCRIBED(NotEnoughResourcesPopup)
};
DESCRIBE(NotEnoughResourcesPopup, Popup) { FIELDS(shopItems, line); }

void PopupFactory::ShowNotEnoughResourcePopup(int itemID, int cost, Callback<> onClose, const StringData& header) {
    const Shortfall* shortfall = Find(itemID);
    // An item without an entry gets no popup, and onClose isn't called.
    if (!shortfall) return;
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::NotEnoughResource);
    popup->As<NotEnoughResourcesPopup>()->SetMissing(*shortfall, header);
    popup->As<NotEnoughResourcesPopup>()->ShowRows(*shortfall, cost);
    popup->As<NotEnoughResourcesPopup>()->TellMissing({itemID, cost});
    popup->SetOnClose(std::move(onClose)).Finish();
    SoundManager::Play("Refused");
}

}
