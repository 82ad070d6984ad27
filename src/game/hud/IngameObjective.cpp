#include "game/hud/IngameObjective.h"

#include "game/level/MissionInitializer.h"
#include "game/level/MissionProgressController.h"

#include "engine/canvas/Graphics.h"
#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"

namespace game {

namespace {

std::string FindSign(const GameMissionData& mission) {
    if (mission.type != MissionModes::Boss) switch (mission.killType) {
        case HitBoxType::HeadShot: return "icons/organ-head";
        case HitBoxType::BrainShot: return "icons/organ-brain";
        case HitBoxType::HeartShot: return "icons/organ-heart";
        case HitBoxType::LungShot: return "icons/organ-lung";
        default: break;
        }
    return mission.GetModeIcon();
}

}

void IngameObjective::Init() {
    const bool isExtermination = MissionInitializer::IsMode(MissionModes::Extermination);
    if (normal) normal->SetActive(!isExtermination);
    if (extermination) extermination->SetActive(isExtermination);
    if (survivalWave) survivalWave->SetActive(false);
    if (modeIcon) modeIcon->SetSprite(Resource<Sprite>(FindSign(*MissionInitializer::Mission())));
}

void IngameObjective::SetProgressText(const StringData& text) {
    const bool isExtermination = MissionInitializer::IsMode(MissionModes::Extermination);
    const auto& label = isExtermination ? exterminationObjectiveTMP : normalObjectiveTMP;
    if (label) label->SetText(text.text);
    const auto progress = MissionProgressController::Instance();
    if (isExtermination && exterminationBar && progress)
        exterminationBar->SetFill(float(progress->GetTotalBadges()) /
                                  float(std::max(MissionInitializer::Mission()->maxBadgeReward, 1)));
}

void IngameObjective::ShowSurvivalWaveProgress(const std::string& text) {
    if (!survivalWave || !MissionInitializer::IsMode(MissionModes::Survival)) return;
    survivalWave->SetActive(true);
    if (survivalWaveTMP) survivalWaveTMP->SetText(text);
}

DESCRIBE(IngameObjective, Component) {
    FIELDS(normal, extermination, survivalWave, normalObjectiveTMP, survivalWaveTMP, exterminationObjectiveTMP,
           exterminationBar, modeIcon);
}

}
