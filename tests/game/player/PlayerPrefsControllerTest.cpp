// The saved state: what is written when, and what comes back after any end of the program.
#include "PlayerTest.h"
#include "game/Reach.h"
#include "game/foundation/Phase.h"

#include "engine/core/Describe.h"
#include "engine/core/SafeFile.h"
#include "engine/core/Saved.h"
#include "game/foundation/Constants.h"
#include "game/level/GameMissionData.h"
#include "game/pages/Notifications.h"
#include "game/player/EquippedGun.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/UpgradeTimer.h"

namespace tests {

namespace {

// Adds gold only once the program is already quitting, so the amount reaches the saved state only
// if the last write comes after this handler.
class GoldAtTheEnd : public Component {
protected:
    void Quitting() override { PlayerItems::Add(Constants::GOLD_ID, 7); }
    DESCRIBED(GoldAtTheEnd)
};
DESCRIBE(GoldAtTheEnd, Component) {}

}

class PlayerPrefsControllerTest : public PlayerTest {
protected:
    // Ends the program as a power cut would: from the given operation on, no file changes any more.
    void StopHard(int operationsLeft) {
        // The counter is captured by value in a mutable lambda, so it lives on from call to call.
        // With 3, three operations pass and the fourth throws, as does each one after it, because
        // the counter keeps falling below zero. With 0 the first already throws.
        global<FileOperations>().before = [operationsLeft](std::string_view, const std::string&) mutable {
            if (operationsLeft-- <= 0) throw std::runtime_error("no power");
        };
    }
    // Searches by substring in the log's lines and in the faults alike, since a text that must not
    // leak could turn up in either.
    static bool LogHolds(const std::string& text) {
        const auto holds = [&](const std::string& line) { return line.find(text) != std::string::npos; };
        return std::ranges::any_of(global<Log>().lines, holds) || std::ranges::any_of(Faults(), holds);
    }
};

TEST_F(PlayerPrefsControllerTest, ANewPlayerStartsWithWhatTheTuningTableGives) {
    EXPECT_GT(PlayerItems::Get(Constants::GOLD_ID), 0);
    EXPECT_EQ(PlayerItems::Get(Constants::ENERGY_ID), PlayerItems::GetMost(Constants::ENERGY_ID));
    EXPECT_EQ(Prefs().ownedSniperRifles.size(), 15u);
    EXPECT_EQ(Prefs().ownedShotguns.back().gunID, 10);
    EXPECT_TRUE(Prefs().tierProgress[0].unlocked);
    EXPECT_TRUE(Prefs().characterPrefs.GetEquipedElement(CharacterEqPart::Shoes)) << "free gear";
    // Taking away the whole list and checking again shows that the free gear is handed out by the
    // check itself, and not just when a new state is made.
    Prefs().characterPrefs.ownedShoes.clear();
    Prefs().characterPrefs.CheckEquipmentParts();
    EXPECT_TRUE(Prefs().characterPrefs.GetEquipedElement(CharacterEqPart::Shoes)) << "again, for who lost it";
    EXPECT_EQ(global<TutorialManager>().step, TutorialStep::TutorialStarted);
    // The message after << is evaluated only when the expectation fails, so front() isn't called
    // on an empty list.
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(PlayerPrefsControllerTest, ChangesAreWrittenOnceASecondAtMostAndDuringPlayOnlyByForce) {
    // Lets the writes of the start pass, so that the next change comes after a quiet time and
    // needn't wait for its turn.
    Frames(20);
    const std::string before = SavedText();
    PlayerItems::Add(Constants::GOLD_ID, 1);
    Frames(3);
    const std::string written = SavedText();
    EXPECT_NE(written, before) << "at once after a quiet time";
    PlayerItems::Add(Constants::GOLD_ID, 1);
    // The second change follows the first write closely and has to wait: after 7 more frames the
    // old text must still be there, after another 6 the new one. Both bounds matter, as one alone
    // would accept writing at once or not at all.
    Frames(7);
    EXPECT_EQ(SavedText(), written);
    Frames(6);
    EXPECT_NE(SavedText(), written);

    Reach(LevelPhase::Hunt);
    const std::string atStart = SavedText();
    PlayerItems::Add(Constants::GOLD_ID, 1);
    // Within a level even a pause must not write. The same call in the menu, further down, must.
    running->TellPause(true);
    Frames(30);
    EXPECT_EQ(SavedText(), atStart) << "half a level is never saved";
    PlayerPrefsController::ForceSavePrefs();
    // Forcing only asks for the write. The text is still the old one right after the call and
    // changes with the next frame.
    EXPECT_EQ(SavedText(), atStart);
    Frames(1);
    EXPECT_NE(SavedText(), atStart);

    Reach(LevelPhase::Menu);
    const std::string inMenu = SavedText();
    PlayerItems::Add(Constants::GOLD_ID, 1);
    running->TellPause(true);
    // No frame runs between the pause and this check, so the write has to happen within TellPause
    // itself.
    EXPECT_NE(SavedText(), inMenu) << "the system may end a paused program";
}

TEST_F(PlayerPrefsControllerTest, WhatQuitHandlersChangeIsSavedToo) {
    // Without this the next start would begin the player anew, and the gold of the quit handler
    // would be lost for that reason.
    PassTutorial();
    NewObject("Last")->Add<GoldAtTheEnd>();
    const int gold = PlayerItems::Get(Constants::GOLD_ID);
    StartAgain();
    EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), gold + 7);
}

