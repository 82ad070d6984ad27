// What the mission asks for, at the top of the level's display: a text, the badges of an extermination as a bar, and
// the wave of a survival.
#pragma once

#include "game/content/StringData.h"

#include "engine/core/Component.h"

namespace engine {
class Image;
}

namespace game {

using namespace engine;

class StringLabelTMP;

class IngameObjective : public Component {
public:
    void Init();
    void SetProgressText(const StringData& text);
    void ShowSurvivalWaveProgress(const StringData& text);
    DESCRIBED(IngameObjective)

private:
    Ref<Object> normal, extermination, survivalWave;
    Ref<StringLabelTMP> normalObjectiveTMP, survivalWaveTMP, exterminationObjectiveTMP;
    Ref<Image> exterminationBar, modeIcon;
};

}
