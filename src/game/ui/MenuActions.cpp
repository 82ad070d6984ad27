/*
 * Runs when the menu is entered: it counts the days played in a row, catches up on a level-up
 * still due and then offers the daily rewards, unless the player came by ForcedMenu.
 */
#include "game/ui/MenuActions.h"

#include "game/backend/PlayFabConnection.h"
#include "game/economy/DailyManager.h"
#include "game/player/ExperienceHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/ui/PopupManager.h"
#include "game/ui/TopBar.h"

namespace game {

void MenuActions::Init(GameStatus before) {
    ReportPlayInRow();
    const Ref<TopBar> bar = TopBar::Instance();
    if (bar && ExperienceHelper::IsLevelUpDue()) bar->UpdateExperience();  // the program was stopped before it showed
    if (before == GameStatus::ForcedMenu || !DailyManager::NewDaily()) return;
    AnalyticsHelper::Event("daily_rewards_impression", {{"day_no", DailyManager::GetLastDaily() + 1}});
    PopupManager::Instance()->NewPopup(PopupType::DailyRewards)->Finish();
}

void MenuActions::ReportPlayInRow() {
    Date& last = PlayerData::Prefs().lastPlayInRowDate;
    const Date today = PlayFabConnection::ServerTime().Midnight();
    const double passed = today - last.Midnight();
    if (passed < Date::oneDay) return;
    // Both dates are cut to midnight: last on the 3rd and now the 4th gives one day, and the row
    // goes on; the 5th gives two, and it starts again at 1.
    const bool goesOn = passed < 2 * Date::oneDay;
    last = today;
    PlayerData::SetBountyProgress("play_row", goesOn ? PlayerData::GetAchievementProgress("play_row") + 1 : 1);
}

}
