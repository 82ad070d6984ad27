/*
 * Shows what a crate holds and offers the step that suits it: buying it for diamonds, opening the
 * free one, or unlocking one from the arena. The three functions at the end create a popup, fill
 * it and only then call Finish. The shared base class writes the picture and two lists, one of
 * sure items and one of random cards, and the derived panels add their own buttons. They keep just
 * an id or a tier and look the data up again on use, so a refresh shows the present state.
 */
#include "game/economy/LootboxPanels.h"

#include "engine/canvas/Focus.h"
#include "engine/core/Describe.h"
#include "game/ads/AdManager.h"
#include "game/armory/AddonContentData.h"
#include "game/economy/Deal.h"
#include "game/economy/FreeboxController.h"
#include "game/economy/LootboxData.h"
#include "game/economy/LootboxWindow.h"
#include "game/economy/ShopTimers.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

class BoxPanelController : public Popup {
public:
    void ShowBox(const LootboxData& box) {
        SetHeader(box.GetLooboxName());
        glow->SetColour(QualityColour(box.GetQuality(), 0.63f));
        picture->SetSprite(box.GetPicture());
        ShowPips(*pips, box.GetQuality());
        ShowSure(box);
        ShowRandom(box);
    }

private:
    void ShowSure(const LootboxData& box) const {
        std::vector<LootboxData::ItemReward> rewards = box.itemRewards;
        // Works on a copy, so the content data keeps its uncertain rewards. With chances of 100,
        // 40 and 100 two rows are left; the item with 40 isn't listed in the panel.
        std::erase_if(rewards, [](const auto& reward) { return reward.chance < 100; });
        sure->RefreshList(int(rewards.size()));
        for (std::size_t i = 0; i < rewards.size(); ++i) {
            const auto& [chance, least, most, item] = rewards[i];
            GenericListItem& row = sure->Item(int(i));
            // A range appears only if it has a width: 50 to 80 gives "50–80", 50 to 50 gives just
            // "50".
            row.SetLabel(0, GlobalHelper::ToStringCurrency(least) +
                                (most > least ? "–" + GlobalHelper::ToStringCurrency(most) : ""));
            row.SetLabel(1, GlobalHelper::GetItemNameData(item));
            row.SetImage(0, Resource<Sprite>(RewardedItem{RewardType::Item, item}.GetPicture()));
        }
    }

    // Those that are alike stand together. What has no level of its own is drawn when the crate is opened.
    void ShowRandom(const LootboxData& box) const {
        // Holds copies, because amounts are added up below and the box itself must not change.
        std::vector<LootboxData::LevelReward> kinds;
        for (const auto* rewards : {&box.modRewards, &box.perkRewards})
            for (const auto& reward : *rewards) {
                const auto known = std::ranges::find_if(kinds, [&](const auto& one) {
                    return one.type == reward.type && one.itemLevel == reward.itemLevel;
                });
                // Two mod rewards of level 2 with amounts 1 and 3 become one row, "4x"; a perk
                // reward of level 2 stays apart, since its type differs. Rows keep the order of
                // first appearance.
                if (known == kinds.end()) kinds.push_back(reward);
                else known->amount += reward.amount;
            }
        random->RefreshList(int(kinds.size()));
        for (std::size_t i = 0; i < kinds.size(); ++i) {
            GenericListItem& row = random->Item(int(i));
            row.SetLabel(0, std::to_string(kinds[i].amount) + "x");
            row.SetLabel(1, NameOfRandom(kinds[i]));
            row.SetImage(0, Resource<Sprite>(kinds[i].type == RewardType::Mod ? "icons/addon" : "icons/perk"));
        }
    }
    static StringData NameOfRandom(const LootboxData::LevelReward& reward) {
        const bool isMod = reward.type == RewardType::Mod;
        // Must come first: a level below zero means that none is set, while the lines below use
        // the number as a level or an addon's id.
        if (reward.itemLevel < 0) return StringManager::GetData(isMod ? "mod_random" : "perk_drop_random");
        // Perk levels count from 0 here and from 1 on the screen: 2 is shown as 3.
        if (!isMod) return StringManager::GetData("perk_drop", {reward.itemLevel + 1});
        const AddonContentData* addon = AddonContentData::Get(reward.itemLevel);  // the first kind, in each quality
        return addon ? addon->AddonQuality() : StringManager::Get("mod_random");
    }

    Ref<Image> glow, picture;
    Ref<Object> pips;
    Ref<GenericItemList> sure, random;
    DESCRIBED(BoxPanelController)
};
DESCRIBE(BoxPanelController, Popup) { FIELDS(glow, picture, pips, sure, random); }

