#include "game/player/Period.h"

#include "engine/core/Settings.h"
#include "game/backend/ServerTime.h"
#include "game/foundation/Phase.h"
#include "game/player/ExterminationLeaderboard.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PrefsContainer.h"
#include "game/player/SurvivalLeaderboard.h"

namespace game {

bool IsOver(const std::string& period, Date& end, Date next) {
    if (end == next) return false;
    Settings& settings = global<Settings>();
    const std::string key = period + "EndAhead";
    if (end > next) {  // the clock that set it was ahead, or this one is behind: a later start will tell
        settings.SetText(key, end.Text());
        end = next;
        return false;
    }
    const bool wasBehind = settings.GetText(key) == next.Text();
    settings.Remove(key);
    if (wasBehind) end = next;
    return !wasBehind;
}

void RenewDay() {
    PrefsContainer& prefs = PlayerData::Prefs();
    const Date next = GetResetDate(1);
    const bool hasNewMissions = IsOver("DailyMissions", prefs.dailyMissionResetDate, next);
    if (hasNewMissions) PlayerGoals::ResetDailyMission();
    if (IsOver("Survival", prefs.survivalResetTime, next)) SurvivalLeaderboard::ResetLeaderboard();
    ExterminationLeaderboard::RenewWeek();
    // One that is won after midnight was still the hunt of the day before.
    const bool hasNewHunt = Phase::IsInMenu() && IsOver("DailyHunt", prefs.dailyHuntResetDate, next);
    if (hasNewHunt) {
        prefs.dailyHuntResetDate = next;
        prefs.dailyHuntCompleted = false;
    }
    if (hasNewMissions || hasNewHunt) global<PeriodEvents>().onNewDay.Raise();
}

}
