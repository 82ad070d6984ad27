// The delivery of a weapon part's next level, and of a weapon's next level.
#pragma once

#include "engine/core/Event.h"
#include "game/content/UpgradableParts.h"
#include "game/content/WeaponType.h"
#include "game/player/BaseItemTimer.h"

namespace game {

// The constant fields say which delivery it is, so that Is can find the timer and EndTimer can
// report the right part.
class UpgradeTimer : public BaseItemTimer {
public:
    UpgradeTimer(WeaponType weaponType, int gunID, UpgradableParts part, Date date)
        : BaseItemTimer(Kind::UpgradePart, date), weaponType(weaponType), gunID(gunID), part(part) {}
    // All three have to match; without the part, two deliveries for the same gun could not be told
    // apart.
    bool Is(WeaponType type, int gun, UpgradableParts which) const {
        return weaponType == type && gunID == gun && part == which;
    }
    void EndTimer() override;

    const WeaponType weaponType;
    const int gunID;
    const UpgradableParts part;
};

class WeaponLevelTimer : public BaseItemTimer {
public:
    WeaponLevelTimer(WeaponType weaponType, int gunID, Date date)
        : BaseItemTimer(Kind::WeaponLevel, date), weaponType(weaponType), gunID(gunID) {}
    // No part is asked for, since the level belongs to the weapon as a whole.
    bool Is(WeaponType type, int gun) const { return weaponType == type && gunID == gun; }
    void EndTimer() override;

    const WeaponType weaponType;
    const int gunID;
    Event<WeaponType, int> onTimerEnded;  // before the level rises
};

}
