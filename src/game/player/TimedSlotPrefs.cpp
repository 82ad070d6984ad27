#include "game/player/TimedSlotPrefs.h"

#include "engine/core/Describe.h"
#include "game/backend/PlayFabConnection.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/CharacterPrefs.h"
#include "game/player/GameTimers.h"
#include "game/player/PlayerData.h"

namespace game {

int TimedSlot::GetTemporarySecondsLeft() const { return GlobalHelper::GetSecondsUntil(endDateEpoch); }

template<class Timer> void TimedSlotPrefs<Timer>::Put(int id, double seconds) {
    Remove();
    itemId = id;
    endDateEpoch = static_cast<long long>((PlayFabConnection::ServerTime() + seconds).seconds);
    RunTimer();
    PlayerData::UpdateDecalEqRating();
}

template<class Timer> void TimedSlotPrefs<Timer>::Remove() {
    if (IsEmpty()) return;
    GameTimers::Remove<Timer>(itemId, slotId);
    OnTimerEnded();
}

template<class Timer> void TimedSlotPrefs<Timer>::OnTimerEnded() {
    itemId = -1;
    PlayerData::UpdateDecalEqRating();
}

template<class Timer> void TimedSlotPrefs<Timer>::RunTimer() {
    if (IsEmpty() || !endDateEpoch) return;
    if (GetTemporarySecondsLeft() < 1) OnTimerEnded();
    else GameTimers::Start(std::make_shared<Timer>(itemId, slotId, Date{double(*endDateEpoch)}));
}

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
