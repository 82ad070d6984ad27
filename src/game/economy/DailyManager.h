// The calendar of daily rewards: one a server day, the next day of the calendar each time, from the start again after
// the last one. Days without a visit skip nothing.
#pragma once

#include "engine/core/Date.h"
#include "engine/core/Global.h"

namespace game {

using namespace engine;

struct DailyManager {
    static void Init();             // once the content is there
    static int GetLastDaily();      // the day collected last; 0 before the first of a round
    static int GetActiveDaily();    // the day that is due; 0 when none is
    static bool NewDaily();         // due, and he knows the calendar: the menu shows it by itself until it is claimed
    static bool CanCollectDaily();  // not yet today
    static void CollectDaily();
    static int GetSecondsToNextDay();
    static void SetDebugDay();  // moves the last collected reward a day back

private:
    static Date LastTime();
    bool canShowDaily = false;
};

}
