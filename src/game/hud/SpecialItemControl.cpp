// A button of the level's display that uses an item: it asks first, and sells one to who has none left. Time stands
// still while a popup is open.
#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"
#include "engine/core/Settings.h"
#include "game/audiovisual/AlphaPulse.h"
#include "game/content/GameDataHolder.h"
#include "game/content/ItemNames.h"
#include "game/content/RewardedItem.h"
#include "game/content/ShopItemData.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/RewardLook.h"
#include "game/economy/ShopItems.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"
#include "game/hud/GameGUI.h"
#include "game/hud/InfraVisionHelper.h"
#include "game/hud/ItemsActivateHelper.h"
#include "game/hud/MissionGUIController.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/services/AnalyticsHelper.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/weapons/FPSController.h"

namespace game {

// Keeps one item button in step with the player's stock and takes a press through a popup to the
// item's use. Frame, which Enabled runs too, rewrites the amount when it has changed, pales the
// picture when CanUse refuses, and switches the animation of a loaded crystal bullet. TryUseItem
// picks one of three popups: use, buy and use, or not enough diamonds. The first two come from
// NewPopup and lead to UseItem or BuyAndUseItem. All three get onClose, the counterpart of the
// OnInGamePopupShow that is called before they open.
class SpecialItemControl : public Component {
protected:
    void Created() override { picture->SetSprite(GetPicture()); }
    void Enabled() override { Frame(); }
    void Frame() override {
        // shownAmount starts at -1, so the first pass fills the label even when the player has 0.
        if (shownAmount != PlayerItems::Get(no)) UpdateAmount();
        picture->SetColour({picture->colour.r, picture->colour.g, picture->colour.b, CanUse() ? 1 : 0.35f});
        const bool isLoaded = no == Constants::CRYSTAL_BULLET_ITEM_ID && global<GameStatusHolder>().crystalBulletActive;
        // exchange stores the new state and gives back the old one, so the animation is told only
        // of a change and doesn't start again in each frame.
        if (std::exchange(wasLoaded, isLoaded) != isLoaded) isLoaded ? activeAnim->StartAnim() : activeAnim->Disable();
    }

private:
    void TryUseItem() {
        // The lesson hears of a press even if CanUse then turns it down.
        Lesson::Tell(Happened::ItemPressed);
        if (!CanUse()) return;
        // From here on each path must open a popup with onClose, or OnIngamePopupClose would never
        // follow.
        MissionGUIController::OnInGamePopupShow();
        if (PlayerItems::Get(no) > 0) return UseItemPopup();
        if (GetDeal().CanBePaid()) return CreateBuyAndUsePopup();
        const std::string missing = GetItemNameData(Constants::DIAMOND_ID).text;
        // GetRow can't be null here: the amount is 0, and CanUse has already refused an item with
        // neither stock nor row.
        const std::string offered = StringManager::Get(GetRow()->nameTextID);
        PopupFactory::ShowNotEnoughResourcePopup(Constants::DIAMOND_ID, GetPrice(), onClose,
                                                 StringManager::GetData("buy_not_enough", {missing, offered}));
    }

    bool CanUse() const {
        if (Phase::IsGameEnded()) return false;
        if (PlayerItems::Get(no) < 1 && !GetRow()) return false;  // the shop has none either
        // Refuses what would be wasted: a recharge of full heat vision, or a second crystal bullet
        // while one is active. An id that isn't listed can't be used, and its button stays pale.
        switch (no) {
        case Constants::TIME_WARP_ITEM_ID: return true;
        case Constants::RECHARGER_ITEM_ID: return !Level::Current()->heatVision->IsFull();
        case Constants::CRYSTAL_BULLET_ITEM_ID: return !global<GameStatusHolder>().crystalBulletActive;
        default: return false;
        }
    }

    void UseItemPopup() {
        NewPopup("button_use", {this, &SpecialItemControl::UseItem})
            .SetHeader("boost_use_popup", {GetItemName()})
            .HideBodyLabel("Text")
            .Finish();
    }

