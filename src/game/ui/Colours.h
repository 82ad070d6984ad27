// The colours that code gives to displays, by what they tell. In a text: StringManager::ColoredText.
#pragma once

#include "engine/core/Maths.h"

namespace game::Colours {

constexpr engine::Colour Hex(unsigned rgb, unsigned alpha = 0xFF) {
    return {float(rgb >> 16 & 0xFF) / 255, float(rgb >> 8 & 0xFF) / 255, float(rgb & 0xFF) / 255, float(alpha) / 255};
}

inline constexpr engine::Colour accent = Hex(0xF2A83B);  // chosen, due, under way
inline constexpr engine::Colour accentText = Hex(0xF8CF8E);
inline constexpr engine::Colour accentPanel = Hex(0x7A4D14);
inline constexpr engine::Colour textOnAccent = Hex(0x22160B);

inline constexpr engine::Colour good = Hex(0x8FDB8A);    // owned, gained, strong enough; prey
inline constexpr engine::Colour danger = Hex(0xFF8A75);  // too weak; predators
inline constexpr engine::Colour done = Hex(0x6CC06A);    // a full bar
inline constexpr engine::Colour wantedOrgan = Hex(0xE53139);

inline constexpr engine::Colour special = Hex(0x86BBF0);  // the reward that ends a week
inline constexpr engine::Colour specialText = Hex(0xC6DBF0);
inline constexpr engine::Colour specialPanel = Hex(0x27508A);

inline constexpr engine::Colour text = Hex(0xEEF3F6);
inline constexpr engine::Colour quietText = Hex(0x9FB0BC);
inline constexpr engine::Colour quietFrame = Hex(0x4A5C69);
inline constexpr engine::Colour quietPanel = Hex(0x1B252E);
inline constexpr engine::Colour tab = Hex(0xFFFFFF, 0x14);
inline constexpr engine::Colour tabText = Hex(0xDCE2E4);
inline constexpr engine::Colour gunPanel = Hex(0x10161C, 0xE6);
inline constexpr engine::Colour premiumGunPanel = Hex(0x3A2C5C, 0xF0);

}
