/*
 * Takes one crate place through its states: filled, unlocking, ready and empty again. The end is
 * kept as server time in whole seconds, and a PvPLootboxTimer in GameTimers runs towards it. Each
 * change finishes in SetState, which saves and then tells the listeners, so the other fields must
 * be set before it is called.
 */
#include "game/player/LootboxSlot.h"

#include "engine/core/Describe.h"
#include "game/backend/ServerTime.h"
#include "game/content/LootboxData.h"
#include "game/content/RemoteConfigHelper.h"
#include "game/player/GameTimers.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PvPPrefsLootboxes.h"

#include <cmath>
#include <limits>

namespace game {

void LootboxSlot::SetState(SlotState newState) {
    state = newState;
    PlayerPrefsController::ForceSavePrefs();
    global<LootboxEvents>().OnLootboxChanged.Raise(state);
}

// The cast drops the fraction, so the end may come up to a second early.
void LootboxSlot::SetEnd(double seconds) { endEpochDate = static_cast<long long>((ServerTime() + seconds).seconds); }

double LootboxSlot::GetUnlockSeconds() const {
    const LootboxData* data = LootboxData::Get(lootboxId);
    return data ? data->GetOpenTimeSeconds() : 0;
}

double LootboxSlot::GetSecondsLeft() const {
    if (state != SlotState::Unlocking) return GetUnlockSeconds();
    // Can be negative for a moment, between the end and the next run of the timers.
    return Date{double(endEpochDate)} - ServerTime();
}

double LootboxSlot::GetVideoReductionSeconds() const {
    const LootboxData* data = LootboxData::Get(lootboxId);
    // A percentage of what is left, not of the whole time: 25 with 7200 seconds left gives 1800.
    return data ? GetSecondsLeft() * data->videoTimeReduction / 100 : 0;
}

int LootboxSlot::GetSkipCost() const {
    const auto& exponents = global<RemoteConfigHelper>().skipExponent;
    const float byKind[] = {exponents.silver_crate, exponents.gold_crate, exponents.platinum_crate,
                            exponents.diamond_crate};
    // The price is the seconds left raised to the crate's exponent: 3600 seconds at 0.5 cost 60.
    // Ids repeat every four, so id 5 uses the gold exponent, and negative ids use the first.
    // Seconds below 0 are cut off because a fractional power of them is not a number.
    const double price = std::pow(std::max(std::floor(GetSecondsLeft()), 0.0), byKind[std::max(lootboxId, 0) % 4]);
    // Clamped before the conversion, since a larger price wouldn't fit an int. The least price is
    // 1.
    return RoundToInt(std::clamp(price, 1.0, double(std::numeric_limits<int>::max())));
}

void LootboxSlot::PutInSlot(int newLootboxId) {
    if (!LootboxData::Get(newLootboxId)) return;
    lootboxId = newLootboxId;
    SetEnd(GetUnlockSeconds());
    SetState(SlotState::Full);
}

void LootboxSlot::StartUnlocking() {
    SetEnd(GetUnlockSeconds());
    RestartTimer();
}

void LootboxSlot::RestartTimer() {
    const double longest = ServerTime().seconds + GetUnlockSeconds();
    // For an unknown crate GetUnlockSeconds is 0, and the limit would end it now. For a known one,
    // an end 5 hours away is cut to 3 if the crate takes 3.
    if (LootboxData::Get(lootboxId))  // a newer version's crate keeps its end
        endEpochDate = std::min(endEpochDate, static_cast<long long>(longest));  // the clock may have been ahead
    GameTimers::Remove<PvPLootboxTimer>(slotId);
    GameTimers::Start(std::make_shared<PvPLootboxTimer>(slotId, Date{double(endEpochDate)}));
    SetState(SlotState::Unlocking);
}

void LootboxSlot::EndUnlocking() {
    // When the rest was paid for, the timer is still running and would end later on a place that
    // has moved on.
    GameTimers::Remove<PvPLootboxTimer>(slotId);
    SetState(SlotState::ReadyToOpen);
}

void LootboxSlot::OnTimeVideoWatched() {
    if (state != SlotState::Unlocking) return;
    if (GetSecondsLeft() < PvPPrefsLootboxes::MIN_VIDEO_TIME) return EndUnlocking();
    // With 7200 seconds left and a reduction of 25 percent, the new end is 5400 seconds from now.
    SetEnd(GetSecondsLeft() - GetVideoReductionSeconds());
    RestartTimer();
}

void LootboxSlot::OpenLootbox() {
    endEpochDate = 0;
    lootboxId = -1;
    SetState(SlotState::Empty);
}

DESCRIBE(LootboxSlot) { FIELDS(lootboxId, endEpochDate, state); }

}
