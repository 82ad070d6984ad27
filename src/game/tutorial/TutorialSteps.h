// What the steps of a tutorial show: its file in assets/tutorial lists them by their numbers. Main.yaml there tells how.
#pragma once

#include "engine/core/Dictionary.h"
#include "game/tutorial/TutorialElement.h"
#include "game/ui/TutorialElementID.h"
#include "game/ui/TutorialPlaces.h"

namespace game {

struct TutText {  // a cloud
    TutorialElementID element = {};
    TutorialElement::Direction direction = TutorialElement::Direction::Down;
    float along = 0.5f;  // where on the element the arrow points
    float gap = 66;
    float least = 0;                   // width
    std::vector<std::string> keys;     // that do it, where the element shows none
    std::vector<std::string> textsID;  // a line each
    float destroyTime = -1;            // seconds; without any it stays
    DESCRIBED(TutText)
};

struct TutStepData {
    std::vector<TutText> tutorialTexts;
    std::vector<TutorialElementID> masks;      // stay light; a ring stands round the first one
    std::vector<TutorialElementID> antiMasks;  // parts of these that become dark all the same
    TutorialLock::Kind buttonSystem = TutorialLock::Enable;
    std::vector<std::string> buttons;
    float alpha = 0.3f;     // how dark all else becomes; below 0: as it is
    float animTime = 0.2f;  // seconds that this takes
    DESCRIBED(TutStepData)
};

using TutorialSteps = Dictionary<int, TutStepData>;
TutorialSteps ReadTutorialSteps(const std::string& tutorial);

}
