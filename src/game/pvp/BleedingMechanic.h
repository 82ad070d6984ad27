// A wound that goes on hurting: so many ticks, each after so many seconds.
#pragma once

#include <algorithm>

namespace game {

struct BleedingMechanic {
    int dmgPlayerId = 0;  // whose shot it was
    float tickTime = 2;
    int tickLeft = 1;
    float damagePerTick = 0;
    float timeLeft = tickTime;

    // A shot whose whole harm is `damage`, dealt within `duration`.
    static BleedingMechanic Make(int dmgPlayerId, float damage, float duration, float tickTime) {
        const int ticks = std::max(int(duration / std::max(tickTime, 0.1f)), 1);
        return {dmgPlayerId, tickTime, ticks, damage / float(ticks)};
    }
    // Another one by the same player: what the old one still owed comes on top.
    void RefreshInstance(int newTicks, float newDamage) {
        damagePerTick = (float(newTicks) * newDamage + damagePerTick * float(tickLeft)) / float(newTicks);
        tickLeft = newTicks;
        timeLeft = tickTime;
    }
    bool Tick(float passed) {  // true when it hurts now
        timeLeft -= passed;
        if (timeLeft > 0) return false;
        timeLeft = tickTime;
        --tickLeft;
        return true;
    }
};

}
