// The league's board in the arena: the best, who stay at its head, those around the player, and what each division wins.
#include "game/content/StringManager.h"
#include "game/pages/map/LeaderboardBaseWindow.h"
#include "game/pvp/LeagueLook.h"
#include "game/pvp/PvPLeague.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/PoolScroll.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"

#include "engine/core/NamedValues.h"

namespace game {

// LoadBoard fetches the league, and ShowLeague spreads one sorted list over two views: the first
// bestCount players stand fixed, the rest scroll. The league's update event redraws through
// ShowLeague as well, without loading.
class PvPLeagueWindow : public LeaderboardBaseWindow {
    void Created() override {
        LeaderboardBaseWindow::Created();
        global<PvPLeague>().onLeaderboardUpdated.Add(this, [this](bool) { ShowLeague(); });
    }

    void Refresh() override {
        LeaderboardBaseWindow::Refresh();
        ShowTopPane();
    }

    double GetSecondsLeft() const override { return PvPLeague::GetSecondsLeft(); }

    Sequence LoadBoard() override {
        ShowView(View::Loading);  // the login may have led to another account
        const Outcome outcome = co_await PvPLeague::Load();
        if (!outcome.IsGood() && !outcome.IsPlayedElsewhere()) PopupFactory::GenericErrorPopup(outcome.Code());
        // A failed load ends here only if no league is known; otherwise the older board is drawn
        // below the error. A session played elsewhere always ends here.
        if (outcome.IsPlayedElsewhere() || !PvPLeague::IsReady()) co_return ShowFailure(outcome);
        ShowLeague();
        const auto popups = PopupManager::Instance();
        const Ref<Popup> top = popups->GetTopPopup();
        // The board may load again while the rewards are still on top, and a second popup of the
        // kind mustn't be laid over them.
        if (PvPLeague::IsRewardToClaim() && !(top && top->type == PopupType::PvPLeaderboardRewards))
            popups->NewPopup(PopupType::PvPLeaderboardRewards)->Finish();
    }

    void ShowLeague() {
        // The event also comes while the window is closed or the data is incomplete; LoadBoard
        // draws it later.
        if (!IsActive() || !PvPLeague::IsReady()) return;
        ShowView(View::List);
        ShowTopPane();
        const auto& players = global<PvPLeague>().playersSorted;
        // Never more than there are players, as the loop takes the best from the front of the
        // sorted list. With 3 best of 50, the list gets 47 rows, and its row 0 shows player 3.
        bestCount = int(std::min(global<PvPLeague>().leaguePlayers->topPlayers.size(), players.size()));
        const Ref<GenericItemList> best = Owner().FindChild("Best")->Get<GenericItemList>();
        best->RefreshList(bestCount);
        for (int i = 0; i < bestCount; ++i) {
            ShowPlayer(best->Item(i), i);
            best->Item(i).SetLabelColor(0, NamedColour("accentText"));
        }
        // Gives the end of the list if the player isn't in it. With 3 best of 50, place 10 becomes
        // row 7, a missing player becomes row 47, just behind the last, and one among the best
        // falls below 0 and is held at -1.
        const auto own = std::ranges::find(players, true, &UILeagueLeaderboardPlayer::isPlayer);
        Owner().FindChild("List")->Get<PoolScroll>()->RefreshList(
            int(players.size()) - bestCount,
            {this, [this](GenericListItem& row, int i) { ShowPlayer(row, i + bestCount); }},
            std::max(int(own - players.begin()) - bestCount, -1));
    }

    // What is known already shows meanwhile, and stays when the service can't be reached.
    void ShowView(View view) override {
        // ShowLeague calls back with View::List, which passes this test, so the two don't call
        // each other endlessly.
        if (view != View::List && PvPLeague::IsReady()) return ShowLeague();
        LeaderboardBaseWindow::ShowView(view);
        Owner().FindChild("Best")->SetActive(view == View::List);
    }

    static void ShowPlayer(GenericListItem& row, int i) {  // behind the last one: a player who has no place yet
        enum { Score = 2, Prizes, Wins };
        enum { Rank, Flag };
        const auto& players = global<PvPLeague>().playersSorted;
        const bool isListed = i < int(players.size());
        // playerData is read only for an index past the end, and it has to be set then. Such a row
        // gets place -1, dashes for score and wins, and no prizes.
        const UILeagueLeaderboardPlayer& player = isListed ? players[std::size_t(i)] : *global<PvPLeague>().playerData;
        ShowHunter(row, isListed ? player.position : -1, player.name, player.isPlayer);
        row.SetLabel(Wins, isListed ? std::to_string(player.winCount) : "-");
        row.SetLabel(Score, isListed ? WriteTrophies(player.score) : "-");
        row.SetLabel(Prizes, isListed ? WriteRewards(player.rewards, "  ") : "");
        ShowRank(*row.images.at(Rank), isListed ? player.rankData : RankData{});
        ShowFlag(*row.images.at(Flag), player.region);
    }

    void ShowTopPane() const {
        const UILeagueLeaderboardPlayer* const player = PvPLeague::GetLocalPlayer();
        ShowLeagueSign(*topPane->FindChild("Sign")->Get<Image>(), PvPLeague::GetPlayerLeagueNo());
        for (const char* part : {"Name", "Division", "Info"}) topPane->FindChild(part)->SetActive(player);
        // Refresh comes here without asking whether the league is ready, so this has to stand
        // before leagueData is read. The sign is drawn in either case.
        if (!player) return;
        topPane->FindChild("Name")->Get<StringLabelTMP>()->RefreshText(NameLeague(player->leagueName));
        const std::string bonus = global<PvPLeague>().leagueData->myLeagueData.GetLeagueBonus();
        topPane->FindChild("Division")
            ->Get<StringLabelTMP>()
            ->RefreshText(player->divisionName + "   " + StringManager::ColoredText(bonus, NamedColour("good")));
    }

    Ref<Object> topPane;
    int bestCount = 0;
    DESCRIBED(PvPLeagueWindow)
};
DESCRIBE(PvPLeagueWindow, LeaderboardBaseWindow) { FIELDS(topPane); }

}
