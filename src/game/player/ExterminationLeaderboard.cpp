/*
 * Keeps the end of the current badge week in Settings and starts afresh when that week is over.
 * RenewWeek holds the kept end against the one from the server clock and leaves the clearing to
 * ResetLeaderboard. TakeWeekFromState replaces the kept end after a change of progress, so it has
 * to come before the next RenewWeek.
 */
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

// Gives the midnight that ends the week, later than any time put in. With Sunday as weekday 0,
// Sunday adds 7 - 6 = 1 day and Monday 7 - 0 = 7.
Date EndOfWeek(Date time) {
    const Date day = time.Midnight();
    return day + (7 - (day.ToCalendar().weekDay + 6) % 7) * Date::oneDay;
}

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
    // A missing or unreadable entry reads as 0; the current week's end then stands in and is
    // written below.
    const double kept = std::atof(settings.GetText(weekKey).c_str());
    Date end = kept > 0 ? Date{kept} : next;
    if (IsOver("Extermination", end, next)) ResetLeaderboard();
    else if (end.seconds != kept) settings.SetText(weekKey, std::to_string(end.seconds));
}

void ExterminationLeaderboard::TakeWeekFromState() {
    const Date dayEnd = PlayerData::Prefs().survivalResetTime;
    // A day that ends on Monday at 0:00 belongs to the week before. One second earlier is Sunday,
    // whose week ends at that same midnight; without it the end would be seven days late.
    if (dayEnd.IsSet()) global<Settings>().SetText(weekKey, std::to_string(EndOfWeek(dayEnd - 1).seconds));
    else global<Settings>().Remove(weekKey);
}

Date ExterminationLeaderboard::GetStartDate() { return GetEndDateUTC() - 7 * Date::oneDay; }

Date ExterminationLeaderboard::GetEndDateUTC() { return EndOfWeek(ServerTime()); }

double ExterminationLeaderboard::GetSecondsLeft() { return GetEndDateUTC() - ServerTime(); }

}
