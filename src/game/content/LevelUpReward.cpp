/*
 * Words a level-up reward for display and draws one from a list of table ids by weighted chance.
 */
#include "game/content/LevelUpReward.h"

#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Lists.h"

namespace game {

StringData LevelUpReward::GetRewardAmountText() const {
    // A weapon id that finds no rifle falls through to the item, so there is still a text to show.
    const Gun* gun = weaponId != 0 ? GameDataHolder::GetGun(WeaponType::SniperRifle, weaponId) : nullptr;
    if (gun) return gun->GetGunName();
    const bool isMoney = item.rewardId == Constants::DIAMOND_ID || item.rewardId == Constants::GOLD_ID;
    if (isMoney) return ToStringCurrency(item.amount);
    if (item.rewardId == Constants::SNIPER_RIFLE_BLUEPRINT) return item.amount;
    const StringData name = item.GetName();
    return {std::to_string(item.amount) + " " + name.text, name.sizeMod};
}

const LevelUpReward* LevelUpReward::Draw(const std::vector<int>& ids) {
    std::vector<const LevelUpReward*> rewards;
    for (const int id : ids)
        if (const LevelUpReward* reward = global<GameDataHolder>().levelUpAds.Find(id)) rewards.push_back(reward);
    if (rewards.empty()) return nullptr;
    // The chances use up the drawn number in turn: with 0.5 and 0.3, a draw of 0.6 leaves 0.1,
    // then -0.2, which picks the second.
    float left = RandomReal(0, 1);
    for (const LevelUpReward* reward : rewards)
        if ((left -= reward->chance) < 0) return reward;
    // Reached when the chances add up to less than the draw; then each found row is equally
    // likely.
    return GetRandom(rewards);
}

}
