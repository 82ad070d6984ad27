// The rewards of a mode with a board: before its rows are shown the board is told the new score.
#pragma once

#include "game/result/BasePostGameRewards.h"

namespace game {

struct Outcome;

class RankedRewards : public BasePostGameRewards {
public:
    bool IsRanked() const override { return totalCollected > 0; }
    Sequence SendScore() override;
    bool TellWhatWaits() override;
    DESCRIBED(RankedRewards)

protected:
    virtual std::string GetBoard() const = 0;
    virtual std::string GetName() const = 0;                                  // in the ids of its texts
    virtual bool Explain(const Outcome& /*failure*/) const { return false; }  // by a popup of its own
    static void ForceMenu();

private:
    Sequence Tell(Answer<Outcome> answer);

    bool isPrizeWaiting = false;
};

}
