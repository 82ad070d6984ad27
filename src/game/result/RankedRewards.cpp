#include "game/result/RankedRewards.h"

#include "engine/core/Describe.h"
#include "game/modes/RankedScores.h"
#include "game/result/PostGameController.h"
#include "game/result/TellResult.h"
#include "game/ui/PopupFactory.h"

namespace game {

Sequence RankedRewards::SendScore() {
    return TellResult([board = GetBoard()] { return RankedScores::Send(board); }, &ForceMenu,
                      [this](const Outcome& outcome) { return Explain(outcome); });
}

bool RankedRewards::Explain(const Outcome& outcome) {
    const std::string mode = GetName();
    if (outcome.error == ErrorType::RewardToCollect) {
        StartNewPeriod();
        PopupFactory::ErrorPopup(outcome.Code(), "reward_" + mode + "_error_title", "reward_" + mode + "_error_desc",
                                 &ForceMenu);
        return true;
    }
    if (outcome.error != ErrorType::UpdateLimitExceeded) return false;
    PopupFactory::ErrorPopup(outcome.Code(), "error", "limit_exceeded_error_desc", &ForceMenu);
    return true;
}

void RankedRewards::ForceMenu() {
    if (const auto result = PostGameController::Instance()) result->ForceMenuLoading();
}

DESCRIBE(RankedRewards, BasePostGameRewards) {}

}
