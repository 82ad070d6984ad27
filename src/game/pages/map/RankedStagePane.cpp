/*
 * Slides the stats window in when the page is shown, hides the board and drops the chosen mode
 * when it goes, and steps through the difficulties. The subclass owns the chosen difficulty:
 * ChangeDifficulty writes to it by reference, then refreshes the page.
 */
#include "game/pages/map/RankedStagePane.h"

#include "game/audiovisual/SoundManager.h"
#include "game/pages/map/GameModeStatsWindow.h"
#include "game/pages/map/LeaderboardBaseWindow.h"
#include "game/pages/map/StagePane.h"
#include "game/player/Period.h"
#include "game/ui/Motions.h"

#include "engine/canvas/Focus.h"
#include "engine/core/Describe.h"

namespace game {

DESCRIBE(RankedStagePane, Pane) {
    FIELDS(statsWindow, leaderboard);
    OPERATIONS(NextDifficulty, PrevDifficulty);
}

void RankedStagePane::Init() {
    global<PeriodEvents>().onNewDay.Add(this, &RankedStagePane::Refresh);  // tries and badges begin anew
}

void RankedStagePane::WillShow() {
    Pane::WillShow();
    Start(BringIn());
    Refresh();
}

void RankedStagePane::WillHide() {
    leaderboard->Hide();
    Pane::WillHide();
    StagePane::ResetMode();
}

Sequence RankedStagePane::BringIn() {
    co_await SlideEvenly(statsWindow->Owner().Get<Rectangle>(), {424, 0}, 1);
    // Only now can keys reach its button.
    const Ref<Selectable>& selected = global<Focus>().selected;
    if (!selected || !(selected->Owner().GetAbove<Pane>() == this)) LeadKeysIn();
}

void RankedStagePane::ChangeDifficulty(int by) {
    const int all = CountDifficulties();
    Difficulty& chosen = GetDifficulty();
    // Difficulties count from 1, the remainder from 0, and adding all keeps it from going
    // negative. Of 3, one step back from 1 gives (0 - 1 + 3) % 3 + 1 = 3.
    chosen = Difficulty((int(chosen) - 1 + by + all) % all + 1);
    SoundManager::Play("ButtonSwitch");
    Refresh();
}

}
