/*
 * Holds the running item timers in one global list and ends those that are due, once a second.
 * Init makes the first check. A change of the saved state empties the list, and CheckTimers has
 * the items fill it again. Ending a timer may change the list, so RunTimers works from its own
 * copy of the due ones.
 */
#include "game/player/GameTimers.h"

#include "engine/core/Describe.h"
#include "game/backend/ServerTime.h"
#include "game/player/ExterminationLeaderboard.h"
#include "game/player/Period.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

struct RunningTimers {
    std::vector<std::shared_ptr<BaseItemTimer>> timers;
    bool initialized = false;
};

}

double BaseItemTimer::GetSeconds() const { return endDate - ServerTime(); }
void BaseItemTimer::EndTimer() { GameTimers::Remove(*this); }

void GameTimers::Created() {
    global<PlayerPrefsController::Events>().prefsChanged.Add(this, &GameTimers::OnPrefsChanged);
    CallLater(&GameTimers::RunTimers, 1, 1);
}

void GameTimers::Init() {
    // The flag is set before the check, so that RunTimers at its end already renews the day.
    // Further calls do nothing.
    if (!std::exchange(global<RunningTimers>().initialized, true)) Instance()->CheckTimers();
}

void GameTimers::OnPrefsChanged() {
    // Here the shop's timers go too, which CheckTimers by itself would keep: they belong to the
    // former state.
    global<RunningTimers>().timers.clear();
    // Must precede CheckTimers, which ends in RunTimers and so may call RenewDay.
    ExterminationLeaderboard::TakeWeekFromState();
    CheckTimers();
}

// Each item starts its timer anew from the saved state; the shop does so itself.
void GameTimers::CheckTimers() {
    std::erase_if(global<RunningTimers>().timers, [](const auto& timer) {
        return timer->kind != BaseItemTimer::Kind::FreeBox && timer->kind != BaseItemTimer::Kind::SpecialOffer;
    });
    PlayerWeapons::CheckUpgradeImports();
    PlayerData::Prefs().characterPrefs.CheckImports();
    PlayerData::Prefs().characterPrefs.CheckTimers();
    PlayerData::Prefs().pvpLootboxes.CheckLootboxes();
    RunTimers();
}

const std::vector<std::shared_ptr<BaseItemTimer>>& GameTimers::Running() { return global<RunningTimers>().timers; }

void GameTimers::Start(std::shared_ptr<BaseItemTimer> timer) {
    // Listed before Started is called, so that the timer can already be found from there.
    global<RunningTimers>().timers.push_back(timer);
    timer->Started();
}

void GameTimers::Remove(const BaseItemTimer& timer) {
    // Compares addresses, so another timer for the same item stays. This may release the last
    // reference: a caller that goes on using the timer must hold its own.
    std::erase_if(global<RunningTimers>().timers, [&](const auto& running) { return running.get() == &timer; });
}

void GameTimers::RunTimers() {
    if (global<RunningTimers>().initialized) RenewDay();
    // By kind; of one kind, the one added last ends first.
    std::vector<std::shared_ptr<BaseItemTimer>> due;
    const auto kindOf = [](const auto& timer) { return timer->kind; };
    // Walking backwards and inserting behind equal kinds gives the order. If A of kind 1, B of
    // kind 0 and C of kind 1 were added in turn, due becomes C, then B C, then B C A.
    for (auto timer = Running().rbegin(); timer != Running().rend(); ++timer)
        if ((*timer)->IsReady()) due.insert(std::ranges::upper_bound(due, (*timer)->kind, {}, kindOf), *timer);
    for (const auto& timer : due) {
        if (std::ranges::find(Running(), timer) == Running().end()) continue;  // another's end removed it
        try {
            timer->EndTimer();
        } catch (...) {
            ReportFault(Instance()->GetKeeper(), "item timer");
            // A timer that failed would otherwise still be due and fail again each second.
            Remove(*timer);
        }
    }
}

DESCRIBE(GameTimers, Component) { OPERATIONS(RunTimers); }

}
