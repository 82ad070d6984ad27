/*
 * Describes the camera reference as the component's one field.
 */
#include "game/ui/CanvasCam.h"

#include "engine/core/Describe.h"

namespace game {

DESCRIBE(CanvasCam, Component) { FIELDS(cam); }

}
