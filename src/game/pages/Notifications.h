// Reminders of the desktop while the game is in the background or has ended: what has come, what ends, what is due. A
// press on one opens the menu where it points.
#pragma once

#include "engine/core/Date.h"

#include <string>
#include <vector>

namespace game {

struct Notifications {
    static void Init();
    static bool AreWanted();
    static void SetWanted(bool areWanted);
    static void SetNotification();  // all that are due from now on, in place of earlier ones
    static void ClearNotifications();

    static void TryReportNotificatonStart();  // when one has started the game

    // Moves a time out of the player's night and away from those that are taken. False when it has passed, or finds no
    // room.
    static bool CheckTimeLimit(engine::Date& date, std::vector<engine::Date>& taken);
};

}
