/*
 * Helpers with which the modes' rewards fill the window's rows; what a row counts comes from the
 * current level's progress.
 */
#include "game/result/BasePostGameRewards.h"

#include "game/content/Catalogue.h"
#include "game/content/HitBoxType.h"
#include "game/enemies/MissionProgressController.h"
#include "game/level/Level.h"
#include "game/result/PostGameWindow.h"

#include "engine/core/Describe.h"

namespace game {

// Zero and negative amounts add no row, so callers needn't check first.
void BasePostGameRewards::AddBonus(PostGameWindow& window, const Resource<Sprite>& icon, const std::string& textID,
                                   int bonus) {
    if (bonus > 0) window.AddItem(icon, textID, bonus);
}

void BasePostGameRewards::AddOrgans(PostGameWindow& window) {
    constexpr struct {
        HitBoxType organ;
        const char* textID;
    } rows[] = {{HitBoxType::HeartShot, "stats_heart_shots"},
                {HitBoxType::BrainShot, "stats_brain_shots"},
                {HitBoxType::LungShot, "stats_lung_shots"},
                {HitBoxType::HeadShot, "stats_head_shots"}};
    // The icons are looked up by the enumerator's name, so renaming a HitBoxType means renaming
    // its sprite reference too.
    const auto& organs = Catalogue<SpriteReferencerSO>("OrganIcons");
    // The rows appear in the order of the table above, less those without a bonus.
    for (const auto& row : rows)
        AddBonus(window, organs.GetSprite(NameOf(row.organ)), row.textID,
                 Level::Current()->progress->GetShotBonus(row.organ));
}

DESCRIBE(BasePostGameRewards, Component) { UNSAVED(totalCollected); }

}
