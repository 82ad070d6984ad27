// What the character's room sells for its clothes: the clothes, their next levels, and skipping the deliveries of these.
#pragma once

#include "game/character/CharacterEqPart.h"
#include "game/economy/Deal.h"

namespace game {

struct EquipmentDeals {
    static Deal BuyWithSoft(CharacterEqPart part, int order);
    static Deal BuyWithHard(CharacterEqPart part, int order);
    static Deal Upgrade(CharacterEqPart part, int order);  // of what is worn; one with a delivery time comes later
    static Deal SkipUpgrade(CharacterEqPart part, int order);
};

}
