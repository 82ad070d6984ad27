/*
 * Sets up a new player's state, brings a loaded one into order and gives access to its items and
 * guns. A new state goes through Init, which ends in OnLoaded; a loaded one goes to OnLoaded
 * directly. The switch of old addons to perks needs the content, so CheckAppVersion is called
 * again by LoadGameData once that is there. The field lists at the end describe the state, and
 * BoundCounts walks the one of PrefsContainer.
 */
#include "game/player/PrefsContainer.h"

#include "engine/core/Describe.h"
#include "game/backend/ServerTime.h"
#include "game/content/GameDataHolder.h"
#include "game/content/ModificatorsManager.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PlayerItems.h"
#include "game/player/SurvivalLeaderboard.h"

#include <algorithm>
#include <map>

namespace game {

namespace {

// One record for each gun, at its place, with a slot for each level: whatever a damaged state lacks is made anew. Those
// that only a later version knows stay behind them.
void CompleteGuns(std::deque<OwnedGunData>& guns, WeaponType type, int count) {
    // Built beside the old list, so wrong order and duplicates vanish. From guns 3, 1, 1 and a
    // count of 3 come the first record of 1, a new 2 and the old 3. Numbers below 1 are dropped.
    std::deque<OwnedGunData> complete;
    for (int id = 1; id <= count; ++id) {
        const auto found = std::ranges::find(guns, id, &OwnedGunData::gunID);
        OwnedGunData& gun = complete.emplace_back(found == guns.end() ? OwnedGunData(type, id) : *found);
        gun.weaponType = type;
        gun.weaponLevel = std::clamp(gun.weaponLevel, 0, Constants::MOST_WEAPON_LEVELS);
        // A gun of level 4 with two slots gets slots 2 and 3, both unlocked. Slots beyond the
        // level are left alone.
        while (int(gun.addonSlots.size()) < gun.weaponLevel)
            gun.addonSlots.push_back({.slotID = int(gun.addonSlots.size()), .unlocked = true});
    }
    // For these the index no longer tells the number: with a count of 10, gun 12 may stand at
    // index 10. That is why OwnedRifles leaves them out.
    std::ranges::copy_if(guns, std::back_inserter(complete), [&](const auto& gun) { return gun.gunID > count; });
    guns = std::move(complete);
}

}

// The 20 places are only a start; SetItem makes more when a higher id comes.
PrefsContainer::PrefsContainer() : items(20) {
    for (int i = 0; i < Constants::TIERS_COUNT; ++i) tierProgress[std::size_t(i)] = TierProgress(i + 1);
}

// Has to run on the state that is already installed, as ResetPrefs does: the refills below go
// through PlayerItems, which works on the current state and not on this object.
void PrefsContainer::Init() {
    // ReadPrefs refuses a state whose rank isn't above 0, so a new player needs one before the
    // first save.
    rank = 1;
    AdsAvailable = true;
    musicEnabled = soundEnabled = true;
    latestTier = 1;
    currentDailyHuntingMission = -1;
    newHuntWaiting = 1;
    itemHelperPopupCnt = -1;
    sessionCnt = 1;
    timestamp = static_cast<long long>(ServerPlayerTime().seconds);
    PlayerItems::Refill(Constants::ENERGY_ID);
    PlayerItems::Refill(Constants::EXTERMINATION_ENERGY_ID);
    // Set directly, so that the starting amounts count neither as gained nor raise an event.
    SetItem(Constants::GOLD_ID, ModificatorsManager::GetInt("StartGoldAmount"));
    SetItem(Constants::DIAMOND_ID, ModificatorsManager::GetInt("StartPremiumAmount"));
    SurvivalLeaderboard::ResetTries();
    PlayerGoals::ResetDailyMission();
    OnLoaded();
}

// Must bear being run again on a state that is already in order. The guns are completed before a
// rifle is chosen from them, and the latest tier is bounded before the tiers are opened by it.
void PrefsContainer::OnLoaded() {
    BoundCounts();
    CompleteGuns(ownedSniperRifles, WeaponType::SniperRifle, Constants::SNIPER_RIFLES_COUNT);
    CompleteGuns(ownedShotguns, WeaponType::Shotgun, Constants::SHOTGUNS_COUNT);
    CompleteGuns(ownedAssaultRifles, WeaponType::AssaultRifle, Constants::ASSAULT_RIFLES_COUNT);
    latestTier = std::clamp(latestTier, 1, Constants::TIERS_COUNT);
    for (int tier = 1; tier <= Constants::TIERS_COUNT; ++tier) {
        TierProgress& progress = tierProgress[std::size_t(tier - 1)];
        progress.tier = tier;
        // Only ever opens: a latest tier of 3 opens 1 to 3, and a higher one that is already open
        // stays so.
        progress.unlocked |= tier <= latestTier;
        // One past the last is allowed, since the number is that of the next mission: it means
        // that all of the tier are won. The same goes for the bosses.
        progress.tierStoryMissionNo = std::clamp(progress.tierStoryMissionNo, 1, Constants::MISSIONS_PER_TIER + 1);
        progress.tierBossMissionNo = std::clamp(progress.tierBossMissionNo, 1, Constants::BOSSES_PER_TIER + 1);
        progress.lastSelectedSurvivalDifficulty =
            std::clamp(progress.lastSelectedSurvivalDifficulty, Difficulty::Easy, Difficulty::Hard);
    }
    rank = std::max(rank, 1);
    selectedExterminationDifficulty =
        std::clamp(selectedExterminationDifficulty, Difficulty::Easy, Difficulty::Extreme);
    EquipOwnedRifle();

    // Does nothing while the content isn't there.
    CheckAppVersion();
    characterPrefs.CheckPlaces();
    characterPrefs.CheckEquipmentParts();
    // Boxes that are counted as plain items move to the backpack, where PlayerItems puts new ones
    // too.
    for (const int box :
         {Constants::UNCOMMON_BOX, Constants::RARE_LOOT_BOX, Constants::EPIC_LOOT_BOX, Constants::LEGENDARY_LOOT_BOX}) {
        if (GetItem(box) < 1) continue;
        itemsBackPack.AddLootbox(Constants::GetLootboxOfItem(box), GetItem(box));
        // Without this, the next check would hand out the same boxes again.
        SetItem(box, 0);
    }
}

// None stands so near to the highest number that it could run over it, however long he plays on.
void PrefsContainer::BoundCounts() {
    // An int goes up to about 2.1 billion, so more than a billion is left to count on.
    constexpr int most = 1'000'000'000;
    for (const Field& field : StaticType().fields) {
        // Takes only fields that are an int themselves. Numbers inside the items, guns or tiers
        // aren't reached from here.
        if (field.kind != &fieldKind<int>) continue;
        int& count = *static_cast<int*>(FoundField{&field, this}.Place());
        count = std::clamp(count, -most, most);
    }
}

// The one in hand may have been dropped from the game since.
void PrefsContainer::EquipOwnedRifle() {
    // Index 0 is the place of the sniper rifle. If the one there isn't owned, the first owned one
    // takes over, and 0 stands for none.
    int& equipped = equipedWeapons[0];
    const auto owned = OwnedRifles();
    if (std::ranges::find(owned, equipped, &OwnedGunData::gunID) == owned.end())
        equipped = owned.empty() ? 0 : owned.front()->gunID;
}

// Before 1.073 some addons did what perks do now. Their quality needs the content.
void PrefsContainer::CheckAppVersion() {
    // The version is raised only together with the switch, so a call that comes too early leaves
    // both to a later one.
    if (appVersion <= 1.072 && global<GameDataHolder>().initialized) {
        SwitchModsToPerks();
        appVersion = Constants::appVersion;
    }
}

void PrefsContainer::TakeSettings(const PrefsContainer& other) {
    musicEnabled = other.musicEnabled, soundEnabled = other.soundEnabled;
    musicVolume = other.musicVolume, soundVolume = other.soundVolume;
    sensitivity = other.sensitivity;
    padConfigurations = other.padConfigurations;
}

// Gathers the perks from the rifles' slots and the backpack, then adds them. An addon's number
// holds both kind and quality: 12 is kind 12 / 5 + 1 = 3 and quality 12 % 5 + 1 = 3.
void PrefsContainer::SwitchModsToPerks() {
    std::multimap<int, int, std::greater<>> perks;  // by level: a card keeps that of the first, the others improve it
    // Notes the perk and returns true when the addon is one of the three kinds that were replaced;
    // the caller then takes the addon away. For other kinds it changes nothing.
    const auto trySwitch = [&](AddonType type, Quality quality) {
        constexpr int levels[] = {1, 3, 5, 7, 10};  // by quality
        // Quality 3 gives level 5, and a quality outside 1 to 5 counts as the nearest one.
        const int level = levels[std::clamp(int(quality) - 1, 0, 4)];
        // Each kind has its own stretch of perk numbers, with the level added to its start: level
        // 5 gives perk 5, 20 or 35.
        switch (type) {
        case AddonType::SurvivalRankedPointsMod: perks.emplace(level, level); return true;
        case AddonType::ExterminationBadgesMod: perks.emplace(level, 15 + level); return true;
        case AddonType::EarnGoldMod: perks.emplace(level, 30 + level); return true;
        default: return false;
        }
    };
    // The content has no rows for them any more, but all addons are numbered by kind and quality.
    for (OwnedGunData& gun : ownedSniperRifles)
        for (AddonSlotData& slot : gun.addonSlots)
            if (!slot.IsEmpty() && trySwitch(AddonType(slot.addonPlaced / 5 + 1), Quality(slot.addonPlaced % 5 + 1)))
                slot.addonPlaced = -1;
    // The test does the switching as well, so exactly those addons go whose perk was noted.
    std::erase_if(itemsBackPack.ownedAddons,
                  [&](const auto& addon) { return trySwitch(addon.addonType, addon.quality); });
    // Added only now, so that the highest level comes first no matter whether it was found on a
    // rifle or in the backpack.
    for (const auto& [level, perk] : perks) itemsBackPack.AddPermanentPerk(perk);
}

// An id without a place reads as 0, so callers needn't ask whether the item was ever had.
int PrefsContainer::GetItem(int id) const {
    return id >= 0 && id < int(items.size()) ? items[std::size_t(id)].amount : 0;
}

// Takes ids from 0 to 999 and ignores others. Id 25 with 20 places makes the list 26 long. The
// value is stored as it is: limits and events are up to PlayerItems.
void PrefsContainer::SetItem(int id, int value) {
    constexpr int mostItems = 1000;  // a faulty id must not fill the memory
    if (id < 0 || id >= mostItems) return;
    if (id >= int(items.size())) items.resize(std::size_t(id) + 1);
    items[std::size_t(id)].amount = value;
}

// The pointers lead into the list of rifles and are stale once CompleteGuns has replaced it. After
// that check the order is by number, so the front is the lowest one owned.
std::vector<const OwnedGunData*> PrefsContainer::OwnedRifles() const {
    std::vector<const OwnedGunData*> owned;
    for (const OwnedGunData& rifle : ownedSniperRifles)
        if (rifle.IsOwned() && rifle.gunID <= Constants::SNIPER_RIFLES_COUNT) owned.push_back(&rifle);
    return owned;
}

// Null for a type without a list of its own; PlayerWeapons relies on that to turn such types away.
std::deque<OwnedGunData>* PrefsContainer::GetGuns(WeaponType type) {
    switch (type) {
    case WeaponType::SniperRifle: return &ownedSniperRifles;
    case WeaponType::Shotgun: return &ownedShotguns;
    case WeaponType::AssaultRifle: return &ownedAssaultRifles;
    case WeaponType::All: break;
    }
    return nullptr;
}

DESCRIBE(ItemData) { FIELDS(amount); }
DESCRIBE(AchievementState) { FIELDS(progress, level, maxed); }
DESCRIBE(ProgressData) { FIELDS(id, progress, claimed); }
DESCRIBE(SpecialOfferPrefs) { FIELDS(currentOfferId, currentOfferType, currentOfferTimeStr, lastTier); }
// A new member has to be named here as well, or BoundCounts won't see it and the description of
// the state lacks it.
DESCRIBE(PrefsContainer) {
    FIELDS(items, rank, xpCurrentLevel, totalGoldGained, timeSpentInGame, timestamp, latestTier, tierProgress,
           survivalTierPoints, bountiesData, appVersion, ownedSniperRifles, ownedShotguns, ownedAssaultRifles,
           equipedWeapons, weaponUsedAmount, itemsBackPack, characterPrefs, pvpLootboxes, pvpRankData,
           currentDailyHuntingMission, lastDailyHuntDate, dailyHuntResetDate, dailyHuntCompleted, dailyLastPlayedGunID,
           lastPlayedDailyHuntID, newHuntWaiting, dailyMissionResetDate, dailyMissionProgress, dailyMissionCompleted,
           survivalResetTime, selectedExterminationDifficulty, lastPlayedExtermination, exterminationLeaderboard,
           lastDailyDate, lastDailyRewardTier, firstDailyRewardDayDate, lastDailyRewardClaimDate, lastPlayInRowDate,
           freeboxTimerDate, specialOfferPrefs, specialOfferOpenCount, bonusFinished, bonusLastDate, bonusGiftId,
           dailyFreeBox, everyFreeBox, musicEnabled, soundEnabled, soundVolume, musicVolume, sensitivity,
           padConfigurations, noAds, acceptedPolicy, customPlayfabAccountID, leaderboardNick, guestPlayer,
           playerNameSet, language, forcedEn, rated, dontsaskEnabled, MoPubAdsEnabled, AdsAvailable, sessionCnt,
           sessionCntRater, itemHelperPopupCnt, headShotsCount, heartShotsCount, brainShotsCount, lungShotsCount,
           totalShots, shotsInTarget, totalZombieKilled, totalDinoKilled, totalPreyKilled, totalHunterKilled,
           totalQteWon, qteWinCnt, qteFailCnt, totalPurchaseCnt, timeBonusesGained, noscopeBonusesGained,
           accuracyBonusesGained, wasRaterCompleted, addTutorialCrystalBullet, tutorialDailyMissionRandomed,
           freelancePreyPlayedMissions, freelanceHunterPlayedMissions, timeToComplete, restartAmount,
           missionRestartAmount, bossRestartAmount, mission2Shoots, boss1Shoots, wantedAmount, survivalAmount,
           firstStartDate, firstDateSet, firstDayDone, firstPurchaseDone, lastExterminationDate, unFocused,
           firstSessionTime, firstSessionSent, fromStartTime, softSinceLastBoss, softSinceLastStory, grindBossWanted,
           grindBossSurvival, grindBossExtermination, grindStoryWanted, grindStorySurvival, grindStoryExtermination,
           grindTotal, wantedDailyWins, bossAttemptAmount, storyAttemptAmount, dailyAttemptAmount,
           exterminationAttemptAmount, lastDate, exterminationPosition, exterminationSteps, exterminationBadges,
           exterminationGameplays, exterminationRefills, exterminationStart, firstExterminationStarted, softEarnedNoAds,
           softEarnedOnlyAds, softSpent, hardEarnedNoAds, hardEarnedOnlyAds, hardSpent, rewardedGameplays,
           survivalAttemptAmount, tutorialProgress, gunCashClicked, gunCancelClicked, bossHuntClicked,
           bossCancelClicked, boss2HuntClicked, skipClicked, skipCanceled, modCanceled, freeClicked,
           upgradeCancelClicked, rankUpClicked, rankUpCanceled);
}

}
