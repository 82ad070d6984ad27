/*
 * Looks up colours by number and hands them on as hex or coloured text; numbers outside the
 * palette give the default colour.
 */
#include "game/ui/ColorMapSO.h"

#include "engine/core/Describe.h"
#include "game/foundation/Constants.h"
#include "game/ui/StringManager.h"

namespace game {

DESCRIBE(ColorMapSO) { FIELDS(legend, colorPalette); }
DESCRIBE(QualityColorsSO, ColorMapSO) {}
DESCRIBE(ItemColorsSO, ColorMapSO) {}

std::optional<Colour> ColorMapSO::Find(int no) const {
    return no >= 0 && no < int(colorPalette.size()) ? std::optional(colorPalette[std::size_t(no)]) : std::nullopt;
}

// GetColor is not virtual, so the number is a plain palette index here, also on the derived maps.
std::string ColorMapSO::GetHex(int no) const { return StringManager::GetHex(GetColor(no)); }

std::string ColorMapSO::ColoredText(const std::string& inputText, int colorNo) const {
    return StringManager::ColoredText(inputText, GetColor(colorNo));
}

Colour ItemColorsSO::GetColor(int itemId) const {
    // Item ids are no palette indices: gold takes entry 0, diamonds 1, all three blueprints 2.
    switch (itemId) {
    case Constants::GOLD_ID: return ColorMapSO::GetColor(0);
    case Constants::DIAMOND_ID: return ColorMapSO::GetColor(1);
    case Constants::SNIPER_RIFLE_BLUEPRINT:
    case Constants::SHOTGUN_RIFLE_BLUEPRINT:
    case Constants::ASSAULT_RIFLE_BLUEPRINT: return ColorMapSO::GetColor(2);
    default: return {};
    }
}

}
