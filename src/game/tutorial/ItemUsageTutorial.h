// On an item's button: a ring closes on it, again and again, to show that it wants to be pressed.
#pragma once

#include "game/Precompiled.h"

namespace game {

class ItemUsageTutorial : public Component {
public:
    void Enable() { sign->SetActive(true); }
    void Disable();
    void Restart();  // after a moment, so that the display is looked at again
    DESCRIBED(ItemUsageTutorial)

protected:
    void Frame() override;

private:
    Ref<Object> sign;
    float delay = 0;  // seconds
};

}
