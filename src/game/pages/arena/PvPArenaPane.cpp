// The arena between two matches: the league, the hunter, his crates, and the way into a match.
#include "game/menu/MenuControl.h"
#include "game/menu/Pane.h"
#include "game/pages/MenuActions.h"
#include "game/pages/map/LeaderboardBaseWindow.h"
#include "game/pages/map/StagePane.h"
#include "game/player/EquippedGun.h"
#include "game/pvp/PvPLeague.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/ui/UIButton.h"

namespace game {

// Passes showing, hiding and refreshing on to its three windows and keeps the play button in step
// with the league and the gun. The league's data may arrive at any time, so the button also
// follows its event, even while the pane is hidden.
class PvPArenaPane : public Pane {
public:
    void StartPvP() {
        MenuActions::DropPopups();
        PvPMultiplayerClient::Instance()->SearchForGame(maxPlayers);
    }
    void OpenCharacterPane() { MenuControl::Instance()->ForceCharacterPane(); }
    void OpenWeaponPane() { MenuControl::Instance()->ForceArmoryPaneFromPvP(); }

    void Init() override {
        global<PvPLeague>().onLeaderboardUpdated.Add(this, [this](bool) { RefreshPlayButton(); });
    }
    void WillShow() override {
        Pane::WillShow();
        // The league's window is handled apart, because a list in braces needs one type and its
        // Ref has another.
        for (const Ref<Window>& window : {statsWindow, lootboxList}) window->Show();
        leagueWindow->Show();
        leagueWindow->PrepareRewards();
        Refresh();
    }
    void WillHide() override {
        for (const Ref<Window>& window : {statsWindow, lootboxList}) window->Hide();
        leagueWindow->Hide();
        Pane::WillHide();
        StagePane::ResetMode();
    }
    void Refresh() override {
        // Hidden, the pane skips the work; WillShow asks again at the next opening.
        if (!IsVisible()) return;
        for (const Ref<Window>& window : {statsWindow, lootboxList}) window->Refresh();
        leagueWindow->Refresh();
        RefreshPlayButton();
    }

private:
    void RefreshPlayButton() {
        // Read before SetState changes it. Only the step from off to on leads the keys in; without
        // this, each update of the league would move the player's selection while the button is on
        // already.
        const bool wasReady = playButton->IsEnabled();
        playButton->SetState(PvPLeague::IsReady() && EquippedGun::Get());
        if (!wasReady && playButton->IsEnabled() && IsVisible()) LeadKeysIn();
    }

    Ref<LeaderboardBaseWindow> leagueWindow;
    Ref<Window> statsWindow, lootboxList;
    Ref<UIButton> playButton;
    std::optional<int> maxPlayers;  // of a match that begins here
    DESCRIBED(PvPArenaPane)
};
DESCRIBE(PvPArenaPane, Pane) {
    FIELDS(leagueWindow, statsWindow, lootboxList, playButton, maxPlayers);
    OPERATIONS(StartPvP, OpenCharacterPane, OpenWeaponPane);
}

}
