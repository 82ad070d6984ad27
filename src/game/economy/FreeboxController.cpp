#include "game/economy/FreeboxController.h"

#include "game/backend/ServerTime.h"
#include "game/content/LootboxData.h"
#include "game/player/GameTimers.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/player/ShopTimers.h"

namespace game {

namespace {

void WaitUntil(Date date) {
    PlayerData::Prefs().freeboxTimerDate = date.Text();
    GameTimers::Remove<FreeBoxTimer>();
    GameTimers::Start(std::make_shared<FreeBoxTimer>(date));
}

Date NextDate() {
    const Freebox* box = FreeboxController::GetFreebox();
    return ServerTime() + (box ? box->freeboxWaitTime : 0);
}

// Runs also when another copy of the saved state was chosen. No wait is longer than one that begins now, even if the
// clock was wrong when it began. Where the tables have no crate for the tier, the wait stays as it was.
void Continue() {
    if (!FreeboxController::GetFreebox()) return;
    WaitUntil(std::min(Date::Parse(PlayerData::Prefs().freeboxTimerDate).value_or(NextDate()), NextDate()));
}

}

void FreeboxController::Init() {
    auto& changed = global<PlayerPrefsController::Events>().prefsChanged;
    changed.Remove(&Continue);
    changed.Add(&Continue);
    Continue();
}

const Freebox* FreeboxController::GetFreebox() { return Freebox::Get(PlayerData::Prefs().latestTier - 1); }

double FreeboxController::GetSecondsToFreeBox() {
    const auto date = Date::Parse(PlayerData::Prefs().freeboxTimerDate);
    return date ? std::max(*date - ServerTime(), 0.0) : NextDate() - ServerTime();
}

bool FreeboxController::IsAvailable() { return GetFreebox() && GetSecondsToFreeBox() <= 0; }

void FreeboxController::SetFreeboxAvailable() {
    WaitUntil(ServerTime());
    GameTimers::End<FreeBoxTimer>();
}

void FreeboxController::SetFreeboxClaimed() {
    PlayerGoals::AddBountyProgress("open_freebox", 1);
    WaitUntil(NextDate());
}

}
