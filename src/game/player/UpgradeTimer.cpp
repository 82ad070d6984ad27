/*
 * Ends a delivery: the base class closes the timer first, then PlayerWeapons is told which part or
 * weapon has arrived.
 */
#include "game/player/UpgradeTimer.h"

#include "game/player/PlayerWeapons.h"

namespace game {

void UpgradeTimer::EndTimer() {
    BaseItemTimer::EndTimer();
    PlayerWeapons::ImportPartEnded(weaponType, gunID, part);
}

void WeaponLevelTimer::EndTimer() {
    BaseItemTimer::EndTimer();
    onTimerEnded.Raise(weaponType, gunID);
    PlayerWeapons::ImportWeaponLevelEnded(weaponType, gunID);
}

}
