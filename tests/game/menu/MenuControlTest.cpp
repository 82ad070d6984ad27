/*
 * Drives the menu in a small scene written as text, with bare panes for pages, and checks which
 * page is shown, what the back key does and which popups, rewards and lessons come up by
 * themselves. Open ties the pane events to the test's notes and loads that scene; a test then
 * steps some frames and compares what TakeNotes gives back, such as -Main +Shop. Much of the state
 * is global, so tests that go through several cases begin each with StartAgain and set up what the
 * case needs before the menu is loaded.
 */
#include "game/menu/MenuControl.h"
#include "../player/PlayerTest.h"
#include "game/Reach.h"
#include "game/ads/AdManager.h"
#include "game/backend/ServerTime.h"
#include "game/content/DailyMissionData.h"
#include "game/content/GameDataHolder.h"
#include "game/content/LevelUpPrize.h"
#include "game/economy/DailyManager.h"
#include "game/economy/ShopController.h"
#include "game/economy/SpecialOffers.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/Phase.h"
#include "game/level/TemporaryData.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/menu/Pane.h"
#include "game/menu/TopBar.h"
#include "game/pages/MenuActions.h"
#include "game/pages/account/SyncAccountsPopup.h"
#include "game/pages/shop/LootboxWindow.h"
#include "game/player/GameTimers.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/ShopTimers.h"
#include "game/services/PlayFabConnection.h"
#include "game/services/VantorRater.h"
#include "game/tutorial/MenuTutorialTriggers.h"
#include "game/ui/PopupManager.h"
#include "game/ui/UIButton.h"
#include "online/ads/AdNetwork.h"
#include "online/analytics/Analytics.h"
#include "online/backend/Backend.h"
#include "online/store/Store.h"

namespace tests {

// Lets the base class do its part first and only then throws, so the menu meets a page whose
// showing broke off midway.
class FaultyPane : public Pane {
    void WillShow() override {
        Pane::WillShow();
        throw std::runtime_error("its table lacks a row");
    }
    DESCRIBED(FaultyPane)
};
DESCRIBE(FaultyPane, Pane) {}

class MenuControlTest : public PlayerTest {
protected:
    // Each object bears the name of its pane type, except Faulty, which answers to SurvivalStage;
    // the list in MenuControl goes by the objects' names. The scene is only written here, so a
    // test can still change the state before it is loaded.
    MenuControlTest() {
        std::string scene =
            "name: Menu\nRectangle: {}\nCanvas: {}\nMenuActions: {}\nMenuControl: {panes: [Main, Stage, Shop, "
            "WeaponUpgrades, Character, PvPArena, Faulty]}\nchildren:\n"
            "- {name: Faulty, Rectangle: {}, Group: {}, FaultyPane: {type: SurvivalStage}}\n";
        for (const char* type : {"Main", "Stage", "Shop", "WeaponUpgrades", "Character", "PvPArena"})
            scene += std::string("- {name: ") + type + ", Rectangle: {}, Group: {}, Pane: {type: " + type + "}}\n";
        WriteFile("scenes/Menu", scene);
        PassTutorial();
    }
    void Open() {
        // The listeners are added before the scene is loaded, or the first pane's + would be
        // missing from the notes.
        auto& events = global<MenuControl::Events>();
        events.PaneShownEvent.Add(nullptr, [](PaneType type) { Note("+" + Name(type)); });
        events.PaneHiddenEvent.Add(nullptr, [](PaneType type) { Note("-" + Name(type)); });
        global<Scenes>().Load("Menu");
        Frames(10);
    }
    static std::string Name(PaneType type) {
        for (const EnumName& name : EnumNames(type))
            if (name.number == int(type)) return std::string(name.name);
        return "";
    }
    static MenuControl& Menu() { return *MenuControl::Instance(); }

