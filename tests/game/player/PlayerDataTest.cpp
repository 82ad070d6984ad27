// The rules by which the player's state changes.
#include "PlayerTest.h"
#include "game/Reach.h"
#include "game/foundation/Phase.h"
#include "game/level/GameMissionData.h"

#include "engine/core/Base64.h"
#include "game/backend/ServerTime.h"
#include "game/content/AchievementData.h"
#include "game/content/AddonContentData.h"
#include "game/content/DailyMissionData.h"
#include "game/content/ExterminationLocalRewards.h"
#include "game/content/Gun.h"
#include "game/content/LevelUpPrize.h"
#include "game/content/WantedMission.h"
#include "game/foundation/Constants.h"
#include "game/foundation/TimeManager.h"
#include "game/player/EquippedGun.h"
#include "game/player/ExperienceHelper.h"
#include "game/player/Period.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PlaytimeTimer.h"
#include "game/player/WeaponStats.h"
#include "game/services/ModeAnalytics.h"

#include <limits>

namespace tests {

// Checks the rules for amounts, progress, goals, weapons, perks and play time by calling the
// player's services and reading the result from the shared Prefs() or from the services. Tests
// about days and weeks set the server time and then call RenewDay, which compares that time with
// the dates kept in the progress. Some tests push counters to the largest int, and others change
// the content tables, to see that limits and odd data are handled. Where a restart, ResetPrefs or
// UsePrefs replaces the progress, the values are read anew afterwards.
class PlayerDataTest : public PlayerTest {
protected:
    static constexpr int most = std::numeric_limits<int>::max();
};

TEST_F(PlayerDataTest, AmountsNeverRunOver) {
    PlayerItems::Set(Constants::GOLD_ID, most - 5);
    // The plain sum would be 95 above the largest int, so the amount stops there. The total of
    // gold gained still counts the full 100, not the 5 that fitted.
    PlayerItems::Add(Constants::GOLD_ID, 100);
    EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), most);
    EXPECT_EQ(Prefs().totalGoldGained, 100);
    // Negative numbers belong to no item: adding or setting them must do no harm, and a number
    // without an entry, such as 500 below, reads as 0.
    PlayerItems::Add(-4, 10);
    PlayerItems::Set(-1, 10);
    PlayerItems::Add(30, most);
    PlayerItems::Add(30, most);
    EXPECT_EQ(PlayerItems::Get(30), most);
    EXPECT_EQ(PlayerItems::Get(500), 0);
    // Energy has a limit of its own, far below that of int, and Set keeps to it as well.
    PlayerItems::Set(Constants::ENERGY_ID, 1'000'000);
    EXPECT_EQ(PlayerItems::Get(Constants::ENERGY_ID), PlayerItems::GetMost(Constants::ENERGY_ID));
    // Spending more than there is ends at 0, not below.
    PlayerItems::Spend(Constants::ENERGY_ID, most);
    EXPECT_EQ(PlayerItems::Get(Constants::ENERGY_ID), 0);
}

TEST_F(PlayerDataTest, ACountThatWasSavedAtItsLimitGoesOn) {
    Prefs().storyAttemptAmount = Prefs().totalShots = most;
    // Loading has to leave room above a count saved at its limit, because adding one to the
    // largest int is undefined and in practice often gives a negative number.
    StartAgain();
    ModeAnalytics::SendStart(GameMissionData());
    EXPECT_GT(Prefs().storyAttemptAmount, 0);
    EXPECT_GT(++Prefs().totalShots, 0);
}

