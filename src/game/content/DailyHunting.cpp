/*
 * Reads one daily hunt from its row. No column fills energyCost, so it keeps its 0, and gun and
 * mission are held as ids only.
 */
#include "game/content/DailyHunting.h"

namespace game {

void DailyHunting::LoadData(const TSVRow& row) {
    row.Read({{"id", id},
              {"gun_id", gunID},
              {"mission_id", missionID},
              {"mission_mode", type},
              {"aim_mission", targetsToKill},
              {"time", timeForKill},
              {"reward_id", rewardID},
              {"quantity", rewardQuant},
              {"xp_success", winXP},
              {"xp_fail", loseXP},
              {"gun_discount", gunDiscount}});
}

}
