/*
 * Checks the game's analytics: stop watches that run on through a loss of focus and a restart, a
 * report on the reminder that started the game, and a weekly report that is sent once. The tests
 * drive frames, focus and server time themselves and then read the watches or the list of events
 * that the analytics service was sent.
 */
#include "game/services/AnalyticsHelper.h"

#include "../player/PlayerTest.h"
#include "engine/program/Notices.h"
#include "game/backend/ServerTime.h"
#include "game/level/GameMissionData.h"
#include "game/pages/Notifications.h"
#include "game/services/ModeAnalytics.h"
#include "online/analytics/Analytics.h"

namespace tests {

class AnalyticsHelperTest : public PlayerTest {
protected:
    AnalyticsHelperTest() { PassTutorial(); }
    // A report must have been sent before this is called, as back() needs a list that is not
    // empty.
    static const online::Analytics::Event& Last() { return global<online::Analytics>().sent.back(); }
    // Ten frames make a second, so Pass(60) runs 600 of them.
    void Pass(int seconds) { Frames(seconds * 10); }
};

TEST_F(AnalyticsHelperTest, TheStopWatchesGoOnWhateverTheWindowDoes) {
    AnalyticsHelper::Init();
    Pass(60);
    running->TellFocus(false);
    EXPECT_NEAR(AnalyticsHelper::GetSeconds(TimeType::Complete), 60, 1);
    Pass(30);
    running->TellFocus(true);
    // No frame lies between gaining and losing the focus, so the 30 seconds spent without it must
    // already count: 60 + 30 = 90.
    running->TellFocus(false);
    for (const TimeType watch : {TimeType::Complete, TimeType::FromStart})
        EXPECT_NEAR(AnalyticsHelper::GetSeconds(watch), 90, 1);
    StartAgain();
    AnalyticsHelper::Init();
    Pass(10);
    EXPECT_NEAR(AnalyticsHelper::GetSeconds(TimeType::FromStart), 100, 2) << "over all sessions";
    AnalyticsHelper::RestartTimer(TimeType::Complete);
    Pass(5);
    EXPECT_NEAR(AnalyticsHelper::GetSeconds(TimeType::Complete), 5, 1);
}

TEST_F(AnalyticsHelperTest, AReminderThatStartedTheGameIsReportedWithTheHour) {
    for (const int nothing : {-1, 999}) {
        global<Notices>().startedBy = nothing;
        Notifications::TryReportNotificatonStart();
        EXPECT_TRUE(global<online::Analytics>().sent.empty()) << nothing;
    }
    global<Notices>().startedBy = 4;
    Notifications::TryReportNotificatonStart();
    EXPECT_EQ(Last().name, "notif_full_energy");
    EXPECT_EQ(Last().parameters.at(0).first, "time");
}

TEST_F(AnalyticsHelperTest, AWeekOfExterminationsIsReportedOnceThoughTheDevicesClockIsBehind) {
    GameMissionData mission;
    mission.type = MissionModes::Extermination;
    for (const int week : {1, 2}) {
        // The server is 7 and then 14 days ahead of the device, whose own week stays the same.
        // Three starts in each week add one report, so the total equals the week's number, while
        // the count of plays begins anew: 3 after the second week, not 6.
        SetServerTime(Date::Now() + week * 7 * Date::oneDay);
        for (int i = 0; i < 3; ++i) ModeAnalytics::SendStart(mission);
        const auto isReport = [](const auto& event) { return event.name == "extermination_reset"; };
        EXPECT_EQ(std::ranges::count_if(global<online::Analytics>().sent, isReport), week);
        EXPECT_EQ(Prefs().exterminationGameplays, 3);
    }
}

}
