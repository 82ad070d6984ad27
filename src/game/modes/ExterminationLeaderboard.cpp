#include "game/modes/ExterminationLeaderboard.h"

#include "game/backend/PlayFabConnection.h"
#include "game/foundation/Constants.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

void ExterminationLeaderboard::ResetLeaderboard() {
    PlayerData::SetItem(Constants::EXTERMINATION_TOKEN_ID, 0);
    PlayerData::Prefs().exterminationLeaderboard = {};
    PlayFabConnection::ResetLeaderboard(EXTERMINATION_LEADERBOARD);
    PlayFabConnection::GetPrizeLeaderboardData();
}

Date ExterminationLeaderboard::GetStartDate() { return GetEndDateUTC() - 7 * Date::oneDay; }

Date ExterminationLeaderboard::GetEndDateUTC() {
    const Date today = PlayFabConnection::ServerTime().Midnight();
    return today + (7 - (today.ToCalendar().weekDay + 6) % 7) * Date::oneDay;
}

double ExterminationLeaderboard::GetSecondsLeft() { return GetEndDateUTC() - PlayFabConnection::ServerTime(); }

}
