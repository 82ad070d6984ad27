/*
 * Repeats one round until the service has taken the result: check the connection, tell, wait, and
 * on failure open a popup. The popup's buttons don't act on the loop directly. They set a shared
 * flag or call `leave`, and the loop looks at the flag and the answer in each frame.
 */
#include "game/result/TellResult.h"

#include "engine/core/Clock.h"
#include "game/backend/ConnectionChecker.h"
#include "game/foundation/Constants.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"

namespace game {

Sequence TellResult(std::function<Answer<Outcome>()> tell, Callback<> leave,
                    std::function<bool(const Outcome&)> explain) {
    constexpr double longestAnswer = 15;  // seconds
    // Shared, because a popup's callbacks may still exist when this sequence and its locals are
    // gone.
    const auto isTriedAgain = std::make_shared<bool>();
    const Callback<> again{nullptr, [isTriedAgain] { *isTriedAgain = true; }};
    const auto isTold = std::make_shared<bool>();
    // Once the result is told this does nothing, so a popup that is still closing can't send the
    // player away.
    const Callback<> goAway{nullptr, [isTold, leave] {
                                if (!*isTold) leave();
                            }};
    const Callback<> goAwayAndLogIn{nullptr, [goAway] {  // else the menu would tell him the same once more
                                        goAway();
                                        PlayFabConnection::ReLoginToCustom();
                                    }};
    const auto tellCode = [&](int code) {
        if (PlayFabConnection::IsLogged()) PopupFactory::GenericErrorRetryPopup(code, goAway, again);
        else PopupFactory::GenericErrorPopup(code, goAway);
    };
    for (;;) {
        *isTriedAgain = false;
        Answer<Outcome> answer;
        const auto isHeard = [&answer] { return answer.IsGiven() && answer.Get().IsGood(); };
        if (ConnectionChecker::IsInternet()) {
            bool isLogged = PlayFabConnection::IsLogged();
            answer = tell();
            // Each change of the login starts the 15 seconds anew: if it changes after 10, the
            // answer has until second 25.
            double since = global<Clock>().realTime;
            co_await Until([&] {
                const double now = global<Clock>().realTime;
                const bool isLoggedNow = PlayFabConnection::IsLogged();
                if (std::exchange(isLogged, isLoggedNow) != isLoggedNow) since = now;  // the login took its own time
                return answer.IsGiven() || now > since + longestAnswer;
            });
            if (isHeard()) co_return;
            if (!answer.IsGiven())
                PopupFactory::ErrorRetryPopup(Constants::CONNECTION_ERROR_CODE, "connection_error_title",
                                              "connection_error_desc", goAway, again);
            else if (answer.Get().IsPlayedElsewhere()) PopupFactory::SessionTicketPopup(goAwayAndLogIn);
            else if (!explain || !explain(answer.Get())) tellCode(answer.Get().Code());
        } else {
            // Given at once, so that the wait below depends on the player's choice alone.
            answer.Give({ErrorType::InternetNotReachable});
            PopupFactory::NoInternet(goAway, again);
        }
        // Whichever popup was opened above, by `explain` too, is kept so that a late good answer
        // can close it.
        const Ref<Popup> question = PopupManager::Instance()->GetTopPopup();
        // It may come late. Nothing is told twice at a time.
        co_await Until([&] { return answer.IsGiven() && (*isTriedAgain || isHeard()); });
        // A good answer ends the loop even if another try was asked for; a bad one leads to a new
        // round only after the player has asked.
        if (!isHeard()) continue;
        *isTold = true;
        if (question && !question->WillClose()) question->Close();
        co_return;
    }
}

}
