// Fills the screen; after a delay a press anywhere closes it.
#pragma once

#include "game/ui/Popup.h"

namespace game {

class TapToContinuePopup : public Popup {
public:
    Popup& SetTapDelay(float delay);
    void EnableClose();
    DESCRIBED(TapToContinuePopup)
};

}
