// After a match: all that its fighters did, and the way back to the menu.
#include "game/audiovisual/SoundManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/hunt/GameController.h"
#include "game/level/Level.h"
#include "game/menu/TopBar.h"
#include "game/pvp/FighterLook.h"
#include "game/pvp/LeagueLook.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/result/PostGameLootbox.h"
#include "game/result/PostGamePvPRewards.h"
#include "game/services/Leaderboards.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/HideableCanvas.h"
#include "game/ui/Motions.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

// Stays hidden until the level's PostGame event. Show then fills the panes from the Roster and
// hands the match to the league, and the rewards get StartLoadingMenu as the callback that leads
// out.
class PvPPostGameController : public Component {
public:
    // The menu comes last, so that the room has been left and KeepCopy called before this level is
    // given up.
    void StartLoadingMenu() {
        PvPMultiplayerClient::Instance()->LeaveRoom();
        PlayFabConnection::KeepCopy();
        Level::Current()->play->GoToMenu();
    }

protected:
    void Created() override {
        hideableCanvas->HideCanvasGroup();
        global<Level::Events>().PostGame.Add(this, &PvPPostGameController::Show);
    }

private:
    static constexpr float paneShowTime = 1;  // seconds

    void Show() {
        const Roster& roster = global<Roster>();
        // Everything below needs a player of one's own: `own` is read without a further check.
        if (!roster.GetLocalPlayer()) return;
        ShowRanking(*postGamePlayers, true);
        const auto [own, place, wins] = roster.GetOwnRank();
        positionTMP->RefreshText(ToOrdinal(place));
        if (!wins) positionIcon->SetSprite(Resource<Sprite>("icons/ranking"));  // the cup is for the better half
        hideableCanvas->ShowCanvasGroup();
        Start(SlideIn(scoreWindowPane, Side::Left, paneShowTime));
        Start(SlideIn(rewards->Owner().Get<Rectangle>(), Side::Right, paneShowTime));
        if (wins) SoundManager::Play("LevelRise");
        // There may be no bar; the rest is shown without it.
        if (const auto bar = TopBar::Instance()) {
            bar->ForcePvPCurrency();
            bar->DisableButtons();
            bar->ShowWithAnim(paneShowTime);
        }
        // A loser's box is switched off, and Award is called for a win only.
        lootboxReward->Owner().SetActive(wins);
        if (wins) lootboxReward->Award();
        MatchResult match = {.position = place, .isWon = wins, .avgTrophies = roster.avgTrophies};
        // The points must be in the match before Keep gets it. The text is made from the same
        // list, so what is shown and what is kept agree.
        for (const auto& [event, points] : own->eventPoints) match.eventPoints[NameOf(event)] = points;
        const std::string events = WriteEvents(match.eventPoints, "\n");
        pointsTMP->RefreshText(events);
        // The parent is switched, not the label, so that what surrounds the text goes too when
        // there were no events.
        pointsTMP->Owner().Parent()->SetActive(!events.empty());
        // Keep runs first because its result is what the rewards show; the leaderboards are sent
        // after it.
        rewards->Show(PvPLeague::Keep(match), {this, &PvPPostGameController::StartLoadingMenu});
        Leaderboards::SendLeaderboards();
    }

    Ref<HideableCanvas> hideableCanvas;
    Ref<Rectangle> scoreWindowPane;
    Ref<GenericItemList> postGamePlayers;  // in it
    Ref<StringLabelTMP> positionTMP, pointsTMP;
    Ref<Image> positionIcon;
    Ref<PostGameLootbox> lootboxReward;
    Ref<PostGamePvPRewards> rewards;
    DESCRIBED(PvPPostGameController)
};

DESCRIBE(PvPPostGameController, Component) {
    FIELDS(hideableCanvas, scoreWindowPane, postGamePlayers, positionTMP, positionIcon, pointsTMP, lootboxReward,
           rewards);
    OPERATIONS(StartLoadingMenu);
}

}
