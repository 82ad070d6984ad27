// A board whose best places win prizes: they stand above its rows, and what was won waits in a popup. Inside a copy of
// menu/ModeBoard, whose header shows the time that is left.
#pragma once

#include "game/pages/map/LeaderboardBaseWindow.h"

namespace game {

struct PlayersOutcome;

class PrizeBoardWindow : public LeaderboardBaseWindow {
public:
    DESCRIBED(PrizeBoardWindow)

protected:
    virtual std::string GetBoard() const = 0;
    virtual int GetPointsItem() const = 0;
    virtual void TryShowRewardPopup() = 0;     // what waits to be claimed
    virtual void TeachAbout(View /*view*/) {}  // its small tutorial

private:
    Sequence LoadBoard() override;
    void ShowView(View view) override;
    void ShowBands();
    void ShowPlayers(const PlayersOutcome& outcome);
};

}
