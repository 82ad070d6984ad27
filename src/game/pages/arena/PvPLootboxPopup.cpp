/*
 * Shows what can be done with one crate place and carries it out. OpenPvPLootboxPopup checks the
 * place, makes the popup and hands it the place's number; from then on the popup reads the slot
 * from the player's data each time instead of keeping a copy. Changes of a crate, changes of the
 * ads and a call each second all lead to RefreshView, which shows the group of buttons that fits
 * the slot's state and closes the popup when the slot is empty. The button operations act on the
 * slot or open another window, and leave the drawing to those calls.
 */
#include "game/pages/arena/PvPLootboxPopup.h"

#include "engine/canvas/Focus.h"
#include "engine/core/Describe.h"
#include "engine/text/Paragraph.h"
#include "game/ads/AdManager.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/LootboxData.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/AskToPay.h"
#include "game/economy/Deal.h"
#include "game/foundation/Constants.h"
#include "game/pages/shop/BoxPanelController.h"
#include "game/pages/shop/LootboxWindow.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

class PvPLootboxPopup : public BoxPanelController {
public:
    void ShowSlot(int place) {
        slotId = place;
        Refresh();
    }
    // Closes the popup when the crate's id has no data, which is what lets UnlockNow use that data
    // without asking again.
    void Refresh() override {
        const LootboxData* const crate = LootboxData::Get(Slot().lootboxId);
        if (!crate) return Close();
        ShowBox(*crate);
        RefreshView();
    }

    void StartUnlocking() { Slot().StartUnlocking(); }
    void WatchVideo() {
        // The video may end after this popup is gone, so the callback has no owner and carries the
        // place's number instead of this. A video that wasn't watched changes nothing.
        AdManager::TryPlayVideoAd({nullptr,
                                   [id = slotId](bool wasWatched) {
                                       if (wasWatched) PlayerData::Prefs().pvpLootboxes.Get(id)->OnTimeVideoWatched();
                                   }},
                                  VideoText());
    }
    void UnlockNow() {
        const LootboxData& crate = *LootboxData::Get(Slot().lootboxId);
        AskToPay(GetDeal(), {.header = "buy_confirmation",
                             .what = crate.GetLooboxName(),
                             .picture = crate.GetPicture(),
                             .button = "pvp_lootbox_unlock"});
    }
    void OpenCrate() {
        if (Slot().state != LootboxSlot::SlotState::ReadyToOpen) return;
        // Read before OpenLootbox, because the slot may no longer hold the crate afterwards, and
        // the window needs its id.
        const int crate = Slot().lootboxId;
        Slot().OpenLootbox();
        LootboxWindow::OpenLootbox(crate);
    }

protected:
    void Created() override {
        global<LootboxEvents>().OnLootboxChanged.Add(this, [this](LootboxSlot::SlotState) { RefreshView(); });
        global<AdManager>().AdStateChangedEvent.Add(this, [this](bool) { RefreshView(); });
        CallLater(&PvPLootboxPopup::PassSecond, 1, 1);
    }

private:
    static LootboxSlot& SlotAt(int place) { return *PlayerData::Prefs().pvpLootboxes.Get(place); }
    LootboxSlot& Slot() const { return SlotAt(slotId); }

    // The first function tells the price and the second does the deed. Both look the slot up by
    // its number when they are called, so a deal that is still open follows the slot: once the
    // crate is ready there is no price any more.
    Deal GetDeal() const {
        using enum LootboxSlot::SlotState;
        return {[place = slotId]() -> std::optional<Price> {
                    const LootboxSlot& slot = SlotAt(place);
                    if (slot.state != Full && slot.state != Unlocking) return {};
                    return Price{Constants::DIAMOND_ID, slot.GetSkipCost()};
                },
                [place = slotId] { SlotAt(place).EndUnlocking(); }};
    }

