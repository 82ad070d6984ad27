// The best of a day or week, place by place, with one's own row at the foot while it is not in sight. It stands on a
// copy of menu/Board, inside a copy of menu/ModeBoard whose header shows the time that is left.
#pragma once

#include "game/ui/Window.h"

namespace game {

struct Outcome;
struct PlayerPrizeLeaderboard;
struct PlayersOutcome;

class LeaderboardBaseWindow : public Window {
public:
    void PrepareRewards();  // loads the board anew
    void Show() override;
    void Hide() override;
    void Refresh() override;  // the time that is left
    DESCRIBED(LeaderboardBaseWindow)

protected:
    void Created() override;
    virtual std::string GetBoard() const = 0;
    virtual double GetSecondsLeft() const = 0;
    virtual int GetPointsItem() const = 0;
    virtual void TryShowRewardPopup() = 0;  // what waits to be claimed

    enum class View { Loading, List, Failed };
    virtual void TeachAbout(View /*view*/) {}  // its small tutorial

private:
    Sequence Load();
    void ShowView(View view);
    void ShowBands();
    void ShowFailure(const Outcome& outcome);
    void ShowPlayers(const PlayersOutcome& outcome);

    Ref<Object> timeLeft;  // with a TimerUpdater
};

}
