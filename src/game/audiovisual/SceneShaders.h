// How a level's animals are drawn, as they are and while they are aimed at.
#pragma once

#include "game/foundation/SingleInstances.h"

namespace game {

class SceneShaders : public SceneComponent<SceneShaders> {
public:
    std::string baseDinoShader = "surface";
    std::string baseOutlinedDinoShader = "outlined";
    DESCRIBED(SceneShaders)
};

}
