#include "game/hud/IngameObjective.h"

#include "game/content/Catalogue.h"
#include "game/enemies/MissionProgressController.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"

#include "engine/canvas/Graphics.h"
#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"

namespace game {

namespace {

Resource<Sprite> FindSign(const GameMissionData& mission) {
    const auto organ = Catalogue<SpriteReferencerSO>("OrganIcons").GetSprite(NameOf(mission.killType));
    return organ && mission.type != MissionModes::Boss ? organ : Resource<Sprite>(mission.GetModeIcon());
}

}

void IngameObjective::Init() {
    const bool isExtermination = Level::IsMode(MissionModes::Extermination);
    if (normal) normal->SetActive(!isExtermination);
    if (extermination) extermination->SetActive(isExtermination);
    if (survivalWave) survivalWave->SetActive(false);
    if (modeIcon) modeIcon->SetSprite(FindSign(*Level::Mission()));
}

void IngameObjective::SetProgressText(const StringData& text) {
    const bool isExtermination = Level::IsMode(MissionModes::Extermination);
    const auto& label = isExtermination ? exterminationObjectiveTMP : normalObjectiveTMP;
    if (label) label->SetText(text.text);
    const auto progress = MissionProgressController::Instance();
    if (isExtermination && exterminationBar && progress)
        exterminationBar->SetFill(float(progress->GetTotalBadges()) /
                                  float(std::max(Level::Mission()->maxBadgeReward, 1)));
}

void IngameObjective::ShowSurvivalWaveProgress(const std::string& text) {
    if (!survivalWave || !Level::IsMode(MissionModes::Survival)) return;
    survivalWave->SetActive(true);
    if (survivalWaveTMP) survivalWaveTMP->SetText(text);
}

DESCRIBE(IngameObjective, Component) {
    FIELDS(normal, extermination, survivalWave, normalObjectiveTMP, survivalWaveTMP, exterminationObjectiveTMP,
           exterminationBar, modeIcon);
}

}
