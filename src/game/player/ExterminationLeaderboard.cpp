#include "game/player/ExterminationLeaderboard.h"

#include "engine/core/Settings.h"
#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/backend/ServerTime.h"
#include "game/foundation/Constants.h"
#include "game/player/Period.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

constexpr std::string_view weekKey = "ExterminationWeekEnd";

}

void ExterminationLeaderboard::ResetLeaderboard() {
    global<Settings>().SetText(weekKey, std::to_string(GetEndDateUTC().seconds));
    PlayerItems::Set(Constants::EXTERMINATION_TOKEN_ID, 0);
    PlayerData::Prefs().exterminationLeaderboard = {};
    PlayfabPrizeLeaderboard::ResetLeaderboard(EXTERMINATION_LEADERBOARD);
    PlayfabPrizeLeaderboard::GetPrizeLeaderboardData();
}

void ExterminationLeaderboard::RenewWeek() {
    auto& settings = global<Settings>();
    const Date next = GetEndDateUTC();
    const double kept = std::atof(settings.GetText(weekKey).c_str());
    Date end = kept > 0 ? Date{kept} : next;
    if (IsOver("Extermination", end, next)) ResetLeaderboard();
    else if (end.seconds != kept) settings.SetText(weekKey, std::to_string(end.seconds));
}

Date ExterminationLeaderboard::GetStartDate() { return GetEndDateUTC() - 7 * Date::oneDay; }

Date ExterminationLeaderboard::GetEndDateUTC() {
    const Date today = ServerTime().Midnight();
    return today + (7 - (today.ToCalendar().weekDay + 6) % 7) * Date::oneDay;
}

double ExterminationLeaderboard::GetSecondsLeft() { return GetEndDateUTC() - ServerTime(); }

}
