// Marks the camera through which a scene shows its menus: popups follow it.
#pragma once

#include "engine/draw/Camera.h"
#include "game/foundation/SingleInstances.h"

namespace game {

class CanvasCam : public SceneComponent<CanvasCam> {
public:
    Ref<Camera> cam;
    DESCRIBED(CanvasCam)
};

}