TEST_F(PlayerPrefsControllerTest, AfterAStopAtAnyMomentAPurchaseIsWholeOrHasNotHappened) {
    PassTutorial();
    PlayerItems::Set(Constants::GOLD_ID, 1000);
    // Puts the 1000 gold on disk before the first stop, so that the sum below has a known
    // beginning even if a round saves nothing.
    StartAgain();
    int wholeAtLast = 0;
    for (int operationsLeft = 0; operationsLeft < 14; ++operationsLeft) {
        StopHard(operationsLeft);
        for (int gun = 1; gun < 5; ++gun) {
            // A rifle that an earlier round managed to save must not be paid for again. What was
            // lost is bought anew, so the rounds add up to the same end wherever they were
            // stopped.
            if (PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, gun)->IsOwned()) continue;
            // Payment and rifle change in memory before the save is asked for and within the same
            // frame, so a written document holds both or neither.
            PlayerItems::Spend(Constants::GOLD_ID, 100);
            PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, gun);
            PlayerPrefsController::ForceSavePrefs();
            Frames(1);
            global<Settings>().Finish();
        }
        StartAgain();
        const int owned = int(std::ranges::count_if(Prefs().ownedSniperRifles, &OwnedGunData::IsOwned));
        // One rifle is owned without having been paid for, hence the minus one. With two owned 900
        // must be left, with all four 700. Gold gone without a rifle, or a rifle without its
        // price, breaks the equation.
        EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), 1000 - 100 * (owned - 1))
            << "stopped before operation " << operationsLeft;
        // A later stop may lose the newest purchase but nothing that an earlier start has already
        // read back.
        EXPECT_GE(owned, wholeAtLast);
        wholeAtLast = owned;
    }
    // Shows that the last rounds let enough operations through. If nothing were ever saved, the
    // equation above would hold in each round and prove nothing.
    EXPECT_EQ(wholeAtLast, 4);
}

TEST_F(PlayerPrefsControllerTest, AfterAStopAtAnyMomentABossIsCountedOnce) {
    PassTutorial();
    StartAgain();
    GameMissionData boss;
    boss.type = MissionModes::Boss;
    boss.mapGroupID = boss.mission = 1;
    for (int operationsLeft = 0; operationsLeft < 14; ++operationsLeft) {
        StopHard(operationsLeft);
        // The same boss is beaten in each round. Which rounds reach the disk is left open, so the
        // test compares the two counts with each other and not with the number of the round.
        boss.OnMissionComplete();
        Frames(1);
        global<Settings>().Finish();
        StartAgain();
        EXPECT_EQ(PlayerProgress::GetBossCompleted(), PlayerGoals::GetAchievementProgress("complete_map_1"))
            << "stopped before operation " << operationsLeft;
    }
    // Zero equals zero, so without this check a boss that is never saved would pass.
    EXPECT_GT(PlayerProgress::GetBossCompleted(), 0);
}

