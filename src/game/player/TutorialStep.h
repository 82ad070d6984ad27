// The steps of the first-run tutorial. Saved states hold their numbers; a step is done when the current one is
// past it.
#pragma once

#include "engine/core/Type.h"

namespace game {

// The numbers have to rise in the order of play, because done means past: with ClaimDailyReward
// (80) as the current step, ShowDailyReward (79) is done and GoToStageMenu (90) is not. A new step
// takes a free number between its neighbours. One in use must not change, or a saved state would
// go on at another step.
enum class TutorialStep {
    // Zero, so that the empty braces in TutorialProgress start a new player here.
    NotStarted = 0,
    TutorialStarted = 1,
    MissionInfo = 5,
    TouchZoomBtn = 30,
    TouchZoomKnob = 31,
    ZoomIn = 40,
    ZoomOut = 45,
    TouchToAim = 50,
    AimAtTarget = 60,
    Shoot = 70,
    WaitForQTE = 71,
    ShowQTEInfoPopup = 72,
    QTETapPhase = 73,
    QTEWellDone = 74,  // never set: past it the first level is won
    GoToMainMenu = 75,
    ShowDailyReward = 79,
    ClaimDailyReward = 80,
    CloseDailyRewardPopup = 81,
    GoToStageMenu = 90,
    GoToArmory = 91,
    BuyFirstGun = 100,
    ConfirmWeaponBuy = 101,
    GoBackToStage = 110,
    PlayMainContract = 130,
    WaitForMissionLoad = 131,
    ShowMissionObjective = 140,
    ShowLifeDetectionPopup = 145,
    InfraAimAtTarget = 150,
    InfraZoomIn = 155,
    InfraTurnOn = 156,
    InfraAimAtLung = 157,
    InfraCompleted = 160,
    BossUnlocked = 161,
    BossHunt1 = 162,
    BossWeaponInfo = 163,
    GoToUpgradeWeapon = 170,
    UpgradeWeapon = 171,
    ConfirmWeaponUpgrade = 172,
    GoBackToStage2 = 175,
    BossHunt2 = 179,
    WaitForBossLoad = 180,
    ShowIngameBossInfo = 181,
    BossCompleted = 182,
    LootBoxRewardPopup = 185,
    GoToCratesShop = 190,
    OpenLootBox = 193,
    LootBoxClaimed = 197,
    WeaponLevelPopup = 200,
    SelectWeaponLevel = 201,
    LevelUpWeapon = 205,
    ConfirmWeaponLevelUp = 206,
    WaitOrSkipImportTime = 209,
    WeaponAddonPopup = 210,
    OpenAddonMenu = 211,
    SelectMod = 214,  // never set
    UseMod = 218,
    UseModConfirm = 219,
    MainTutorialFinished = 300,
    TutorialFinished = 590  // the side tutorials too
};

// The small tutorials that explain a feature when the player first meets it.
enum class AchievementsTutStep { NotTrigerred, OpenAchievemenents, ClaimAchievements, TutorialCompleted };
// Without written numbers the values count from 0 in the order of the list: ShowPopup is 1,
// TutorialCompleted 2. A step put in between would move those after it, and saved states with
// them.
enum class WantedTutorialStep { NotTrigerred, ShowPopup, TutorialCompleted };
enum class DailyHuntTutorialStep { NotTrigerred, ShowInfo, TutorialCompleted };
enum class SurvivalMenuTutorialStep { NotTrigerred, WaitForLoad, ShowInfo, TutorialCompleted };
// 1 is left free, so the values are no gapless index.
enum class SurvivalIngameTutorialStep { NotTrigerred = 0, ShowPopup = 2, ShowInfoCloud = 3, TutorialCompleted = 4 };
// Counted from 0, which makes TutorialCompleted 6; a new step before it would change that number.
enum class ExterminationMenuTutorialStep {
    NotTrigerred,
    WaitForLoad,
    ShowRewardsInfo,
    WaitForLeaderBoardLoad,
    ShowLeaderboardsInfo,
    ShowEnergyInfo,
    TutorialCompleted
};
enum class ExterminationIngameTutorialStep { NotTrigerred = 0, ShowInfoCloud = 2, TutorialCompleted = 3 };
enum class EnergyTutStep { NotTrigerred, Triggered, TapEnergyIcon, BuyEnergyRefill, GoBack, TutorialCompleted };
enum class DailyQuestTutStep { NotTrigerred, OpenDailyQuest, Claim, TutorialCompleted };
// 5 to 9 are free, so steps can be added before the end without touching saved numbers.
enum class LevelupTutStep {
    NotTrigerred = 0,
    WaitingForRoll = 1,
    ShowInfoClaim = 2,
    ShowInfoAdClaim = 3,
    WaitingForAdRoll = 4,
    TutorialCompleted = 10
};
// 5 is free; TutorialCompleted stays the highest, as a comparison by "past it" needs.
enum class BoostTutStep {
    NotTrigerred = 0,
    TutorialStarted = 1,
    ShowPopup = 2,
    InGame = 3,
    ShowIndicator = 4,
    TutorialCompleted = 6
};
enum class MapUnlockedTutorialStep { NotTrigerred, ShowArrowGlow, TutorialCompleted };
// 1 is free here, so the first step after the start is 2.
enum class PowerRechargerTutorialStep {
    NotTrigerred = 0,
    InGame = 2,
    ShowPopup = 3,
    ShowArrow = 4,
    HideMask = 5,
    TutorialCompleted = 6
};

// Kept as a list in TutorialProgress, apart from the steps. UnlockedNewMap and MapUnlockedTutorial
// are two different events, 2 and 12.
enum class TutorialCompleteEvent {
    AchievementsTutorial,
    WantedTutorial,
    UnlockedNewMap,
    SurvivalMenuTutorial,
    SurvivalIngameTutorial,
    ExterminationMenuTutorial,
    ExterminationIngameTutorial,
    EnergyTutorial,
    DailyQuestTutorial,
    DailyHuntTutorial,
    LeveulUpTutorial,
    BoostTutorial,
    MapUnlockedTutorial,
    PowerRechargerTutorial,
    // No event: as the values run from 0 without a gap, it is the number of them, 14, and has to
    // stay last.
    Count
};

}
