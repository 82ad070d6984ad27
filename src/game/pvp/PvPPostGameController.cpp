// After a match: all that its fighters did, and the way back to the menu.
#include "game/audiovisual/SoundManager.h"
#include "game/foundation/GlobalHelper.h"
#include "game/level/GameController.h"
#include "game/menu/TopBar.h"
#include "game/pvp/FighterLook.h"
#include "game/pvp/PostGameLootbox.h"
#include "game/pvp/PostGamePvPRewards.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/HideableCanvas.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

// Stays hidden from its creation until the PostGame event calls Show, which fills the table, the
// player's place and the rewards in one go. The way out is handed to the rewards as a callback, so
// leaving the match waits for them.
class PvPPostGameController : public Component {
public:
    // The room is left before the menu is asked for.
    void StartLoadingMenu() {
        PvPMultiplayerClient::Instance()->LeaveRoom();
        GameController::Instance()->GoToMenu();
    }

protected:
    void Created() override {
        hideableCanvas->HideCanvasGroup();
        global<GameController::Events>().PostGame.Add(this, &PvPPostGameController::Show);
    }

private:
    void Show() {
        const auto client = PvPMultiplayerClient::Instance();
        const auto own = client->GetLocalPlayer();
        // Without a player of one's own there is neither a place nor event points to show, so the
        // canvas stays hidden.
        if (!own) return;
        std::vector<std::shared_ptr<PlayerState>> sorted;
        for (const auto& [id, player] : client->GetPlayers()) sorted.push_back(player);
        // Highest score first; players with equal scores keep the order in which the client lists
        // them.
        std::ranges::stable_sort(sorted, std::greater(), &PlayerState::score);
        postGamePlayers->RefreshList(int(sorted.size()));
        // The loop runs over the rows, not the players, so the list must not hold more rows than
        // were just asked for.
        for (int i = 0; i < postGamePlayers->Count(); ++i)
            RefreshItem(postGamePlayers->Item(i), *sorted[std::size_t(i)]);
        // Reads like "2/6": second of six. The place comes from the client, as it does in each
        // row, not from the order sorted here.
        positionTMP->RefreshText(std::to_string(client->GetPosition(own->actorId)) + "/" +
                                 std::to_string(sorted.size()));
        hideableCanvas->ShowCanvasGroup();
        if (client->Won()) SoundManager::Play("LevelRise");
        if (const auto bar = TopBar::Instance()) {
            bar->ForcePvPCurrency();
            bar->DisableButtons();
            bar->ShowWithAnim(1);
        }
        // Only a winner is given the box; for anybody else its whole object is switched off.
        client->Won() ? lootboxReward->Award() : lootboxReward->Owner().SetActive(false);
        MatchResult match = {client->GetPosition(own->actorId), client->Won(), client->GetAvgThrophies(), {}};
        for (const auto& [event, points] : own->eventPoints) match.eventPoints[NameOf(event)] = points;
        rewards->Show(match, {this, &PvPPostGameController::StartLoadingMenu});
    }

    static void RefreshItem(GenericListItem& row, const PlayerState& player) {
        ShowPlace(row, player, PvPMultiplayerClient::Instance()->GetPosition(player.actorId));
        row.SetLabel(3, player.kills);
        row.SetLabel(4, player.deaths);
        // The accuracy is taken as a percentage already and rounded to the nearest whole number:
        // 66.6 shows as "67%".
        row.SetLabel(5, std::to_string(int(std::lround(player.Accuracy()))) + "%");
        row.SetLabel(6, player.score);
    }

    Ref<HideableCanvas> hideableCanvas;
    Ref<GenericItemList> postGamePlayers;
    Ref<StringLabelTMP> positionTMP;
    Ref<PostGameLootbox> lootboxReward;
    Ref<PostGamePvPRewards> rewards;
    DESCRIBED(PvPPostGameController)
};

DESCRIBE(PvPPostGameController, Component) {
    FIELDS(hideableCanvas, postGamePlayers, positionTMP, lootboxReward, rewards);
    OPERATIONS(StartLoadingMenu);
}

}