    void CreateBuyAndUsePopup() {
        const std::string diamonds =
            WithIcon(ToStringCurrency(PlayerItems::Get(Constants::DIAMOND_ID)), Constants::DIAMOND_ID);
        Popup& popup = NewPopup("button_buy_use", {this, &SpecialItemControl::BuyAndUseItem});
        // The front button is the one that cancels, as long as NewPopup lists it first.
        popup.firstFocus =
            popup.buttonListParent->Children().front()->Get<Selectable>();  // nobody buys by a hasty press
        popup.SetHeader("boost_buy_use_popup", {GetItemName(), GetDeal().Ask()->Text()})
            .SetBodyLabel("Text", StringManager::Get("premium_have") + diamonds)
            .Finish();
    }

    // Leaves the popup unfinished: the caller adds header and body, then has to call Finish.
    Popup& NewPopup(const std::string& button, Callback<> action) {
        return PopupManager::Instance()
            ->NewPopup(PopupType::Normal)
            ->SetBodyTemplate("Thing")
            .SetBodyImage("Picture", GetPicture())
            .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton, .labelId = "button_cancel"},
                         {.action = std::move(action), .labelId = button}})
            .SetOnClose(onClose);
    }

    void UseItem() {
        PlayerItems::Spend(no, 1);
        ItemsActivateHelper::UseItem(no);
        Lesson::Tell(Happened::ItemUsed);
        if (no == Constants::RECHARGER_ITEM_ID) Lesson::Tell(Happened::RechargerUsed);
    }

    void BuyAndUseItem() {
        // Read before the deal, so that the event reports what he had before he paid.
        const int diamonds = PlayerItems::Get(Constants::DIAMOND_ID);
        // A deal that fails ends here, without event or use. After a good one UseItem spends what
        // AddItem has just added, so the amount goes from 0 to 1 and back to 0.
        if (!GetDeal().Do()) return;
        if (!boughtEvent.empty()) AnalyticsHelper::Event(boughtEvent, {{"hard_amount", diamonds}});
        UseItem();
    }

    void AddItem() const {
        PlayerItems::Add(no, 1);
        // The items that he has ever bought.
        const std::string bought = global<Settings>().GetText("Bounty1ItemProgress");
        // The text is a row of ids, each followed by a semicolon. The search puts one in front as
        // well, so that only a whole id matches: with "13;4;" stored, item 3 looks for ";3;" in
        // ";13;4;", finds none and makes it "13;4;3;". Buying it again adds nothing.
        const std::string entry = std::to_string(no) + ";";
        if ((";" + bought).find(";" + entry) == std::string::npos)
            global<Settings>().SetText("Bounty1ItemProgress", bought + entry);
    }

    void UpdateAmount() {
        shownAmount = PlayerItems::Get(no);
        // Just one of the two shows: the amount while he has some, the diamond when a press would
        // lead to buying.
        owned->Owner().SetActive(shownAmount > 0);
        diamondGO->SetActive(shownAmount <= 0);
        owned->SetText(ToStringCurrency(shownAmount));
    }

    const ShopItemData* GetRow() const {
        const ShopItemData* row = GameDataHolder::GetShopItem(ShopItemTypes::Boosts, shopItemID);
        return row && row->GetCostItemID() >= 0 ? row : nullptr;  // without a price nobody can buy it
    }
    // 0 stands for "no row", not for a gift: CanUse keeps such an item from being offered.
    int GetPrice() const { return GetRow() ? int(ShopItems::GetCost(*GetRow())) : 0; }
    Deal GetDeal() const {
        // Both are functions, so the price is looked up when the deal asks for it. They hold this
        // button, which must outlive the deal.
        return {[this] { return std::optional(Price{Constants::DIAMOND_ID, GetPrice()}); }, [this] { AddItem(); }};
    }
    std::string GetItemName() const { return GetItemNameData(no).text; }
    Resource<Sprite> GetPicture() const { return Resource<Sprite>(PictureOf({.rewardId = no})); }

    int no = 0;          // the item
    int shopItemID = 0;  // its place among the boosts of the shop
    std::string boughtEvent;
    Ref<Label> owned;
    Ref<Image> picture;
    Ref<Object> diamondGO;
    Ref<AlphaPulse> activeAnim;
    int shownAmount = -1;
    bool wasLoaded = false;
    const Callback<> onClose{nullptr, [] { MissionGUIController::OnIngamePopupClose(); }};
    DESCRIBED(SpecialItemControl)
};

DESCRIBE(SpecialItemControl, Component) {
    FIELDS(no, shopItemID, boughtEvent, owned, picture, diamondGO, activeAnim);
    OPERATIONS(TryUseItem);
}

}
