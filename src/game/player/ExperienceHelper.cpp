/*
 * Works out the player's level and progress from the lifetime experience, the stored rank and the
 * level table. Adding experience leaves the rank alone; LevelUp raises it by one a call, so after
 * a large gain it must be called again while IsLevelUpDue holds.
 */
#include "game/player/ExperienceHelper.h"

#include "game/content/GameDataHolder.h"
#include "game/content/LevelUpPrize.h"
#include "game/foundation/Constants.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

// The row count serves as the highest level, which requires levels numbered from 1 without gaps.
int GetTopLevel() { return global<GameDataHolder>().levelUpPrizes.Count(); }

// A level beyond the table's end counts as the last one.
LevelUpPrize GetLevel() {
    const int level = std::min(PlayerData::Prefs().rank, GetTopLevel());
    const LevelUpPrize* row = global<GameDataHolder>().levelUpPrizes.Find(level);
    return row ? *row : LevelUpPrize();
}

}

bool ExperienceHelper::IsTopLevel() { return PlayerData::Prefs().rank >= GetTopLevel(); }

void ExperienceHelper::AddExperience(int value) {
    if (!IsTopLevel()) PlayerItems::Add(Constants::XP_ID, value);
}

int ExperienceHelper::LevelReached(const PrefsContainer& prefs) {
    const auto& levels = global<GameDataHolder>().levelUpPrizes;
    int level = prefs.rank;
    // With rank 3, 500 experience and sums of 400 for level 4 and 600 for level 5, it passes 4,
    // stops at 5 and returns 4.
    for (const LevelUpPrize* next; (next = levels.Find(level + 1)) != nullptr; ++level)
        if (prefs.GetItem(Constants::XP_ID) < next->sumXpNeeded) break;
    return level;
}

bool ExperienceHelper::IsLevelUpDue() { return LevelReached(PlayerData::Prefs()) > PlayerData::Prefs().rank; }

void ExperienceHelper::LevelUp() {
    if (!IsLevelUpDue()) return;
    ++PlayerData::Prefs().rank;
}

int ExperienceHelper::GetExperienceOfLevel() {
    const int gained = std::max(PlayerItems::Get(Constants::XP_ID) - GetLevel().sumXpNeeded, 0);
    // Below the top, the gain may exceed what the level asks for while a step is due.
    return IsTopLevel() ? std::min(gained, LevelUpExpNeeded()) : gained;
}

int ExperienceHelper::LevelUpExpNeeded() { return GetLevel().xpNeeded; }
int ExperienceHelper::ExpLeftForNextLevel() { return std::max(LevelUpExpNeeded() - GetExperienceOfLevel(), 0); }

float ExperienceHelper::PercentToLevelUp() {
    // Also keeps the division below from a zero divisor.
    if (IsTopLevel() || LevelUpExpNeeded() <= 0) return 1;
    return std::clamp(float(GetExperienceOfLevel()) / float(LevelUpExpNeeded()), 0.0f, 1.0f);
}

}
