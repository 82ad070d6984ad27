/*
 * Fits the objective to the mode's way of counting. Init picks the panel and the icon, and later
 * calls fill in the texts. Badges have their own label and bar, other modes use the normal label,
 * and waves get an additional panel.
 */
#include "game/hud/IngameObjective.h"

#include "game/content/Catalogue.h"
#include "game/enemies/MissionProgressController.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/ui/StringLabelTMP.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"

namespace game {

namespace {

Resource<Sprite> FindSign(const GameMissionData& mission) {
    // The organ's icon wins only if one is found and the mission has no boss; otherwise the icon
    // of the mode is taken.
    const auto organ = Catalogue<SpriteReferencerSO>("OrganIcons").GetSprite(NameOf(mission.killType));
    return organ && !mission.IsBoss() ? organ : Resource<Sprite>(mission.GetModeIcon());
}

}

void IngameObjective::Init() {
    const bool countsBadges = Level::GetMode().counts == Mode::Counts::Badges;
    if (normal) normal->SetActive(!countsBadges);
    if (normalObjectiveTMP)
        normalObjectiveTMP->Owner().Get<Label>()->isBold =
            Level::GetMode().counts == Mode::Counts::Waves;  // points alone, as the wave beside
    if (extermination) extermination->SetActive(countsBadges);
    // Hidden until ShowSurvivalWaveProgress first has a text for it, so Init has to come before
    // that call.
    if (survivalWave) survivalWave->SetActive(false);
    if (modeIcon) modeIcon->SetSprite(FindSign(*Level::Mission()));
}

void IngameObjective::SetProgressText(const StringData& text) {
    const bool countsBadges = Level::GetMode().counts == Mode::Counts::Badges;
    const auto& label = countsBadges ? exterminationObjectiveTMP : normalObjectiveTMP;
    if (label) label->RefreshText(text);
    // With 3 badges of 4 the bar is filled to 0.75. The lower limit of 1 prevents a division by
    // zero when the mission has no badge reward.
    if (countsBadges && exterminationBar)
        exterminationBar->SetFill(float(Level::Current()->progress->GetTotalBadges()) /
                                  float(std::max(Level::Mission()->maxBadgeReward, 1)));
}

void IngameObjective::ShowSurvivalWaveProgress(const StringData& text) {
    if (!survivalWave || Level::GetMode().counts != Mode::Counts::Waves) return;
    survivalWave->SetActive(true);
    if (survivalWaveTMP) survivalWaveTMP->RefreshText(text);
}

DESCRIBE(IngameObjective, Component) {
    FIELDS(normal, extermination, survivalWave, normalObjectiveTMP, survivalWaveTMP, exterminationObjectiveTMP,
           exterminationBar, modeIcon);
}

}