    // The account holds a progress that this device doesn't go on from.
    void GoOnElsewhere() {
        // The order matters: the progress is sent first and the device changed after it, so the
        // two differ by one gold when the new login brings them together. The frames in between
        // give the service time to answer each call.
        CoroutineManager::LaunchCoroutine(PlayFabConnection::Init());
        Frames(20);
        PlayFabConnection::LinkAccounts("anna@example.com", "over the hills");
        Frames(20);
        PlayFabConnection::SendPrefs();
        Frames(20);
        global<Settings>().Remove(PlayerPrefsController::marksKey);
        PlayerItems::Add(Constants::GOLD_ID, 1);
        PlayFabConnection::ReLoginToCustom();
        Frames(20);
    }
};

TEST_F(MenuControlTest, PanesCoverEachOtherAndTheBackKeyUncoversThem) {
    Open();
    EXPECT_EQ(TakeNotes(), "+Main");
    Menu().ShowPane(PaneType::Shop);
    // Input is off until the change of panes is over. A key pressed meanwhile is dropped, not kept
    // for later, or the notes would go on with -Shop +Main.
    EXPECT_FALSE(MenuInput::InputEnabled());
    EscapeButtonHandler::EscapePressed();  // does not count while panes change
    Frames(10);
    EXPECT_EQ(TakeNotes(), "-Main +Shop");
    EXPECT_TRUE(MenuInput::InputEnabled());
    EscapeButtonHandler::EscapePressed();
    Frames(10);
    EXPECT_EQ(TakeNotes(), "-Shop +Main");
    // On the bottom page the key opens a question instead of closing the page, and pressed again
    // it takes the question back.
    EscapeButtonHandler::EscapePressed();
    EXPECT_EQ(PopupManager::Instance()->Count(), 1);  // whether to leave
    EscapeButtonHandler::EscapePressed();
    EXPECT_EQ(PopupManager::Instance()->Count(), 0);
}

TEST_F(MenuControlTest, TheBackKeyLeavesAPageThatHasAFault) {
    Open();
    Menu().ShowPane(PaneType::SurvivalStage);
    Frames(10);
    // The exception ends up as one logged fault, and the change of panes is still completed: the
    // notes below have +SurvivalStage, and the key works again.
    EXPECT_EQ(Faults().size(), 1u);
    EscapeButtonHandler::EscapePressed();
    Frames(10);
    EXPECT_EQ(TakeNotes(), "+Main -Main +SurvivalStage -SurvivalStage +Main");
}

TEST_F(MenuControlTest, APageThatAppearsSlowlyAnswersAtOnceButForTheBackKey) {
    Open();
    // The page is still appearing after the ten frames below, though input is already on. So
    // InputEnabled alone does not tell whether the back key will be heard.
    FindObject("Shop")->Get<Pane>()->showTime = 1;
    Menu().ShowPane(PaneType::Shop);
    Frames(10);
    EXPECT_TRUE(MenuInput::InputEnabled());
    EscapeButtonHandler::EscapePressed();
    EXPECT_EQ(Menu().GetCurrentPaneType(), PaneType::Shop);
    // Once the page has fully appeared its alpha must be 1, whatever was set meanwhile. From then
    // on the key counts, and the current type changes at once, without waiting for a frame.
    FindObject("Shop")->Get<Group>()->SetAlpha(0.5f);  // by a clip
    Frames(100);
    EXPECT_EQ(FindObject("Shop")->Get<Group>()->alpha, 1);
    EscapeButtonHandler::EscapePressed();
    EXPECT_EQ(Menu().GetCurrentPaneType(), PaneType::Main);
}

TEST_F(MenuControlTest, APageFillsWhatItStandsInWhereverItsScenePutsIt) {
    WriteFile("templates/Aside",
              "name: Aside\nRectangle: {anchorMin: [0, 0], anchorMax: [1, 1], at: [2000, 0], size: [-50, 30]}\n"
              "Group: {}\nPane: {}");
    Open();
    const Ref<Object> page = Copy(global<Scenes>().FindTemplate("Aside"), FindObject("Menu"));
    Frames(1);
    // The template stands 2000 to the side and differs from its parent by -50 and 30 in size.
    // Within one frame the pane must have taken on the parent's centre and size instead.
    EXPECT_EQ(page->Get<Rectangle>()->OnScreen().Centre(), FindObject("Menu")->Get<Rectangle>()->OnScreen().Centre());
    EXPECT_EQ(page->Get<Rectangle>()->Size(), FindObject("Menu")->Get<Rectangle>()->Size());
}

TEST_F(MenuControlTest, AHeldMenuAnswersNothing) {
    Open();
    int presses = 0;
    const Ref<UIButton> button = NewObject("Button")->Add<UIButton>();
    button->AddListener({nullptr, [&presses] { ++presses; }});
    {
        const MenuHold first;
        // A copy holds for itself, so the counter stands at 2 and the menu is free only when both
        // are gone at the end of the block. The click made meanwhile is lost: presses is still 0
        // after it, and the next click makes it 1.
        const MenuHold second = first;
        EXPECT_EQ(global<Global>().GetAnimationCounter(), 2);
        button->Click();
        EscapeButtonHandler::EscapePressed();
    }
    EXPECT_EQ(presses, 0);
    EXPECT_EQ(PopupManager::Instance()->Count(), 0);
    button->Click();
    EXPECT_EQ(presses, 1);
}

TEST_F(MenuControlTest, AForcedStackShowsItsTopAlone) {
    Open();
    // With all panes closed the current type is None. ForceCharacterPane then lays Main, Stage,
    // PvPArena and Character on one another, and each press of the key takes the topmost away.
    Menu().CloseAllPanes();
    EXPECT_EQ(Menu().GetCurrentPaneType(), PaneType::None);
    Menu().ForceCharacterPane();
    Frames(10);
    TakeNotes();
    for (const char* next : {"-Character +PvPArena", "-PvPArena +Stage", "-Stage +Main"}) {
        EscapeButtonHandler::EscapePressed();
        Frames(10);
        EXPECT_EQ(TakeNotes(), next);
    }
}

TEST_F(MenuControlTest, BackPassesByTheArenaWhereHeLeftItForTheShop) {
    Open();
    // The notes are emptied once the shop is open, so the result tells only of the two steps back.
    const auto goBackFromShop = [this] {
        Menu().ShowPane(PaneType::Shop);
        Frames(10);
        TakeNotes();
        for (int i = 0; i < 2; ++i) {
            EscapeButtonHandler::EscapePressed();
            Frames(10);
        }
        return TakeNotes();
    };
    Menu().ForceCharacterPane();  // over the arena
    Frames(10);
    // At first the shop is opened from the character page, and back leads through that page to the
    // arena. The second time it is opened from the arena itself, which is then left out, and the
    // stage comes next.
    EXPECT_EQ(goBackFromShop(), "-Shop +Character -Character +PvPArena");
    EXPECT_EQ(goBackFromShop(), "-Shop +Stage -Stage +Main");
}

TEST_F(MenuControlTest, WhatLiesBehindDecidesWhereItOpens) {
    // Without a forced pane the phase decides: Main from the menu, Stage after a match. A forced
    // one goes before it, but Character in the menu phase ends on Stage.
    const struct {
        LevelPhase phase;
        std::optional<PaneType> forced;
        PaneType opened;
    } cases[] = {
        {LevelPhase::Menu, {}, PaneType::Main},
        {LevelPhase::LookOut, {}, PaneType::Stage},  // he has left a match
        {LevelPhase::Result, {}, PaneType::Stage},
        {LevelPhase::Result, PaneType::WeaponUpgrades, PaneType::WeaponUpgrades},
        {LevelPhase::Menu, PaneType::Shop, PaneType::Shop},
        {LevelPhase::Menu, PaneType::Character, PaneType::Stage},
        {LevelPhase::Result, PaneType::Main, PaneType::Main},
    };
    for (const auto& [phase, forced, opened] : cases) {
        StartAgain();
        PassTutorial();
        Reach(phase);
        global<MenuFlowTrigger>().forcePane = forced;
        Open();
        EXPECT_EQ(Menu().GetCurrentPaneType(), opened);
        EXPECT_EQ(TakeNotes(), "+" + Name(opened));
        // Opening uses up both: the phase is back at Menu and the forced pane is cleared, so
        // neither decides about the next opening.
        EXPECT_EQ(Phase::Now(), LevelPhase::Menu);
        EXPECT_FALSE(global<MenuFlowTrigger>().forcePane);
    }
}

TEST_F(MenuControlTest, DaysPlayedInARowCountOnce) {
    const auto playOn = [](const char* date) {
        SetServerTime(*Date::Parse(date));
        MenuActions::ReportPlayInRow();
        return PlayerGoals::GetAchievementProgress("play_row");
    };
    // Calendar days count, not hours: twenty minutes across midnight make 2, while 24 hours and a
    // minute that skip a whole day fall back to 1. A day earlier than the last one also begins
    // again at 1, and the day after it makes 2.
    EXPECT_EQ(playOn("03/01/2026 23:50:00"), 1);
    EXPECT_EQ(playOn("03/02/2026 00:10:00"), 2);
    EXPECT_EQ(playOn("03/02/2026 20:00:00"), 2);
    EXPECT_EQ(playOn("03/03/2026 23:59:00"), 3);
    EXPECT_EQ(playOn("03/05/2026 00:00:00"), 1);
    EXPECT_EQ(playOn("03/02/2026 12:00:00"), 1);  // the clock was ahead
    EXPECT_EQ(playOn("03/03/2026 12:00:00"), 2);
}

TEST_F(MenuControlTest, AChosenProgressIsToldItsNewLevelAndCountsTheDay) {
    Open();
    Copy(global<Scenes>().FindTemplate("kit/TopBar"));
    // Writing the progress out and reading it back gives a separate copy, which can be changed
    // without touching the one in use until UsePrefs.
    auto chosen = PlayerPrefsController::ReadPrefs(PlayerPrefsController::GetPrefsText());
    // Opening the menu has already counted one day. With its date moved back, today becomes the
    // second in a row, hence the 2 below.
    chosen->lastPlayInRowDate = ServerTime() - Date::oneDay;  // on another device
    // Items are found with their id as index, so the list must reach as far as XP_ID before that
    // entry is written.
    chosen->items.resize(Constants::XP_ID + 1);
    chosen->items[Constants::XP_ID].amount = global<GameDataHolder>().levelUpPrizes.Find(2)->sumXpNeeded;
    PlayerPrefsController::UsePrefs(std::move(chosen));
    Frames(100);
    const Ref<Popup> told = PopupManager::Instance()->GetTopPopup();
    EXPECT_TRUE(told && told->type == PopupType::LevelUp);
    EXPECT_EQ(PlayerGoals::GetAchievementProgress("play_row"), 2);
}

TEST_F(MenuControlTest, ALevelThatIsNotDueInAChosenProgressPaysNothing) {
    Open();
    const Ref<TopBar> bar = Copy(global<Scenes>().FindTemplate("kit/TopBar"))->Get<TopBar>();
    // The copy is read before the experience is added, so UsePrefs takes level 2 away again two
    // frames after the bar was told of it. No popup for that level may follow, however long one
    // waits.
    auto chosen = PlayerPrefsController::ReadPrefs(PlayerPrefsController::GetPrefsText());
    PlayerItems::Set(Constants::XP_ID, global<GameDataHolder>().levelUpPrizes.Find(2)->sumXpNeeded);
    bar->UpdateExperience();
    Frames(2);
    PlayerPrefsController::UsePrefs(std::move(chosen));
    Frames(100);
    EXPECT_EQ(PopupManager::Instance()->Count(), 0);
}

TEST_F(MenuControlTest, TheTopBarPaysDiamondsForAVideoThatWasWatchedToItsEnd) {
    AdManager::Init();
    Frames(10);
    WriteFile("scenes/Bar", "name: Bar\nfrom: kit/TopBar\n");
    global<Scenes>().Load("Bar");
    Frames(1);
    const int before = PlayerItems::Get(Constants::DIAMOND_ID), earnedBefore = Prefs().hardEarnedNoAds;
    for (const bool isWatched : {false, true}) {
        // The video is over at once, as draw passes the round's outcome straight to tell. The
        // unwatched round comes first and pays nothing, so both can be measured against the same
        // number: 0 more, then 5 more.
        global<online::AdNetwork>().draw = [isWatched](bool, const std::string&, const auto& tell) { tell(isWatched); };
        TopBar::Instance()->WatchVideoAd();
        Frames(100);  // it answers, and the next one loads
        EXPECT_EQ(PlayerItems::Get(Constants::DIAMOND_ID), before + (isWatched ? 5 : 0));
    }
    EXPECT_EQ(Prefs().hardEarnedOnlyAds, 5);
    EXPECT_EQ(Prefs().hardEarnedNoAds, earnedBefore);
}

TEST_F(MenuControlTest, WhoHasWonTheFirstHuntIsShownTheCalendarOnce) {
    // Replaces the step that PassTutorial left. The first opening must move the lesson on, or the
    // second would show the calendar again.
    global<TutorialManager>().step.Set(TutorialStep::ShowDailyReward);
    Open();
    const Ref<Popup> calendar = PopupManager::Instance()->GetTopPopup();
    ASSERT_TRUE(calendar && calendar->type == PopupType::DailyRewards);
    calendar->Close();
    Open();
    EXPECT_EQ(PopupManager::Instance()->Count(), 0);
}

TEST_F(MenuControlTest, ARewardThatIsDueShowsByItselfOnceTheCalendarHasBegun) {
    Open();
    EXPECT_EQ(PopupManager::Instance()->Count(), 0);
    DailyManager::CollectDaily();
    // The number is both the days that pass and the popups expected: none on the day of
    // collecting, one a day later. The time is read before StartAgain and set after it, and the
    // calendar's beginning must outlast the restart.
    for (const int expected : {0, 1}) {
        const Date now = ServerTime();
        StartAgain();
        PassTutorial();
        SetServerTime(now + expected * Date::oneDay);
        DailyManager::Init();
        Open();
        EXPECT_EQ(PopupManager::Instance()->Count(), expected);
    }
}

TEST_F(MenuControlTest, WhereThePlayerComesFromDecidesWhatGreetsHim) {
    // With the conditions at 0 the question for a rating is due as soon as VantorRater::Init has
    // run; rows where it isn't due leave that call out.
    std::ofstream(folder / "project-plugin-params-config-and.txt") << R"({"parameters": {"apprater_config_url": "",
        "apprater_enabled": "YES", "apprater_trigger": "show_apprater_1", "apprater_link": "https://example.com",
        "apprater_cond_gamesession": "0", "apprater_cond_game_counter": "0", "apprater_cond_minimum_game_balance": "0",
        "apprater_cond_minimum_win_in_row": "0"}})";
    using enum LevelPhase;
    // After a mission a due rating comes alone, but with a new level the daily reward takes its
    // place or goes before it; the item pack comes where neither is due. At the start the rating
    // waits even if due, and after a daily hunt only the reward is shown. The question about the
    // accounts goes before the others. The texts follow the spelling of the enum, SyncAcountPopup.
    const struct {
        LevelPhase before;
        MissionModes played;
        bool isNewLevel, isRaterDue, isRewardDue;
        std::string greetings;
        bool isPlayedElsewhere = false;
    } cases[] = {
        {Starting, MissionModes::None, false, true, true, "DailyRewards ItemPackPopup"},
        {Starting, MissionModes::None, false, true, false, "ItemPackPopup"},
        {Starting, MissionModes::None, false, true, true, "SyncAcountPopup DailyRewards ItemPackPopup", true},
        {Result, MissionModes::Mission, false, false, false, "SyncAcountPopup ItemPackPopup", true},
        {Result, MissionModes::Mission, false, true, true, "RaterPopup"},
        {Result, MissionModes::Mission, false, false, true, "DailyRewards"},
        {Result, MissionModes::Mission, false, false, false, "ItemPackPopup"},
        {Result, MissionModes::Mission, true, true, true, "DailyRewards RaterPopup"},
        {Result, MissionModes::Mission, true, false, true, "DailyRewards"},
        {Result, MissionModes::Mission, true, false, false, "ItemPackPopup"},
        {Result, MissionModes::DailyHunting, true, true, true, "DailyRewards"},
        {Result, MissionModes::DailyHunting, true, true, false, ""},
    };
    for (const auto& it : cases) {
        StartAgain();
        PassTutorial();
        Prefs().lastDailyRewardTier = 1;
        Prefs().specialOfferPrefs = {.currentOfferType = SpecialOfferPrefs::OfferType::Currency,
                                     .lastTier = Prefs().latestTier};  // so that one of things comes next
        // A reward collected a day ago makes the next one due; one collected just now does not.
        Prefs().lastDailyDate = ServerTime() - (it.isRewardDue ? Date::oneDay : 0);
        DailyManager::Init();
        global<online::Store>().BeTest("test");
        ShopController::Init();
        Frames(30);
        if (it.isRaterDue) VantorRater::Init();
        if (it.before == Result) Reach(Result);
        SyncAccountsPopup::Init();
        if (it.isPlayedElsewhere) GoOnElsewhere();
        global<TemporaryData>().lastPlayedMission = it.played;
        global<TemporaryData>().levelUp = it.isNewLevel;
        Open();
        TakeNotes();
        // Closing one popup brings up the next, so the notes keep the order in which the player
        // meets them. The loop ends when none follows.
        while (const Ref<Popup> popup = PopupManager::Instance()->GetTopPopup()) {
            Note(NameOf(popup->type));
            popup->ForceClose();
            Frames(10);
        }
        EXPECT_EQ(TakeNotes(), it.greetings) << int(it.before) << it.isNewLevel << it.isRaterDue << it.isRewardDue;
    }
}

