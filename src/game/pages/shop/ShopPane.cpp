// The shop: a tab for each kind of goods, and its rows as cards.
#include "engine/canvas/Layout.h"
#include "engine/canvas/ScrollView.h"
#include "engine/core/Describe.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/GameDataHolder.h"
#include "game/content/ShopItemData.h"
#include "game/economy/ShopController.h"
#include "game/foundation/Constants.h"
#include "game/menu/MenuControl.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/menu/Pane.h"
#include "game/menu/TopBar.h"
#include "game/pages/shop/ShopItem.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerItems.h"
#include "game/player/ShopTimers.h"
#include "game/ui/BaseItemList.h"
#include "game/ui/Motions.h"
#include "game/ui/UIButton.h"

namespace game {

class ShopItemList : public BaseItemList<ShopItem> {
    DESCRIBED(ShopItemList)
};
DESCRIBE(ShopItemList, Component) { FIELDS(prefab, contentHolder); }

class ShopPane : public Pane {
public:
    void Init() override {
        global<ShopController::Events>().onChanged.Add(this, &ShopPane::Refresh);
        global<ShopTimerEvents>().freeBoxEnded.Add(this, &ShopPane::Refresh);
        global<MenuControl::Events>().PaneShownEvent.Add(this, [this](PaneType pane) {
            if (pane != type) ShowTags(false);
        });
    }
    void WillShow() override {
        Pane::WillShow();
        const bool isFirstCrate = global<Lesson>().givesCrate;
        if (isFirstCrate) global<MenuFlowTrigger>().shopSubType = ShopItemTypes::Crates;
        LoadShop();
        scroll->isAcross = !isFirstCrate;
    }
    void WillHide() override {
        Pane::WillHide();
        shown.reset();
        Lesson::Tell(Happened::ShopLeft);
    }
    void Refresh() override {
        if (IsVisible()) LoadShop();
    }
    void Turn(int by) override {
        if (tabs.empty()) return;
        const int count = int(tabs.size());
        tabs[std::size_t((OpenTab() + by + count) % count)]->Click();
        LeadKeysIn();
    }
    void OpenShop(ShopItemTypes tab) {
        const bool isOpen = std::exchange(global<Opened>().tab, tab) == tab;
        shown.reset();  // a press on the open one leads back to its first card
        LoadShop();
        if (isOpen) return;
        SoundManager::Play("ChangePage");
        // The cards alone would scroll back. To its end, also when the shop is left.
        scroll->Start(SlideIn(scroll->Owner().Get<Rectangle>(), {40, 0}, 0.2f));
    }

protected:
    void LateFrame() override {  // the cards are as high as there is room, but never out of shape
        constexpr float highest = 560, edges = 54;
        const Vec2 now = scroll->Rect().Size();
        if (std::exchange(room, now) == now) return;
        const float height = std::min(now.y - edges, highest);
        for (int i = 0; i < list->Count(); ++i) list->Item(i).Owner().Get<Rectangle>()->SetSize(Axis::Down, height);
        SpaceCards();
    }

private:
    struct Opened {
        ShopItemTypes tab = ShopItemTypes::Boosts;  // for the program's life
    };

    int OpenTab() const {
        const auto hasItsName = [](const Ref<UIButton>& tab) {
            return tab->Owner().name == NameOf(global<Opened>().tab);
        };
        return int(std::ranges::find_if(tabs, hasItsName) - tabs.begin());
    }

    void LoadShop() {
        ShopItemTypes& open = global<Opened>().tab;
        const ShopItemTypes last = open;
        open = std::exchange(global<MenuFlowTrigger>().shopSubType, std::nullopt).value_or(open);
        if (OpenTab() == int(tabs.size())) open = last;  // there is no such tab
        if (open == ShopItemTypes::Energy && PlayerItems::Get(Constants::ENERGY_ID) <= 1)
            Lesson::Tell(Happened::EnergyMissed);
        const Ref<UIButton> openTab = tabs.at(std::size_t(OpenTab()));
        for (const Ref<UIButton>& tab : tabs) tab->ShowChosen(tab == openTab);
        std::vector<const ShopItemData*> rows;
        for (int order = 0; order < GameDataHolder::GetShopItemCount(open); ++order)
            if (const ShopItemData* row = GameDataHolder::GetShopItem(open, order); row && ShopItem::IsOnSale(*row))
                rows.push_back(row);
        list->RefreshList(int(rows.size()));
        for (std::size_t i = 0; i < rows.size(); ++i) {
            list->Item(int(i)).Init(*rows[i]);
            list->Item(int(i)).LeadUpTo(openTab);
            list->Item(int(i)).best->SetActive(open != ShopItemTypes::Crates && rows[i]->IsMostPopular());
        }
        room = {};
        if (std::exchange(shown, open) != open) scroll->SetPosition({0, 1});
        if (!rows.empty()) firstFocus = list->Item(0).GetShownButton();
        ShowTags(open == ShopItemTypes::PvPCurrency);
    }

    static void ShowTags(bool inPlaceOfGold) {
        if (const Ref<TopBar> bar = TopBar::Instance()) bar->ForcePvPCurrency(inPlaceOfGold);
    }

    // Cards that all fit stand under the tabs; where there are more, the next one is partly seen.
    void SpaceCards() {
        constexpr float wide = 16, narrow = 7;
        const Ref<Line> row = list->Owner().Get<Line>();
        const float gaps = float(std::max(list->Count() - 1, 0));
        const float cards = list->Owner().Get<Rectangle>()->Size().x - gaps * row->gap;
        row->gap = cards + gaps * wide < scroll->Rect().Size().x + 1 ? wide : narrow;
        row->Changed();
    }

    std::vector<Ref<UIButton>> tabs;  // each has the name of its kind
    Ref<ShopItemList> list;
    Ref<ScrollView> scroll;
    std::optional<ShopItemTypes> shown;  // the tab, from its first card on
    Vec2 room;                           // for the cards, as they stand now
    DESCRIBED(ShopPane)
};
DESCRIBE(ShopPane, Pane) {
    FIELDS(tabs, list, scroll);
    OPERATIONS(OpenShop);
}

}
