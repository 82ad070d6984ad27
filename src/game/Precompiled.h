// What nearly every file of the game needs, parsed once.
#include "engine/canvas/Graphics.h"
#include "engine/canvas/Widgets.h"
#include "engine/core/Date.h"
#include "engine/core/Describe.h"
#include "engine/core/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/core/Sequence.h"
#include "engine/draw/Camera.h"

namespace game {
using namespace engine;
}
