/*
 * Looks up the content row behind a perk card and merges experience into it. The level isn't
 * stored in the card: it is read from the row that id names, so a level gained in Merge is a step
 * of id to the next row.
 */
#include "game/player/OwnedPerk.h"

#include "engine/core/Describe.h"
#include "game/content/PerkContentData.h"
#include "game/content/PerkLevelsContentData.h"

namespace game {

const PerkContentData* GetPerkContent(PerkCategory category, int id) {
    switch (category) {
    case PerkCategory::Permanent: return PermanentPerkContentData::Get(id);
    case PerkCategory::Temporary: return TemporaryPerkContentData::Get(id);
    case PerkCategory::Any: break;
    }
    return nullptr;
}

int OwnedPerk::GetLevel() const {
    const PerkContentData* content = GetPerkContent(category, id);
    return content ? content->levelId : 0;
}

bool OwnedPerk::IsMaxed() const { return GetLevel() >= PerkLevelsContentData::GetMaxLevel(); }

void OwnedPerk::Merge(int mergeXP) {
    while (!IsMaxed()) {
        const auto* level = PerkLevelsContentData::Get(GetLevel());
        if (!level || xp + mergeXP < level->levelUpXP) {
            xp += mergeXP;
            return;
        }
        // With 80 of 100 points, a merge of 50 spends 20 here, starts the next level at 0 and
        // carries 30 into the next round.
        mergeXP -= level->levelUpXP - xp;
        xp = 0;
        ++id;  // the rows of a type follow each other by level
    }
}

DESCRIBE(OwnedPerk) { FIELDS(valid, id, category, amount, xp, perkSlotNo, type); }

}