TEST_F(PlayerPrefsControllerTest, WhatThisVersionDoesNotKnowKeepsNobodyFromPlaying) {
    PassTutorial();
    // Gives the player a known rifle to fall back on: the equipped 16 below must become this 3
    // after the start.
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 3);
    Prefs().equipedWeapons[0] = 16;
    OwnedGunData& later = Prefs().ownedSniperRifles.emplace_back(WeaponType::SniperRifle, 16);
    later.status = ItemStatus::Owned;
    // An hour is long enough that the delivery is still under way after the restart, where its
    // remaining seconds are checked.
    later.StartLevelImport(3600);
    Prefs().selectedExterminationDifficulty = Difficulty(2'000'000'000);
    auto& bag = Prefs().itemsBackPack;
    bag.ownedAddons = {{999, WeaponType::All, Quality::Legendary, AddonType(1)}};
    bag.perks = {{true, 9999, PerkCategory::Permanent, 1, 0, {}, PerkTypes(3)}};
    TierProgress &first = Prefs().tierProgress[0], &second = Prefs().tierProgress[1];
    // Values on both sides of the range are tried. Those below must lead to mission 1, those far
    // above must count as a finished map instead of asking for a mission that doesn't exist.
    first.tierStoryMissionNo = first.tierBossMissionNo = -7;
    second.tierStoryMissionNo = second.tierBossMissionNo = 2'000'000'000;
    first.lastSelectedSurvivalDifficulty = Difficulty::Extreme;  // as of the next map's
    Prefs().characterPrefs.ownedHead[0].orderId = 2'000'000'000;
    Prefs().characterPrefs.GetPerkSlotPrefs(0).slotId = 99;
    StartAgain();
    EXPECT_EQ(Prefs().tierProgress[0].GetMissionID(), 1);
    EXPECT_EQ(Prefs().tierProgress[0].GetBossID(), 1);
    EXPECT_TRUE(Prefs().tierProgress[1].IsStoryCompleted() && Prefs().tierProgress[1].IsBossCompleted());
    EXPECT_EQ(Prefs().characterPrefs.GetEquipedElement(CharacterEqPart::Head)->orderId, 0);
    EXPECT_EQ(Prefs().characterPrefs.GetPerkSlotPrefs(0).slotId, 0);
    EXPECT_EQ(Prefs().equipedWeapons[0], 3);
    EXPECT_EQ(Prefs().selectedExterminationDifficulty, Difficulty::Extreme);
    EXPECT_EQ(Prefs().tierProgress[0].lastSelectedSurvivalDifficulty, Difficulty::Hard);
    // The getters leave out what isn't known, while the lists still hold it, one addon and one
    // perk, which makes the 2 of the next check.
    EXPECT_TRUE(Prefs().itemsBackPack.GetAllAddons().empty() && Prefs().itemsBackPack.GetNonUsedPerks().empty());
    EXPECT_EQ(Prefs().itemsBackPack.ownedAddons.size() + Prefs().itemsBackPack.perks.size(), 2u) << "a later one may";
    const Delivery& coming = Prefs().ownedSniperRifles.back().levelDelivery;
    EXPECT_TRUE(coming.IsOnItsWay() && coming.SecondsLeft() > 0) << "and this rifle too";
    // No expectation follows. The call only has to get through while a rifle with an unknown
    // number is being delivered.
    Notifications::SetNotification();
}

