/*
 * Registers the two shader names as fields of the component.
 */
#include "game/audiovisual/SceneShaders.h"

#include "engine/core/Describe.h"

namespace game {

DESCRIBE(SceneShaders, Component) { FIELDS(baseDinoShader, baseOutlinedDinoShader); }

}
