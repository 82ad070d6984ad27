/*
 * Looks colours up in a palette by index and wraps text in them. The derived palettes only turn
 * their own key, a quality or an item id, into such an index.
 */
#include "game/content/ColorMapSO.h"

#include "engine/core/Describe.h"
#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"

namespace game {

DESCRIBE(ColorMapSO) { FIELDS(legend, colorPalette); }
DESCRIBE(QualityColorsSO, ColorMapSO) {}
DESCRIBE(ItemColorsSO, ColorMapSO) {}

Colour ColorMapSO::GetColor(int no) const {
    // The test for a negative index must come before the cast to size_t, which would make it huge.
    // QualityColorsSO relies on it too: a quality of 0 becomes index -1 and gives white.
    return no >= 0 && no < int(colorPalette.size()) ? colorPalette[std::size_t(no)] : Colour{1, 1, 1, 1};
}

std::string ColorMapSO::ColoredText(const std::string& inputText, int colorNo) const {
    return StringManager::ColoredText(inputText, GetColor(colorNo));
}

Colour ItemColorsSO::GetColor(int itemID) const {
    switch (itemID) {
    case Constants::GOLD_ID: return ColorMapSO::GetColor(0);
    case Constants::DIAMOND_ID: return ColorMapSO::GetColor(1);
    // The three blueprints share one entry, so a palette for items needs three colours: gold,
    // diamonds, blueprints.
    case Constants::SNIPER_RIFLE_BLUEPRINT:
    case Constants::SHOTGUN_RIFLE_BLUEPRINT:
    case Constants::ASSAULT_RIFLE_BLUEPRINT: return ColorMapSO::GetColor(2);
    default: return {1, 1, 1, 1};
    }
}

}
