/*
 * Runs the daily gift's Init twice, with the stored lastDate set first to now and then to one day
 * earlier, and checks that only the second run notes the date.
 */
#include "WholeEngine.h"
#include "engine/core/Settings.h"
#include "game/backend/ServerTime.h"
#include "game/economy/BonusGiftController.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"

using namespace tests;
using namespace game;

TEST_F(WholeEngine, TheGiftsDayIsNotedOnceItHasComeAndNotBefore) {
    PlayerPrefsController::Init();
    PlayerPrefsController::LoadPrefsLate();
    const Date now = ServerTime();
    const auto gift = BonusGiftController::Instance();
    global<Settings>().SetText("lastDate", now.Text());
    gift->Init();
    EXPECT_FALSE(PlayerData::Prefs().bonusLastDate.IsSet()) << "it is still the same day";
    global<Settings>().SetText("lastDate", (now - Date::oneDay).Text());
    gift->Init();
    EXPECT_EQ(PlayerData::Prefs().bonusLastDate, now);
    // The start is counted in seconds from Date::earliest, so both sides need the same origin.
    EXPECT_EQ(gift->startTimeSeconds, now.seconds - Date::earliest);
}
