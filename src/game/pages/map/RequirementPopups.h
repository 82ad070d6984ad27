// What stands between a press on Hunt and a hunt that the rifle will not do for. Without a way to hunt the hunt asks
// for more than it has; with one it only would be better.
#pragma once

#include "engine/core/Event.h"

namespace game {

using namespace engine;

struct GameMissionData;
struct MissionRequirementsData;

struct RequirementPopups {
    static void UpgradeRecommended(const MissionRequirementsData& needs, Callback<> upgrade, Callback<> hunt);
    static void BuyBetterWeapon(const MissionRequirementsData& needs, int gunID, Callback<> armory, Callback<> hunt);
    static void EquipWeapon(const GameMissionData& mission, int gunID, Callback<> equip);
};

}
