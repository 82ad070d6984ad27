/*
 * Describes the two fields that the list inherits from BaseItemList.
 */
#include "game/ui/GenericItemList.h"

#include "engine/core/Describe.h"

namespace game {

DESCRIBE(GenericItemList, Component) { FIELDS(prefab, contentHolder); }

}
