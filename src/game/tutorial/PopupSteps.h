// Steps that end with the answer to a popup: the tutorial is one step further while it is open, and back at the button
// that opened it when the popup closes without leading on.
#pragma once

#include "engine/core/Object.h"

namespace game {

using namespace engine;

class Popup;

void FollowPopup(const Ref<Popup>& popup);  // of the present step, if it has one; none: nothing opened

}