TEST_F(PlayerDataTest, EachItemKeepsItsRulesWhicheverWayItComes) {
    // Set before the listeners are added, so this change leaves no note.
    PlayerItems::Set(Constants::GOLD_ID, 100);
    PlayerItems::Changed(Constants::GOLD_ID).Add(nullptr, [] { Note("gold"); });
    PlayerItems::Changed(Constants::DIAMOND_ID).Add(nullptr, [] { Note("diamonds"); });
    PlayerItems::Changed(Constants::ENERGY_ID).Add(nullptr, [] { Note("energy"); });
    PlayerItems::Add(Constants::GOLD_ID, 50);
    PlayerItems::Spend(Constants::GOLD_ID, 30);
    // Told::Later keeps gold and diamonds silent, yet energy is told all the same. Hence two notes
    // for gold, none for diamonds and one for energy, while gold goes 100, 150, 120, 100.
    PlayerItems::Spend(Constants::GOLD_ID, 20, Told::Later);
    PlayerItems::Add(Constants::DIAMOND_ID, 5, Told::Later);
    PlayerItems::Add(Constants::ENERGY_ID, 1, Told::Later);
    EXPECT_EQ(TakeNotes(), "gold gold energy");
    EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), 100);

    PlayerItems::Add(Constants::GOLD_ID, -50, Told::Later);  // a table's hunt or prize may cost something
    // A negative amount costs in Spend too: 100 less 50 is 50, and less 20 is 30, not 70.
    PlayerItems::Spend(Constants::GOLD_ID, -20, Told::Later);
    EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), 30);

    // Crates go to the backpack instead of the item amounts, so Get stays at 0 and the backpack
    // has both.
    PlayerItems::Add(Constants::RARE_LOOT_BOX, 2);
    EXPECT_EQ(PlayerItems::Get(Constants::RARE_LOOT_BOX), 0);
    EXPECT_EQ(Prefs().itemsBackPack.GetBackpackLootbox(33), 2);
    // BlueprintsOf gives the item number for a weapon type, so 9 added and 4 spent show up as 5
    // under the shotgun's constant.
    PlayerItems::Add(BlueprintsOf(WeaponType::Shotgun), 9);
    PlayerItems::Spend(BlueprintsOf(WeaponType::Shotgun), 4);
    EXPECT_EQ(PlayerItems::Get(Constants::SHOTGUN_RIFLE_BLUEPRINT), 5);
}

TEST_F(PlayerDataTest, AnEquippedWeaponCountsItsPartsAndAddons) {
    Reach(LevelPhase::Menu);
    const Gun& gun = *GameDataHolder::GetGun(WeaponType::SniperRifle, 2);
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 2);
    OwnedGunData& owned = *PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, 2);
    PlayerWeapons::EquipWeapon(WeaponType::SniperRifle, 2);
    EXPECT_EQ(EquippedGun::Get()->gunStats.damage, gun.damage);
    EXPECT_GT(EquippedGun::Get()->scopeID, 0) << "the scope of the first level";

    owned.UpgradePart(UpgradableParts::Ammo);
    // Kept by value, since the same stats are compared again after the addon has come and gone.
    const float withPart = EquippedGun::Get()->gunStats.damage;
    EXPECT_GT(withPart, gun.damage);
    const AddonContentData& addon = *AddonContentData::Get(4);
    ASSERT_EQ(addon.addonType, AddonType::DamageMod);
    PlayerData::Prefs().itemsBackPack.AddAddon(4, 2);
    PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, 2)->PutAddonInSlot(0, 4);
    // A closed slot refuses the addon and leaves it in the backpack. Of the two, one is in slot 0
    // and one remains.
    PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, 2)->PutAddonInSlot(1, 4);  // that slot is not open yet
    EXPECT_EQ(Prefs().itemsBackPack.ownedAddons.size(), 1u);
    // The addon's percentage is taken from the gun's base damage, not from the damage raised by
    // the part: with 100 base, 120 with the part and an addon of 10 percent, the result is 130,
    // not 132.
    EXPECT_FLOAT_EQ(EquippedGun::Get()->gunStats.damage, withPart + gun.damage * addon.dmgMod / 100);
    PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, 2)->RemoveAddonFromSlot(0);
    // Removing puts the addon back into the backpack, and the damage returns to exactly its former
    // value.
    EXPECT_EQ(Prefs().itemsBackPack.ownedAddons.size(), 2u);
    EXPECT_EQ(EquippedGun::Get()->gunStats.damage, withPart);

    owned.MaxGun();
    EquippedGun::TakeBack();
    const WeaponStats maxed = *EquippedGun::Get();
    EXPECT_NEAR(maxed.gunStats.damage, gun.maxedDamage, 1);
    // With all parts at their highest, the present damage and the promised maximum must read the
    // same to the player.
    EXPECT_EQ(maxed.gunStats.GetPvPDamageString(), maxed.GetPvPMaxDamageString());
}

