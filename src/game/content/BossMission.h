// One of the six bosses of a tier, fought in order.
#pragma once

#include "game/content/BasicMission.h"

namespace game {

struct BossMission : BasicMission {
    int lockFinishID = 0;
    std::string descriptionLoaderNo;   // text "missionDescription_…" of the loading screen
    std::string descriptionPreviewNo;  // and of the boss's presentation
    int timeBonus = 0;

    void LoadData(const TSVRow& row) {
        LoadBaseData(row, MissionModes::Boss);
        spawns.LoadSingleTargets(row);
        row.Read({{"lock_finish_id", lockFinishID},
                  {"descr_loading_no", descriptionLoaderNo},
                  {"descr_preview_no", descriptionPreviewNo},
                  {"time_bonus_time", timeBonus}});
    }
};

}
