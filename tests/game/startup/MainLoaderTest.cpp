// From launch to the first scene, whatever the services do.
#include "WholeEngine.h"
#include "game/Reach.h"
#include "game/foundation/Phase.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"

#include "engine/canvas/Label.h"
#include "engine/core/Settings.h"
#include "engine/program/Device.h"
#include "engine/program/Notices.h"
#include "game/ads/AdManager.h"
#include "game/backend/ServerTime.h"
#include "game/content/DailyRewardData.h"
#include "game/content/GameDataHolder.h"
#include "game/content/RemoteConfigHelper.h"
#include "game/content/StringManager.h"
#include "game/economy/DailyManager.h"
#include "game/economy/EnergyManager.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/menu/MenuControl.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/pages/Notifications.h"
#include "game/player/EquippedGun.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"
#include "game/player/WeaponStats.h"
#include "game/services/AnalyticsHelper.h"
#include "online/ads/AdNetwork.h"
#include "online/analytics/Analytics.h"
#include "online/backend/Backend.h"
#include "online/config/RemoteConfig.h"
#include "online/games/GameService.h"
#include "online/store/Store.h"

#include <fstream>

namespace tests {

using namespace game;

class MainLoaderTest : public WholeEngine {
protected:
    MainLoaderTest() {
        // Settings are kept in a folder of the test's own, so they outlive each Restart() within a
        // test.
        setup.folder = (folder / "kept").string();
        Restart();
        // Step 300 makes this a player who has finished the lesson. Tests about a new player
        // remove the entry, and Flush() writes it out so that a later Restart() finds it.
        global<Settings>().SetText("PlayerState", R"({"rank": 1, "tutorialProgress": {"step": 300}})");
        global<Settings>().Flush();
    }
    void Launch() { global<Scenes>().Load("Start"); }
    // Counts a tenth of a second for each frame until the menu exists. If it doesn't come, the
    // result is about the longest time, so a caller has to compare it with a smaller bound to
    // notice.
    float SecondsToMenu(float longest = 30) {
        float waited = 0;
        while (!FindObject("Menu") && waited < longest) {
            Frames(1);
            waited += 0.1f;
        }
        return waited;
    }
    // Sets when the services answer and whether they fail. The remote configuration takes only the
    // time. Callers do this between Restart() and Launch(), so that it holds for the launch they
    // measure.
    static void AllAnswer(double time, bool fails) {
        for (online::Attempt* attempt : {&global<online::Backend>().call, &global<online::Store>().open,
                                         &global<online::GameService>().signIn, &global<online::AdNetwork>().load}) {
            attempt->answerTime = time;
            attempt->fails = fails;
        }
        global<online::RemoteConfig>().answerTime = time;
    }
};

TEST_F(MainLoaderTest, ANewPlayerBeginsInHisFirstHuntWithARifleOnLoan) {
    global<Settings>().Remove("PlayerState");
    Launch();
    // Ends as soon as there is a mission and gives up after ten seconds. The assertion then stops
    // the test before a null mission is used.
    for (int i = 0; i < 100 && !Level::Mission(); ++i) Frames(1);
    ASSERT_TRUE(Level::Mission());
    EXPECT_EQ(Level::Mission()->id, 1);
    // The gun in hand and the player's own slot are kept apart: gun 2 is lent for this hunt, and
    // the slot stays at 0.
    EXPECT_EQ(EquippedGun::Get()->gunID, 2);
    EXPECT_EQ(PlayerWeapons::GetEquipedWeapon(WeaponType::SniperRifle), 0) << "it is not his";
    EXPECT_EQ(AdManager::CounterValue("session"), 1);
    EXPECT_EQ(PlayerItems::Get(Constants::ENERGY_ID), PlayerItems::GetMost(Constants::ENERGY_ID));
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(MainLoaderTest, WhoseStoreKnowsOfARifleNeedsNoFirstHunt) {
    global<Settings>().Remove("PlayerState");
    // No player is saved, yet the store still has this purchase. The launch must restore it as
    // rifle 6, and its owner goes straight to the menu.
    global<Settings>().SetText("TestStoreOwned", "test-1 gun1_pack_default\n");
    Launch();
    EXPECT_LE(SecondsToMenu(), 2);
    EXPECT_TRUE(PlayerWeapons::IsOwned(WeaponType::SniperRifle, 6));
    Frames(10);
    EXPECT_EQ(MenuControl::Instance()->GetCurrentPaneType(), PaneType::Main);
}

TEST_F(MainLoaderTest, ANewPlayersPurseFollowsNewerTuningValues) {
    global<Settings>().Remove("PlayerState");
    global<Settings>().Flush();
    // The file has to be there before Launch(), with a version above that of the game's own
    // values. It has a row for gold, which gives 777, and none for diamonds, which keep the
    // built-in amount.
    global<Device>().folder = setup.folder;
    std::ofstream(setup.folder + "/modificators-and.txt")
        << "key\tval\tval2\tval3\n\nContentVersion\t999\t\t\nStartGoldAmount\t777\t\t\n";
    Launch();
    for (int i = 0; i < 100 && !Level::Mission(); ++i) Frames(1);
    EXPECT_EQ(PlayerItems::Get(Constants::GOLD_ID), 777);
    EXPECT_GT(PlayerItems::Get(Constants::DIAMOND_ID), 0) << "a value that they lack is the game's own";
}

TEST_F(MainLoaderTest, WhoKnowsTheGameArrivesInTheMenuWithARifle) {
    Launch();
    EXPECT_LE(SecondsToMenu(), 2);
    EXPECT_FALSE(global<Global>().InputEnabled()) << "keys reach what the first picture hides";
    // The menu object exists before the picture over it is gone, so finding it is too early for
    // input. Ten more frames, one second, have to be enough.
    Frames(10);
    EXPECT_EQ(PlayerWeapons::GetEquipedWeapon(WeaponType::SniperRifle), 2);
    EXPECT_TRUE(global<Global>().InputEnabled()) << "buttons answer";
    EXPECT_EQ(global<online::Analytics>().sent.at(2).name, "app_start") << "after the reports on the day before";
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(MainLoaderTest, AFirstSessionThatTheSystemEndedIsReportedOnceAlsoIfTheLessonBeginsAnew) {
    // Counts the events of one name since the last Restart(), which leaves the list of sent events
    // empty.
    const auto count = [](const char* event) {
        return std::ranges::count(global<online::Analytics>().sent, event, &online::Analytics::Event::name);
    };
    for (const bool hasLearned : {true, false}) {
        // This is what a session leaves behind that was ended while out of focus: one session
        // counted, unFocused still set and a first time of 77. The player is saved once with the
        // lesson finished and once without any progress in it.
        global<Settings>().SetText("AdM_Counters", R"({"counters": {"session": {"name": "session", "value": 1}}})");
        global<Settings>().SetText("PlayerState",
                                   R"({"rank": 1, "unFocused": true, "firstSessionTime": 77)" +
                                       std::string(hasLearned ? R"(, "tutorialProgress": {"step": 300}})" : "}"));
        // The first launch sends each report once. The second, on the same settings, must find
        // that done and send none.
        for (const int times : {1, 0}) {
            Launch();
            Frames(20);
            EXPECT_EQ(count("first_session_data"), times) << hasLearned;
            EXPECT_EQ(count("wanted_reset"), times) << hasLearned;
            for (const auto& [name, parameters] : global<online::Analytics>().sent)
                if (name == "first_session_data") {
                    EXPECT_EQ(ToJson(parameters.at(0).second), "77");
                    // The second parameter tells whether the lesson was finished, so it follows
                    // hasLearned.
                    EXPECT_EQ(ToJson(parameters.at(1).second), hasLearned ? "true" : "false");
                }
            Restart();
        }
    }
}

TEST_F(MainLoaderTest, ServicesThatAnswerLateWronglyOrNeverOnlyCostTheirBounds) {
    struct Case {
        const char* name;
        double time;
        bool fails, online;
        float longest;
    };
    // The bounds are seconds until the menu. Services that never answer may cost 11 with a network
    // but only 1 without, so the loader must not sit out its waits when the device is offline.
    for (const Case& wanted : {Case{"late", 1, false, true, 5}, Case{"failing", 0, true, true, 6},
                               Case{"never", online::Attempt::never, false, true, 11},
                               Case{"offline", online::Attempt::never, false, false, 1}}) {
        Restart();
        AllAnswer(wanted.time, wanted.fails);
        if (!wanted.online) global<Device>().network = Device::Network::None;
        Launch();
        EXPECT_LE(SecondsToMenu(), wanted.longest) << wanted.name;
        EXPECT_TRUE(global<Global>().dataLoaded) << wanted.name;
    }
}

TEST_F(MainLoaderTest, WhoRefusesToSignInIsNotAskedAgainAtEachStart) {
    // Gives what one launch leaves in CanAutoLogGPS: 1 after a sign-in, 0 after a refusal, and -1
    // if nothing was stored. The old value is removed first, so that one case cannot decide the
    // next.
    const auto allowedAfter = [&](double time, bool fails) {
        global<Settings>().Remove("CanAutoLogGPS");
        Restart();
        AllAnswer(time, fails);
        Launch();
        SecondsToMenu();
        return global<Settings>().GetInt("CanAutoLogGPS", -1);
    };
    EXPECT_EQ(allowedAfter(0.5, false), 1);
    EXPECT_EQ(allowedAfter(0.5, true), 0);
    EXPECT_EQ(allowedAfter(online::Attempt::never, true), -1) << "no answer is no refusal";
}

TEST_F(MainLoaderTest, AnswersThatComeAfterTheMenuStillCount) {
    auto& config = global<online::RemoteConfig>();
    auto& signIn = global<online::GameService>().signIn;
    // Both answers take four seconds, longer than the way to the menu, where the delay is
    // therefore still 0. The 60 frames after it are six seconds more, enough for both to arrive
    // and take effect.
    config.answerTime = signIn.answerTime = 4;
    config.sent = {{"TutorialM2Delay", "9"}};
    signIn.fails = false;
    Launch();
    SecondsToMenu();
    EXPECT_EQ(global<RemoteConfigHelper>().tutorialM2Delay, 0);
    Frames(60);
    EXPECT_EQ(global<RemoteConfigHelper>().tutorialM2Delay, 9);
    EXPECT_EQ(global<Settings>().GetInt("CanAutoLogGPS", -1), 1);
}

TEST_F(MainLoaderTest, MissingFilesAreToldOnTheScreen) {
    // The bracket is left open, so the scene cannot be read. Such a file must lead to a message on
    // the screen and a recorded fault, not to an endless wait.
    WriteFile("scenes/MenuCanvas", "- name: [");
    Launch();
    Frames(30);
    EXPECT_EQ(FindObject("Problem")->Get<Label>()->text, StringManager::Get("content_missing"));
    EXPECT_FALSE(Faults().empty());
}

TEST_F(MainLoaderTest, AReminderThatStartedTheGameOpensWhatItSpokeOf) {
    // Nothing is launched here, so the content has to be loaded by hand before the reminder is
    // looked up.
    GameDataHolder::Init();
    // This one number has to lead to the upgrades pane, to gun 3 and to its magazine.
    global<Notices>().startedBy = 1305;
    Notifications::TryReportNotificatonStart();
    EXPECT_EQ(global<MenuFlowTrigger>().forcePane, PaneType::WeaponUpgrades);
    EXPECT_EQ(global<MenuFlowTrigger>().forcedGunID, 3);
    EXPECT_EQ(global<MenuFlowTrigger>().forcedPartType, UpgradableParts::Magazine);
    EXPECT_EQ(global<online::Analytics>().sent.back().name, "notif_import_part");
}

TEST_F(MainLoaderTest, EnergyComesBackPointByPointAlsoWhileTheGameIsOff) {
    Launch();
    SecondsToMenu();
    const int full = PlayerItems::GetMost(Constants::ENERGY_ID);
    // Three points below the most starts the refill, and one frame is enough for its start time to
    // be stored.
    PlayerItems::Set(Constants::ENERGY_ID, full - 3);
    Frames(1);
    EXPECT_TRUE(global<Settings>().Has("RefillStartTimePrefs"));
    const double refill = global<EnergyManager>().GetRefillDate() - Date::Now();
    PlayerPrefsController::QuickSavePrefs();
    Frames(1);

    // The refill date is that of the last of three missing points, so two thirds of the time bring
    // back two: full - 3 + 2 = full - 1. The 5 seconds put the clock safely past the second point,
    // and Restart() takes up the new time.
    setup.utc += refill * 2 / 3 + 5;
    Restart();
    Launch();
    SecondsToMenu();
    EXPECT_EQ(PlayerItems::Get(Constants::ENERGY_ID), full - 1);
    Reach(LevelPhase::Hunt);
    // The last third at ten frames a second, with two seconds to spare.
    Frames(int(refill / 3 * 10) + 20);
    EXPECT_EQ(PlayerItems::Get(Constants::ENERGY_ID), full);
    // The start time is removed once the energy is full, so the full amount must be saved by then.
    // With an older number in the save, the last point could not be worked out again.
    const auto saved = PlayerPrefsController::ReadPrefs(global<Settings>().GetText("PlayerState"));
    EXPECT_EQ(saved->GetItem(Constants::ENERGY_ID), full) << "also during play: its time is no longer kept";
    EXPECT_FALSE(global<Settings>().Has("RefillStartTimePrefs"));
}

TEST_F(MainLoaderTest, OneDailyRewardAServerDayAndTheCalendarBeginsAnew) {
    Launch();
    SecondsToMenu();
    const int days = global<GameDataHolder>().dailyRewards.Count();
    // The last tier but one has been taken, so the active one is the last of the calendar.
    PlayerData::Prefs().lastDailyRewardTier = days - 1;
    EXPECT_EQ(DailyManager::GetActiveDaily(), days);
    DailyManager::CollectDaily();
    // The second call on the same server day must change nothing. Active is then 0, as there is
    // nothing left to collect, and the last tier is 0 instead of the number of days because the
    // calendar is complete.
    DailyManager::CollectDaily();
    EXPECT_EQ(DailyManager::GetActiveDaily(), 0);
    EXPECT_EQ(DailyManager::GetLastDaily(), 0);
    // The server's time decides on the day. After three days the tier is 1 and not 3.
    SetServerTime(ServerTime() + 3 * Date::oneDay);
    EXPECT_EQ(DailyManager::GetActiveDaily(), 1) << "days without a visit skip nothing";
}

}
