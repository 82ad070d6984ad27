/*
 * Tests which reminders the game leaves with the device, when each is due, and which page opens
 * when one is pressed. Most tests start the program at a chosen time, set up things worth waiting
 * for, have the notices scheduled directly or by a loss of focus, and then read the ids and times
 * in the waiting list. The press tests raise the pressed event with an id and run frames until the
 * menu has had time to change its page.
 */
#include "game/pages/Notifications.h"

#include "../player/PlayerTest.h"
#include "engine/program/Areas.h"
#include "engine/program/Notices.h"
#include "game/backend/ServerTime.h"
#include "game/economy/DailyManager.h"
#include "game/economy/FreeboxController.h"
#include "game/menu/MenuControl.h"
#include "game/pages/armory/WeaponUpgradesPane.h"
#include "game/player/PlayerWeapons.h"
#include "game/services/AppStateEventDispatcher.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"

namespace tests {

class NotificationsTest : public PlayerTest {
protected:
    // Counts from tomorrow's midnight, so the result lies in the future at whatever time the test
    // runs.
    static Date At(int hour, int minute) { return Date::Now().Midnight() + Date::oneDay + hour * 3600 + minute * 60; }
    // Keeps the order of the waiting list and puts a space after each id, so a search for "104
    // 1305 " also proves that the two are neighbours.
    static std::string Scheduled() {
        std::string ids;
        for (const Notice& notice : global<Notices>().waiting) ids += std::to_string(notice.id) + " ";
        return ids;
    }
};

TEST_F(NotificationsTest, NoneComesAtNightAndNoneCloseToAnother) {
    // Nothing here adds to this list, yet later cases depend on earlier ones: CheckTimeLimit has
    // to record each date it accepts. So 8:00 goes to 8:15 because 2:30 was moved to 8:00 before,
    // and 11:55 passes over 12:00 and 12:15 to reach 12:30.
    std::vector<Date> taken;
    const struct {
        Date wanted, expected;
    } cases[] = {{At(0, 40), At(0, 40)}, {At(2, 30), At(8, 0)},    {At(8, 0), At(8, 15)},    {At(2, 30), At(8, 30)},
                 {At(12, 0), At(12, 0)}, {At(12, 10), At(12, 15)}, {At(11, 55), At(12, 30)}, {At(20, 0), At(20, 0)}};
    for (const auto& [wanted, expected] : cases) {
        Date date = wanted;
        EXPECT_TRUE(Notifications::CheckTimeLimit(date, taken));
        EXPECT_EQ(date.Text(), expected.Text()) << wanted.Text();
    }
    Date past = Date::Now() - 1;
    EXPECT_FALSE(Notifications::CheckTimeLimit(past, taken));
    taken.clear();
    // Fills 12:00 to 14:00 in steps of 15 minutes. Eight moves from 12:00 end at 14:00, which is
    // taken as well, so the date is given up.
    for (int i = 0; i < 9; ++i) taken.push_back(At(12, 15 * i));
    Date crowded = At(12, 0);
    EXPECT_FALSE(Notifications::CheckTimeLimit(crowded, taken)) << "after eight moves";
}

TEST_F(NotificationsTest, ARewardThatWaitsIsRemindedOfAtNoon) {
    // Nine hours after midnight, so that noon is still ahead.
    setup.utc = Date::Now().Midnight().seconds + 9 * Date::oneHour;
    StartAgain();
    PassTutorial();
    PlayerData::Prefs().lastDailyRewardTier = 1;  // he knows the calendar
    DailyManager::Init();
    // Schedules anew with each call. The second call can only return false if the notice left by
    // the first is dropped as well.
    const auto isReminded = [] {
        Notifications::SetNotification();
        return std::ranges::any_of(global<Notices>().waiting, [](const Notice& notice) { return notice.id == 5; });
    };
    EXPECT_TRUE(isReminded());
    DailyManager::CollectDaily();
    EXPECT_FALSE(isReminded());
}

TEST_F(NotificationsTest, RemindersComeWhenTheirThingsDoAlsoWhereTheDevicesClockIsWrong) {
    setup.utc = Date::Now().Midnight().seconds + 15 * Date::oneHour;
    StartAgain();
    PassTutorial();
    // The server's clock is now five hours behind the device's. The waits below are measured on
    // the device's clock, so a server time used unconverted would be off by those five hours.
    SetServerTime(Date::Now() - 5 * Date::oneHour);
    FreeboxController::SetFreeboxClaimed();
    const double crate = FreeboxController::GetSecondsToFreeBox(), part = 3 * Date::oneHour;
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 3);
    PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, 3)->StartImport(UpgradableParts::Magazine, part);
    Notifications::SetNotification();
    const auto& waiting = global<Notices>().waiting;
    // From 15:00 the part is due at 18:00 and the last one at 17:00 the next day, so neither is
    // moved because of the night.
    for (const auto& [id, wait] : {std::pair(3, crate), std::pair(1305, part), std::pair(6, 26 * Date::oneHour)}) {
        const auto notice = std::ranges::find(waiting, id, &Notice::id);
        ASSERT_NE(notice, waiting.end()) << id;
        EXPECT_NEAR(notice->time - Date::Now(), wait, 1) << id;
    }
}