TEST_F(PlayerDataTest, TheSixthBossOpensTheNextTier) {
    PlayerProgress::AddLastBossUnlocked(1, 4);
    EXPECT_EQ(Prefs().latestTier, 1);
    PlayerProgress::AddLastBossUnlocked(1, 7);
    // Reporting the same boss twice must not open a further tier.
    PlayerProgress::AddLastBossUnlocked(1, 7);
    EXPECT_TRUE(PlayerProgress::GetTierProgress(2).unlocked);
    EXPECT_EQ(Prefs().latestTier, 2);
    EXPECT_TRUE(TutorialManager::HasCompleted(TutorialCompleteEvent::UnlockedNewMap));
    // Tier 5 has not been reached, so its bosses must not make the latest tier jump there from 2.
    PlayerProgress::AddLastBossUnlocked(5, 7);
    EXPECT_EQ(Prefs().latestTier, 2);

    EXPECT_EQ(PlayerProgress::GetLastMissionsCompletedGlobal(), -1);
    PassTutorial();
    EXPECT_EQ(PlayerProgress::GetLastMissionsCompletedGlobal(), -1);
    PlayerProgress::AddMissionProgress(1, 31);
    PlayerProgress::AddMissionProgress(2, 4);
    // The count runs across tiers, with -1 for none so far. 31 in the first tier and 4 in the
    // second give 33, not the plain sum of 35.
    EXPECT_EQ(PlayerProgress::GetLastMissionsCompletedGlobal(), 33);
}

TEST_F(PlayerDataTest, WantedMissionsAllComeBeforeOneComesAgain) {
    TierProgress tier(2);
    int last = 0;
    for (int round = 0; round < 3; ++round) {
        std::set<int> drawn;
        // The tier has ten missions, 11 to 20. The one played last is left out at the start of a
        // round, so nine draws are sure to find different ones.
        for (int i = 0; i < 9; ++i) {
            tier.RandomNewWantedMission();
            // exchange returns the mission drawn before and stores the new one, so neighbouring
            // draws are compared across rounds too.
            EXPECT_NE(tier.wantedMissionID, std::exchange(last, tier.wantedMissionID));
            EXPECT_TRUE(drawn.insert(tier.wantedMissionID).second);
            EXPECT_TRUE(tier.wantedMissionID >= 11 && tier.wantedMissionID <= 20);
        }
        tier = TierProgress(2);
        // The fresh state has its full choice again and knows nothing of the past. The last
        // mission is handed over so that the new round does not begin with it.
        tier.lastPlayedWantedMissionID = last;
    }
    // The sole mission left to choose is the one just played, so the draw has to go back to the
    // tables for another.
    tier.wantedPossibleMissions = {last};  // of a damaged state
    tier.RandomNewWantedMission();
    EXPECT_NE(tier.wantedMissionID, last);
    tier.lastPlayedWantedMissionID = tier.wantedMissionID = 9999;  // the game had it once
    // Neither the current mission nor the first of the possible ones is in the tables, so the
    // answer must pass over both and come to 15.
    tier.wantedPossibleMissions = {9998, 15};
    EXPECT_EQ(tier.GetWantedMissionID(), 15);

    auto& wanted = global<GameDataHolder>().wantedMissions;  // tables with one alone, and with none
    // A copy, because the table it is found in is emptied on the next line.
    const WantedMission only = *wanted.Find(15);
    wanted = {};
    wanted[15] = only;
    // With one mission in the tables, the ban on repeats has to give way, or there would be
    // nothing to play.
    tier.RandomNewWantedMission();
    EXPECT_EQ(tier.wantedMissionID, 15);
    wanted = {};
    EXPECT_EQ(GameMissionData::CreateNext(MissionModes::Wanted, tier), nullptr);
}

