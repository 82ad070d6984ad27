/*
 * Chooses a daily hunt in two stages: first a rifle that the player might still want, then a hunt
 * that is played with it. The choice is kept by its id in the player data, so later calls return
 * the same hunt while that id is known and its rifle is still missing. Wishes that no hunt meets
 * are dropped, so a hunt is found whenever there is one at all.
 */
#include "game/level/DailyHunt.h"

#include "game/backend/ServerTime.h"
#include "game/content/DailyHunting.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Lists.h"
#include "game/level/GameMissionData.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"
#include "game/player/TierProgress.h"

#include <stdexcept>

namespace game {

namespace {

bool IsMissing(int gun) {
    const OwnedGunData* owned = PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, gun);
    return !owned || !owned->IsOwned();
}

// Tiers count from 1 and the array from 0, hence the minus one. A start above the last tier skips
// the loop and gives 0.
int FindMissing(int fromTier) {  // the first premium rifle from there up that the player lacks; 0: none
    for (int tier = fromTier; tier <= Constants::TIERS_COUNT; ++tier)
        if (IsMissing(Constants::premiumGunsArray[tier - 1])) return Constants::premiumGunsArray[tier - 1];
    return 0;
}

// The rifle of the hunt: one that the player could still buy, of their own tier while they are new to it.
int ChooseGun() {
    constexpr int bossesForGun = 3;
    const PrefsContainer& prefs = PlayerData::Prefs();
    const int tier = prefs.latestTier, own = Constants::premiumGunsArray[tier - 1], higher = FindMissing(tier + 1);
    // The rifle of the own tier is chosen while fewer than three bosses are counted, or when no
    // higher one is missing. With 2 it is still the own one, with 3 the higher.
    if (IsMissing(own) && (!higher || PlayerProgress::GetTierProgress(tier).tierBossMissionNo < bossesForGun))
        return own;
    if (higher) return higher;

    // From here on the own rifle and all higher ones are owned, so only lower ones can be missing.
    // If none is, all rifles stay in the draw.
    std::vector<int> guns(std::begin(Constants::premiumGunsArray), std::end(Constants::premiumGunsArray));
    if (std::ranges::any_of(guns, IsMissing)) std::erase_if(guns, [](int gun) { return !IsMissing(gun); });
    // The last played rifle is left out only while another remains, so the list isn't emptied.
    if (guns.size() > 1) std::erase(guns, prefs.dailyLastPlayedGunID);
    return GetRandom(guns);
}

// A wish, not a demand: of hunts with rifles 4, 7 and 7, wanting 7 leaves two, while wanting 9
// leaves all three.
template<class Condition> void Prefer(std::vector<const DailyHunting*>& hunts, Condition isWanted) {
    if (std::ranges::any_of(hunts, isWanted)) std::erase_if(hunts, std::not_fn(isWanted));
}

}

GameMissionData SelectDailyHunt() {
    const auto& hunts = global<GameDataHolder>().dailyHuntingMissions;
    const PrefsContainer& prefs = PlayerData::Prefs();
    // A reference, so that the assignment below keeps the choice for the next call.
    int& today = global<PlayerData>().currentDailyHuntID;
    const DailyHunting* chosen = hunts.Find(today);
    if (!chosen || !IsMissing(chosen->gunID)) {
        std::vector<const DailyHunting*> candidates;
        for (const auto& [id, hunt] : hunts) candidates.push_back(&hunt);
        // The rifle is drawn once, when the lambda is made; drawn anew for each hunt it could
        // differ between them. It comes before the wish for another mission and so outweighs it.
        Prefer(candidates, [gun = ChooseGun()](const DailyHunting* hunt) { return hunt->gunID == gun; });
        Prefer(candidates, [&](const DailyHunting* hunt) { return hunt->missionID != prefs.lastPlayedDailyHuntID; });
        // Prefer leaves at least one of what it gets, so this happens only without any hunts in
        // the data.
        if (candidates.empty()) throw std::runtime_error("there are no daily hunts");
        chosen = GetRandom(candidates);
        today = chosen->id;
    }
    return GameMissionData::CreateDailyHunt(*chosen);
}

int GetDailyHuntUnlockSecondsLeft() { return GetSecondsUntil(std::optional(PlayerData::Prefs().dailyHuntResetDate)); }

void SetCurrentDailyHuntingMission(int id) {
    PlayerData::Prefs().currentDailyHuntingMission = id;
    PlayerData::Prefs().lastDailyHuntDate = ServerTime();
}

}
