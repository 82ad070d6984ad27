// Colours by number, as a file in assets/data: `Data<ColorMapSO> colors;`. The colours themselves have names, see
// engine/core/NamedValues.h.
#pragma once

#include "engine/core/Type.h"
#include "game/armory/Quality.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

using namespace engine;

struct ColorMapSO {
    std::string legend;  // for those who fill it
    std::vector<Colour> colorPalette;

    std::optional<Colour> Find(int no) const;
    Colour GetColor(int no) const { return Find(no).value_or(Colour()); }  // white beyond its end
    std::string GetHex(int no) const;
    std::string ColoredText(const std::string& inputText, int colorNo) const;
    DESCRIBED(ColorMapSO)
};

struct QualityColorsSO : ColorMapSO {  // from common to legendary
    Colour GetColor(Quality quality) const { return ColorMapSO::GetColor(int(quality) - 1); }
    DESCRIBED(QualityColorsSO)
};

struct ItemColorsSO : ColorMapSO {  // of gold, diamonds and blueprints
    Colour GetColor(int itemId) const;
    DESCRIBED(ItemColorsSO)
};

}