// Until then the service refuses what he keeps.
TEST_F(MenuControlTest, WhoIsLoggingInAnewIsAskedForHisProgressOnceHeIsIn) {
    SyncAccountsPopup::Init();
    GoOnElsewhere();
    // A slow answer keeps the login pending while the menu opens, so no question may come yet.
    // Afterwards the crate's window holds it back, and it must appear within two frames of that
    // window's end.
    global<online::Backend>().call.answerTime = 3;
    PlayFabConnection::ReLoginToCustom();
    Open();
    EXPECT_EQ(PopupManager::Instance()->Count(), 0);
    LootboxWindow::OpenLootbox(Constants::TUTORIAL_BOX);
    Frames(100);
    EXPECT_EQ(PopupManager::Instance()->Count(), 0) << "behind the crate keys would reach the question";
    FindObject("LootboxWindow")->Destroy();
    Frames(2);
    ASSERT_EQ(PopupManager::Instance()->Count(), 1);
    EXPECT_EQ(PopupManager::Instance()->GetTopPopup()->type, PopupType::SyncAcountPopup);
}

TEST_F(MenuControlTest, AnOfferEndsInTimeAlsoWhereTheMenuOpenedWithAPage) {
    global<online::Store>().BeTest("test");
    ShopController::Init();
    Frames(30);
    ASSERT_TRUE(SpecialOffers::BeginNewOffer());
    GameTimers::Remove<SpecialOfferTimer>();  // as after a start
    // The offer runs on without its timer here. Opening on the shop and not on the main page must
    // still create the timer, or the offer would have nothing to end it.
    global<MenuFlowTrigger>().forcePane = PaneType::Shop;
    Open();
    EXPECT_TRUE(GameTimers::Find<SpecialOfferTimer>());
}

