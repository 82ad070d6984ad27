// What the levels of some modes pay. It fills the window's rows, credits all before anything is shown, and shows beside
// the rows what only these modes have.
#pragma once

#include "game/result/NormalReward.h"

namespace game {

class PostGameWindow;

class BasePostGameRewards : public Component {
public:
    int totalCollected = 0;  // of the mission's reward

    virtual void PrepareItems(PostGameWindow& window) = 0;
    virtual void Credit() = 0;
    virtual bool IsRanked() const { return false; }  // a board is told before the rows are shown
    virtual Sequence SendScore() { return {}; }
    virtual EmptyRows GetEmptyRows() const { return EmptyRows::Count; }
    virtual bool TellWhatWaits() { return false; }  // in the menu, which it then leads to
    // What stands beside the rows counts with them or after them, from 0 to 1.
    virtual bool CountsBesideRows() const { return false; }
    virtual void ShowCounted(float /*share*/) {}
    virtual float GetCountTime(float /*ofRow*/) const { return 1; }  // where there is nothing, a pause
    virtual Sequence ClaimCounted() { return {}; }                   // what has been reached so far
    DESCRIBED(BasePostGameRewards)

protected:
    // A row, unless there is nothing to count.
    static void AddBonus(PostGameWindow& window, const Resource<Sprite>& icon, const std::string& textID, int bonus);
    static void AddOrgans(PostGameWindow& window);  // a row for each
};

}
