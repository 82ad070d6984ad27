/*
 * Loads an online board and switches between its loading, failed and list views, while subclasses
 * supply LoadBoard and the time left. PrepareRewards is the way in: it notes when the period ends,
 * stops whatever runs and starts Load, which checks the internet, the login and the linked account
 * in that order. Later events start the load again through BeginAnew, ReplaceList or OfferClosed.
 * Each of these asks IsOpen first, so that no load begins behind another page or on the way into a
 * level.
 */
#include "game/pages/map/LeaderboardBaseWindow.h"

#include "game/backend/ConnectionChecker.h"
#include "game/hunt/BaseLoader.h"
#include "game/menu/MenuControl.h"
#include "game/menu/Pane.h"
#include "game/pages/MenuActions.h"
#include "game/pages/account/PlayfabAccounts.h"
#include "game/player/Period.h"
#include "game/player/PlayerPrefsController.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/GenericListItem.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/RowLook.h"
#include "game/ui/TimerUpdater.h"
#include "game/ui/UIButton.h"

#include "engine/core/Clock.h"
#include "engine/core/NamedValues.h"
#include "engine/text/Paragraph.h"

namespace game {

namespace {

void LeadToMap() {
    if (const auto menu = MenuControl::Instance()) menu->ShowStagePane();
}

// Who has an account stays on the page, and can hunt there.
void LeaveOffline() {
    if (!PlayFabConnection::IsLinkedAccount()) LeadToMap();
}

}

// Ties the window to what can outdate its list: a new day, an arrival at the service, and changed
// prefs. An ordered level stops whatever is still loading.
void LeaderboardBaseWindow::Created() {
    Window::Created();
    Owner().FindChild("Failed/Again")->Get<UIButton>()->AddListener({this, &LeaderboardBaseWindow::PrepareRewards});
    global<PeriodEvents>().onNewDay.Add(this, &LeaderboardBaseWindow::BeginAnew);
    global<PlayFabConnection::Events>().arrived.Add(this, &LeaderboardBaseWindow::ReplaceList);
    global<PlayerPrefsController::Events>().prefsChanged.Add(this, &LeaderboardBaseWindow::ReplaceList);
    global<BaseLoader::Events>().onLevelOrdered.Add(this, &Component::StopAll);
}

void LeaderboardBaseWindow::Show() {
    Window::Show();
    Refresh();
}

void LeaderboardBaseWindow::Hide() {
    StopAll();
    Window::Hide();
}

void LeaderboardBaseWindow::Refresh() { timeLeft->Get<TimerUpdater>()->Run(int(GetSecondsLeft())); }

bool LeaderboardBaseWindow::IsOpen() const {
    return Owner().GetAbove<Pane>()->IsVisible() && !BaseLoader::LeadsToLevel();
}

void LeaderboardBaseWindow::BeginAnew() {
    // PrepareRewards has set endsAt, and one second of slack lets a day event that comes slightly
    // early still count. With endsAt at 5000, an event at 4999.5 goes on, while one at 4000
    // returns.
    if (global<Clock>().realTime + 1 < endsAt) return;  // a day within the week
    Refresh();
    const bool isAskedForAccount = !PlayFabConnection::IsLinkedAccount();  // the board waits for his answer
    if (IsOpen() && !isAskedForAccount) PrepareRewards();
}

void LeaderboardBaseWindow::ReplaceList() {
    // Only a list on view is replaced. A load under way or a failure is left as it is.
    if (!IsOpen() || !Owner().FindChild("List")->IsActive()) return;
    // Several events in a row leave just one waiting load, because each one stops the load before
    // it.
    StopAll();
    Start(LoadOnceQuiet());
}

// One view shows at a time, and the player's own row comes and goes with the list.
void LeaderboardBaseWindow::ShowView(View view) {
    Owner().FindChild("Loading")->SetActive(view == View::Loading);
    Owner().FindChild("Failed")->SetActive(view == View::Failed);
    Owner().FindChild("List")->SetActive(view == View::List);
    Owner().FindChild("Own")->SetActive(view == View::List);
}

void LeaderboardBaseWindow::PrepareRewards() {
    if (!IsOpen()) return;  // the progress that he has chosen led to the map
    endsAt = global<Clock>().realTime + GetSecondsLeft();
    StopAll();
    Start(Load());
}

Sequence LeaderboardBaseWindow::Load() {
    ShowView(View::Loading);
    // Used twice: as the second try when there is no internet, and as the way on once an account
    // is linked.
    const Callback<> again{this, &LeaderboardBaseWindow::PrepareRewards};
    if (!ConnectionChecker::IsInternet()) {
        PopupFactory::NoInternet({this, &LeaveOffline}, again);
        co_return ShowView(View::Failed);
    }
    // If he is logged in already, this keeps its default value, which has to count as good for the
    // load to go on.
    Outcome outcome;
    if (!PlayFabConnection::IsLogged()) outcome = co_await PlayFabConnection::Login();
    if (!outcome.IsGood()) {
        ShowFailure(outcome);
        // For a session played elsewhere ShowFailure has already opened its own popup, so a second
        // one is held back.
        if (!outcome.IsPlayedElsewhere()) PopupFactory::GenericErrorPopup(outcome.Code(), &LeadToMap);
        co_return;
    }
    // The load ends here with the loading view still up. It goes on through PrepareRewards on
    // success, or through OfferClosed when the offer is shut.
    if (!PlayFabConnection::IsLinkedAccount()) {
        const Ref<Popup> offer = PlayfabAccounts::Offer();
        global<PlayfabAccounts>().onSuccess.Add(again);
        offer->SetHeader("account_for_board").SetOnClose({this, &LeaderboardBaseWindow::OfferClosed});
        co_return;
    }
    co_await LoadBoard();
}

// Something may have failed on the way to an account: he reads of that first.
void LeaderboardBaseWindow::OfferClosed() {
    if (!IsOpen()) return;
    StopAll();
    const auto menu = MenuControl::Instance();
    // With an account linked by now the board loads once the menu is quiet. Without one he is led
    // back, since there is no list to show.
    if (menu && PlayFabConnection::IsLinkedAccount()) Start(LoadOnceQuiet());
    else if (menu) menu->GoBack();
}

// The wait comes before Load, so the old view stays until the menu is quiet. StopAll can still
// drop the load during that time.
Sequence LeaderboardBaseWindow::LoadOnceQuiet() {
    co_await NextFrame();
    co_await Until(&MenuActions::IsQuiet);
    co_await Load();
}

void LeaderboardBaseWindow::ShowFailure(const Outcome& outcome) {
    ShowView(View::Failed);
    if (outcome.IsPlayedElsewhere()) MenuControl::SessionTicketPopup();
}

void LeaderboardBaseWindow::ShowHunter(GenericListItem& row, int position, const std::string& told, bool isOwn) {
    const std::string name = isOwn ? PlayFabConnection::GetPlayerName() : told;  // he may have changed it since
    // Positions count from zero, so 0 is written as 1 and gets the accent colour. A negative one
    // means no place and shows a dash.
    row.SetLabel(0, position < 0 ? "-" : std::to_string(position + 1));
    row.SetLabel(1, name.empty() ? "-" : WithoutMarkup(name));
    row.SetLabelColor(0, position == 0 ? NamedColour("accentText") : NamedColour("text"));
    row.Owner().FindChild("Edge")->SetActive(isOwn);
    row.Owner().Get<Image>()->SetColour(RowColour(position, isOwn));
}

DESCRIBE(LeaderboardBaseWindow, Window) { FIELDS(timeLeft); }

}
