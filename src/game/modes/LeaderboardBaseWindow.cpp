/*
 * Loads a prize leaderboard step by step and shows it as one of three views: loading, list or
 * failure. Show only starts the clock; PrepareRewards begins the loading and is also what the
 * retry button and the popups call. Load runs as a sequence that waits for login, account, prizes,
 * players and rewards in turn, and leaves at the first step that fails. Derived windows supply the
 * board's name, its time left and its points item.
 */
#include "game/modes/LeaderboardBaseWindow.h"

#include "game/backend/PlayFabConnection.h"
#include "game/backend/PlayfabAccounts.h"
#include "game/foundation/GlobalHelper.h"
#include "game/menu/MenuControl.h"
#include "game/modes/PrizeLook.h"
#include "game/services/ConnectionChecker.h"
#include "game/ui/PoolScroll.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringManager.h"
#include "game/ui/TimerUpdater.h"
#include "game/ui/UIButton.h"

#include "engine/core/NamedValues.h"

#include <cmath>

namespace game {

namespace {

void GoBack() {
    if (const auto menu = MenuControl::Instance()) menu->GoBack();
}

}

void LeaderboardBaseWindow::Created() {
    Window::Created();
    Owner().FindChild("Failed/Again")->Get<UIButton>()->AddListener({this, &LeaderboardBaseWindow::PrepareRewards});
}

void LeaderboardBaseWindow::Show() {
    Window::Show();
    Refresh();
}

void LeaderboardBaseWindow::Hide() {
    // Stops a Load that is still waiting, so it cannot go on to fill the list or open popups for a
    // hidden window.
    StopAll();
    Window::Hide();
}

void LeaderboardBaseWindow::Refresh() { timeLeft->Get<TimerUpdater>()->Run(int(std::ceil(GetSecondsLeft())) + 1); }

void LeaderboardBaseWindow::ShowView(View view) {
    Owner().FindChild("Loading")->SetActive(view == View::Loading);
    Owner().FindChild("Failed")->SetActive(view == View::Failed);
    Owner().FindChild("List")->SetActive(view == View::List);
    Owner().FindChild("Own")->SetActive(view == View::List);
    // Built on each change of view, because the prizes may have arrived since the last one; until
    // then GetPrizes can give null and no cards are made.
    ShowBands();
    TeachAbout(view);
}

void LeaderboardBaseWindow::ShowBands() {
    const Ref<Object> bands = Owner().FindChild("Bands");
    // Walks a copy of the children, so that destroying a card cannot disturb the list being
    // walked.
    for (const Ref<Object>& old : std::vector(bands->Children())) old->Destroy();
    const auto* const prizes = PlayFabConnection::GetPrizes(GetBoard());
    for (const PrizeData& band : prizes ? *prizes : std::vector<PrizeData>()) {
        const Ref<Object> card = Copy(global<Scenes>().FindTemplate("kit/PrizeCard"), bands);
        ShowBand(*card, band);
        card->FindChild("Mine")->SetActive(IsOwnBand(GetBoard(), band));
    }
}

void LeaderboardBaseWindow::PrepareRewards() {
    // Ends an earlier Load first, so two of them never write to the same window in turns.
    StopAll();
    Start(Load());
}

Sequence LeaderboardBaseWindow::Load() {
    ShowView(View::Loading);
    const Callback<> again{this, &LeaderboardBaseWindow::PrepareRewards};
    if (!ConnectionChecker::IsInternet()) {
        PopupFactory::NoInternet({this, &GoBack}, again);
        co_return ShowView(View::Failed);
    }
    // A fresh Outcome has to count as good: a player who is already logged in skips the login and
    // meets the check below with it untouched.
    Outcome outcome;
    if (!PlayFabConnection::IsLogged()) outcome = co_await PlayFabConnection::Login();
    if (!outcome.IsGood()) co_return ShowFailure(outcome);
    if (!PlayFabConnection::IsLinkedAccount()) {
        const Ref<Popup> offer = PlayfabAccounts::Offer();
        // This run ends here with the loading view still up. Linking the account starts a new one
        // through again, while closing the offer without linking goes back in the menu.
        global<PlayfabAccounts>().onSuccess.Add(again);
        offer->SetOnClose({this, [] {
                               if (!PlayFabConnection::IsLinkedAccount()) GoBack();
                           }});
        co_return;
    }
    if (!PlayFabConnection::IsLeaderboardValid(GetBoard())) outcome = co_await PlayFabConnection::GetPrizeLeaderboardData();
    if (!outcome.IsGood()) co_return ShowFailure(outcome);
    const PlayersOutcome players = co_await PlayFabConnection::LoadPlayers(GetBoard());
    if (!players.IsGood()) co_return ShowFailure(players);
    ShowPlayers(players);
    outcome = co_await PlayFabConnection::LoadRewards();
    // The list is already on screen by now, so a failure to load rewards goes unreported, and a
    // popup that is already open keeps the reward from being shown on top of it.
    if (outcome.IsGood() && !PopupManager::Instance()->HasActivePopups()) TryShowRewardPopup();
}

void LeaderboardBaseWindow::ShowFailure(const Outcome& outcome) {
    ShowView(View::Failed);
    if (outcome.IsPlayedElsewhere()) PopupFactory::SessionTicketPopup({this, &GoBack});
}

void LeaderboardBaseWindow::ShowPlayers(const PlayersOutcome& outcome) {
    ShowView(View::List);
    const auto fill = [this](GenericListItem& row, const PlayerPrizeLeaderboard& player, bool isOwn) {
        const PrizeData* band = PlayFabConnection::GetPrizes(GetBoard(), player.position);
        // Positions count from 0 and the label from 1; a negative position stands for a player
        // without a place.
        row.SetLabel(0, player.position < 0 ? "-" : std::to_string(player.position + 1));
        row.SetLabel(1, player.name.empty() ? "-" : player.name);
        row.SetLabel(2, GlobalHelper::ToStringCurrency(player.score) + " " +
                            StringManager::GetSpriteFormat(GetPointsItem()));
        // A player without points gets no prize text, even where the position falls into a band.
        row.SetLabel(3, band && player.score > 0 ? WritePrizes(band->prizes) : "");
        row.SetLabelColor(0, player.position == 0 ? NamedColour("accentText") : NamedColour("text"));
        row.Owner().FindChild("Edge")->SetActive(isOwn);
        row.Owner().Get<Image>()->SetColour(
            NamedColour(isOwn ? "chosenRow" : player.position % 2 ? "oddRow" : "rowLine"));
    };
    // For a player the board does not know, a row is made up with position -1 and the score at its
    // default.
    const auto own = outcome.player.value_or(
        PlayerPrizeLeaderboard{.position = -1, .name = PlayFabConnection::GetPlayerName()});
    const Ref<PoolScroll> list = Owner().FindChild("List")->Get<PoolScroll>();
    // The filler holds copies of the players, the own row and fill, so it does not depend on
    // outcome, which belongs to Load. An index past the players stands for the own row: among 100
    // players, someone without a place is given index 100 and someone at position 250 index 250,
    // and both are filled from own.
    list->RefreshList(int(outcome.players.size()),
                      {this,
                       [=, players = outcome.players](GenericListItem& row, int i) {
                           const bool isListed = i < int(players.size());
                           fill(row, isListed ? players[std::size_t(i)] : own, !isListed || i == own.position);
                       }},
                      own.position < 0 ? int(outcome.players.size()) : own.position);
}

DESCRIBE(LeaderboardBaseWindow, Window) {
    FIELDS(timeLeft);
}

}
