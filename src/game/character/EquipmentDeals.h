// What the character's room sells: clothes, their next levels, skipping the deliveries of these, and what is put on for
// some hours, in place of what was there.
#pragma once

#include "game/content/CharacterEqPart.h"
#include "game/economy/Deal.h"

namespace game {

struct EquipmentDeals {
    static Deal BuyWithSoft(CharacterEqPart part, int order);
    static Deal BuyWithHard(CharacterEqPart part, int order);
    static Deal Upgrade(CharacterEqPart part, int order);  // of what is worn; one with a delivery time comes later
    static Deal SkipUpgrade(CharacterEqPart part, int order);
    static Deal Camouflage(int id);
    static Deal Decal(int id);
};

}
