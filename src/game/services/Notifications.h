// What the game does when a reminder has started it: the menu opens where the reminder points.
#pragma once

namespace game {

struct Notifications {
    static void TryReportNotificatonStart();
};

}
