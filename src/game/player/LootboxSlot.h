// One place for a crate won against players. Unlocking takes hours of the server clock; a video or diamonds cut it.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Type.h"

namespace game {

using namespace engine;

struct LootboxSlot {
    enum class SlotState { Empty, Full, Unlocking, ReadyToOpen };

    int slotId = 0;              // not saved
    int lootboxId = 0;           // -1 after it was opened
    long long endEpochDate = 0;  // seconds since 1970
    SlotState state = SlotState::Empty;

    double GetSecondsLeft() const;  // the whole time before unlocking begins
    double GetVideoReductionSeconds() const;
    int GetSkipCost() const;  // diamonds for the time that is left

    void PutInSlot(int newLootboxId);  // an unknown crate does not come
    void StartUnlocking();
    void RestartTimer();                // after a start
    void EndUnlocking();                // its time is over, or the caller has taken diamonds for the rest
    void OnTimeVideoWatched();          // while it is unlocking
    void OpenLootbox();                 // empties the place; the caller shows what was inside
    void SetState(SlotState newState);  // saved at once
    DESCRIBED(LootboxSlot)

private:
    double GetUnlockSeconds() const;
    void SetEnd(double seconds);
};

struct LootboxEvents {
    Event<LootboxSlot::SlotState> OnLootboxChanged;  // one of the places, also when only its end has
};

}
