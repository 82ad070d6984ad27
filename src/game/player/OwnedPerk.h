// A perk card in the backpack. A permanent one stays listed there while it lies in a slot of the character.
#pragma once

#include "game/content/PerkCategory.h"
#include "game/content/PerkTypes.h"

#include <optional>

namespace game {

struct PerkContentData;
const PerkContentData* GetPerkContent(PerkCategory category, int id);  // none when there is no such

struct OwnedPerk {
    bool valid = false;  // false: no card
    int id = 0;          // of the content row, which tells its level
    PerkCategory category = PerkCategory::Permanent;
    int amount = 0;  // temporary cards in this stack
    int xp = 0;      // towards the next level
    std::optional<int> perkSlotNo;
    std::optional<PerkTypes> type;

    int GetLevel() const;  // 0 when it is no longer part of the content
    bool IsMaxed() const;
    // Merges a card that gives so much experience; what a card of the highest level gets is lost.
    void Merge(int mergeXP);
    DESCRIBED(OwnedPerk)
};

}