TEST_F(PlayerPrefsControllerTest, AnUnreadableSaveIsKeptAndTheLastGoodOneTakesItsPlace) {
    // The plus turns each lambda into a plain function pointer, which gives them the one common
    // type that the braced list needs. "null", "{}" and "[5]" are well-formed JSON, so it isn't
    // enough that the text can be parsed.
    const auto damages = {
        +[](const std::string& text) { return text.substr(0, text.size() / 2); },
        +[](const std::string&) { return std::string("null"); },
        +[](const std::string&) { return std::string("{}"); },
        +[](const std::string&) { return std::string("[5]"); },
        +[](const std::string& text) { return "x" + text; },
    };
    PassTutorial();
    Prefs().customPlayfabAccountID = "secret-login";
    PlayerItems::Set(Constants::GOLD_ID, 4321);
    StartAgain();
    StartAgain();  // once read, it is known to be good
    for (const auto damage : damages) {
        const std::string bad = damage(SavedText());
        global<Global>().prefsLoaded = false;  // so that this run writes nothing more
        // Must come after prefsLoaded is cleared, or the ending run could write its good state
        // over the damaged text.
        global<Settings>().SetText("PlayerState", bad);
        StartAgain();
        EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), 4321) << bad.substr(0, 40);
        // The damaged text has to survive unchanged under its own name, although a good state has
        // taken its place.
        EXPECT_EQ(global<Settings>().GetText("PlayerStateDamaged"), bad);
        EXPECT_FALSE(Faults().empty());
        EXPECT_FALSE(LogHolds("secret-login"));
        StartAgain();
    }
}

TEST_F(PlayerPrefsControllerTest, AnOldDocumentIsMovedAndBroughtToThePresentForm) {
    // Keeps the ending run from writing a PlayerState, so that the next start finds the old
    // document alone.
    global<Global>().prefsLoaded = false;
    global<Settings>().Remove("PlayerState");
    // The document mixes what must be survived: an unknown name, a text where a bool belongs, null
    // and missing entries in lists, lists that are too short, and dates in two notations besides
    // one that can't be read.
    global<Settings>().SetText("FullSnapShot", R"({
        "rank": 12, "latestTier": 3, "appVersion": 1.0, "unknown": {"a": [1, 2]}, "musicEnabled": "perhaps",
        "items": [{"amount": 0}, {"amount": 50}, {"amount": 900}, {"amount": 700}, {}, {}, {}, {"amount": 5}, {}, {}, {},
                  {}, {"amount": 2}],
        "tierProgress": [{"unlocked": true, "tier": 1, "tierBossMissionNo": 7, "tierStoryMissionNo": 31}, null],
        "survivalTierPoints": [5, 6],
        "dailyHuntResetDate": "11/15/2023 00:00:00",
        "lastDailyDate": "14.11.2023 07:30:00",
        "survivalResetTime": "01/01/2100 00:00:00",
        "lastPlayInRowDate": "soon",
        "ownedSniperRifles": [{"gunID": 3, "weaponType": 1, "status": 1, "weaponLevel": 2, "addonSlots": [
            {"slotID": 0, "unlocked": true, "addonPlaced": 44}]}],
        "itemsBackPack": {"perks": [], "ownedAddons": [{"quality": 1, "addonType": 7}, {"quality": 5, "addonType": 7}],
             "lootboxes": [{"id": 33, "amount": 1}]},
        "tutorialProgress": {"step": 300}
    })");
    StartAgain();
    EXPECT_FALSE(global<Settings>().Has("FullSnapShot"));
    EXPECT_EQ(Prefs().rank, 12);
    EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), 700);
    // The second entry was null in the document. It is filled with the defaults for its place, so
    // its tier is 2.
    EXPECT_EQ(Prefs().tierProgress[1].tier, 2);
    EXPECT_EQ(Prefs().survivalTierPoints, (std::array{5, 6, 0, 0, 0}));
    // With dots the day comes first, with slashes the month: 14.11.2023 here, but 11/15/2023 for
    // the daily hunt.
    EXPECT_EQ(Prefs().lastDailyDate, Date::Of(2023, 11, 14, 7, 30));
    EXPECT_FALSE(Prefs().lastPlayInRowDate.IsSet()) << "unreadable: as if it were not there";
    // One box lies in the backpack already and the last entry of the items adds 2, which makes 3.
    EXPECT_EQ(Prefs().itemsBackPack.GetBackpackLootbox(33), 3) << "boxes were items once";

    const OwnedGunData& rifle = *PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, 3);
    EXPECT_EQ(rifle.addonSlots.size(), 2u) << "one for each level";
    EXPECT_TRUE(rifle.addonSlots[0].IsEmpty()) << "what earned gold is a perk now";
    ASSERT_EQ(Prefs().itemsBackPack.perks.size(), 2u);
    EXPECT_EQ(Prefs().itemsBackPack.perks[0].type, PerkTypes::GoldDigger);
    EXPECT_EQ(Prefs().itemsBackPack.perks[1].GetLevel(), 10) << "the best addon decides, not the oldest";
    EXPECT_EQ(Prefs().appVersion, Constants::appVersion);
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(PlayerPrefsControllerTest, TheDocumentHasTheAgreedForm) {
    Prefs().dailyHuntResetDate = Date::Of(2020, 1, 31, 13, 5);
    const std::string text = PlayerPrefsController::GetPrefsText();
    const Value document = ParseJson(text);
    EXPECT_EQ(document.names.size(), 150u) << "added a field to PrefsContainer? Count it here";
    // The parts are compared as text, since the notation counts too: a float is written with the
    // digits of its double, a whole one keeps its ".0", and an unset date is null in one field and
    // year 1 in another. The last part is the exception and must be absent.
    for (const std::string part :
         {R"("appVersion":1.0729999542236328)", R"("soundVolume":50.0)",
          R"("dailyHuntResetDate":"01/31/2020 13:05:00")", R"("lastDate":"01/01/0001 00:00:00")",
          R"("lastDailyDate":null)", R"("selectedExterminationDifficulty":1)", R"("padConfigurations":{})",
          R"("addonSlots":[])", R"("camoId")"})
        EXPECT_EQ(text.find(part) != std::string::npos, part != R"("camoId")") << part;
}

