/*
 * Draws one of the given video rewards by their chances.
 */
#include "game/economy/LevelUpReward.h"

#include "game/content/GameDataHolder.h"
#include "game/foundation/Lists.h"

namespace game {

const LevelUpReward* LevelUpReward::Draw(const std::vector<int>& ids) {
    std::vector<const LevelUpReward*> rewards;
    for (const int id : ids)
        if (const LevelUpReward* reward = global<GameDataHolder>().levelUpAds.Find(id)) rewards.push_back(reward);
    if (rewards.empty()) return nullptr;
    // With chances 0.5, 0.3 and 0.2, a draw of 0.6 falls to 0.1 and then below 0: the second is
    // taken.
    float left = RandomReal(0, 1);
    for (const LevelUpReward* reward : rewards)
        if ((left -= reward->chance) < 0) return reward;
    // Reached when the chances add up to less than the number drawn.
    return GetRandom(rewards);
}

}