TEST_F(MenuControlTest, OnlyTheButtonInTheTopBarReportsThatTheArmoryWasClosed) {
    enum Way { Button, Key, Restarted };
    for (const Way way : {Button, Key, Restarted}) {
        StartAgain();
        NewObject("Lesson")->Add<MenuTutorialTriggers>();
        const Ref<TopBar> bar = NewObject("TopBar")->Add<TopBar>();
        // After a restart the step is already GoBackToStage and the menu opens on the stage by
        // itself; the other two ways come there through the armory. All three must end on the same
        // pane and step, and only the button sends the event.
        global<TutorialManager>().step.Set(way == Restarted ? TutorialStep::GoBackToStage : TutorialStep::GoToArmory);
        // The lesson and the bar were made before the menu and have to outlive its loading, hence
        // Keep.
        global<Scenes>().Load("Menu", Scenes::Others::Keep);
        Frames(10);
        if (way != Restarted) {
            Menu().ShowStagePane();
            Frames(10);
            Menu().ShowWeaponUpgrades();
            Frames(10);
            // Set by hand once the armory is open, so that leaving it is the step the lesson waits
            // for.
            global<TutorialManager>().step.Set(TutorialStep::GoBackToStage);
            way == Button ? bar->BackButtonAction() : EscapeButtonHandler::EscapePressed();
            Frames(10);
        }
        EXPECT_EQ(Menu().GetCurrentPaneType(), PaneType::Stage);
        EXPECT_EQ(global<TutorialManager>().step, TutorialStep::PlayMainContract);
        const auto& sent = global<online::Analytics>().sent;
        EXPECT_EQ(std::ranges::count(sent, "tutorial_menu1_close_armory", &online::Analytics::Event::name),
                  way == Button);
    }
}

