// The six numbers of a rifle as bars, with what an upgrade would add.
#pragma once

#include "engine/core/Component.h"

namespace game {

using namespace engine;

class Gun;
class GenericItemList;
class StringLabelTMP;
struct OwnedGunData;
struct WeaponPart;

class WeaponStatsWindow : public Component {
public:
    void Show(const Gun& gun, const OwnedGunData& owned, const WeaponPart* next);  // and what that part would add
    DESCRIBED(WeaponStatsWindow)

private:
    Ref<StringLabelTMP> weaponName, weaponTier, arenaDamage;
    Ref<GenericItemList> list;
    std::vector<float> min, max;  // of each bar; a highest damage of 0 is that of the best rifle in his reach
};

}