TEST_F(PlayerDataTest, DailyMissionsCountOnceAndRenew) {
    PlayerGoals::AddDailyMissionProgress(DailyMissionData::Kill, 30);
    PlayerGoals::ReportDailyMissionCompleted(DailyMissionData::Kill);
    // The second report of the same mission must not count again towards the mission that asks for
    // the others.
    PlayerGoals::ReportDailyMissionCompleted(DailyMissionData::Kill);
    EXPECT_EQ(PlayerGoals::GetDailyMissionProgress(DailyMissionData::AllOthers).progress, 1);
    PlayerGoals::SetDailyMissionClaimed(DailyMissionData::Kill);
    // After the claim progress stands still: 30 stays 30 and does not become 35.
    PlayerGoals::AddDailyMissionProgress(DailyMissionData::Kill, 5);
    EXPECT_EQ(PlayerGoals::GetDailyMissionProgress(DailyMissionData::Kill).progress, 30);
    PlayerGoals::ResetDailyMission();
    EXPECT_EQ(PlayerGoals::GetDailyMissionProgress(DailyMissionData::Kill).progress, 0);
}

TEST_F(PlayerDataTest, ANewDayRenewsAllThatIsCountedByDays) {
    const auto play = [] {
        PlayerGoals::AddDailyMissionProgress(DailyMissionData::Kill, 30);
        PlayerProgress::SurvivalPlayed(1);
        Prefs().dailyHuntCompleted = true;
    };
    // The order is missions, survival, hunt, the same as that of their reset dates below, so a
    // failed comparison shows which one did not renew.
    const auto isRenewed = [] {
        return std::array{PlayerGoals::GetDailyMissionProgress(DailyMissionData::Kill).progress == 0,
                          PlayerProgress::GetTierProgress(1).survivalTimesPlayed == 0, !Prefs().dailyHuntCompleted};
    };
    // Gives the three dates today's value first; the call after play then falls on the same day
    // and must clear nothing.
    RenewDay();
    play();
    RenewDay();
    EXPECT_EQ(isRenewed(), (std::array{false, false, false}));
    for (Date* date : {&Prefs().dailyMissionResetDate, &Prefs().survivalResetTime, &Prefs().dailyHuntResetDate})
        *date = Date::Now() + 400 * Date::oneDay;  // the device's clock was wrong
    // Dates that lie ahead have to be brought back to today here. Otherwise the next day would
    // still be earlier than they are, and nothing would renew for 400 days.
    RenewDay();
    SetServerTime(Date::Now() + Date::oneDay);
    RenewDay();
    EXPECT_EQ(isRenewed(), (std::array{true, true, true}));
}

TEST_F(PlayerDataTest, ADailyHuntWonAfterMidnightLeavesTheNewDayItsOwn) {
    RenewDay();
    Reach(LevelPhase::Hunt);
    SetServerTime(Date::Now() + Date::oneDay);
    // Midnight passes during the hunt. The win that follows belongs to the old day, so the renewal
    // in the menu must still clear it.
    RenewDay();
    Prefs().dailyHuntCompleted = true;
    Reach(LevelPhase::Menu);
    RenewDay();
    EXPECT_FALSE(Prefs().dailyHuntCompleted);
    // A win after that renewal belongs to the new day, and another call on the same day must leave
    // it alone.
    Prefs().dailyHuntCompleted = true;
    RenewDay();
    EXPECT_TRUE(Prefs().dailyHuntCompleted);
}

TEST_F(PlayerDataTest, AClockThatStoodInThePastEndsNeitherDayNorWeek) {
    const Date today = Date::Now();
    const auto startAt = [](Date time) {
        SetServerTime(time);
        RenewDay();
    };
    startAt(today);
    PlayerGoals::AddDailyMissionProgress(DailyMissionData::Kill, 30);
    PlayerItems::Set(Constants::EXTERMINATION_TOKEN_ID, 39);
    // Going back must not store the old date. If it did, the return to today would look like a new
    // day and a new week and wipe both values.
    startAt(today - 3000 * Date::oneDay);  // an empty battery
    startAt(today);
    EXPECT_EQ(PlayerGoals::GetDailyMissionProgress(DailyMissionData::Kill).progress, 30);
    EXPECT_EQ(PlayerItems::Get(Constants::EXTERMINATION_TOKEN_ID), 39);
    // Seven days contain a change of week whatever the weekday, so the weekly tokens go together
    // with the daily progress.
    startAt(today + 7 * Date::oneDay);
    EXPECT_EQ(PlayerGoals::GetDailyMissionProgress(DailyMissionData::Kill).progress, 0);
    EXPECT_EQ(PlayerItems::Get(Constants::EXTERMINATION_TOKEN_ID), 0);
}