TEST_F(NotificationsTest, NoneComesAtNightWhenSummerTimeBeginsOrEnds) {
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    // Both are the evenings before the clocks change. Eight hours added to local midnight would
    // give 9:00 in March and 7:00 in October, so the morning has to be found by the calendar.
    for (const Date evening : {Date::Of(2026, 3, 28, 18), Date::Of(2026, 10, 24, 18)}) {
        setup.utc = evening.seconds;
        StartAgain();
        PassTutorial();
        PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 3);
        PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, 3)->StartLevelImport(6 * 3600);
        global<Clock>().isSimulated = false;  // such clocks know no zones
        Notifications::SetNotification();
        const auto notice = std::ranges::find(global<Notices>().waiting, 103, &Notice::id);
        ASSERT_NE(notice, global<Notices>().waiting.end());
        EXPECT_EQ(notice->time.ToLocal().ToCalendar().hour, 8) << notice->time.ToLocal().Text();
    }
    unsetenv("TZ");
}

TEST_F(NotificationsTest, WhoLeavesIsRemindedOfWhatComesUntilHeIsBack) {
    AppStateEventDispatcher::Create();
    Notifications::Init();
    std::string seenLate;
    // Takes down the list during the late event. Its comparison with the final list below shows
    // that scheduling is finished by then.
    global<AppStateEventDispatcher>().WillLoseFocusLate.Add(nullptr, [&] { seenLate = Scheduled(); });
    running->TellFocus(false);
    EXPECT_EQ(Scheduled(), "") << "not before the lesson is over";
    PassTutorial();
    OwnedGunData& rifle = *PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, 3);
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 3);
    rifle.StartImport(UpgradableParts::Magazine, 3600);
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 4);
    PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, 4)->StartLevelImport(3600);
    running->TellFocus(false);
    // Both imports end after the same hour and compete for one moment, so the order shows which is
    // placed first.
    EXPECT_NE(Scheduled().find("104 1305 "), std::string::npos) << "rifles before parts: " << Scheduled();
    EXPECT_NE(Scheduled().find(" 21 "), std::string::npos) << Scheduled();
    EXPECT_EQ(seenLate, Scheduled());
    for (const Notice& notice : global<Notices>().waiting) {
        EXPECT_FALSE(notice.title.empty() || notice.text.empty()) << notice.id;
        // A percent sign left in a title would be a placeholder that nobody filled in.
        EXPECT_EQ(notice.title.find('%'), std::string::npos) << notice.title;
        EXPECT_GT(notice.time, Date::Now()) << notice.id;
    }
    running->TellFocus(true);
    EXPECT_EQ(Scheduled(), "");
    Notifications::SetWanted(false);
    running->TellFocus(false);
    EXPECT_EQ(Scheduled(), "") << "he has switched them off";
}

TEST_F(NotificationsTest, APressShowsTheDeliveredRifleAlsoWhereTheArmoryShowsAnother) {
    StartAreas(*running);
    PassTutorial();
    for (const int rifle : {2, 3}) PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, rifle);
    Notifications::Init();
    global<Scenes>().Load("MenuCanvas");
    Frames(10);
    for (const int rifle : {2, 3}) {
        // The id is 100 plus the rifle's number. On the second round the pane is already open with
        // rifle 2 and has to change to rifle 3.
        global<Notices>().pressed.Raise(100 + rifle);
        Frames(60);
        EXPECT_EQ(MenuControl::Instance()->GetCurrentPaneType(), PaneType::WeaponUpgrades);
        EXPECT_EQ(Find<WeaponUpgradesPane>()->Owned().gunID, rifle);
    }
}

TEST_F(NotificationsTest, APressBeforeAPopupShowsThePageOnceThatIsClosed) {
    StartAreas(*running);
    PassTutorial();
    Notifications::Init();
    global<Scenes>().Load("MenuCanvas");
    Frames(10);
    // Clears away what the menu may have opened by itself, so that the popup below is the one that
    // holds the page back.
    PopupManager::Instance()->CloseAllPopups();
    PopupFactory::InfoPopup("error", "ad_error_description1", "button_continue");
    global<Notices>().pressed.Raise(3);
    Frames(60);
    EXPECT_EQ(MenuControl::Instance()->GetCurrentPaneType(), PaneType::Main);
    PopupManager::Instance()->CloseAllPopups();
    Frames(60);
    EXPECT_EQ(MenuControl::Instance()->GetCurrentPaneType(), PaneType::Shop);
}

}
