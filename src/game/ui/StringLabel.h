// A text in the world in the player's language: stands beside a TextRenderer, whose height it keeps.
#pragma once

#include "game/ui/FontLabel.h"

namespace game {

class StringLabel : public FontLabel {
    void ShowText(const StringData& textData) override;
    DESCRIBED(StringLabel)
};

}
