#include "game/result/BasePostGameRewards.h"

#include "game/enemies/HitBoxType.h"
#include "game/level/MissionProgressController.h"
#include "game/result/PostGameWindow.h"

#include "engine/core/Describe.h"

namespace game {

int BasePostGameRewards::AddOrgans(PostGameWindow& window) {
    constexpr struct {
        HitBoxType organ;
        const char* icon;
        const char* textID;
    } rows[] = {{HitBoxType::HeartShot, "organ-heart", "stats_heart_shots"},
                {HitBoxType::BrainShot, "organ-brain", "stats_brain_shots"},
                {HitBoxType::LungShot, "organ-lung", "stats_lung_shots"},
                {HitBoxType::HeadShot, "organ-head", "stats_head_shots"}};
    int sum = 0;
    for (const auto& row : rows) {
        const int bonus = MissionProgressController::Instance()->GetShotBonus(row.organ);
        if (bonus > 0) window.AddItem(row.icon, row.textID, bonus);
        sum += bonus;
    }
    return sum;
}

DESCRIBE(BasePostGameRewards, Component) { UNSAVED(totalCollected); }

}