class LootboxPanelController : public BoxPanelController {
public:
    // Needs an id that LootboxData knows, since the row is used unchecked; OpenLootboxPanel tests
    // this. The id is stored first because GetDeal copies it.
    void UpdateRewards(int lootboxId) {
        id = lootboxId;
        ShowBox(*LootboxData::Get(id));
        actionButton->SetButtonText(GetDeal().Ask()->Text());
    }

    void OpenBox() {
        // If the deal fails, this panel stays open. Ask can be used unchecked below because this
        // deal's price function returns a price in each case.
        if (GetDeal().Do()) return Close();
        PopupFactory::ShowNotEnoughResourcePopup(Constants::DIAMOND_ID, GetDeal().Ask()->amount);
    }

private:
    // Both functions copy the id instead of capturing this, so they don't depend on the popup's
    // life.
    Deal GetDeal() const {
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
    void NextTier() { ShowTier(currentTier + 1); }
    void PreviousTier() { ShowTier(currentTier - 1); }
    void ClickAction() {
        Close();
        LootboxWindow::OpenFreebox();
    }
    // At the tier reached either the open or the wait button shows, above it the hint, below it
    // none of the three. With latestTier 3, tier 4 shows the hint and tier 2 nothing. Created has
    // this called by timer as well, since the wait ends without any input.
    void CheckOpenButton() {
        const int reached = PlayerData::Prefs().latestTier;
        const bool isAvailable = FreeboxController::IsAvailable();
        openButton->Owner().SetActive(currentTier == reached && isAvailable);
        waitButton->Owner().SetActive(currentTier == reached && !isAvailable);
        waitButton->SetButtonText(GlobalHelper::FormatSeconds(float(FreeboxController::GetSecondsToFreeBox())));
        nextTierTMP->Owner().SetActive(currentTier > reached);
        nextTierTMP->RefreshWithParams("freebox_next_tier", {currentTier});
    }

    void ShowTier(int tier) {
        // Tiers count from 1 and rows from 0. Leaving before currentTier is set keeps the shown
        // tier when a step would lead to a tier without a box.
        const Freebox* box = Freebox::Get(tier - 1);
        if (!box) return;
        currentTier = tier;
        ShowBox(*box);
        currentTierTMP->RefreshWithParams("weapon_tier", {tier});
        leftArrow->SetState(tier > 1);
        rightArrow->SetState(tier < Constants::TIERS_COUNT);
        CheckOpenButton();
    }

protected:
    void Created() override { CallLater("CheckOpenButton", 1, 1); }

private:
    int currentTier = 1;
    Ref<UIButton> openButton, waitButton, leftArrow, rightArrow;
    Ref<StringLabelTMP> nextTierTMP, currentTierTMP;
    DESCRIBED(FreeboxPanelController)
};
DESCRIBE(FreeboxPanelController, BoxPanelController) {
    FIELDS(openButton, waitButton, leftArrow, rightArrow, nextTierTMP, currentTierTMP);
    OPERATIONS(NextTier, PreviousTier, ClickAction, CheckOpenButton);
}

// What can be done with a crate of the arena now: let it open, hurry, or take what is in it.
class PvPLootboxPopup : public BoxPanelController {
public:
    // slotId has to be set first, because Slot() and so RefreshView work through it. The slot must
    // hold a known crate; OpenPvPLootboxPopup checks that.
    void ShowSlot(int place) {
        slotId = place;
        ShowBox(*LootboxData::Get(Slot().lootboxId));
        RefreshView();
    }

    void StartUnlocking() { Slot().StartUnlocking(); }
    void WatchVideo() {
        // Captures the slot's number, not the popup: the video may end after the popup is gone,
        // and the slot must still be told.
        AdManager::TryPlayVideoAd({nullptr,
                                   [id = slotId](bool wasWatched) {
                                       if (wasWatched) PlayerData::Prefs().pvpLootboxes.Get(id)->OnTimeVideoWatched();
                                   }},
                                  VideoText());
    }
    void UnlockNow() {
        if (GetDeal().Do()) return;
        // There is no price once the crate is ready, for instance if its time ran out just before
        // the press; the message about missing diamonds is then left out.
        if (const auto price = GetDeal().Ask())
            PopupFactory::ShowNotEnoughResourcePopup(Constants::DIAMOND_ID, price->amount);
    }
    void OpenCrate() {
        if (Slot().state != LootboxSlot::SlotState::ReadyToOpen) return;
        // Copied before OpenLootbox, so that the window gets the right crate whatever the slot
        // holds afterwards.
        const int crate = Slot().lootboxId;
        Slot().OpenLootbox();
        Close();
        LootboxWindow::OpenLootbox(crate);
    }

protected:
    void Created() override {
        // The arguments of both events are ignored, because RefreshView reads the state itself; so
        // one method serves slot changes, ads and the clock.
        global<LootboxEvents>().OnLootboxChanged.Add(this, [this](LootboxSlot::SlotState) { RefreshView(); });
        global<AdManager>().AdStateChangedEvent.Add(this, [this](bool) { RefreshView(); });
        CallLater("RefreshView", 1, 1);
    }

private:
    LootboxSlot& Slot() const { return *PlayerData::Prefs().pvpLootboxes.Get(slotId); }

