/*
 * Two popups share the crate display of BoxPanelController and differ in how they get their crate
 * and what their button does. The one for sale is filled from outside with a crate id and pays in
 * diamonds through a Deal. The free one fills itself when it starts, lets the player leaf through
 * the tiers, and opens only the crate of the tier he has reached. In both, LootboxWindow does the
 * opening; the panels only ask for it and bring their buttons up to date.
 */
#include "game/pages/shop/LootboxPanels.h"

#include "engine/core/Describe.h"
#include "engine/text/Paragraph.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/LootboxData.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/AskToPay.h"
#include "game/economy/FreeboxController.h"
#include "game/foundation/Constants.h"
#include "game/pages/shop/BoxPanelController.h"
#include "game/pages/shop/LootboxWindow.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/player/ShopTimers.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

class LootboxPanelController : public BoxPanelController {
public:
    // The id is stored first, since GetDeal reads it for the price on the button. It must belong
    // to a crate, because the data is used without a test; OpenLootboxPanel checks that
    // beforehand.
    void UpdateRewards(int lootboxId) {
        id = lootboxId;
        ShowBox(*LootboxData::Get(id));
        actionButton->SetButtonText(GetDeal().Ask()->Text());
    }

    void Refresh() override {
        // An id of 0 means that no crate has been set yet, so there is nothing to draw again.
        if (id != 0) UpdateRewards(id);
    }

    void OpenBox() {
        // When the deal does not go through, the panel stays open beneath the popup about missing
        // diamonds.
        if (GetDeal().Do()) return Close();
        PopupFactory::ShowNotEnoughResourcePopup(Constants::DIAMOND_ID, GetDeal().Ask()->amount);
    }

private:
    Deal GetDeal() const {
        // Both functions hold their own copy of the id, so the deal does not depend on the panel,
        // which closes after a purchase.
        return {[id = id] { return std::optional(Price{Constants::DIAMOND_ID, LootboxData::Get(id)->cost}); },
                [id = id] { LootboxWindow::OpenLootbox(id); }};
    }

    int id = 0;
    Ref<UIButton> actionButton;
    DESCRIBED(LootboxPanelController)
};
DESCRIBE(LootboxPanelController, BoxPanelController) {
    FIELDS(actionButton);
    OPERATIONS(OpenBox);
}

class FreeboxPanelController : public BoxPanelController {
public:
    FreeboxPanelController() { countsAddons = false; }
    void NextTier() { Turn(1, rightArrow, leftArrow); }
    void PreviousTier() { Turn(-1, leftArrow, rightArrow); }
    void ClickAction() {
        LootboxWindow::OpenFreebox();
        // Brings the button up to date at once, without waiting for the next timed call.
        CheckOpenButton();
    }
    void CheckOpenButton() {
        const int reached = PlayerData::Prefs().latestTier;
        // With tier 3 reached, tier 3 can be opened or shows the time left, tier 2 has a disabled
        // button with the usual text, and tier 4 adds the line about the tier still to be reached.
        const bool isWaiting = currentTier == reached && !FreeboxController::IsAvailable();
        openButton->SetState(currentTier == reached && !isWaiting);
        openButton->SetButtonTextData(isWaiting ? AsWritten(FormatTime(FreeboxController::GetSecondsToFreeBox()))
                                                : StringManager::GetData("freebox_open_button"));
        nextTierTMP->Owner().SetActive(currentTier > reached);
        nextTierTMP->RefreshWithParams("freebox_next_tier", {currentTier});
    }

    void Refresh() override { ShowTier(currentTier); }

    void ShowTier(int tier) {
        // Tiers count from 1, the free crates from 0, so tier 1 asks for crate 0. Where there is
        // none, the tier on show stays as it is.
        const Freebox* box = Freebox::Get(tier - 1);
        if (!box) return;
        currentTier = tier;
        ShowBox(*box);
        currentTierTMP->RefreshWithParams("weapon_tier", {tier});
        leftArrow->Owner().SetActive(tier > 1);
        rightArrow->Owner().SetActive(tier < Constants::TIERS_COUNT);
        CheckOpenButton();
    }

protected:
    void Started() override {
        ShowReachedTier();
        // Any change of the preferences leads back to the reached tier, even if he has turned to
        // another.
        global<PlayerPrefsController::Events>().prefsChanged.Add(this, &FreeboxPanelController::ShowReachedTier);
        global<LootboxWindow::Events>().onClosed.Add(this, [this] { Close(); });  // its crate has been emptied
        // The time left is written only in CheckOpenButton, so it has to be called again and again
        // for the countdown to move.
        CallLater(&FreeboxPanelController::CheckOpenButton, 1, 1);
    }

private:
    void ShowReachedTier() { ShowTier(PlayerData::Prefs().latestTier); }
    void Turn(int by, const Ref<UIButton>& pressed, const Ref<UIButton>& other) {
        SoundManager::Play("ChangePage");
        ShowTier(currentTier + by);
        // At either end ShowTier hides the arrow just pressed: going left from tier 2 to 1 removes
        // the left one, so the keys are led to the right one.
        if (!pressed->Owner().IsActive()) UIButton::LeadOn({other});
    }

    int currentTier = 1;
    Ref<UIButton> openButton, leftArrow, rightArrow;
    Ref<StringLabelTMP> nextTierTMP, currentTierTMP;
    DESCRIBED(FreeboxPanelController)
};
DESCRIBE(FreeboxPanelController, BoxPanelController) {
    FIELDS(openButton, leftArrow, rightArrow, nextTierTMP, currentTierTMP);
    OPERATIONS(NextTier, PreviousTier, ClickAction, CheckOpenButton);
}

void OpenLootboxPanel(int lootboxId) {
    if (!LootboxData::Get(lootboxId)) return;
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::LootboxPanel);
    // Filled before Finish, so the popup is not finished without a crate.
    popup->As<LootboxPanelController>()->UpdateRewards(lootboxId);
    popup->Finish();
    popup->Start(OfferToKeys(popup));
}

// Needs no crate handed over: Started picks the reached tier.
void OpenFreeboxPanel() { PopupManager::Instance()->NewPopup(PopupType::FreeboxPanel)->Finish(); }

}