TEST_F(PlayerDataTest, ProgressFromElsewhereBringsItsOwnWeek) {
    RenewDay();
    PlayerItems::Set(Constants::EXTERMINATION_TOKEN_ID, 39);
    const std::string copy = PlayerPrefsController::GetPrefsText();
    // The copy is used once within its own week, where the 39 remain, and once a week later, where
    // they have lapsed.
    for (const auto& [weeksLater, badges] : {std::pair(0, 39), std::pair(1, 0)}) {
        SetServerTime(Date::Now() + weeksLater * 7 * Date::oneDay);
        PlayerPrefsController::ResetPrefs();
        // Stamps the empty progress with the present week. The copy that replaces it must be
        // judged by the week it carries, not by this one.
        RenewDay();
        PlayerPrefsController::UsePrefs(PlayerPrefsController::ReadPrefs(copy));
        RenewDay();
        EXPECT_EQ(PlayerItems::Get(Constants::EXTERMINATION_TOKEN_ID), badges);
    }
}

TEST_F(PlayerDataTest, ABountyIsClaimedLevelByLevel) {
    const auto& [key, bounty] = *global<GameDataHolder>().achievements.begin();
    EXPECT_FALSE(PlayerGoals::IsReadyToClaim(key));
    PlayerGoals::AddBountyProgress(key, bounty.GetRequiredAmount(0));
    EXPECT_TRUE(PlayerGoals::IsReadyToClaim(key));
    PlayerGoals::SaveAchievmentClaim(key);
    EXPECT_FALSE(PlayerGoals::IsReadyToClaim(key));
    // Added to the progress already there, this would run over int; a negative result would leave
    // the later levels unclaimable.
    PlayerGoals::AddBountyProgress(key, most);
    while (!PlayerGoals::IsAchievementMaxed(key)) {
        // ASSERT and not EXPECT: if a level could not be claimed, the loop would go on for ever.
        ASSERT_TRUE(PlayerGoals::IsReadyToClaim(key));
        PlayerGoals::SaveAchievmentClaim(key);
    }
    EXPECT_EQ(PlayerGoals::GetAchievementLevel(key), bounty.GetMaxLevel());
    EXPECT_FALSE(PlayerGoals::IsReadyToClaim(key));
}

TEST_F(PlayerDataTest, ABountyThatAsksForNothingIsAGift) {
    global<GameDataHolder>().achievements["gift"] = {.key = "gift", .quantities = {0}, .rewardQuantities = {5}};
    // The required amount is 0, so the bounty is ready though no progress was reported. Its single
    // level can be claimed once.
    EXPECT_TRUE(PlayerGoals::IsReadyToClaim("gift"));
    PlayerGoals::SaveAchievmentClaim("gift");
    EXPECT_FALSE(PlayerGoals::IsReadyToClaim("gift"));
}

TEST_F(PlayerDataTest, PerkCardsOfOneTypeMergeAndTheirSlotFollows) {
    PlayerData::Prefs().itemsBackPack.AddPermanentPerk(16);  // the second type's first level
    OwnedPerk& card = Prefs().itemsBackPack.perks[0];
    PerkSlotPrefs& slot = Prefs().characterPrefs.GetPerkSlotPrefs(0);
    slot.Unlocked = true;
    slot.EquipPerk(card);
    EXPECT_TRUE(Prefs().itemsBackPack.GetNonUsedPerks().empty());
    // A second backpack merges the same cards on its own. The slot belongs to the player's
    // backpack and must not follow the changes here.
    ItemsBackpack tried;
    for (const int perk : {16, 25, 25}) tried.AddPermanentPerk(perk);
    EXPECT_GT(tried.perks[0].id, 16);
    EXPECT_EQ(slot.perkId, 16) << "what merges in another backpack is not in it";
    // The bound of 5000 ends the loop should the card stop growing. The reference to the card
    // stays good because merging adds no further entry to the list.
    for (int i = 0; i < 5000 && !card.IsMaxed(); ++i) PlayerData::Prefs().itemsBackPack.AddPermanentPerk(25);
    EXPECT_EQ(Prefs().itemsBackPack.perks.size(), 1u);
    EXPECT_EQ(card.id, 30);
    // At the last level, 30, experience left over is dropped.
    EXPECT_EQ(card.xp, 0);
    EXPECT_EQ(slot.perkId, 30);
    slot.RemovePerk();
    EXPECT_EQ(Prefs().itemsBackPack.GetNonUsedPerks().size(), 1u);
}

