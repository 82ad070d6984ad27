// After a match: all that its fighters did, and the way back to the menu.
#include "game/audiovisual/SoundManager.h"
#include "game/foundation/GlobalHelper.h"
#include "game/level/GameController.h"
#include "game/pvp/FighterLook.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/HideableCanvas.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

class PvPPostGameController : public Component {
public:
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
        if (!own) return;
        std::vector<std::shared_ptr<PlayerState>> sorted;
        for (const auto& [id, player] : client->GetPlayers()) sorted.push_back(player);
        std::ranges::stable_sort(sorted, std::greater(), &PlayerState::score);
        postGamePlayers->RefreshList(int(sorted.size()));
        for (int i = 0; i < postGamePlayers->Count(); ++i)
            RefreshItem(postGamePlayers->Item(i), *sorted[std::size_t(i)]);
        positionTMP->RefreshText(std::to_string(client->GetPosition(own->actorId)) + "/" +
                                 std::to_string(sorted.size()));
        hideableCanvas->ShowCanvasGroup();
        if (client->Won()) SoundManager::Play("LevelRise");
        ShowPoints(*own);
    }

    // What his shots have brought, by what they did.
    void ShowPoints(const PlayerState& own) const {
        using enum PvPLeague::PvPEventPoints;
        const std::tuple<PvPLeague::PvPEventPoints, const char*, const char*> events[] = {
            {event_kill, "icons/shoot", "pvp_points_kill"},
            {event_headshot, "icons/organ-head", "pvp_points_headshot"},
            {event_one_shot, "icons/round", "pvp_points_one_shot"},
            {event_revenge, "icons/mode-wanted", "pvp_points_revenge"},
            {event_streak, "icons/star", "pvp_points_streak"}};
        for (const auto& [event, icon, text] : events) {
            const int* points = own.eventPoints.Find(event);
            if (!points) continue;
            const Ref<Object> row = Copy(global<Scenes>().FindTemplate("kit/EventRow"), eventRows);
            row->FindChild("Icon")->Get<Image>()->SetSprite(Resource<Sprite>(icon));
            row->FindChild("Text")->Get<StringLabelTMP>()->RefreshText(StringManager::GetData(text, {*points}));
        }
    }

    static void RefreshItem(GenericListItem& row, const PlayerState& player) {
        ShowPlace(row, player, PvPMultiplayerClient::Instance()->GetPosition(player.actorId));
        row.SetLabel(3, player.kills);
        row.SetLabel(4, player.deaths);
        row.SetLabel(5, std::to_string(int(std::lround(player.Accuracy()))) + "%");
        row.SetLabel(6, player.score);
    }

    Ref<HideableCanvas> hideableCanvas;
    Ref<GenericItemList> postGamePlayers;
    Ref<StringLabelTMP> positionTMP;
    Ref<Object> eventRows;
    DESCRIBED(PvPPostGameController)
};

DESCRIBE(PvPPostGameController, Component) {
    FIELDS(hideableCanvas, postGamePlayers, positionTMP, eventRows);
    OPERATIONS(StartLoadingMenu);
}

}
