// The four places for crates in the arena's pane.
#include "game/content/LootboxData.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/pages/arena/PvPLootboxPopup.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/pvp/LeagueLook.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/UIButton.h"
#include "game/ui/Window.h"

#include "engine/core/NamedValues.h"

namespace game {

// Draws one row for each crate place and keeps it current from three sides: when shown, once a
// second while shown, and whenever a crate changes. Refresh draws every row anew from the player's
// saved slots, so a row needs no state of its own.
class PvPLootboxList : public Window {
public:
    void Show() override {
        Window::Show();
        // Moves the countdowns on until Hide cancels it, so that no timer draws a hidden list. The
        // direct call below fills the rows at once instead of a second later.
        CallLater(&PvPLootboxList::Refresh, 1, 1);
        Refresh();
    }
    void Hide() override {
        CancelCalls(&PvPLootboxList::Refresh);
        Window::Hide();
    }
    void Refresh() override {
        const Ref<GenericItemList> slots = Owner().Get<GenericItemList>();
        slots->RefreshList(PvPPrefsLootboxes::MAX_SLOTS, {this, [](int slot) { OpenPvPLootboxPopup(slot); }});
        // The result of Get is used without a null check, so the list must not have more rows than
        // MAX_SLOTS.
        for (int i = 0; i < slots->Count(); ++i) ShowSlot(slots->Item(i), *PlayerData::Prefs().pvpLootboxes.Get(i));
    }

protected:
    void Created() override {
        Window::Created();
        global<LootboxEvents>().OnLootboxChanged.Add(this, [this](LootboxSlot::SlotState) {
            // A change that comes while the window is hidden can be passed over, because Show
            // draws everything again.
            if (IsActive()) Refresh();
        });
    }

private:
    static void ShowSlot(GenericListItem& place, const LootboxSlot& slot) {
        using enum LootboxSlot::SlotState;
        enum { Word, Note, Time };
        enum { Crate, Ground, Rim, Clock, Left };
        // Null both for an empty place and for an id without data. So isTaken tells these two
        // apart, and crate has to be asked before anything is read from it.
        const LootboxData* const crate = slot.state == Empty ? nullptr : LootboxData::Get(slot.lootboxId);
        const bool isReady = crate && slot.state == ReadyToOpen, isOpening = crate && slot.state == Unlocking;
        // A full crate is highlighted only while no other one is opening.
        const bool canStart = crate && slot.state == Full && !PlayerData::Prefs().pvpLootboxes.IsOpeningAny();
        const bool isTaken = slot.state != Empty;  // also by a crate that only a newer version knows
        place.button->SetInteractive(isTaken);
        place.Owner().FindChild("Empty")->SetActive(!isTaken);
        place.Owner().FindChild("Ready")->SetActive(isReady);
        place.images.at(Crate)->Owner().SetActive(isTaken);
        place.SetImage(Crate, crate ? crate->GetPicture() : Resource<Sprite>("icons/question"));
        const Colour state = NamedColour(isReady ? "done" : isOpening || canStart ? "accent" : "rim");
        place.images.at(Ground)->Owner().SetActive(isReady || isOpening || canStart);
        place.SetImageColor(Ground, {state.r, state.g, state.b, canStart ? 0.2f : 0.44f});
        place.SetImageColor(Rim, state);
        place.Owner().FindChild("Left")->SetActive(isOpening);
        const double seconds = std::max(slot.GetSecondsLeft(), 0.0);
        // An opening crate has its data, so the pointer can be used here. With 3600 seconds to
        // open and 900 left, the picture fills to 1 - 0.25 = 0.75.
        if (isOpening) place.images.at(Left)->SetFill(1 - float(seconds / crate->GetOpenTimeSeconds()));
        // The order counts: a ready crate has data too, and would show a time if that were asked
        // first.
        place.SetLabel(Time, isReady   ? StringManager::GetData("pvp_lootbox_unlocked")
                             : crate   ? StringData(ShortFormatTime(seconds))
                             : isTaken ? StringData()
                                       : StringManager::GetData("pvp_lootbox_empty"));
        place.SetLabel(Word, isOpening           ? StringData(NameLeague(crate->pvpLeague))
                             : crate && !isReady ? StringManager::GetData("pvp_lootbox_unlock")
                                                 : StringData());
        place.SetLabel(Note, isOpening           ? StringManager::GetData("freelance_time_left")
                             : crate && !isReady ? StringManager::GetData("pvp_lootbox_opening_time")
                                                 : StringData());
        place.SetLabelColor(Time, NamedColour(isReady ? "good" : isTaken ? "text" : "quietText"));
    }
    DESCRIBED(PvPLootboxList)
};
DESCRIBE(PvPLootboxList, Window) {}

}
