/*
 * Sends web requests in coroutines and hands back an Answer that is filled in later. An authorized
 * request first waits for AuthManager's token and carries it in a header. Failures come as the
 * answer's problem, so a caller waits for one thing only.
 */
#include "authors/sheets/Requester.h"

#include "authors/sheets/AuthManager.h"
#include "engine/core/Clock.h"
#include "game/backend/ConnectionChecker.h"
#include "game/foundation/CoroutineManager.h"

namespace authors {

Answer<WebAnswer> Requester::StartRequest(std::string url, Access access, std::shared_ptr<WebProgress> progress) {
    const Answer<WebAnswer> answer;
    game::CoroutineManager::LaunchCoroutine(
        Get(answer, {.address = std::move(url), .progress = std::move(progress)}, access));
    return answer;
}

// Takes its arguments by value, since it runs on after StartRequest has returned.
Sequence Requester::Get(Answer<WebAnswer> answer, WebRequest request, Access access) {
    const bool isAuthorized = access == Access::Authorized;
    WebAnswer got;
    ++activeRequests;
    request.timeLimit = 600;  // big sheets take their time
    AuthManager& auth = global<AuthManager>();
    if (!game::ConnectionChecker::IsInternet()) {
        got.problem = "No net";
    } else if (isAuthorized) {
        co_await WaitForAuth();
        if (!auth.IsTokenValid()) got.problem = "Timed out authing";  // the log has told why
        request.headers = {{"Authorization", "Bearer " + auth.AccessToken()}};
    }
    // A problem found above goes to the caller without anything being sent.
    if (got.problem.empty()) got = co_await Ask(std::move(request));
    constexpr int unauthorized = 401;
    // The caller still gets this 401; nothing is sent again here.
    if (isAuthorized && got.status == unauthorized) auth.ClearToken();  // the next request signs in anew
    --activeRequests;
    answer.Give(std::move(got));
}

// Asks anew when signing in has failed.
Sequence Requester::WaitForAuth() {
    AuthManager& auth = global<AuthManager>();
    const Clock& clock = global<Clock>();
    // Rounds begin at 0, 2, 4, 6, 8 and 10, so without a token it gives up after about 12 seconds.
    for (float spent = 0; spent <= AuthTimeout && !auth.IsTokenValid(); spent += AuthCheckInterval) {
        if (auth.IsReadyToRequest()) auth.RequestAuth();
        const double next = clock.realTime + AuthCheckInterval;
        co_await Until([&auth, &clock, next] { return auth.IsTokenValid() || clock.realTime >= next; });
    }
}

}
