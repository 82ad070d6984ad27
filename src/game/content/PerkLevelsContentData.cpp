/*
 * Looks up levels of permanent perks; the highest level is the row count, so ids must run from 1
 * without gaps.
 */
#include "game/content/PerkLevelsContentData.h"

#include "game/content/GameDataHolder.h"

namespace game {

const PerkLevelsContentData* PerkLevelsContentData::Get(int id) {
    return global<GameDataHolder>().characterPerkLevels.Find(id);
}
int PerkLevelsContentData::GetMaxLevel() { return global<GameDataHolder>().characterPerkLevels.Count(); }

}
