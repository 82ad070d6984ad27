/*
 * Sends a result to the mode's board through TellResult, which may ask for further tries, and
 * remembers whether an earlier prize still waits. SendScore has to run before TellWhatWaits, which
 * only knows what Tell has found out.
 */
#include "game/result/RankedRewards.h"

#include "engine/core/Describe.h"
#include "game/modes/RankedScores.h"
#include "game/result/PostGameController.h"
#include "game/result/TellResult.h"
#include "game/ui/PopupFactory.h"

namespace game {

Sequence RankedRewards::SendScore() {
    // Each try has its own Answer: Tell fills its copy later, while the caller watches the one
    // returned here.
    const auto tell = [this] {
        const Answer<Outcome> answer;
        Start(Tell(answer));
        return answer;
    };
    return TellResult(tell, &ForceMenu, [this](const Outcome& failure) { return Explain(failure); });
}

// A board whose last prize isn't claimed yet hears of this result after that. What it has brought is shown all the same.
Sequence RankedRewards::Tell(Answer<Outcome> answer) {
    Outcome outcome = co_await RankedScores::Send(GetBoard());
    if (outcome.error == ErrorType::RewardToCollect) {
        isPrizeWaiting = true;
        // Reset, so that TellResult doesn't take this for a failure and ask for another try.
        outcome = {};
    }
    answer.Give(outcome);
}

bool RankedRewards::TellWhatWaits() {
    if (!isPrizeWaiting) return false;
    const std::string text = "reward_" + GetName() + "_error_";
    PopupFactory::ErrorPopup(Outcome{ErrorType::RewardToCollect}.Code(), text + "title", text + "desc", &ForceMenu);
    return true;
}

void RankedRewards::ForceMenu() {
    if (const auto result = PostGameController::Instance()) result->ForceMenuLoading();
}

DESCRIBE(RankedRewards, BasePostGameRewards) {}

}
