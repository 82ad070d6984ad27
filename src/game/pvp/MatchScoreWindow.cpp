/*
 * Shows the ranking with a timer and the offer to return at once. Frame opens and closes the
 * window when the key's state changes, and while it is open refreshes it every frame. ShowWindow
 * and HideWindow can also be called from outside, for a player who is down. ShowWindow also notes
 * the input device in use, because the focus on the button depends on it.
 */
#include "game/pvp/MatchScoreWindow.h"

#include "engine/canvas/Focus.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Phase.h"
#include "game/pvp/FighterLook.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/PlayerState.h"
#include "game/pvp/PvPGameController.h"
#include "game/pvp/PvPPlayer.h"
#include "game/pvp/Roster.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

void MatchScoreWindow::Created() {
    window->SetActive(false);
    global<GameEvents>().onGameEnded.Add(this, &MatchScoreWindow::HideWindow);
}

void MatchScoreWindow::ShowWindow() {
    shownFor = global<Input>().inUse;
    window->SetActive(true);
    Refresh();
    const auto price = PvPGameController::Current()->ReturnAtOnce().Ask();
    // Without an offer there is no price to write; Refresh has already hidden the button.
    if (!price) return;
    respawnButton->SetButtonTextData(StringManager::GetData("pvp_respawn_price", {price->Text()}));
    respawnButton->SetState(price->IsCovered());
    // It costs at once: the keyboard, whose space bar shoots, doesn't get it.
    if (!price->IsCovered() || shownFor != Input::Pad) return;
    Focus& focus = global<Focus>();
    // With a popup open the button is only remembered, so the focus isn't taken from the popup.
    PopupManager::HasActivePopups() ? focus.Remember(respawnButton) : focus.Select(respawnButton);
}

// Outside the match phase the local player isn't touched; within it he must exist.
bool MatchScoreWindow::Stands() { return Phase::Now() == LevelPhase::Match && !PvPPlayer::Local()->IsDead(); }

void MatchScoreWindow::HideWindow() {
    window->SetActive(false);
    // Forgotten here too, so a key still held while he stands counts as newly pressed in the next
    // frame.
    isAsked = false;
}

void MatchScoreWindow::Frame() {
    if (!global<Roster>().GetLocalPlayer()) return HideWindow();  // he has left, or dropped out
    const Input& input = global<Input>();
    const bool asks = Stands() && (input.IsDown("tab") || input.IsDown("pad back"));
    // Acts only when the answer changes. Otherwise a window opened because the player is down
    // would be closed in the next frame, as `asks` is false then.
    if (std::exchange(isAsked, asks) != asks) asks ? ShowWindow() : HideWindow();
    // After a change of device the window is shown anew, so that the button's focus is decided
    // again.
    if (window->IsActive()) shownFor == input.inUse ? Refresh() : ShowWindow();
}

void MatchScoreWindow::Refresh() {
    const auto level = PvPGameController::Current();
    const float toEnd = level->GetTimeLeft(), toReturn = PvPPlayer::Local()->TimeToRespawn();
    // If 6 seconds are left to his return but 4 to the end, he won't be back, and the time to the
    // end is shown.
    const bool returns = !Stands() && toReturn < toEnd;
    const float wait = std::max(toReturn - Constants::syncDelay, 0.0f);  // 0 while the machines agree on his return
    respawnTimerTMP->RefreshText(
        returns ? StringManager::GetData("pvp_scoreboard_respawn", {int(std::ceil(wait))})
                : StringManager::GetData("pvp_scoreboard_end", {ShortFormatTime(level->GetShownTime())}));
    respawnButton->Owner().SetActive(level->ReturnAtOnce().Ask().has_value());
    ShowRanking(*content, false);
}

void MatchScoreWindow::InstantRespawnPlayer() { PvPGameController::Current()->InstantRespawnPlayer(); }

DESCRIBE(MatchScoreWindow, Component) {
    FIELDS(window, content, respawnTimerTMP, respawnButton);
    OPERATIONS(ShowWindow, HideWindow, InstantRespawnPlayer);
}

}
