// Palettes: colours by index, by quality, by item. White stands for what they lack.
#pragma once

#include "engine/core/Maths.h"
#include "engine/core/Type.h"
#include "game/content/Quality.h"

namespace game {

using namespace engine;

struct ColorMapSO {
    std::string legend;  // for who edits it
    std::vector<Colour> colorPalette;

    Colour GetColor(int no) const;
    std::string ColoredText(const std::string& inputText, int colorNo) const;  // with tags for rich text
    DESCRIBED(ColorMapSO)
};

struct QualityColorsSO : ColorMapSO {
    Colour GetColor(Quality quality) const { return ColorMapSO::GetColor(int(quality) - 1); }
    DESCRIBED(QualityColorsSO)
};

struct ItemColorsSO : ColorMapSO {  // gold, diamonds, blueprints
    Colour GetColor(int itemID) const;
    DESCRIBED(ItemColorsSO)
};

}
