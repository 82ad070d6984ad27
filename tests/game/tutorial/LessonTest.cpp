/*
 * Checks how events passed to Lesson::Tell move the main tutorial step and which analytics events
 * are sent on the way. TakeReports empties the list of sent events and writes each as its name and
 * number of parameters, so a test calls it once to drop earlier reports and again to read its own.
 */
#include "game/player/PlayerTest.h"
#include "online/analytics/Analytics.h"

namespace tests {

class LessonTest : public PlayerTest {
protected:
    static Course<TutorialStep>& Step() { return global<TutorialManager>().step; }
    static std::string TakeReports() {
        std::string names;
        for (const auto& event : std::exchange(global<online::Analytics>().sent, {}))
            names += event.name + "(" + std::to_string(event.parameters.size()) + ") ";
        return names;
    }
};

TEST_F(LessonTest, WhatHappensCountsOnlyAtItsStepAndIsReportedWithItsTime) {
    Step().Set(TutorialStep::PlayMainContract);
    TakeReports();
    // This event does not belong to the step and must leave it alone.
    Lesson::Tell(Happened::CrateEmptied);
    EXPECT_EQ(Step(), TutorialStep::PlayMainContract);
    Lesson::Tell(Happened::HuntOrdered);
    Lesson::Tell(Happened::HuntPrepared);
    Lesson::Tell(Happened::HuntEntered);
    EXPECT_EQ(Step(), TutorialStep::ShowMissionObjective);
    EXPECT_EQ(TakeReports(), "tutorial_menu1_hunt(2) tutorial_mission2_enter(1) ");
}

TEST_F(LessonTest, WhoTriesTheBossAgainIsReportedOnce) {
    // The second round moves the step just as the first does, but sends nothing.
    for (const char* reports : {"tutorial_menu2_hunt_upgraded(2) ", ""}) {
        Step().Set(TutorialStep::BossHunt2);
        TakeReports();
        Lesson::Tell(Happened::HuntOrdered);
        EXPECT_EQ(Step(), TutorialStep::WaitForBossLoad);
        EXPECT_EQ(TakeReports(), reports);
    }
}

TEST_F(LessonTest, AScopeOpenedAgainTellsTheStepAgain) {
    Step().Set(TutorialStep::InfraAimAtLung);
    int told = 0;
    global<TutorialManager>().step.changed.Add(nullptr, [&](TutorialStep) { ++told; });
    Lesson::Tell(Happened::ScopeOpened);
    EXPECT_EQ(told, 1);
    // Set does not call the listeners of changed, and a scope opened at this step tells nothing
    // either, so the count stays at 1.
    Step().Set(TutorialStep::TutorialFinished);
    Lesson::Tell(Happened::ScopeOpened);
    EXPECT_EQ(told, 1);
}

}
