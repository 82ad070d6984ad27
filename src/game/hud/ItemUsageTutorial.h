// On an item's button: a ring closes on it, its amount lights up and a hand presses it, again and again.
#pragma once

#include "game/Precompiled.h"

namespace engine {
class Label;
}

namespace game {

class ItemUsageTutorial : public Component {
public:
    void Enable();
    void Disable();
    void Restart();  // after a moment, so that the display is looked at again
    DESCRIBED(ItemUsageTutorial)

protected:
    void Frame() override;

private:
    Ref<Object> sign;
    Ref<Label> amount, realAmountLabel;
    float delay = 0;  // seconds
};

}
