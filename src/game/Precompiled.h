// What many files of the game need and what seldom changes, parsed once.
#include "engine/canvas/Graphics.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Widgets.h"
#include "engine/core/Curve.h"
#include "engine/core/Date.h"
#include "engine/core/Describe.h"
#include "engine/core/Engine.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/core/Sequence.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

#include <charconv>
#include <cmath>
#include <map>
#include <set>

namespace game {
using namespace engine;
}
