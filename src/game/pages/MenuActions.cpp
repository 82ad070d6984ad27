#include "game/pages/MenuActions.h"

#include "engine/core/Describe.h"
#include "game/backend/ServerTime.h"
#include "game/economy/DailyManager.h"
#include "game/economy/FreeboxController.h"
#include "game/economy/SpecialOffers.h"
#include "game/foundation/CoroutineManager.h"
#include "game/hunt/BaseLoader.h"
#include "game/level/TemporaryData.h"
#include "game/menu/MenuControl.h"
#include "game/menu/TopBar.h"
#include "game/modes/RankedScores.h"
#include "game/pages/shop/LootboxWindow.h"
#include "game/pages/shop/SpecialOfferController.h"
#include "game/player/ExperienceHelper.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/pvp/PvPLeague.h"
#include "game/services/AnalyticsHelper.h"
#include "game/services/GooglePlayManager.h"
#include "game/services/PlayFabConnection.h"
#include "game/services/VantorRater.h"
#include "game/ui/PopupManager.h"

namespace game {

namespace {

struct Greeting {
    Run run;
};

Sequence WaitFor(Ref<Popup> popup) {
    co_await Until([popup] { return !popup; });
}

// What else waits for a quiet menu comes first: nobody claims or buys for a progress that he then gives up.
Sequence WaitForOthers() {
    co_await NextFrame();
    co_await Until([] { return !PopupManager::HasActivePopups(); });
}

Sequence Show(Ref<Popup> (*open)()) {
    co_await WaitForOthers();
    co_await WaitFor(open());
}

Sequence ShowDailyRewards() {
    AnalyticsHelper::Event("daily_rewards_impression", {{"day_no", DailyManager::GetLastDaily() + 1}});
    co_await WaitFor(PopupManager::Instance()->NewPopup(PopupType::DailyRewards)->Finish());
}

// One after the other, each when the one before has closed.
Sequence Greet(LevelPhase before, bool isLed, MissionModes played, bool isNewLevel) {
    co_await WaitForOthers();
    bool isDue = DailyManager::NewDaily();
    if (global<Lesson>().offersCalendar) {
        Lesson::Tell(Happened::CalendarOffered);
        isDue = true;
        before = LevelPhase::Starting;  // as if the program had just started
        isLed = false;
    }
    if (isLed) {
        Lesson::Tell(Happened::MenuGreeted);
        co_return;
    }
    const bool wasAway = before > LevelPhase::Menu;  // also in a match that he has left
    if (wasAway && played == MissionModes::DailyHunting) {
        if (!isDue) co_return;
        co_await ShowDailyRewards();
    } else if (wasAway) {
        // After a new level the reward comes first; else only when nobody is asked to rate the game: he may be after it.
        const bool canRate = VantorRater::CanShow();
        if (isDue && (isNewLevel || !canRate)) co_await ShowDailyRewards();
        if (canRate || (isDue && !isNewLevel)) co_await Show([] { return VantorRater::Show(); });
        else if (!isDue) co_await Show(&SpecialOfferController::ShowOffer);
    } else {
        if (isDue) co_await ShowDailyRewards();
        if (before == LevelPhase::Starting) co_await Show(&GooglePlayManager::OfferSignIn);
        co_await Show(&SpecialOfferController::ShowOffer);
    }
    Lesson::Tell(Happened::MenuGreeted);
}

// Of which the player hasn't heard: the program was stopped before, maybe on another device.
void TellLevels() {
    const Ref<TopBar> bar = TopBar::Instance();
    if (bar && ExperienceHelper::IsLevelUpDue()) bar->UpdateExperience();
}

Sequence TellLevelsOnceQuiet() {
    co_await NextFrame();
    co_await Until(&MenuActions::IsQuiet);
    TellLevels();
}

Sequence LoadLeague() {
    const Outcome outcome = co_await PvPLeague::Load();
    if (!outcome.IsGood()) MenuControl::ServiceErrorPopup(outcome);
}

}

bool MenuActions::IsQuiet() {
    return MenuControl::Instance() && !BaseLoader::LeadsToLevel() && !PopupManager::HasActivePopups() &&
           !LootboxWindow::IsShown();
}

void MenuActions::DropPopups() {
    CoroutineManager::StopC(global<Greeting>().run);
    if (const auto popups = PopupManager::Instance()) popups->CloseAllPopups();
}

DESCRIBE(MenuActions, Component) {}

void MenuActions::Created() {
    global<MenuControl::Events>().OpenedEvent.Add(this, &MenuActions::MenuOpened);
    global<PlayerPrefsController::Events>().prefsChanged.Add(this, [this] {
        ReportPlayInRow();
        Start(TellLevelsOnceQuiet());
    });
    global<BaseLoader::Events>().onLevelOrdered.Add(this, &Component::StopAll);
}

void MenuActions::MenuOpened(LevelPhase before, bool isLed) {
    const TemporaryData& level = global<TemporaryData>();
    Lesson::Tell(Happened::MenuOpened);
    SpecialOffers::RunTimer();
    global<Greeting>().run =
        CoroutineManager::LaunchCoroutine(Greet(before, isLed, level.lastPlayedMission, level.levelUp));
    RankedScores::SendWaiting();
    ReportPlayInRow();
    FreeboxController::Init();
    if (PlayFabConnection::IsLogged()) Start(LoadLeague());
    TellLevels();
}

void MenuActions::ReportPlayInRow() {
    Date& last = PlayerData::Prefs().lastPlayInRowDate;
    const Date today = ServerTime().Midnight();
    const double passed = today - last.Midnight();
    last = today;  // one that lay ahead came from a clock that was wrong
    if (passed < Date::oneDay) return;
    const bool goesOn = passed < 2 * Date::oneDay;
    PlayerGoals::SetBountyProgress("play_row", goesOn ? PlayerGoals::GetAchievementProgress("play_row") + 1 : 1);
}

}
