#include "game/player/UpgradeTimer.h"

#include "game/player/PlayerData.h"

namespace game {

void UpgradeTimer::EndTimer() {
    BaseItemTimer::EndTimer();
    PlayerData::ImportPartEnded(weaponType, gunID, part);
}

void WeaponLevelTimer::EndTimer() {
    BaseItemTimer::EndTimer();
    onTimerEnded.Raise(weaponType, gunID);
    PlayerData::ImportWeaponLevelEnded(weaponType, gunID);
}

}