TEST_F(PlayerDataTest, TheLastTenResultsAreKept) {
    PassTutorial();
    // Results 0 to 12 are saved, with success at 0, 3, 6, 9 and 12. The ten kept are 3 to 12, so
    // the first of them is a success.
    for (int i = 0; i < 13; ++i) PlayerProgress::SaveLastMissionResult(i % 3 == 0);
    const auto results = global<PlayerProgress>().lastMissionsSuccessRate;
    EXPECT_EQ(results.size(), 10u);
    EXPECT_TRUE(results.front()) << "the fourth";
    // Puts a text in place of the saved one and restarts, so the answer is what loading makes of
    // that text.
    const auto load = [this](const std::string& kept) {
        global<Settings>().SetText("LastMissionsSuccessRate", kept);
        StartAgain();
        return global<PlayerProgress>().lastMissionsSuccessRate;
    };
    std::string stream = global<Settings>().GetText("LastMissionsSuccessRate");
    EXPECT_EQ(load(stream), results);
    stream = FromBase64(stream).value();
    // A member refers to its array, which stands behind the object with the same number.
    constexpr std::size_t referenceSize = 5, numbersSize = 16, arraySize = 20;
    // Counted from the end: one closing byte, the array of 20, the 16 of numbers, and before them
    // the reference of 5. In a stream of n bytes the array begins at n - 21, the numbers at n - 37
    // and the reference at n - 42.
    const std::size_t arrayAt = stream.size() - 1 - arraySize, numbersAt = arrayAt - numbersSize;
    const std::string array = stream.substr(arrayAt, arraySize), numbers = stream.substr(numbersAt, numbersSize);
    // Confirms the layout before it is rearranged: the reference is a byte 9 followed by the four
    // bytes that number the array.
    EXPECT_EQ(stream.substr(numbersAt - referenceSize, referenceSize), "\x09" + array.substr(1, 4));
    const std::string earlier = stream.substr(0, numbersAt - referenceSize) + array + numbers + "\x0b";
    EXPECT_EQ(load(ToBase64(earlier)), results) << "of an earlier version, with the array in the member's place";
    stream[numbersAt] = 9;  // where the queue begins
    // The kept places are a ring. Place 9 holds 1, then reading wraps to places 0 to 8 with 1, 0,
    // 0, 1, 0, 0, 1, 0, 0.
    EXPECT_EQ(load(ToBase64(stream)), (std::deque<bool>{1, 1, 0, 0, 1, 0, 0, 1, 0, 0}));
    EXPECT_EQ(load("1011"), (std::deque<bool>{1, 0, 1, 1})) << "of an earlier version";
    // What cannot be read gives an empty list, and the game still starts.
    for (const char* damaged : {"", "AAEAAAD/", "?"}) EXPECT_TRUE(load(damaged).empty()) << damaged;
}

