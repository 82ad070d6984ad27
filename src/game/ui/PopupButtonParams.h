// Text, colour and action of one of a popup's buttons.
#pragma once

#include "engine/core/Event.h"

#include <string>

namespace game {

using namespace engine;

struct PopupButtonParams {
    enum class Variant { BlueButton, YellowButton, OrangeButton, VioletButton, GreenButton, GreenDarkButton };

    Variant variant = Variant::YellowButton;  // yellow leads on; blue is the second way, or cancel
    Callback<> action = {};
    std::string labelId = "";
    float width = -1;        // below 0: as its template has it, and of a new one what is left beside the others
    bool isDefault = false;  // the back key does the same
    std::string name = "";   // by which the tutorials find the button
};

}