TEST_F(PlayerPrefsControllerTest, ADamagedWeaponLevelHoldsNothingUp) {
    std::string text = PlayerPrefsController::GetPrefsText();
    const std::string level = R"("weaponLevel":0)";
    const auto at = text.find(level);
    // replace() would throw if the text weren't found, so the test stops here with a clear
    // message.
    ASSERT_NE(at, text.npos);
    text.replace(at, level.size(), R"("weaponLevel":2000000000)");
    const auto prefs = PlayerPrefsController::ReadPrefs(text);
    ASSERT_TRUE(prefs);
    // The first result is const and can't be moved from, so the text is read once more for the
    // state that is handed over.
    PlayerPrefsController::UsePrefs(PlayerPrefsController::ReadPrefs(text));
    // Each level has its addon slot, so two billion levels taken at their word would mean as many
    // slots.
    EXPECT_LE(Prefs().ownedSniperRifles[0].addonSlots.size(), 10u);
}

TEST_F(PlayerPrefsControllerTest, ADamagedTutorialStepNeverRestartsAPlayerWhoHasWon) {
    // Saves a player with the given progress but a lost tutorial step and returns the step that
    // the next start makes of it. The 777 gold serves as a mark: it is still there if the player
    // was kept and gone if he began anew.
    const auto startWith = [&](int storyMission, int latestTier) {
        Prefs().tierProgress[0].tierStoryMissionNo = storyMission;
        Prefs().latestTier = latestTier;
        global<TutorialManager>().step.Set(TutorialStep::NotStarted);
        PlayerItems::Set(Constants::GOLD_ID, 777);
        StartAgain();
        return global<TutorialManager>().step;
    };
    EXPECT_EQ(startWith(9, 1), TutorialStep::MainTutorialFinished);
    EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), 777);
    EXPECT_EQ(startWith(2, 1), TutorialStep::ShowDailyReward);
    EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), 777);
    Prefs().acceptedPolicy = true;
    EXPECT_EQ(startWith(1, 1), TutorialStep::TutorialStarted);
    EXPECT_NE(PlayerItems::Get(Constants::GOLD_ID), 777) << "the first level begins anew";
    EXPECT_TRUE(Prefs().acceptedPolicy) << "what was asked is not asked again";
}

