// What the tutorials speak of. Buttons go by these names, other things have a TutorialPositioner.
#pragma once

#include "engine/core/Type.h"

namespace game {

// The numbers run from PreScreen = 0 to PowerRechargeIndicator = 83, then jump to MapUnlockShow =
// 91; 84 to 90 have no name. A name put in or taken out midway moves the numbers of those behind
// it, except for MapUnlockShow, which keeps its own. Anything that holds an element by number
// would then mean another one, so a new name goes best right behind PowerRechargeIndicator, where
// it gets 84 and moves nothing.
enum class TutorialElementID {
    PreScreen, ZoomBtn, ZoomInOut, Aim, Shoot, Postgame, Scope, ZoomIn, ZoomOut, AimAtTarget, TutorialTap,
    PostGameContinue, TopBarLevel, TopBarEnergy, TopBarCurrencies, DailyRewardClaim, DailyRewardCloseButton, TopBarBack,
    MainMenuOptions, MainMenuDailyRewards, MainMenuPlay, StageArmory, ArmoryGunStats, ArmoryGunMods, ArmorySoftPrice,
    ArmoryHardPrice, ArmoryWeapon1, HuntButton, StageMissionWindow, StageDailyQuests, StageTiers, StageAntimask,
    StageStoryPin, StageWantedPin, StageExterminationPin, StageSurvivalPin, StageDailyHuntPin, StageBossPin,
    MapLoaderInfo, MapLoaderEnemyType, InfravisionButton, WeaponUpgradePopupDamage, WeaponUpgradePopupButton,
    ArmoryAmmoPart, IngameBossObjective, TopBarShop, TutorialLootBox, AddonSlot, UseAddon, WeaponLevel,
    WeaponLevelUpButton, WeaponMask, WeaponUpgrades, AddonItem, AchievementsMenu, AchievementsClaim,
    SurvivalLeaderboardsPlayers, SurvivalLeaderboardsTriesLeft, SurvivalLeaderboardsDifficulties,
    SurvivalLeaderboardsHunt, SurvivalLeaderboardsPlayerScore, IngameObjective, ExterminationLeaderboardsRewards,
    ExterminationLeaderboardsPlayers, ExterminationLeaderboardsDifficulties, ExterminationLeaderboardsInfo,
    ExterminationLeaderboardsEnergy, IngameTimer, EnergyRefillItem, EnergyRefillButton, TopBarEnergyButton,
    DailyQuestClaim, DailyQuestsTime, DailyHuntEnergy, DinoPresentation, DinoPresentation2, LevelUpAdClaim,
    LevelUpRewardBox, LevelUpClaim, LevelUpInfo, LevelupXpSlider, BoostRefresher, BoostCrystalBullet,
    PowerRechargeIndicator,
    // The number is written out, so it doesn't follow from the name before. Seven more names fit
    // in front of it; an eighth would get 91 as well, and the two would be equal in every
    // comparison.
    MapUnlockShow = 91
};
// Repeats the enumerators in the same order but without numbers, so the gap before MapUnlockShow
// can't be read off this list. A new or renamed element has to be changed in both, spelt alike:
// LevelupXpSlider has a small u where LevelUpInfo has a large one.
ENUM_NAMES(TutorialElementID,
           PreScreen, ZoomBtn, ZoomInOut, Aim, Shoot, Postgame, Scope, ZoomIn, ZoomOut, AimAtTarget, TutorialTap,
           PostGameContinue, TopBarLevel, TopBarEnergy, TopBarCurrencies, DailyRewardClaim, DailyRewardCloseButton,
           TopBarBack, MainMenuOptions, MainMenuDailyRewards, MainMenuPlay, StageArmory, ArmoryGunStats, ArmoryGunMods,
           ArmorySoftPrice, ArmoryHardPrice, ArmoryWeapon1, HuntButton, StageMissionWindow, StageDailyQuests,
           StageTiers, StageAntimask, StageStoryPin, StageWantedPin, StageExterminationPin, StageSurvivalPin,
           StageDailyHuntPin, StageBossPin, MapLoaderInfo, MapLoaderEnemyType, InfravisionButton,
           WeaponUpgradePopupDamage, WeaponUpgradePopupButton, ArmoryAmmoPart, IngameBossObjective, TopBarShop,
           TutorialLootBox, AddonSlot, UseAddon, WeaponLevel, WeaponLevelUpButton, WeaponMask, WeaponUpgrades,
           AddonItem, AchievementsMenu, AchievementsClaim, SurvivalLeaderboardsPlayers, SurvivalLeaderboardsTriesLeft,
           SurvivalLeaderboardsDifficulties, SurvivalLeaderboardsHunt, SurvivalLeaderboardsPlayerScore, IngameObjective,
           ExterminationLeaderboardsRewards, ExterminationLeaderboardsPlayers, ExterminationLeaderboardsDifficulties,
           ExterminationLeaderboardsInfo, ExterminationLeaderboardsEnergy, IngameTimer, EnergyRefillItem,
           EnergyRefillButton, TopBarEnergyButton, DailyQuestClaim, DailyQuestsTime, DailyHuntEnergy, DinoPresentation,
           DinoPresentation2, LevelUpAdClaim, LevelUpRewardBox, LevelUpClaim, LevelUpInfo, LevelupXpSlider,
           BoostRefresher, BoostCrystalBullet, PowerRechargeIndicator, MapUnlockShow)

}
