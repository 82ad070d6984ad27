// The best of a day or week, place by place, with one's own row at the foot while it is not in sight. It stands on a
// copy of menu/Board. Only who is logged in, with an account that he can find again, sees it.
#pragma once

#include "game/ui/Window.h"

namespace game {

class GenericListItem;
struct Outcome;

class LeaderboardBaseWindow : public Window {
public:
    void PrepareRewards();  // loads the board anew
    void Show() override;
    void Hide() override;
    void Refresh() override;  // the time that is left
    DESCRIBED(LeaderboardBaseWindow)

protected:
    void Created() override;
    virtual double GetSecondsLeft() const = 0;
    virtual Sequence LoadBoard() = 0;  // ends in a view

    enum class View { Loading, List, Failed };
    virtual void ShowView(View view);
    void ReplaceList();  // it is another player's now, or has a new score
    void ShowFailure(const Outcome& outcome);
    static void ShowHunter(GenericListItem& row, int position, const std::string& told,
                           bool isOwn);  // below 0: of no place

private:
    bool IsOpen() const;
    void BeginAnew();  // once the next day or week has come
    Sequence Load();
    Sequence LoadOnceQuiet();  // when no popup is open any more
    void OfferClosed();        // the one of an account

    double endsAt = 0;     // what was loaded last, by the real clock
    Ref<Object> timeLeft;  // with a TimerUpdater
};

}
