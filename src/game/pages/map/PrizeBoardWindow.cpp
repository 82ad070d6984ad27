/*
 * Shows a prize leaderboard: prize bands as cards, players as rows of a list, with the player's
 * own row picked out. LoadBoard drives it: it fetches the prize data, then the players for
 * ShowPlayers, then the rewards, and offers what waits once no popup is open; a failed step ends
 * the run in ShowFailure. Each change of view builds the cards anew. Subclasses name the board and
 * its points item and supply the reward popup.
 */
#include "game/pages/map/PrizeBoardWindow.h"

#include "game/content/TimesAndAmounts.h"
#include "game/modes/PrizeLook.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PoolScroll.h"
#include "game/ui/PopupManager.h"

namespace game {

void PrizeBoardWindow::Created() {
    LeaderboardBaseWindow::Created();
    global<PlayfabPrizeLeaderboard::Events>().scoreArrived.Add(this, &PrizeBoardWindow::ReplaceList);
    global<PlayFabConnection::Events>().renamed.Add(this, [this] {
        const Ref<Object> list = Owner().FindChild("List");
        if (list->IsActiveInScene()) list->Get<PoolScroll>()->Refresh();
    });
}

void PrizeBoardWindow::ShowView(View view) {
    LeaderboardBaseWindow::ShowView(view);
    ShowBands();
    // Loading is left out here because LoadBoard tells of it itself, at its start.
    if (view != View::Loading) TeachAbout(view);
}

void PrizeBoardWindow::ShowBands() {
    const Ref<Object> bands = Owner().FindChild("Bands");
    // Runs over a copy of the child list, since destroying a card may change the list itself.
    for (const Ref<Object>& old : std::vector(bands->Children())) old->Destroy();
    const auto* const prizes = PlayfabPrizeLeaderboard::GetPrizes(GetBoard());
    int order = 0;
    // A board without prizes gives a null pointer, and then simply no cards.
    for (const PrizeData& band : prizes ? *prizes : std::vector<PrizeData>()) {
        const Ref<Object> card = Copy(global<Scenes>().FindTemplate("kit/PrizeCard"), bands);
        ShowBand(*card, band, order++);
        card->FindChild("Mine")->SetActive(IsOwnBand(GetBoard(), band));
    }
}

Sequence PrizeBoardWindow::LoadBoard() {
    TeachAbout(View::Loading);  // only now: a login may keep him waiting, and he can leave
    Outcome outcome = co_await PlayfabPrizeLeaderboard::GetPrizeLeaderboardData();  // of all: each may have a prize
    if (!outcome.IsGood()) co_return ShowFailure(outcome);
    const PlayersOutcome players = co_await PlayfabPrizeLeaderboard::LoadPlayers(GetBoard());
    if (!players.IsGood()) co_return ShowFailure(players);
    ShowPlayers(players);
    outcome = co_await PlayfabPrizeLeaderboard::LoadRewards();
    if (!outcome.IsGood()) co_return ShowFailure(outcome);
    co_await Until([] { return !PopupManager::HasActivePopups(); });  // of a lesson, say
    TryShowRewardPopup();
}

void PrizeBoardWindow::ShowPlayers(const PlayersOutcome& outcome) {
    ShowView(View::List);
    const auto fill = [this](GenericListItem& row, const PlayerPrizeLeaderboard& player, bool isOwn) {
        const PrizeData* band = PlayfabPrizeLeaderboard::GetPrizes(GetBoard(), player.position);
        ShowHunter(row, player.position, player.name, isOwn);
        row.SetLabel(2, WithIcon(std::to_string(player.score), GetPointsItem()));
        row.SetLabel(3, band ? TellPrizes(band->prizes) : "");
    };
    const auto own = outcome.player.value_or(PlayerPrizeLeaderboard{.position = -1});
    const int listed = int(outcome.players.size());
    const auto found = std::ranges::find(outcome.players, own.position, &PlayerPrizeLeaderboard::position);
    // A listed player is found by his position and gets the index of that row. With 50 rows listed
    // and position 120 the row is max(120, 50) = 120; without an own entry the position is -1 and
    // the row is 50.
    const int ownRow =
        found == outcome.players.end() ? std::max(own.position, listed) : int(found - outcome.players.begin());
    const Ref<PoolScroll> list = Owner().FindChild("List")->Get<PoolScroll>();
    list->RefreshList(listed,
                      {this,
                       [=, players = outcome.players](GenericListItem& row, int i) {
                           // Rows from listed on show the player himself. All that is needed is
                           // captured by value, so rows can still be filled when outcome is gone.
                           fill(row, i < listed ? players[std::size_t(i)] : own, i >= listed || i == ownRow);
                       }},
                      ownRow);
}

DESCRIBE(PrizeBoardWindow, LeaderboardBaseWindow) {}

}
