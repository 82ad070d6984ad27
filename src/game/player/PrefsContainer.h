// The whole saved state of one player. Its document is JSON; each key bears the name of its field, and what no longer
// has a use is still read and written back.
#pragma once

#include "engine/core/Date.h"
#include "engine/core/Dictionary.h"
#include "game/backend/RankData.h"
#include "game/player/CharacterPrefs.h"
#include "game/player/ExterminationLeaderboardData.h"
#include "game/player/ItemsBackpack.h"
#include "game/player/OwnedGunData.h"
#include "game/player/ProgressData.h"
#include "game/player/PvPPrefsLootboxes.h"
#include "game/player/SpecialOfferPrefs.h"
#include "game/player/TierProgress.h"
#include "game/player/TutorialProgress.h"

namespace game {

struct ItemData {
    int amount = 0;
    DESCRIBED(ItemData)
};

struct AchievementState {  // of a bounty
    int progress = 0;
    int level = 0;  // levels claimed
    bool maxed = false;
    DESCRIBED(AchievementState)
};

struct PrefsContainer {
    PrefsContainer();  // what a document that lacks keys leaves
    void Init();       // a new player's state; it must be the current one
    void OnLoaded();   // brings an older or damaged state to the present form
    void CheckAppVersion();
    void TakeSettings(const PrefsContainer& other);  // what the player has set in the options

    int GetItem(int id) const;
    void SetItem(int id, int value);
    std::deque<OwnedGunData>* GetGuns(WeaponType type);
    std::vector<const OwnedGunData*> OwnedRifles() const;  // that can be used in this version

    // Items, level and progress.
    std::vector<ItemData> items;  // by id
    int rank = 0;                 // the player's level
    int xpCurrentLevel = 0;
    int totalGoldGained = 0;
    float timeSpentInGame = 0;  // seconds
    long long timestamp = 0;    // of the save before
    int latestTier = 0;
    std::array<TierProgress, 5> tierProgress;
    std::array<int, 5> survivalTierPoints{};
    Dictionary<std::string, AchievementState> bountiesData;
    float appVersion = 0;

    // Weapons, backpack and character.
    std::deque<OwnedGunData> ownedSniperRifles, ownedShotguns, ownedAssaultRifles;  // by gun id, from 1
    std::array<int, 3> equipedWeapons{};                                            // gun ids, by weapon type, from 1
    std::array<int, 15> weaponUsedAmount{};
    ItemsBackpack itemsBackPack;
    CharacterPrefs characterPrefs;
    PvPPrefsLootboxes pvpLootboxes;
    RankData pvpRankData;

    // Modes and daily data.
    int currentDailyHuntingMission = 0;
    std::optional<Date> lastDailyHuntDate;
    Date dailyHuntResetDate;
    bool dailyHuntCompleted = false;
    int dailyLastPlayedGunID = -1, lastPlayedDailyHuntID = -1;
    int newHuntWaiting = 0;
    Date dailyMissionResetDate;
    std::vector<ProgressData> dailyMissionProgress;
    std::vector<int> dailyMissionCompleted;
    Date survivalResetTime;
    Difficulty selectedExterminationDifficulty = Difficulty::Easy;
    std::array<int, 5> lastPlayedExtermination{};
    ExterminationLeaderboardData exterminationLeaderboard;
    std::optional<Date> lastDailyDate;
    int lastDailyRewardTier = 0;
    std::optional<std::string> firstDailyRewardDayDate, lastDailyRewardClaimDate;
    Date lastPlayInRowDate;
    std::string freeboxTimerDate;  // a date's text; empty before the first
    SpecialOfferPrefs specialOfferPrefs;
    int specialOfferOpenCount = 0;
    std::array<bool, 4> bonusFinished{};
    Date bonusLastDate;
    int bonusGiftId = 0;
    int dailyFreeBox = 0, everyFreeBox = 0;

    // Settings and account.
    bool musicEnabled = false, soundEnabled = false;
    float soundVolume = 50, musicVolume = 50, sensitivity = 50;
    Dictionary<std::string, std::string> padConfigurations;
    bool noAds = false;
    bool acceptedPolicy = false;
    std::string customPlayfabAccountID;  // the login: never in a log
    std::string leaderboardNick;
    bool guestPlayer = false, playerNameSet = false;
    std::optional<std::string> language;
    bool forcedEn = false;
    int rated = 0;
    bool dontsaskEnabled = false;
    int MoPubAdsEnabled = 0;
    bool AdsAvailable = false;
    int sessionCnt = 0, sessionCntRater = 0;
    int itemHelperPopupCnt = 0;

    // Statistics.
    int headShotsCount = 0, heartShotsCount = 0, brainShotsCount = 0, lungShotsCount = 0;
    int totalShots = 0, shotsInTarget = 0;
    int totalZombieKilled = 0, totalDinoKilled = 0, totalPreyKilled = 0, totalHunterKilled = 0;
    int totalQteWon = 0, qteWinCnt = 0, qteFailCnt = 0;
    int totalPurchaseCnt = 0;
    int timeBonusesGained = 0, noscopeBonusesGained = 0, accuracyBonusesGained = 0;
    bool wasRaterCompleted = false, addTutorialCrystalBullet = false, tutorialDailyMissionRandomed = false;
    std::array<std::vector<int>, 5> freelancePreyPlayedMissions, freelanceHunterPlayedMissions;

    // For the analytics.
    int timeToComplete = 0, restartAmount = 0, missionRestartAmount = 0, bossRestartAmount = 0;
    int mission2Shoots = 0, boss1Shoots = 0, wantedAmount = 0, survivalAmount = 0;
    Date firstStartDate;
    bool firstDateSet = false, firstDayDone = false, firstPurchaseDone = false;
    Date lastExterminationDate;
    bool unFocused = false;
    int firstSessionTime = 0;
    bool firstSessionSent = false;
    int fromStartTime = 0;
    int softSinceLastBoss = 0, softSinceLastStory = 0;
    int grindBossWanted = 0, grindBossSurvival = 0, grindBossExtermination = 0;
    int grindStoryWanted = 0, grindStorySurvival = 0, grindStoryExtermination = 0, grindTotal = 0;
    int wantedDailyWins = 0;
    int bossAttemptAmount = 0, storyAttemptAmount = 0, dailyAttemptAmount = 0, exterminationAttemptAmount = 0;
    int survivalAttemptAmount = 0;
    Date lastDate;
    int exterminationPosition = 0, exterminationSteps = 0, exterminationBadges = 0;
    int exterminationGameplays = 0, exterminationRefills = 0;
    Date exterminationStart;
    bool firstExterminationStarted = false;
    int softEarnedNoAds = 0, softEarnedOnlyAds = 0, softSpent = 0;
    int hardEarnedNoAds = 0, hardEarnedOnlyAds = 0, hardSpent = 0;
    int rewardedGameplays = 0;

    // Tutorials and prompts that were answered.
    TutorialProgress tutorialProgress;
    bool gunCashClicked = false, gunCancelClicked = false, bossHuntClicked = false, bossCancelClicked = false;
    bool boss2HuntClicked = false, skipClicked = false, skipCanceled = false, modCanceled = false;
    bool freeClicked = false, upgradeCancelClicked = false, rankUpClicked = false, rankUpCanceled = false;

    DESCRIBED(PrefsContainer)

private:
    void BoundCounts();
    void EquipOwnedRifle();
    void SwitchModsToPerks();
};

}
