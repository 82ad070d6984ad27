// What stands between a press on Hunt and a hunt that the rifle will not do for. Without a way to hunt the hunt asks
// for more than it has; with one it only would be better.
#pragma once

#include "engine/core/Event.h"

namespace game {

using namespace engine;

struct GameMissionData;
struct MissionRequirementsData;

struct RequirementPopups {
    // In reach: the player can pay for the next part. Seconds until an upgrade comes with which the rifle will do; 0:
    // there is none to wait for.
    static void UpgradeRecommended(const MissionRequirementsData& needs, Callback<> upgrade, Callback<> hunt,
                                   bool isInReach, int secondsToUpgrade);
    static void BuyBetterWeapon(const MissionRequirementsData& needs, int gunID, Callback<> armory, Callback<> hunt);
    static void EquipWeapon(const GameMissionData& mission, int gunID, Callback<> equip);
};

}
