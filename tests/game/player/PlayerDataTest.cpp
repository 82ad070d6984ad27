// The rules by which the player's state changes.
#include "PlayerTest.h"
#include "game/Reach.h"
#include "game/foundation/Phase.h"
#include "game/level/GameMissionData.h"

#include "engine/core/Base64.h"
#include "game/armory/WeaponStats.h"
#include "game/backend/PlayFabConnection.h"
#include "game/content/AchievementData.h"
#include "game/content/AddonContentData.h"
#include "game/content/DailyMissionData.h"
#include "game/content/ExterminationLocalRewards.h"
#include "game/content/Gun.h"
#include "game/content/LevelUpPrize.h"
#include "game/foundation/Constants.h"
#include "game/foundation/TimeManager.h"
#include "game/player/ExperienceHelper.h"
#include "game/player/PlaytimeTimer.h"

#include <limits>

namespace tests {

class PlayerDataTest : public PlayerTest {
protected:
    static constexpr int most = std::numeric_limits<int>::max();
};

TEST_F(PlayerDataTest, AmountsNeverRunOver) {
    PlayerData::SetGold(most - 5);
    PlayerData::AddGold(100);
    EXPECT_EQ(PlayerData::GetGold(), most);
    EXPECT_EQ(Prefs().totalGoldGained, 100);
    PlayerData::AddItem(-4, 10);
    PlayerData::SetItem(-1, 10);
    PlayerData::AddItem(30, most);
    PlayerData::AddItem(30, most);
    EXPECT_EQ(PlayerData::GetItem(30), most);
    EXPECT_EQ(PlayerData::GetItem(500), 0);
    PlayerData::SetEnergy(1'000'000);
    EXPECT_EQ(PlayerData::GetEnergy(), Global::MaximumEnergy());
    PlayerData::AddItem(Constants::ENERGY_ID, -most);
    EXPECT_EQ(PlayerData::GetEnergy(), 0);
}

TEST_F(PlayerDataTest, EachItemKeepsItsRulesWhicheverWayItComes) {
    auto& player = global<PlayerData>();
    player.softChanged.Add(nullptr, [] { Note("gold"); });
    player.hardChanged.Add(nullptr, [] { Note("diamonds"); });
    player.onEnergyChanged.Add(nullptr, [] { Note("energy"); });
    PlayerData::SetGold(100, false);
    PlayerData::AddItem(Constants::GOLD_ID, 50);
    PlayerData::SpendGold(-30);
    PlayerData::AddRewardWithoutAnim(Constants::GOLD_ID, -20);
    PlayerData::AddRewardWithoutAnim(Constants::DIAMOND_ID, 5);
    PlayerData::AddRewardWithoutAnim(Constants::ENERGY_ID, 1);
    EXPECT_EQ(TakeNotes(), "gold gold energy");
    EXPECT_EQ(PlayerData::GetGold(), 100);

    PlayerData::AddItem(Constants::RARE_LOOT_BOX, 2);
    EXPECT_EQ(PlayerData::GetItem(Constants::RARE_LOOT_BOX), 0);
    EXPECT_EQ(Prefs().itemsBackPack.GetBackpackLootbox(33), 2);
    PlayerData::AddBlueprints(WeaponType::Shotgun, 9);
    PlayerData::UseBlueprints(WeaponType::Shotgun, 4);
    EXPECT_EQ(PlayerData::GetItem(Constants::SHOTGUN_RIFLE_BLUEPRINT), 5);
}

TEST_F(PlayerDataTest, AnEquippedWeaponCountsItsPartsAndAddons) {
    Reach(LevelPhase::Menu);
    const Gun& gun = *GameDataHolder::GetGun(WeaponType::SniperRifle, 2);
    PlayerData::BuyWeapon(WeaponType::SniperRifle, 2);
    OwnedGunData& owned = *PlayerData::GetOwnedWeaponData(WeaponType::SniperRifle, 2);
    PlayerData::EquipWeapon(WeaponType::SniperRifle, &owned);
    EXPECT_EQ(global<PlayerData>().equippedGun->gunStats.damage, gun.damage);
    EXPECT_GT(global<PlayerData>().equippedGun->scopeID, 0) << "the scope of the first level";

    owned.UpgradePart(UpgradableParts::Ammo);
    const float withPart = global<PlayerData>().equippedGun->gunStats.damage;
    EXPECT_GT(withPart, gun.damage);
    const AddonContentData& addon = *AddonContentData::Get(4);
    ASSERT_EQ(addon.addonType, AddonType::DamageMod);
    PlayerData::AddAddon(4, 2);
    PlayerData::PutAddonInSlot(WeaponType::SniperRifle, 2, 0, 4);
    PlayerData::PutAddonInSlot(WeaponType::SniperRifle, 2, 1, 4);  // that slot is not open yet
    EXPECT_EQ(Prefs().itemsBackPack.ownedAddons.size(), 1u);
    EXPECT_FLOAT_EQ(global<PlayerData>().equippedGun->gunStats.damage, withPart + gun.damage * addon.dmgMod / 100);
    PlayerData::RemoveAddonFromSlot(WeaponType::SniperRifle, 2, 0);
    EXPECT_EQ(Prefs().itemsBackPack.ownedAddons.size(), 2u);
    EXPECT_EQ(global<PlayerData>().equippedGun->gunStats.damage, withPart);

    owned.MaxGun();
    PlayerData::LoadEquippedGun(WeaponType::SniperRifle);
    const WeaponStats& maxed = *global<PlayerData>().equippedGun;
    EXPECT_NEAR(maxed.gunStats.damage, gun.maxedDamage, 1);
    EXPECT_EQ(maxed.gunStats.GetPvPDamageString(), maxed.GetPvPMaxDamageString());
}

TEST_F(PlayerDataTest, TheSixthBossOpensTheNextTier) {
    PlayerData::AddLastBossUnlocked(1, 4);
    EXPECT_EQ(Prefs().latestTier, 1);
    PlayerData::AddLastBossUnlocked(1, 7);
    PlayerData::AddLastBossUnlocked(1, 7);
    EXPECT_TRUE(PlayerData::GetTierProgress(2).unlocked);
    EXPECT_EQ(Prefs().latestTier, 2);
    EXPECT_TRUE(TutorialManager::HasCompleted(TutorialCompleteEvent::UnlockedNewMap));
    PlayerData::AddLastBossUnlocked(5, 7);
    EXPECT_EQ(Prefs().latestTier, 2);

    EXPECT_EQ(PlayerData::GetLastMissionsCompletedGlobal(), -1);
    PassTutorial();
    EXPECT_EQ(PlayerData::GetLastMissionsCompletedGlobal(), -1);
    PlayerData::AddMissionProgress(1, 31);
    PlayerData::AddMissionProgress(2, 4);
    EXPECT_EQ(PlayerData::GetLastMissionsCompletedGlobal(), 33);
}

TEST_F(PlayerDataTest, WantedMissionsAllComeBeforeOneComesAgain) {
    TierProgress tier(2);
    int last = 0;
    for (int round = 0; round < 3; ++round) {
        std::set<int> drawn;
        for (int i = 0; i < 9; ++i) {
            tier.RandomNewWantedMission();
            EXPECT_NE(tier.wantedMissionID, std::exchange(last, tier.wantedMissionID));
            EXPECT_TRUE(drawn.insert(tier.wantedMissionID).second);
            EXPECT_TRUE(tier.wantedMissionID >= 11 && tier.wantedMissionID <= 20);
        }
        tier = TierProgress(2);
        tier.lastPlayedWantedMissionID = last;
    }
    tier.wantedPossibleMissions = {last};  // of a damaged state
    tier.RandomNewWantedMission();
    EXPECT_NE(tier.wantedMissionID, last);
    tier.lastPlayedWantedMissionID = tier.wantedMissionID = 9999;  // the game had it once
    tier.wantedPossibleMissions = {9998, 15};
    EXPECT_EQ(tier.GetWantedMissionID(), 15);
}

TEST_F(PlayerDataTest, DailyMissionsCountOnceAndRenew) {
    PlayerData::AddDailyMissionProgress(DailyMissionData::Kill, 30);
    PlayerData::ReportDailyMissionCompleted(DailyMissionData::Kill);
    PlayerData::ReportDailyMissionCompleted(DailyMissionData::Kill);
    EXPECT_EQ(PlayerData::GetDailyMissionProgress(DailyMissionData::AllOthers).progress, 1);
    PlayerData::SetDailyMissionClaimed(DailyMissionData::Kill);
    PlayerData::AddDailyMissionProgress(DailyMissionData::Kill, 5);
    EXPECT_EQ(PlayerData::GetDailyMissionProgress(DailyMissionData::Kill).progress, 30);
    PlayerData::ResetDailyMission();
    EXPECT_EQ(PlayerData::GetDailyMissionProgress(DailyMissionData::Kill).progress, 0);
}

TEST_F(PlayerDataTest, ANewDayRenewsAllThatIsCountedByDays) {
    const auto play = [] {
        PlayerData::AddDailyMissionProgress(DailyMissionData::Kill, 30);
        PlayerData::SurvivalPlayed(1);
        Prefs().dailyHuntCompleted = true;
    };
    const auto isRenewed = [] {
        return std::array{PlayerData::GetDailyMissionProgress(DailyMissionData::Kill).progress == 0,
                          PlayerData::GetTierProgress(1).survivalTimesPlayed == 0, !Prefs().dailyHuntCompleted};
    };
    PlayerData::RenewDay();
    play();
    PlayerData::RenewDay();
    EXPECT_EQ(isRenewed(), (std::array{false, false, false}));
    for (Date* date : {&Prefs().dailyMissionResetDate, &Prefs().survivalResetTime, &Prefs().dailyHuntResetDate})
        *date = Date::Now() + 400 * Date::oneDay;  // the device's clock was wrong
    PlayerData::RenewDay();
    PlayFabConnection::SetServerTime(Date::Now() + Date::oneDay);
    PlayerData::RenewDay();
    EXPECT_EQ(isRenewed(), (std::array{true, true, true}));
}

TEST_F(PlayerDataTest, AClockThatStoodInThePastEndsNeitherDayNorWeek) {
    const Date today = Date::Now();
    const auto startAt = [](Date time) {
        PlayFabConnection::SetServerTime(time);
        PlayerData::RenewDay();
    };
    startAt(today);
    PlayerData::AddDailyMissionProgress(DailyMissionData::Kill, 30);
    PlayerData::SetItem(Constants::EXTERMINATION_TOKEN_ID, 39);
    startAt(today - 3000 * Date::oneDay);  // an empty battery
    startAt(today);
    EXPECT_EQ(PlayerData::GetDailyMissionProgress(DailyMissionData::Kill).progress, 30);
    EXPECT_EQ(PlayerData::GetItem(Constants::EXTERMINATION_TOKEN_ID), 39);
    startAt(today + 7 * Date::oneDay);
    EXPECT_EQ(PlayerData::GetDailyMissionProgress(DailyMissionData::Kill).progress, 0);
    EXPECT_EQ(PlayerData::GetItem(Constants::EXTERMINATION_TOKEN_ID), 0);
}

TEST_F(PlayerDataTest, ABountyIsClaimedLevelByLevel) {
    const auto& [key, bounty] = *global<GameDataHolder>().achievements.begin();
    EXPECT_FALSE(PlayerData::IsReadyToClaim(key));
    PlayerData::AddBountyProgress(key, bounty.GetRequiredAmount(0));
    EXPECT_TRUE(PlayerData::IsReadyToClaim(key));
    PlayerData::SaveAchievmentClaim(key);
    EXPECT_FALSE(PlayerData::IsReadyToClaim(key));
    PlayerData::AddBountyProgress(key, most);
    while (!PlayerData::IsAchievementMaxed(key)) {
        ASSERT_TRUE(PlayerData::IsReadyToClaim(key));
        PlayerData::SaveAchievmentClaim(key);
    }
    EXPECT_EQ(PlayerData::GetAchievementLevel(key), bounty.GetMaxLevel());
    EXPECT_FALSE(PlayerData::IsReadyToClaim(key));
}

TEST_F(PlayerDataTest, PerkCardsOfOneTypeMergeAndTheirSlotFollows) {
    PlayerData::AddPermamentPerk(16);  // the second type's first level
    OwnedPerk& card = Prefs().itemsBackPack.perks[0];
    PerkSlotPrefs& slot = Prefs().characterPrefs.GetPerkSlotPrefs(0);
    slot.Unlocked = true;
    slot.EquipPerk(card);
    EXPECT_TRUE(Prefs().itemsBackPack.GetNonUsedPerks().empty());
    ItemsBackpack tried;
    for (const int perk : {16, 25, 25}) tried.AddPermanentPerk(perk);
    EXPECT_GT(tried.perks[0].id, 16);
    EXPECT_EQ(slot.perkId, 16) << "what merges in another backpack is not in it";
    for (int i = 0; i < 5000 && !card.IsMaxed(); ++i) PlayerData::AddPermamentPerk(25);
    EXPECT_EQ(Prefs().itemsBackPack.perks.size(), 1u);
    EXPECT_EQ(card.id, 30);
    EXPECT_EQ(card.xp, 0);
    EXPECT_EQ(slot.perkId, 30);
    slot.RemovePerk();
    EXPECT_EQ(Prefs().itemsBackPack.GetNonUsedPerks().size(), 1u);
}

TEST_F(PlayerDataTest, TheLastTenResultsAreKept) {
    PassTutorial();
    for (int i = 0; i < 13; ++i) PlayerData::SaveLastMissionResult(i % 3 == 0);
    const auto results = global<PlayerData>().lastMissionsSuccessRate;
    EXPECT_EQ(results.size(), 10u);
    EXPECT_TRUE(results.front()) << "the fourth";
    const auto load = [this](const std::string& kept) {
        global<Settings>().SetText("LastMissionsSuccessRate", kept);
        StartAgain();
        return global<PlayerData>().lastMissionsSuccessRate;
    };
    std::string stream = global<Settings>().GetText("LastMissionsSuccessRate");
    EXPECT_EQ(load(stream), results);
    stream = FromBase64(stream).value();
    stream[stream.size() - 17] = 9;  // where the queue begins
    EXPECT_EQ(load(ToBase64(stream)), (std::deque<bool>{1, 1, 0, 0, 1, 0, 0, 1, 0, 0}));
    EXPECT_EQ(load("1011"), (std::deque<bool>{1, 0, 1, 1})) << "of an earlier version";
    for (const char* damaged : {"", "AAEAAAD/", "?"}) EXPECT_TRUE(load(damaged).empty()) << damaged;
}

TEST_F(PlayerDataTest, ALargeGainRaisesOneLevelAfterTheOtherUpToTheLast) {
    const auto& levels = global<GameDataHolder>().levelUpPrizes;
    EXPECT_FALSE(ExperienceHelper::IsLevelUpDue());
    ExperienceHelper::AddExperience(levels.Find(1)->xpNeeded + levels.Find(2)->xpNeeded / 2);
    EXPECT_TRUE(ExperienceHelper::IsLevelUpDue());
    EXPECT_EQ(ExperienceHelper::PercentToLevelUp(), 1);
    ExperienceHelper::LevelUp();
    ExperienceHelper::LevelUp();
    EXPECT_EQ(Prefs().rank, 2);
    EXPECT_NEAR(ExperienceHelper::PercentToLevelUp(), 0.5f, 0.01f);

    ExperienceHelper::AddExperience(most);
    for (int i = 0; i < 2 * levels.Count(); ++i) ExperienceHelper::LevelUp();
    EXPECT_EQ(Prefs().rank, levels.Count());
    EXPECT_TRUE(ExperienceHelper::IsTopLevel());
    EXPECT_EQ(ExperienceHelper::ExpLeftForNextLevel(), 0);
}

TEST_F(PlayerDataTest, PlayTimeCountsWhileTheGameIsNotPaused) {
    Prefs().timeSpentInGame = 1'000'000;
    Frames(105);
    TimeManager::FreezeTime();
    Frames(200);
    PlaytimeTimer::Keep();
    EXPECT_NEAR(Prefs().timeSpentInGame, 1'000'010, 1);
    PlaytimeTimer::Keep();
    EXPECT_NEAR(Prefs().timeSpentInGame, 1'000'010, 1) << "nothing counts twice";
    EXPECT_EQ(PlaytimeTimer::FormatTimeWithLetter(Prefs().timeSpentInGame), "277H 46M");
    EXPECT_EQ(PlaytimeTimer::FormatTimeWithLetter(-5), "00H 00M");
}

TEST_F(PlayerDataTest, StampsTellHowLongSomethingTakesWithoutPauses) {
    Frames(20);
    EXPECT_EQ(PlaytimeTimer::GetTimeStampAndUpdate("hunt"), -1);
    EXPECT_TRUE(PlaytimeTimer::AddTimeStamp("hunt"));
    EXPECT_FALSE(PlaytimeTimer::AddTimeStamp("hunt"));
    const float begin = PlaytimeTimer::GetTimeStamp("hunt");
    EXPECT_NEAR(begin, PlaytimeTimer::GetTime(), 0.01f);
    Frames(30);
    EXPECT_EQ(PlaytimeTimer::GetTimeStampAndUpdate("hunt"), begin);
    EXPECT_NEAR(PlaytimeTimer::GetTimeStamp("hunt") - begin, 3, 0.01f);
    PlaytimeTimer::RemoveTimeStamp("hunt");
    EXPECT_EQ(PlaytimeTimer::GetTimeStamp("hunt"), -1);
}

TEST_F(PlayerDataTest, BadgesFillOneLevelAfterTheOther) {
    const auto& levels = global<GameDataHolder>().exterminationModeRewards;
    ExterminationLeaderboardData& week = Prefs().exterminationLeaderboard;
    const int first = week.GetNextLevelBadges();
    EXPECT_TRUE(week.AddBadges(first - 1).empty());
    EXPECT_EQ(week.AddBadges(2), std::vector{1});
    EXPECT_EQ(week.levelBadges, 1);
    EXPECT_EQ(int(week.AddBadges(most).size()), levels.Count() - 1);
    EXPECT_EQ(week.totalBadges, levels.Find(levels.Count())->totalBadgeRequirement);
    EXPECT_TRUE(week.AddBadges(5).empty());
}

}