TEST_F(PlayerDataTest, ALargeGainRaisesOneLevelAfterTheOtherUpToTheLast) {
    const auto& levels = global<GameDataHolder>().levelUpPrizes;
    EXPECT_FALSE(ExperienceHelper::IsLevelUpDue());
    // If the levels needed 100 and 200, this would be 200 points: enough for level 2, with 100 of
    // the next 200 already there.
    ExperienceHelper::AddExperience(levels.Find(1)->xpNeeded + levels.Find(2)->xpNeeded / 2);
    EXPECT_TRUE(ExperienceHelper::IsLevelUpDue());
    EXPECT_EQ(ExperienceHelper::LevelReached(Prefs()), 2);
    // The share stops at 1, although there is more experience than the level needs.
    EXPECT_EQ(ExperienceHelper::PercentToLevelUp(), 1);
    ExperienceHelper::LevelUp();
    // Nothing is due any more, so the second call must leave the rank at 2.
    ExperienceHelper::LevelUp();
    EXPECT_EQ(Prefs().rank, 2);
    EXPECT_NEAR(ExperienceHelper::PercentToLevelUp(), 0.5f, 0.01f);

    ExperienceHelper::AddExperience(most);
    // Twice as many calls as there are levels, to show that the rank stops at the last one.
    for (int i = 0; i < 2 * levels.Count(); ++i) ExperienceHelper::LevelUp();
    EXPECT_EQ(Prefs().rank, levels.Count());
    EXPECT_TRUE(ExperienceHelper::IsTopLevel());
    EXPECT_EQ(ExperienceHelper::ExpLeftForNextLevel(), 0);
}

TEST_F(PlayerDataTest, PlayTimeCountsWhileTheGameIsNotPaused) {
    Prefs().timeSpentInGame = 1'000'000;
    // 10.5 seconds of play; the 200 frames after the freeze must add nothing.
    Frames(105);
    TimeManager::FreezeTime();
    Frames(200);
    EXPECT_NEAR(PlaytimeTimer::GetWholeTime(), 1'000'010, 1);
    PlaytimeTimer::Keep();
    EXPECT_NEAR(Prefs().timeSpentInGame, 1'000'010, 1);
    // Keep moves the time counted so far into the progress and must not add it a second time.
    PlaytimeTimer::Keep();
    EXPECT_NEAR(Prefs().timeSpentInGame, 1'000'010, 1) << "nothing counts twice";
    // 1,000,010 seconds are 277 hours, 46 minutes and 50 seconds; the seconds are not shown.
    EXPECT_EQ(PlaytimeTimer::FormatTimeWithLetter(Prefs().timeSpentInGame), "277H 46M");
    TimeManager::UnFreezeTime();
    // A minute that has not been kept. It belongs to the progress about to be replaced and must
    // not be added to the 200 seconds of the chosen one.
    Frames(600);
    PlayerPrefsController::UsePrefs(PlayerPrefsController::ReadPrefs(R"({"rank": 5, "timeSpentInGame": 200})"));
    EXPECT_NEAR(PlaytimeTimer::GetWholeTime(), 200, 1) << "a chosen copy has its own";
    EXPECT_EQ(PlaytimeTimer::FormatTimeWithLetter(-5), "00H 00M");
}

TEST_F(PlayerDataTest, StampsTellHowLongSomethingTakesWithoutPauses) {
    Frames(20);
    // An unknown stamp gives -1 and is not created by asking, as the AddTimeStamp that follows
    // still succeeds.
    EXPECT_EQ(PlaytimeTimer::GetTimeStampAndUpdate("hunt"), -1);
    EXPECT_TRUE(PlaytimeTimer::AddTimeStamp("hunt"));
    // A second stamp of the same name is refused, so the first beginning stands.
    EXPECT_FALSE(PlaytimeTimer::AddTimeStamp("hunt"));
    const float begin = PlaytimeTimer::GetTimeStamp("hunt");
    EXPECT_NEAR(begin, PlaytimeTimer::GetTime(), 0.01f);
    Frames(30);
    // Returns the old stamp and sets it to the present, which is 30 frames or 3 seconds later.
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
    // AddBadges returns the levels newly reached. One badge was missing, so two fill level 1 and
    // leave one over.
    EXPECT_EQ(week.AddBadges(2), std::vector{1});
    EXPECT_EQ(week.levelBadges, 1);
    // One large gain passes through the remaining levels in a single call and reports them
    // together.
    EXPECT_EQ(int(week.AddBadges(most).size()), levels.Count() - 1);
    // The total stops at what the last level asks for, so the sum cannot run over and later badges
    // reach nothing more.
    EXPECT_EQ(week.totalBadges, levels.Find(levels.Count())->totalBadgeRequirement);
    EXPECT_TRUE(week.AddBadges(5).empty());
}

}