    // Skipping the wait has a price only while the crate is Full or Unlocking. The functions
    // capture this, so the deal must be used while the popup lives, as the callers do within one
    // call.
    Deal GetDeal() const {
        using enum LootboxSlot::SlotState;
        return {[this]() -> std::optional<Price> {
                    if (Slot().state != Full && Slot().state != Unlocking) return {};
                    return Price{Constants::DIAMOND_ID, Slot().GetSkipCost()};
                },
                [this] { Slot().EndUnlocking(); }};
    }

    // With less than MIN_VIDEO_TIME left the text is that of the open button, otherwise the time
    // saved with a minus before it. The int drops fractions: 90.7 seconds are formatted as 90.
    std::string VideoText() const {
        if (Slot().GetSecondsLeft() < PvPPrefsLootboxes::MIN_VIDEO_TIME)
            return StringManager::Get("freebox_open_button");
        return "−" + GlobalHelper::FormatSeconds(float(int(Slot().GetVideoReductionSeconds())));
    }

    void RefreshView() {
        using enum LootboxSlot::SlotState;
        const LootboxSlot& slot = Slot();
        if (slot.state == Empty) return;
        // A Full crate shows another instead of start while some crate is being opened. Of the
        // four groups at most one is active.
        const bool waitsForOther = slot.state == Full && PlayerData::Prefs().pvpLootboxes.IsOpeningAny();
        start->SetActive(slot.state == Full && !waitsForOther);
        another->SetActive(waitsForOther);
        running->SetActive(slot.state == Unlocking);
        ready->SetActive(slot.state == ReadyToOpen);
        // Must follow the SetActive calls, because it chooses by which group is active.
        ChooseFocus();
        const std::string time = GlobalHelper::FormatSeconds(float(std::max(slot.GetSecondsLeft(), 0.0)));
        const std::string takes = StringManager::Get("pvp_lootbox_opening_time") + " " +
                                  GlobalHelper::FormatLength(int(slot.GetSecondsLeft()));
        for (const Ref<Object>& group : {start, another})
            group->FindChild("Takes")->Get<StringLabelTMP>()->RefreshText(takes);
        if (const auto price = GetDeal().Ask())
            for (const Ref<Object>& group : {running, another})
                group->FindChild("Now")->Get<UIButton>()->SetButtonText(price->Text());
        running->FindChild("Time")->Get<StringLabelTMP>()->RefreshText(time);
        const Ref<UIButton> video = running->FindChild("Video")->Get<UIButton>();
        video->SetButtonText(VideoText());
        video->SetState(AdManager::IsRewardedVideoReady());
    }

    void ChooseFocus() {  // never what costs diamonds: a key that is pressed twice must not pay
        const Ref<UIButton> chosen = start->IsActive()   ? start->FindChild("Unlock")->Get<UIButton>()
                                     : ready->IsActive() ? ready->FindChild("Open")->Get<UIButton>()
                                                         : cancelButton;
        // The selection moves only when the choice changes; otherwise each refresh would pull it
        // back from a button that the player has gone to. On the first call nothing was chosen
        // before, and firstFocus is only stored.
        const Ref<UIButton> before = std::exchange(firstFocus, chosen);
        if (before && before != chosen) global<Focus>().Select(chosen);
    }

    int slotId = 0;
    Ref<Object> start, running, another, ready;
    DESCRIBED(PvPLootboxPopup)
};
DESCRIBE(PvPLootboxPopup, BoxPanelController) {
    FIELDS(start, running, another, ready);
    OPERATIONS(StartUnlocking, WatchVideo, UnlockNow, OpenCrate, RefreshView);
}

void OpenLootboxPanel(int lootboxId) {
    // Tested before the popup is created, so that no popup is left without content.
    if (!LootboxData::Get(lootboxId)) return;
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::LootboxPanel);
    popup->As<LootboxPanelController>()->UpdateRewards(lootboxId);
    popup->Finish();
}

void OpenFreeboxPanel() {
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::FreeboxPanel);
    popup->As<FreeboxPanelController>()->ShowTier(PlayerData::Prefs().latestTier);
    popup->Finish();
}

void OpenPvPLootboxPopup(int slot) {
    const LootboxSlot* const place = PlayerData::Prefs().pvpLootboxes.Get(slot);
    // A missing place must be ruled out before its state and crate are read. ShowSlot relies on
    // these tests.
    if (!place || place->state == LootboxSlot::SlotState::Empty || !LootboxData::Get(place->lootboxId)) return;
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::PvPLootboxPopup);
    popup->As<PvPLootboxPopup>()->ShowSlot(slot);
    popup->Finish();
}

}
