/*
 * A client call gets an empty answer at once, while its work waits in a coroutine, runs in the
 * background on the shared Accounts object and fills that answer afterwards. Ask packs the work
 * together with the session ticket of that moment, and Carry decides whether it reaches the
 * accounts. Logins also pass through Follow, which stores the new ticket before the caller hears
 * of it. So a call made after a login's answer speaks for the new account, while one made earlier
 * still carries the old ticket.
 */
#include "online/backend/Backend.h"

#include "engine/core/Assets.h"
#include "engine/core/Background.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/program/Device.h"
#include "online/backend/Accounts.h"
#include "online/backend/TOTPSigner.h"

namespace online {

namespace {

constexpr int tokenInterval = 60;  // seconds
constexpr double patience = 20;    // then a call counts as failed; longer than a result waits for its answer

// Requests on their way.
class BackendCalls : public engine::Component {
public:
    // Without a network or a successful attempt at the end of the wait, the work never runs and
    // the accounts stay untouched. With losesAnswers the work has already run and its changes
    // remain, yet the caller reads the same error code. ServiceUnavailable therefore doesn't tell
    // a caller whether anything was changed.
    template<class Result, class Work> engine::Sequence Carry(Attempt call, engine::Answer<Result> answer, Work work) {
        const double begin = engine::global<engine::Clock>().realTime;
        // Testing at the end makes even an attempt that is over at once cost a frame, so the
        // caller holds its answer before it is filled. With begin at 100, the wait stops at the
        // first frame whose realTime is 120 or more.
        do co_await engine::NextFrame();  // never inside the call
        while (!call.IsOver() && engine::global<engine::Clock>().realTime < begin + patience);
        const bool isOnline = engine::global<engine::Device>().network != engine::Device::Network::None;
        if (!isOnline || !call.HasSucceeded()) {
            answer.Give({PlayFabErrorCode::ServiceUnavailable, "The service can't be reached"});
            co_return;
        }
        const Result reply = co_await engine::InBackground(std::move(work));
        answer.Give(engine::global<Backend>().losesAnswers
                        ? Result{PlayFabErrorCode::ServiceUnavailable, "The answer was lost"}
                        : reply);
    }
    // The pointer leads into the Backend, which has to outlive this coroutine. A login that fails,
    // or whose answer is lost, leaves the earlier ticket in place.
    engine::Sequence Follow(Backend::Later<LoginResult> login, Backend::Later<LoginResult> answer,
                            std::string* ticket) {
        auto reply = co_await login;
        if (reply.IsGood()) {
            *ticket = reply.value.sessionTicket;
            // Title data is kept by the Backend and not by the accounts, so it joins the reply
            // here.
            reply.value.titleData = engine::global<Backend>().titleData;
        }
        answer.Give(reply);
    }
    DESCRIBED(BackendCalls)
};
DESCRIBE(BackendCalls, engine::Component) {}

struct CallsObject {
    engine::Ref<BackendCalls> calls;
};

// The object is made on first use and survives scene changes, since destroying it would take the
// coroutines of waiting requests with it.
BackendCalls& Calls() {
    auto& calls = engine::global<CallsObject>().calls;
    if (!calls) {
        const engine::Ref<engine::Object> object = engine::NewObject("BackendCalls");
        object->KeepAcrossLoads();
        calls = object->Add<BackendCalls>();
    }
    return *calls;
}

}

// File, leagues and region are settled on the first call; later changes to them in the Backend or
// the device have no effect here. An empty file with the folder "/data/anna" gives
// "/data/anna/accounts.db"; if both are empty, the empty name is passed on.
Accounts& Backend::Open() {
    if (!accounts) {
        const std::string& folder = engine::global<engine::Device>().folder;
        accounts = std::make_shared<Accounts>(!file.empty() || folder.empty() ? file : folder + "/accounts.db");
        try {
            if (const auto leagues = engine::global<engine::Assets>().Read("Leagues.txt"))
                accounts->leagues = engine::ParseJson(*leagues);
        } catch (const std::exception& error) {  // without leagues there are still accounts
            engine::global<engine::Log>().Fault(std::string("Leagues.txt: ") + error.what());
        }
        accounts->region = engine::global<engine::Device>().country;
    }
    return *accounts;
}

// Open has to come before the lambda, which copies the accounts pointer and would otherwise hold
// null on the first call. Each request begins its own copy of the attempt, so requests under way
// don't share progress. The copied pointer keeps the accounts alive until the work is done.
template<class T, class Work> Backend::Later<T> Backend::Ask(Work work) {
    Later<T> answer;
    Open();
    Attempt travel = call;
    travel.Begin();
    Calls().Start(Calls().Carry(travel, answer, [kept = accounts, ticketNow = ticket, work]() -> Reply<T> {
        // The lock is taken inside the work, so a request that has to wait for another does so in
        // the background.
        const std::lock_guard lock(kept->mutex);
        try {
            return work(*kept, ticketNow);
        } catch (const std::exception& error) {  // names the disk's trouble, no value of a player
            engine::global<engine::Log>().Write(std::string("accounts: ") + error.what());
            return {PlayFabErrorCode::ServiceUnavailable, "The service has a problem"};
        }
    }));
    return answer;
}

// Two answers are involved: Ask fills the inner one, and Follow passes it on to the one returned
// here once the ticket is stored.
template<class Work> Backend::Later<LoginResult> Backend::LogIn(Work work) {
    Later<LoginResult> answer;
    Calls().Start(Calls().Follow(Ask<LoginResult>(work), answer, &ticket));
    return answer;
}

Backend::Later<LoginResult> Backend::LoginWithCustomID(std::string customId, bool createAccount) {
    return LogIn([=](Accounts& all, const std::string&) { return all.LogIn(customId, createAccount); });
}

Backend::Later<LoginResult> Backend::LoginWithEmailAddress(std::string email, std::string password) {
    return LogIn([=](Accounts& all, const std::string&) { return all.LogInByEmail(email, password); });
}

Backend::Later<LoginResult> Backend::LoginWithIdentity(std::string service, std::string token, bool createAccount) {
    return LogIn([=](Accounts& all, const std::string&) { return all.LogInWith(service, token, createAccount); });
}

// An address that isn't found keeps its own error, whatever sendsMail says; the flag matters for a
// known address.
Backend::Later<Nothing> Backend::SendAccountRecoveryEmail(std::string email) {
    return Ask<Nothing>([=, sends = sendsMail](Accounts& all, const std::string&) -> Reply<Nothing> {
        const auto found = all.FindByEmail(email);
        if (found.IsGood() && !sends) return {PlayFabErrorCode::ServiceUnavailable, "This service can't send mail"};
        return found;
    });
}

// The time is taken when the call is made, not when the answer arrives: asked at 12:00:00 and
// answered three seconds later, it still says 12:00:00.
Backend::Later<engine::Date> Backend::GetTime() {
    return Ask<engine::Date>([now = engine::Date::Now()](Accounts& all, const std::string& own) -> Reply<engine::Date> {
        if (!all.IsValid(own)) return {PlayFabErrorCode::InvalidSessionTicket, "The session is over"};
        return {.value = now};
    });
}

Backend::Later<Account> Backend::GetAccountInfo() {
    return Ask<Account>([](Accounts& all, const std::string& own) { return all.Describe(own); });
}

// The values are picked out before the request sets off, and keys without a value are left out. No
// session is checked, so this also works before a login.
Backend::Later<Texts> Backend::GetTitleData(std::vector<std::string> keys) {
    Texts found;
    for (const std::string& key : keys)
        if (const std::string* value = titleData.Find(key)) found[key] = *value;
    return Ask<Texts>([found](Accounts&, const std::string&) -> Reply<Texts> { return {.value = found}; });
}

Backend::Later<Nothing> Backend::AddUsernamePassword(std::string userName, std::string email, std::string password) {
    return Ask<Nothing>(
        [=](Accounts& all, const std::string& own) { return all.AddPassword(own, userName, email, password); });
}

Backend::Later<Nothing> Backend::LinkIdentity(std::string service, std::string token) {
    return Ask<Nothing>([=](Accounts& all, const std::string& own) { return all.Link(own, service, token); });
}

Backend::Later<Nothing> Backend::UnlinkIdentity(std::string service) {
    return Ask<Nothing>([=](Accounts& all, const std::string& own) { return all.Unlink(own, service); });
}

Backend::Later<std::string> Backend::UpdateUserTitleDisplayName(std::string name) {
    return Ask<std::string>([=](Accounts& all, const std::string& own) { return all.Rename(own, name); });
}

Backend::Later<Nothing> Backend::UpdateUserData(Texts data, std::vector<std::string> keysToRemove) {
    return Ask<Nothing>([=](Accounts& all, const std::string& own) { return all.Update(own, data, keysToRemove); });
}

Backend::Later<Texts> Backend::GetUserData(std::vector<std::string> keys) {
    return Ask<Texts>([=](Accounts& all, const std::string& own) { return all.Read(own, keys); });
}

Backend::Later<Balances> Backend::GetUserInventory() {
    return Ask<Balances>([](Accounts& all, const std::string& own) { return all.Inventory(own); });
}

Backend::Later<int> Backend::ChangeUserVirtualCurrency(std::string currency, long long by) {
    return Ask<int>([=](Accounts& all, const std::string& own) { return all.ChangeBalance(own, currency, by); });
}

Backend::Later<Nothing> Backend::ValidateGooglePlayPurchase(std::string /*receiptJson*/, std::string signature) {
    return Ask<Nothing>([=](Accounts& all, const std::string& own) { return all.UseReceipt(own, signature); });
}

// The token is checked at the moment of the call, so a slow journey can't make it expire. The
// ticket in the parameters is part of the signing key, so a token made for one session doesn't fit
// another.
Backend::Later<ScriptResult> Backend::ExecuteCloudScript(std::string name, engine::Value parameters,
                                                         std::optional<int> /*revision*/) {
    const auto textOf = [](const engine::Value* value, std::string_view key) {
        const engine::Value* found = value ? value->Find(key) : nullptr;
        return found ? found->text : std::string();
    };
    const std::string own = textOf(&parameters, "SessionTicket");
    const std::string sig = textOf(parameters.Find("Token"), "sig");
    const engine::Date now = engine::Date::Now();
    const long long step = static_cast<long long>(now.seconds) / tokenInterval;
    bool isSigned = false;
    // The neighbouring steps count too, so that clocks slightly apart still agree: at second 125
    // the step is 2, and tokens of steps 1, 2 and 3 pass. The first 16 characters go back into
    // Sign, whose result must equal the whole token; a shorter or missing one is refused.
    for (const long long near : {step - 1, step, step + 1})
        isSigned |= sig.size() > 16 && TOTPSigner::Sign(sig.substr(0, 16), 0, secretKey + own, near) == sig;
    return Ask<ScriptResult>(
        [=, serves = servesRegion](Accounts& all, const std::string& login) -> Reply<ScriptResult> {
            constexpr int invalidToken = 28;
            // Set here because the work holds the accounts' lock.
            all.servesRegion = serves;
            ScriptResult answer =
                isSigned ? all.RunScript(name, own, login, parameters, now) : Accounts::ScriptAnswer(invalidToken);
            const engine::Value* const type = answer.result.Find("ResultType");
            answer.logs.push_back({"Info", {}, name + " ends with " + (type ? type->text : answer.error)});
            // A refused token still travels as a good reply, so callers have to look into the
            // result as well as at IsGood.
            return {.value = std::move(answer)};
        });
}

void Backend::WritePlayerEvent(const std::string& name, engine::Value /*body*/) { events.push_back(name); }

// This runs at once on the caller's thread and waits there for a request that holds the lock. The
// Backend keeps its ticket, so its next calls still go out with the session that was taken over.
void Backend::OpenElsewhere() {
    Accounts& all = Open();
    const std::lock_guard lock(all.mutex);
    all.TakeOver(ticket);
}

}
