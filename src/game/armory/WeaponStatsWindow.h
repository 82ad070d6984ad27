// The six numbers of a rifle as bars, with what an upgrade would add.
#pragma once

#include "engine/core/Component.h"
#include "game/ui/CountedValue.h"
#include "game/weapons/BaseGunStats.h"

namespace game {

using namespace engine;

class Gun;
class GenericItemList;
class StringLabelTMP;
struct OwnedGunData;
struct WeaponPart;

class WeaponStatsWindow : public Component {
public:
    void Show(const Gun& gun, const OwnedGunData& owned, const WeaponPart* next);
    DESCRIBED(WeaponStatsWindow)

protected:
    void Frame() override;

private:
    void ShowNumbers();

    int gunID = 0;
    float mostDamage = 0;
    CountedValue<BaseGunStats> stats;
    BaseGunStats gain;
    Ref<StringLabelTMP> weaponName, weaponTier, arenaDamage;
    Ref<GenericItemList> list;
};

}