TEST_F(MenuControlTest, OnlyComingToTheMapMovesTheLessonOn) {
    NewObject("Lesson")->Add<MenuTutorialTriggers>();
    global<TutorialManager>().step.Set(TutorialStep::GoBackToStage2);
    global<Scenes>().Load("Menu", Scenes::Others::Keep);
    Frames(10);
    const auto reports = [] {
        return std::ranges::count(global<online::Analytics>().sent, "tutorial_menu2_close_armory",
                                  &online::Analytics::Event::name);
    };
    Menu().ShowStagePane();
    Frames(10);
    // The count on arrival serves as the measure: the test asks that a change of popups adds no
    // report, not how many a single arrival makes.
    const auto atFirst = reports();
    EXPECT_GE(atFirst, 1);
    global<PopupManager::Events>().OnPopupChanged.Raise();  // one has closed there
    Frames(10);
    EXPECT_EQ(reports(), atFirst);
}

TEST_F(MenuControlTest, TheNewMapIsShownBeforeADailyMissionThatPays) {
    // Both lessons are made ready at once: the daily mission's progress reaches its target, and
    // the latest tier is raised to 2. Only then does it show which of them goes first.
    const auto& [id, mission] = *global<GameDataHolder>().dailyMissions.begin();
    PlayerGoals::AddDailyMissionProgress(id, mission.targetQuantity);
    PlayerData::Prefs().latestTier = 2;
    PlayerData::Prefs().tierProgress[1].tierBossMissionNo = 1;
    NewObject("Lesson")->Add<MenuTutorialTriggers>();
    global<Scenes>().Load("Menu", Scenes::Others::Keep);
    Frames(10);
    Menu().ShowStagePane();
    Frames(10);
    const TutorialManager& lessons = global<TutorialManager>();
    EXPECT_EQ(lessons.mapUnlockedStep.Number(), int(MapUnlockedTutorialStep::ShowArrowGlow));
    // A second check while the map's lesson is under way must not begin the other, which has to
    // stay at NotTrigerred.
    MenuTutorialTriggers::CheckTutorials();  // once more, as the menu's greetings end
    EXPECT_EQ(lessons.dailyQuestTutStep.Number(), int(DailyQuestTutStep::NotTrigerred));
}

}