TEST_F(PlayerPrefsControllerTest, WhoIsPastTheLessonAlwaysHasARifle) {
    // The lesson is skipped here and with it the rifle it would have brought, so the start has to
    // supply one.
    PassTutorial();
    PlayerPrefsController::QuickSavePrefs();
    StartAgain();
    EXPECT_EQ(PlayerWeapons::GetEquipedWeapon(WeaponType::SniperRifle), 2);
}

TEST_F(PlayerPrefsControllerTest, WhoBeginsTheLessonAnewKeepsSettingsAndLoginAndAClearedPlayerNothing) {
    Prefs().rank = 7;
    Prefs().musicVolume = 20;
    Prefs().customPlayfabAccountID = "a";
    Prefs().leaderboardNick = "Anna";
    PlayerPrefsController::RestartPrefs();
    EXPECT_EQ(Prefs().rank, 1);
    EXPECT_EQ(Prefs().musicVolume, 20);
    EXPECT_EQ(Prefs().customPlayfabAccountID, "a");
    EXPECT_EQ(Prefs().leaderboardNick, "Anna") << "offline he would be called something else";
    // Comes last because it also clears the settings that the checks above need.
    PlayerPrefsController::ResetPrefs();
    EXPECT_EQ(Prefs().musicVolume, 50);
    EXPECT_EQ(Prefs().customPlayfabAccountID, "");
    EXPECT_GT(Prefs().characterPrefs.equipmentRating, 0) << "the free gear is worn at once";
}

TEST_F(PlayerPrefsControllerTest, AChosenCopyTakesTheStatesPlaceWithItsTimersAndTutorials) {
    auto chosen = std::make_unique<PrefsContainer>();
    chosen->Init();
    chosen->rank = 40;
    chosen->tutorialProgress.step = TutorialStep::MainTutorialFinished;
    chosen->ownedSniperRifles[2].levelDelivery.state = ImportState::Importing;
    chosen->ownedSniperRifles[2].levelDelivery.date = Date::Now() + 3600;
    // The copy goes through its text, as one that had been stored would, instead of being handed
    // over as an object.
    auto copy = PlayerPrefsController::ReadPrefs(Save(*chosen));
    ASSERT_TRUE(copy);

    // This reference is held across the exchange on purpose. UsePrefs must therefore not destroy
    // the rifles that were there before.
    OwnedGunData& shown = *PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, 1);
    shown.StartLevelImport(60);
    global<PlayerPrefsController::Events>().prefsChanged.Add(nullptr, [] { Note("told"); });
    PlayerPrefsController::UsePrefs(std::move(copy));
    EXPECT_EQ(TakeNotes(), "told");
    EXPECT_EQ(shown.gunID, 1) << "a screen may still hold it";
    // The running timer belonged to the state that was replaced and must end with it. The new
    // state's rifle at index 2, which is number 3, gets its own from its saved delivery.
    EXPECT_FALSE(GameTimers::Find<WeaponLevelTimer>(WeaponType::SniperRifle, 1));
    EXPECT_TRUE(GameTimers::Find<WeaponLevelTimer>(WeaponType::SniperRifle, 3));
    EXPECT_TRUE(TutorialManager::IsMainDone());
    EXPECT_TRUE(EquippedGun::Get()) << "who is past the lesson always has a rifle";
    StartAgain();
    EXPECT_EQ(Prefs().rank, 40);
}

}
