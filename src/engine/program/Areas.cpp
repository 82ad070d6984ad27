#include "engine/program/Areas.h"

#include "engine/core/Engine.h"

namespace engine {

// In the order of the frame: areas of the same stage work in this order.
void StartAreas(Engine& engine) {
    StartInput(engine);
    StartAudio(engine);
    StartAnimation(engine);
    StartTouching(engine);
    StartCanvases(engine);
    StartPhysics(engine);
    StartDrawing(engine);
    StartGui(engine);  // over all else
}

}
