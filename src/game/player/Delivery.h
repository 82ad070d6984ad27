// The next level of an item, paid for and on its way: it comes at a time of the server clock, also while the game is
// off. The owner names the timer that brings it, and which one:
//
//     delivery.Start<UpgradeTimer>(seconds, weaponType, gunID, part);
//     if (delivery.Skip<UpgradeTimer>(weaponType, gunID, part)) // it has come: the level is there
#pragma once

#include "engine/core/Date.h"
#include "game/player/GameTimers.h"
#include "game/player/ItemStatus.h"

namespace game {

struct Delivery {
    ImportState state = ImportState::NoImport;
    std::optional<Date> date = {};  // stays when it has come

    bool IsOnItsWay() const { return state == ImportState::Importing; }
    int SecondsLeft() const;  // below 0 once it is due

    template<class Timer, class... Identity> void Start(double seconds, const Identity&... which) {
        state = ImportState::Importing;
        date = DateIn(seconds);
        Continue<Timer>(seconds, which...);
    }

    // After a start. One without a date is due now; none takes longer than it takes from its beginning, whatever the
    // clock showed then.
    template<class Timer, class... Identity> void Continue(double longest, const Identity&... which) {
        if (!IsOnItsWay()) return;
        date = std::min(date.value_or(Date()), DateIn(longest));
        GameTimers::Start(std::make_shared<Timer>(which..., *date));
    }

    // Brings it at once. False when none is on its way: there is nothing to pay for.
    template<class Timer, class... Identity> bool Skip(const Identity&... which) {
        if (!IsOnItsWay()) return false;
        auto timer = GameTimers::Find<Timer>(which...);
        if (!timer) timer = std::make_shared<Timer>(which..., date.value_or(Date()));
        timer->EndTimer();
        return true;
    }

private:
    static Date DateIn(double seconds);
};

}
