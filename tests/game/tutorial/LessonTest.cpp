#include "game/tutorial/Lesson.h"

#include "../player/PlayerTest.h"
#include "online/analytics/Analytics.h"

namespace tests {

class LessonTest : public PlayerTest {
protected:
    static TutorialStep& Step() { return global<TutorialManager>().step; }
    static std::string TakeReports() {
        std::string names;
        for (const auto& event : std::exchange(global<online::Analytics>().sent, {}))
            names += event.name + "(" + std::to_string(event.parameters.size()) + ") ";
        return names;
    }
};

TEST_F(LessonTest, WhatHappensCountsOnlyAtItsStepAndIsReportedWithItsTime) {
    Step() = TutorialStep::PlayMainContract;
    TakeReports();
    EXPECT_FALSE(Lesson::Tell(Happened::CrateEmptied));
    EXPECT_EQ(Step(), TutorialStep::PlayMainContract);
    EXPECT_TRUE(Lesson::Tell(Happened::HuntOrdered));
    EXPECT_TRUE(Lesson::Tell(Happened::HuntPrepared));
    EXPECT_TRUE(Lesson::Tell(Happened::HuntEntered));
    EXPECT_EQ(Step(), TutorialStep::ShowMissionObjective);
    EXPECT_EQ(TakeReports(), "tutorial_menu1_hunt(2) tutorial_mission2_enter(1) ");
}

TEST_F(LessonTest, WhoTriesTheBossAgainIsReportedOnce) {
    for (const char* reports : {"tutorial_menu2_hunt_upgraded(2) ", ""}) {
        Step() = TutorialStep::BossHunt2;
        TakeReports();
        EXPECT_TRUE(Lesson::Tell(Happened::HuntOrdered));
        EXPECT_EQ(Step(), TutorialStep::WaitForBossLoad);
        EXPECT_EQ(TakeReports(), reports);
    }
}

TEST_F(LessonTest, AScopeOpenedAgainTellsTheStepAgain) {
    Step() = TutorialStep::InfraAimAtLung;
    int told = 0;
    global<TutorialManager>().StepChangedEvent.Add(nullptr, [&](TutorialStep) { ++told; });
    EXPECT_TRUE(Lesson::Tell(Happened::ScopeOpened));
    EXPECT_EQ(told, 1);
    Step() = TutorialStep::TutorialFinished;
    EXPECT_FALSE(Lesson::Tell(Happened::ScopeOpened));
}

}
