// Steps that end with the answer to a popup: the tutorial is one step further while it is open, and back at the button
// that opened it when the popup closes without leading on.
#pragma once

namespace game {

void FollowPopup();  // the one on top, if the present step has one

}
