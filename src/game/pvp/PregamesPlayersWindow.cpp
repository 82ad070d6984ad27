/*
 * Lists the other players before a match and counts down to its start. The list is built again
 * whenever a player has loaded. SetTimer swaps the waiting sign for the counter, and the window
 * goes only when the game reports its start, not when the count runs out.
 */
#include "game/pvp/PregamesPlayersWindow.h"

#include "game/audiovisual/SoundManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/pvp/FighterLook.h"
#include "game/pvp/GameEvents.h"
#include "game/pvp/Roster.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

void PregamesPlayersWindow::Created() {
    count->SetActive(false);
    wait->SetActive(true);
    global<GameEvents>().onPlayerLoaded.Add(this, [this](std::shared_ptr<PlayerState>) { Refresh(); });
    global<GameEvents>().onGameStarted.Add(this, [this] {
        Owner().SetActive(false);
        SoundManager::Play("MatchStart");
    });
    // Players who loaded before the handlers were added raise no event here any more, so the list
    // is filled once by hand.
    Refresh();
}

void PregamesPlayersWindow::Refresh() {
    const Roster& roster = global<Roster>();
    std::vector<std::shared_ptr<PlayerState>> others;
    for (const auto& [id, player] : roster.players)
        if (player != roster.GetLocalPlayer()) others.push_back(player);
    playersList->RefreshList(int(others.size()));
    for (int i = 0; i < playersList->Count(); ++i) ShowSeat(playersList->Item(i), others[std::size_t(i)].get());
}

void PregamesPlayersWindow::SetTimer(float timer) { Start(CountDown(timer)); }

Sequence PregamesPlayersWindow::CountDown(float timer) {
    wait->SetActive(false);
    count->SetActive(true);
    for (int shown = -1; timer > 0; timer -= FrameTime()) {
        // A timer of 3 shows 2, 1 and 0. It is above 0 inside the loop, so the number can't become
        // negative.
        const int seconds = int(std::ceil(timer)) - 1;  // the one that has begun is gone, as in all countdowns
        // Text and sound come once per second and not in every frame; -1 makes the first number
        // count as new.
        if (std::exchange(shown, seconds) != seconds) {
            startTimerTMP->RefreshText(FormatTime(seconds));
            SoundManager::Play("MatchCount");
        }
        co_await NextFrame();
    }
}

DESCRIBE(PregamesPlayersWindow, Component) {
    FIELDS(playersList, startTimerTMP, count, wait);
    OPERATIONS(SetTimer);
}

}
