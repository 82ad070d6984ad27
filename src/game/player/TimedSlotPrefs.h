// A slot of the character that holds a camouflage or a decal for some hours.
#pragma once

#include "game/player/CharacterTimers.h"

namespace game {

// What both kinds share.
struct TimedSlot {
    int slotId = -1;
    int itemId = -1;                        // of the camouflage or decal; -1: empty
    std::optional<long long> endDateEpoch;  // seconds since 1970; stays when the slot is emptied

    bool IsEmpty() const { return itemId == -1; }
    int GetTemporarySecondsLeft() const;
};

// Timer is the one that empties such a slot.
template<class Timer> struct TimedSlotPrefs : TimedSlot {
    void Put(int id, double seconds);  // in place of what was there; the caller has paid
    void Remove();
    void OnTimerEnded();
    void RunTimer();  // again, after a start; empties the slot when its time is over
};

struct CamouflageSlotPrefs : TimedSlotPrefs<CamouflageTimer> {
    DESCRIBED(CamouflageSlotPrefs)
};
struct DecalSlotPrefs : TimedSlotPrefs<DecalTimer> {
    DESCRIBED(DecalSlotPrefs)
};

}
