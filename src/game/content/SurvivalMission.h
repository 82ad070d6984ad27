// Waves of enemies for points.
#pragma once

#include "game/content/BasicMission.h"
#include "game/content/Difficulty.h"

namespace game {

struct SurvivalMission : BasicMission {
    Difficulty difficulty = Difficulty::Easy;
    int pointForKill = 0;
    int pointForHeadshot = 0, pointForLungshot = 0, pointForBrainshot = 0, pointForHeartshot = 0;  // beside the kill
    int comboPoints = 0;
    float comboTime = 0;   // seconds that a streak lasts without a kill
    int softForPoint = 0;  // gold

    // Only the extra points are returned: with 10 for a kill and 5 for a headshot, HeadShot gives
    // 5, not 15. Any other organ gives 0.
    int PointsFor(HitBoxType organ) const {  // of a kill there, beside those of the kill
        switch (organ) {
        case HitBoxType::HeadShot: return pointForHeadshot;
        case HitBoxType::BrainShot: return pointForBrainshot;
        case HitBoxType::HeartShot: return pointForHeartshot;
        case HitBoxType::LungShot: return pointForLungshot;
        default: return 0;
        }
    }

    // Cells that are empty or don't fit leave their fields alone, so a fresh mission stays Easy
    // with 0 points, and a second load into the same object would keep older values there.
    void LoadData(const TSVRow& row) {
        LoadBaseData(row, MissionModes::Survival);
        int waves = 0;
        row.Read({{"difficulty_mode", difficulty},
                  {"enemy_waves", waves},
                  {"kill_points", pointForKill},
                  {"headshot_points", pointForHeadshot},
                  {"lungshot_points", pointForLungshot},
                  {"brainshot_points", pointForBrainshot},
                  {"heartshot_points", pointForHeartshot},
                  {"combo_points", comboPoints},
                  {"combo_time", comboTime},
                  {"soft_points", softForPoint}});
        // Has to follow Read, which fills waves; without a usable "enemy_waves" cell it is 0.
        spawns.LoadWaves(row, true, waves);
    }
};

}
