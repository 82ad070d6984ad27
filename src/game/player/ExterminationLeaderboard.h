// The week's board of exterminations. Weeks begin on Monday, by the server's clock.
#pragma once

#include "engine/core/Date.h"

namespace game {

struct ExterminationLeaderboard {
    static constexpr const char* EXTERMINATION_LEADERBOARD = "extermination_prod";

    static void ResetLeaderboard();   // a new week: badges and their levels begin anew
    static void RenewWeek();          // when one has begun
    static void TakeWeekFromState();  // of progress from elsewhere: its badges are of the week when it was last played
    static engine::Date GetStartDate();
    static engine::Date GetEndDateUTC();
    static double GetSecondsLeft();  // of the week
};

}
