#include "game/result/RankedRewards.h"

#include "engine/core/Describe.h"
#include "game/backend/PlayFabConnection.h"
#include "game/foundation/Constants.h"
#include "game/modes/RankedScores.h"
#include "game/result/PostGameController.h"
#include "game/services/ConnectionChecker.h"
#include "game/ui/PopupFactory.h"

namespace game {

namespace {

constexpr float longestAnswer = 15;  // seconds

}

Sequence RankedRewards::SendScore() {
    for (;;) {
        isTriedAgain = false;
        if (ConnectionChecker::IsInternet()) {
            const Answer<Outcome> answer = RankedScores::Send(GetBoard());
            const double end = global<Clock>().realTime + longestAnswer;
            co_await Until([answer, end] { return answer.IsGiven() || global<Clock>().realTime > end; });
            if (answer.IsGiven() && answer.Get().IsGood()) co_return;
            if (answer.IsGiven()) ShowProblem(answer.Get());
            else
                PopupFactory::ErrorRetryPopup(Constants::CONNECTION_ERROR_CODE, "connection_error_title",
                                              "connection_error_desc", &ForceMenu, {this, &RankedRewards::Retry});
        } else {
            PopupFactory::NoInternet(&ForceMenu, {this, &RankedRewards::Retry});
        }
        co_await Until([this] { return isTriedAgain; });
    }
}

void RankedRewards::ShowProblem(const Outcome& outcome) {
    if (outcome.IsPlayedElsewhere()) return PopupFactory::SessionTicketPopup(&ForceMenu);
    const std::string mode = GetName();
    if (outcome.error == ErrorType::RewardToCollect) {
        StartNewPeriod();
        PopupFactory::ErrorPopup(outcome.Code(), "reward_" + mode + "_error_title", "reward_" + mode + "_error_desc",
                                 &ForceMenu);
    } else if (outcome.error == ErrorType::UpdateLimitExceeded) {
        PopupFactory::ErrorPopup(outcome.Code(), "error", "limit_exceeded_error_desc", &ForceMenu);
    } else {
        PopupFactory::GenericErrorRetryPopup(outcome.Code(), &ForceMenu, {this, &RankedRewards::Retry});
    }
}

void RankedRewards::ForceMenu() {
    if (const auto result = PostGameController::Instance()) result->ForceMenuLoading();
}

DESCRIBE(RankedRewards, BasePostGameRewards) {}

}
