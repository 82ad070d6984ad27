// The six numbers of a rifle as bars, with what an upgrade would add.
#pragma once

#include "engine/core/Component.h"

namespace game {

using namespace engine;

class Gun;
class GenericItemList;
class StringLabelTMP;
struct MissionRequirementsData;
struct OwnedGunData;
struct WeaponPart;

class WeaponStatsWindow : public Component {
public:
    // `needs` are what a hunt asks for: what the rifle is short of is shown behind its number.
    void Show(const Gun& gun, const OwnedGunData& owned, const WeaponPart* next, const MissionRequirementsData& needs);
    DESCRIBED(WeaponStatsWindow)

private:
    Ref<StringLabelTMP> weaponName, weaponTier, arenaDamage;
    Ref<GenericItemList> list;
};

}
