/*
 * Fills, empties and times a character's slot for a camouflage or decal. Put stores the end date
 * and starts a timer; removal or the end of that time empties the slot. Both ways call
 * UpdateDecalEqRating, as what the slot holds has changed.
 */
#include "game/player/TimedSlotPrefs.h"

#include "engine/core/Describe.h"
#include "game/backend/ServerTime.h"
#include "game/player/CharacterPrefs.h"
#include "game/player/GameTimers.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

int TimedSlot::GetTemporarySecondsLeft() const { return GetSecondsUntil(endDateEpoch); }

template<class Timer> void TimedSlotPrefs<Timer>::Put(int id, double seconds) {
    // Must come first: the old timer is found by the old itemId, which the next line overwrites.
    Remove();
    itemId = id;
    endDateEpoch = static_cast<long long>((ServerTime() + seconds).seconds);
    RunTimer();
    PlayerData::Prefs().characterPrefs.UpdateDecalEqRating();
}

template<class Timer> void TimedSlotPrefs<Timer>::Remove() {
    if (IsEmpty()) return;
    // Before OnTimerEnded, which sets itemId to -1 and so loses the key of the timer.
    GameTimers::Remove<Timer>(itemId, slotId);
    OnTimerEnded();
}

template<class Timer> void TimedSlotPrefs<Timer>::OnTimerEnded() {
    itemId = -1;
    PlayerData::Prefs().characterPrefs.UpdateDecalEqRating();
}

template<class Timer> void TimedSlotPrefs<Timer>::RunTimer() {
    if (IsEmpty() || !endDateEpoch) return;
    if (GetTemporarySecondsLeft() < 1) OnTimerEnded();
    else GameTimers::Start(std::make_shared<Timer>(itemId, slotId, Date{double(*endDateEpoch)}));
}

// The member functions are defined in this file, so other files can link to them only for the
// kinds instantiated here.
template struct TimedSlotPrefs<CamouflageTimer>;
template struct TimedSlotPrefs<DecalTimer>;

DESCRIBE(CamouflageSlotPrefs) {
    FIELDS(slotId);
    SAVED_AS(itemId, "camoId");
    FIELDS(endDateEpoch);
}
DESCRIBE(DecalSlotPrefs) {
    FIELDS(slotId);
    SAVED_AS(itemId, "decalId");
    FIELDS(endDateEpoch);
}

}
