// What the missions of all modes have in common.
#pragma once

#include "game/content/HitBoxType.h"
#include "game/content/LevelSpawns.h"
#include "game/content/MissionRequirementsData.h"
#include "game/content/Mode.h"

namespace game {

struct BasicMission {
    int id = 0;
    MissionModes type = MissionModes::Mission;
    int mapGroupID = 0;     // the tier that it is played on
    int playerSpawnID = 0;  // where the player stands on the map, and at which hour: 32 is place 2 at the hour 3
    int playerStartRot = 0;
    int mission = 0;  // its number within its map group
    int spawnGroupID = 0;
    int energyCost = 0;
    int timeForKill = 0;  // seconds; 0: no limit
    std::string descriptionNo;
    HitBoxType killType = HitBoxType::Any;  // where a target must be hit
    int bonusHP = 0;                        // of every enemy
    int bonusHPgunDMG = 0;                  // more, when the gun's damage is below recommendedDamage
    int recommendedDamage = 0;
    int xpSuccess = 0, xpFail = 0;
    int rewardAmountSuccess = 0, rewardAmountFail = 0;
    int rewardID = 0;
    float qtePart1SuccessAngleMod = 0, qtePart2SuccsessRadiusMod = 0, qtePart2DropSpeedMod = 0;
    int restartCost = 0;                                  // diamonds, before the cost of each killed enemy
    float targetArrowTime = 0, targetArrowBlinkTime = 0;  // seconds
    float bonusLifeDetection = 0;                         // seconds
    float missionReactionDelayAdd = 0;                    // seconds
    int targetsToKill = 0;
    MissionRequirementsData missionRequired, missionRecommended;
    LevelSpawns spawns;

    const Mode& GetMode() const { return Mode::Of(type); }
    int RewardAmountSuccess() const;  // with the remote multiplier
    int GetMainTargetEnemyID() const { return spawns.targetsID.empty() ? -1 : spawns.targetsID[0]; }
    bool IsTarget(int enemyID) const;
    std::vector<int> GetMissionUniqueEnemies() const { return spawns.GetEnemies(); }
    std::vector<int> GetMissionRoutes() const { return spawns.GetMissionRoutes(); }

protected:
    void LoadBaseData(const TSVRow& row, MissionModes mode);
};

// A hunt of the story.
struct Mission : BasicMission {
    void LoadData(const TSVRow& row);
};

}
