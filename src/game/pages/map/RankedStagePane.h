// A page of hunts with a board of the best: survival and extermination. Its window shows the chosen difficulty.
#pragma once

#include "game/content/Difficulty.h"
#include "game/menu/Pane.h"

namespace game {

class GameModeStatsWindow;
class LeaderboardBaseWindow;

class RankedStagePane : public Pane {
public:
    void Init() override;
    void WillShow() override;
    void WillHide() override;
    void NextDifficulty() { ChangeDifficulty(1); }
    void PrevDifficulty() { ChangeDifficulty(-1); }
    DESCRIBED(RankedStagePane)

protected:
    virtual Difficulty& GetDifficulty() const = 0;  // the chosen one
    virtual int CountDifficulties() const = 0;

    Ref<GameModeStatsWindow> statsWindow;
    Ref<LeaderboardBaseWindow> leaderboard;

private:
    void ChangeDifficulty(int by);
    Sequence BringIn();  // the window, from beyond the edge
};

}
