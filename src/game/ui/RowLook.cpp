/*
 * Names a row's colour: being one's own outranks even or odd.
 */
#include "game/ui/RowLook.h"

#include "engine/core/NamedValues.h"

namespace game {

engine::Colour RowColour(int place, bool isOwn) {
    return engine::NamedColour(isOwn ? "chosenRow" : place % 2 == 0 ? "rowLine" : "oddRow");
}

}
