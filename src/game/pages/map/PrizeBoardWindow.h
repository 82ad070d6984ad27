// A board whose best places win prizes: they stand above its rows, and what was won waits in a popup. Inside a copy of
// menu/ModeBoard, whose header shows the time that is left.
#pragma once

#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/pages/map/LeaderboardBaseWindow.h"

namespace game {

class PrizeBoardWindow : public LeaderboardBaseWindow {
public:
    DESCRIBED(PrizeBoardWindow)

protected:
    void Created() override;
    virtual std::string GetBoard() const = 0;
    virtual int GetPointsItem() const = 0;
    virtual std::string TellPrizes(const PrizeAmounts& prizes) const = 0;  // in a hunter's row
    virtual void TryShowRewardPopup() = 0;                                 // what waits to be claimed
    virtual void TeachAbout(View /*view*/) {}                              // its small tutorial

private:
    Sequence LoadBoard() override;
    void ShowView(View view) override;
    void ShowBands();
    void ShowPlayers(const PlayersOutcome& outcome);
};

}
