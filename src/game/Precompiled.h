// What nearly every file of the game needs, parsed once.
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/core/Sequence.h"

namespace game {
using namespace engine;
}
