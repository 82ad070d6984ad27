/*
 * Draws the debug pages and tries hunts through MapLoadingTester inside a running engine. A try is
 * made by StartTest and set going by Begin; frames must then run before Progress or the equipped
 * gun tell anything. Progress names the hunt while it is tried and gives a verdict once its time
 * is up. The chart test needs no frames, as its points can be read at once.
 */
#include "WholeEngine.h"

#include "engine/gui/Gui.h"
#include "game/content/GameDataHolder.h"
#include "game/debug/DebugMenu.h"
#include "game/debug/DebugPages.h"
#include "game/debug/MapLoadingTester.h"
#include "game/foundation/Global.h"
#include "game/foundation/Phase.h"
#include "game/player/EquippedGun.h"
#include "game/samples/Chart.h"
#include "game/tutorial/TutorialManager.h"

using namespace tests;
using namespace game;

namespace {

// All pages are drawn in one Gui call, so one object is enough to run each of them every frame.
struct AllPages : Component {
    void Gui() override {
        for (const DebugPage& page : DebugPages()) {
            DebugRow();
            page.draw();
        }
    }
    DESCRIBED(AllPages)
};
DESCRIBE(AllPages, Component) {}

class DebugPagesTest : public WholeEngine {
protected:
    DebugPagesTest() {
        GameDataHolder::Init();
        global<Global>().dataLoaded = true;
    }
};

TEST_F(DebugPagesTest, EachCanBeSeenWithoutALevelOrAMenu) {
    // Both commands have nullptr in first place, and the row between them has no content of its
    // own, so the menu page is drawn with entries of different kinds.
    DebugMenu::AddButtonCommand("Try", {nullptr, [] {}});
    DebugMenu::AddRowCommand();
    DebugMenu::AddInputFieldCommand("Say", {nullptr, [](std::string) {}});
    NewObject("Pages")->Add<AllPages>();
    Frames(3);
    // The text after << is only built when the check fails, so front() is not called on an empty
    // list.
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(DebugPagesTest, AHuntIsTriedAsLongAsTheTesterWantsThoughAnotherOneWasUnderWay) {
    const auto tester = MapLoadingTester::Instance();
    tester->Begin(tester->StartTest(MissionModes::Mission, 1, 1));
    Frames(2);
    tester->Begin(tester->StartTest(MissionModes::Mission, 2, 60));
    // This makes 1.5 seconds, past the 1 second of the first hunt but far short of the 60 of the
    // second, so a timer left over from the first would show in Progress.
    Frames(30, 0.05);
    EXPECT_EQ(tester->Progress(), "Mission-2");
}

TEST_F(DebugPagesTest, WhoTriesAHuntWhilePlayingKeepsHisLessons) {
    TutorialManager::ChangeStep(TutorialStep::GoToArmory);
    const auto tester = MapLoadingTester::Instance();
    tester->Begin(tester->StartTest(MissionModes::Mission, 1, 1));
    Frames(2);
    EXPECT_EQ(tester->Progress(), "Mission-1");
    EXPECT_TRUE(TutorialManager::CurrentStep(TutorialStep::GoToArmory));
}

TEST_F(DebugPagesTest, WhoTriesAHuntThatDoesNotExistKeepsHisRifle) {
    const auto tester = MapLoadingTester::Instance();
    // Mission 0 goes first, while he has no rifle, so one handed out by the failed try would be
    // noticed.
    for (const int id : {0, 1}) {
        tester->Begin(tester->StartTest(MissionModes::Mission, id, 1));
        Frames(2);
        EXPECT_EQ(EquippedGun::Get() != nullptr, id == 1) << "he has none of his own";
    }
}

TEST_F(DebugPagesTest, AHuntThatBeganIsSoundThoughItWasLeft) {
    const auto tester = MapLoadingTester::Instance();
    for (const bool begins : {true, false}) {
        tester->Begin(tester->StartTest(MissionModes::Mission, 1, 1));
        Frames(2);
        // Both rounds end in the menu, and only the first passes through Hunt, so that phase alone
        // decides between the two verdicts.
        for (const LevelPhase phase : {LevelPhase::Menu, LevelPhase::LookOut, LevelPhase::Hunt, LevelPhase::Menu})
            if (begins || phase != LevelPhase::Hunt) Phase::Enter(phase);
        Frames(30, 0.05);
        EXPECT_EQ(tester->Progress(), begins ? "Mission-1 is sound" : "Mission-1 has faults");
    }
}

TEST_F(DebugPagesTest, AChartKeepsItsLastPoints) {
    const auto chart = Chart::Instance();
    chart->AddPoint("speed", 9);  // there is none yet
    chart->AddChart("speed", {}, 4, 0, true);
    chart->AddPoint("speed", 1);
    // The chart holds 4 points that start at 0 and fill from the front. The 9 was dropped, as no
    // chart had that name yet.
    EXPECT_EQ(chart->Points("speed"), (std::vector<float>{1, 0, 0, 0}));
    for (const float value : {2.f, 3.f, 4.f, 5.f, 6.f}) chart->AddPoint("speed", value);
    // 2, 3 and 4 fill the free places after 1, then 5 and 6 push out 1 and 2.
    EXPECT_EQ(chart->Points("speed"), (std::vector<float>{3, 4, 5, 6}));
}

}