    // Below MIN_VIDEO_TIME the button speaks of opening; otherwise it shows the time that a video
    // takes off, with a minus before it.
    std::string VideoText() const {
        if (Slot().GetSecondsLeft() < PvPPrefsLootboxes::MIN_VIDEO_TIME)
            return StringManager::Get("freebox_open_button");
        return AsWritten("-" + FormatTime(Slot().GetVideoReductionSeconds()));
    }

    void PassSecond() {
        constexpr double hurry = 10;
        // Ticks once per call in the last ten seconds: at 9.5 seconds left it is heard, at exactly
        // 10 not yet.
        if (Slot().state == LootboxSlot::SlotState::Unlocking && Slot().GetSecondsLeft() < hurry)
            SoundManager::Play("ClockTick");
        RefreshView();
    }

    void RefreshView() {
        using enum LootboxSlot::SlotState;
        const LootboxSlot& slot = Slot();
        if (slot.state == Empty) return Close();  // its crate is being opened, or the progress began anew
        // Splits the full state in two, so that at most one of the four groups is active: start if
        // nothing else is opening, another if something is.
        const bool waitsForOther = slot.state == Full && PlayerData::Prefs().pvpLootboxes.IsOpeningAny();
        start->SetActive(slot.state == Full && !waitsForOther);
        another->SetActive(waitsForOther);
        running->SetActive(slot.state == Unlocking);
        ready->SetActive(slot.state == ReadyToOpen);
        // Has to follow the SetActive calls above, since it chooses by which group is active.
        ChooseFocus();
        const std::string time = FormatTime(slot.GetSecondsLeft());
        const std::string takes =
            StringManager::Get("pvp_lootbox_opening_time") + " " + FormatTime(slot.GetSecondsLeft());
        for (const Ref<Object>& group : {start, another})
            group->FindChild("Takes")->Get<StringLabelTMP>()->RefreshText(takes);
        // A ready crate has no price. The old text then stays on the buttons, whose groups are
        // hidden in that state.
        if (const auto price = GetDeal().Ask())
            for (const Ref<Object>& group : {running, another})
                group->FindChild("Now")->Get<UIButton>()->SetButtonText(price->Text());
        running->FindChild("Time")->Get<StringLabelTMP>()->RefreshText(time);
        const Ref<UIButton> video = running->FindChild("Video")->Get<UIButton>();
        video->SetButtonText(VideoText());
        video->SetStateWithAnim(AdManager::IsRewardedVideoReady());  // each second: it greys without a network, too
    }

    void ChooseFocus() {  // never what costs diamonds: a key that is pressed twice must not pay
        const Ref<UIButton> chosen = start->IsActive()   ? start->FindChild("Unlock")->Get<UIButton>()
                                     : ready->IsActive() ? ready->FindChild("Open")->Get<UIButton>()
                                                         : cancelButton;
        // RefreshView comes here each second, so focus moves only when the choice itself has
        // changed; otherwise it would be pulled back from a button that the player has moved to.
        // The first time there may be no former choice, and only firstFocus is set.
        const Ref<Selectable> before = std::exchange(firstFocus, chosen);
        if (before && before != chosen) global<Focus>().Select(chosen);
    }

    int slotId = 0;
    Ref<Object> start, running, another, ready;
    DESCRIBED(PvPLootboxPopup)
};
DESCRIBE(PvPLootboxPopup, BoxPanelController) {
    FIELDS(start, running, another, ready);
    OPERATIONS(StartUnlocking, WatchVideo, UnlockNow, OpenCrate);
}

// Also refuses a number without a slot and a crate without data. ShowSlot comes before Finish, so
// the popup is filled with the right place by then.
void OpenPvPLootboxPopup(int slot) {
    const LootboxSlot* const place = PlayerData::Prefs().pvpLootboxes.Get(slot);
    if (!place || place->state == LootboxSlot::SlotState::Empty || !LootboxData::Get(place->lootboxId)) return;
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::PvPLootboxPopup);
    popup->As<PvPLootboxPopup>()->ShowSlot(slot);
    popup->Finish();
}

}
