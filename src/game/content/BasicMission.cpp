/*
 * Fills the fields that missions share from one table row and answers the questions that depend on
 * the mode. A derived mission calls LoadBaseData with its own mode, then loads its targets or
 * waves and its extra columns. The mode stays in type, through which GetMode finds the rules for
 * rewards and targets.
 */
#include "game/content/BasicMission.h"

#include "game/content/RemoteConfigHelper.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"

namespace game {

void BasicMission::LoadBaseData(const TSVRow& row, MissionModes mode) {
    type = mode;
    // Gold is only the default: a mode may replace it after this call, as ExterminationMission
    // does.
    rewardID = Constants::GOLD_ID;
    row.Read({{"id", id},
              {"map_group_id", mapGroupID},
              {"player_spawn_id", playerSpawnID},
              {"player_spawn_rot", playerStartRot},
              {"mission", mission},
              {"spawn_group_id", spawnGroupID},
              {"energy_cost", energyCost},
              {"time", timeForKill},
              {"descr_no", descriptionNo},
              {"kill_by", killType},
              {"mod_hp", bonusHP},
              {"mod_hp_rec_dmg", bonusHPgunDMG},
              {"rec_dmg", recommendedDamage},
              {"xp_success", xpSuccess},
              {"xp_fail", xpFail},
              {"gold_success", rewardAmountSuccess},
              {"gold_fail", rewardAmountFail},
              {"QTEAngleMod", qtePart1SuccessAngleMod},
              {"QTERadiusMod", qtePart2SuccsessRadiusMod},
              {"QTEDropSpeedMod", qtePart2DropSpeedMod},
              {"base_restart_cost", restartCost},
              {"targert_arrow_time", targetArrowTime},
              {"targert_arrow_blink_time", targetArrowBlinkTime},
              {"life_detection_delay", bonusLifeDetection},
              {"alert_delay", missionReactionDelayAdd},
              {"aim_mission", targetsToKill}});
    // Tiers count from 1, so 0 or TIERS_COUNT + 1 is reported and becomes 1. A field that the row
    // does not find correct skips this check.
    if (row.IsFieldCorrect("map_group_id") && (mapGroupID < 1 || mapGroupID > Constants::TIERS_COUNT)) {
        row.Report("map_group_id", "there is no such map");
        mapGroupID = 1;
    }
    missionRequired.LoadRequired(row);
    missionRecommended.LoadRecommended(row);
    spawns.LoadTargetEnemyID(row);
}

void Mission::LoadData(const TSVRow& row) {
    LoadBaseData(row, MissionModes::Mission);
    spawns.LoadSingleTargets(row);
}

int BasicMission::RewardAmountSuccess() const {
    // Modes with huntsPerMap 0 pay the table's amount as it stands; the others scale it by the
    // multiplier of the mission's tier.
    if (GetMode().huntsPerMap == 0) return rewardAmountSuccess;
    return GlobalHelper::Multiply(rewardAmountSuccess, RemoteConfigHelper::GetSoftMissionMultiplier(mapGroupID));
}

bool BasicMission::IsTarget(int enemyID) const {
    // In a mode of waves any enemy counts, whatever the spawns list.
    return GetMode().animals == Mode::Animals::Waves || spawns.IsTarget(enemyID);
}

}
