/*
 * Keeps the player's extermination week in step with the server's clock. RenewWeek compares the
 * week's end kept in Settings with the one counted from server time, and ResetLeaderboard starts
 * afresh when IsOver says so.
 */
#include "game/modes/ExterminationLeaderboard.h"

#include "engine/core/Settings.h"
#include "game/backend/PlayFabConnection.h"
#include "game/foundation/Constants.h"
#include "game/player/Period.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

constexpr std::string_view weekKey = "ExterminationWeekEnd";

}

void ExterminationLeaderboard::ResetLeaderboard() {
    global<Settings>().SetText(weekKey, std::to_string(GetEndDateUTC().seconds));
    PlayerData::SetItem(Constants::EXTERMINATION_TOKEN_ID, 0);
    PlayerData::Prefs().exterminationLeaderboard = {};
    PlayFabConnection::ResetLeaderboard(EXTERMINATION_LEADERBOARD);
    PlayFabConnection::GetPrizeLeaderboardData();
}

void ExterminationLeaderboard::RenewWeek() {
    auto& settings = global<Settings>();
    const Date next = GetEndDateUTC();
    // A missing or unreadable text becomes 0 and counts as no week kept, so the coming end is
    // taken instead.
    const double kept = std::atof(settings.GetText(weekKey).c_str());
    Date end = kept > 0 ? Date{kept} : next;
    if (IsOver("Extermination", end, next)) ResetLeaderboard();
    else if (end.seconds != kept) settings.SetText(weekKey, std::to_string(end.seconds));
}

Date ExterminationLeaderboard::GetStartDate() { return GetEndDateUTC() - 7 * Date::oneDay; }

Date ExterminationLeaderboard::GetEndDateUTC() {
    const Date today = PlayFabConnection::ServerTime().Midnight();
    // Adds 1 to 7 days, never 0: weekDay 1 gives 7 - 0 = 7, weekDay 0 gives 7 - 6 = 1.
    return today + (7 - (today.ToCalendar().weekDay + 6) % 7) * Date::oneDay;
}

double ExterminationLeaderboard::GetSecondsLeft() { return GetEndDateUTC() - PlayFabConnection::ServerTime(); }

}
