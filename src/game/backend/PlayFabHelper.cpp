/*
 * Calls scripts on the PlayFab server and turns their replies into Outcomes. ExecuteCloudScript
 * first refuses a call that comes too often, is switched off or is too big. What passes goes to
 * the coroutine RunScript, which signs each attempt, repeats it while the server is busy, and
 * gives the answer once, as Explain translates it. Call times, script revisions and switches are
 * shared through the global PlayFabHelper. A call takes the revision known when it starts, so
 * ReadVersions has to come before the calls that depend on it.
 */
#include "game/backend/PlayFabHelper.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/text/Letters.h"
#include "game/backend/ConnectionChecker.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/foundation/CoroutineManager.h"
#include "online/backend/TOTPSigner.h"

#include <charconv>
#include <cmath>

namespace game {

namespace {

using Code = online::PlayFabErrorCode;

// Each board and each match counts for itself, else who looks through them, or has several to tell, is refused at the
// fifth.
std::string CountedAs(const std::string& name, const Value& parameters) {
    // LeaderboardName goes before Id when both are there. A CollectLeagueLeaderboardReward with
    // the Id "7" is counted under "CollectLeagueLeaderboardReward 7", apart from one with the Id
    // "8".
    for (const char* const key : {"LeaderboardName", "Id"})
        if (const Value* one = parameters.Find(key)) return name + " " + one->text;
    return name;
}

// Passes the first call under a key, those at least 20 seconds after the one before, and three
// quicker ones. Calls at 0, 5, 10 and 15 seconds pass, with exceededCount at 0, 1, 2 and 3; one at
// 20 makes it 4 and is refused, one at 40 passes again. The count is not reset here, so after that
// each quick call is refused.
bool PassesLimit(const std::string& name, const Value& parameters) {
    if (name == "SetSessionTicket") return true;  // logins are never held up
    auto& gate = global<PlayFabHelper>();
    const double now = global<Clock>().realTime;
    const std::string key = CountedAs(name, parameters);
    // Must be asked before the next line, which creates the entry. A new entry has lastCall 0, so
    // without this a first call in the clock's first 20 seconds would count as too quick.
    const bool isFirst = !gate.cloudScriptCallData.Find(key);
    auto& data = gate.cloudScriptCallData[key];
    // A refused call moves lastCall as well: who keeps asking stays refused until there have been
    // 20 seconds of quiet.
    const double since = now - std::exchange(data.lastCall, now);
    if (isFirst || since >= PlayFabHelper::minInterval || ++data.exceededCount <= PlayFabHelper::maxExceededCount)
        return true;
    // The event goes out once for each key, at its first refusal, however many follow.
    if (!std::exchange(data.eventSent, true)) {
        Value body = Value::OfKind(Value::Named);
        body.Add("FunctionName", name);
        global<online::Backend>().WritePlayerEvent("IntervalExceeded", body);
    }
    return false;
}

// Measures the JSON of all parameters together, in letters and not in bytes; exactly 30,000 still
// pass. When it is more, an event tells which parameter took the room.
bool IsTooBig(const std::string& name, const Value& parameters) {
    constexpr std::size_t mostLetters = 30'000;
    if (ToLetters(ToJson(parameters)).size() <= mostLetters) return false;
    Value body = Value::OfKind(Value::Named);
    body.Add("FunctionName", name);
    for (std::size_t i = 0; i < parameters.names.size(); ++i) {
        const Value& item = parameters.items[i];
        // Only the size is reported, not the content: the signed parameters include the session
        // ticket. Text is measured as it stands, anything else as JSON.
        body.Add(parameters.names[i], ToLetters(item.kind == Value::Text ? item.text : ToJson(item)).size());
    }
    global<online::Backend>().WritePlayerEvent("ArgumentToBig", body);
    return true;
}

// Anew for each attempt: a signature soon runs out.
Value Signed(Value parameters) {
    const auto& player = global<PlayFabAuthentication>();
    const auto [v, sig] = online::TOTPSigner::SignAppVersion(player.appVersion, player.tokenSecretKey,
                                                             player.sessionTicket, Date::Now(), player.TokenValidTime);
    Value token = Value::OfKind(Value::Named);
    token.Add("v", v);
    token.Add("sig", sig);
    // The parameters came by value, so these additions stay in the copy. RunScript keeps the
    // unsigned ones and can sign them afresh for the next attempt.
    parameters.Add("SessionTicket", player.sessionTicket);
    parameters.Add("Version", global<Device>().version);
    parameters.Add("Token", std::move(token));
    return parameters;
}

// Strict on purpose of telling a real number from anything else: 7 gives 7, while a quoted "7",
// 7.5, -1, an empty text and a number too big for an int all give nothing.
std::optional<int> WholeNumber(const Value& record, std::string_view name) {  // from 0 on
    const Value* found = record.Find(name);
    if (!found || found->kind != Value::Text || found->isQuoted) return {};
    int number = -1;
    const char* const end = found->text.data() + found->text.size();
    const auto [stop, problem] = std::from_chars(found->text.data(), end, number);
    return problem == std::errc() && stop == end && number >= 0 ? std::optional(number) : std::nullopt;
}

// A script that broke off. The last call of the service that it logged as failed tells why.
Outcome ExplainError(const online::ScriptResult& reply) {
    // Goes from the newest log to the oldest and passes over entries that are no errors or carry
    // no readable errorCode.
    for (auto log = reply.logs.rbegin(); log != reply.logs.rend(); ++log) {
        const Value* const failed = log->level == "Error" ? log->data.Find("apiError") : nullptr;
        const auto code = failed ? WholeNumber(*failed, "errorCode") : std::nullopt;
        if (!code) continue;
        // A detail that is not plain text, such as a list of fields, is handed on as JSON; one
        // that is absent is replaced by the other text.
        const auto textOr = [&](std::string_view name, const std::string& other) {
            const Value* const found = failed->Find(name);
            return !found ? other : found->kind == Value::Text ? found->text : ToJson(*found);
        };
        constexpr int invalidParams = 1000, userNotFound = 1001, statisticNotFound = 1195;
        if (*code == invalidParams) return {ErrorType::InvalidParams, textOr("errorDetails", reply.error)};
        if (*code == userNotFound) return {ErrorType::InvalidParams, "user not found"};
        if (*code == statisticNotFound) return {ErrorType::WrongLeaderboardID};
        return {ErrorType::PlayFab, textOr("errorMessage", reply.error)};
    }
    // No logged call explains the failure, so the script's own error has to do.
    return {ErrorType::PlayFab, reply.error};
}

// Name and parameters are taken by value because the coroutine runs on after its caller's
// variables are gone. Each way out gives the answer exactly once; a new one must do so too, or
// whoever awaits it waits on.
Sequence RunScript(std::string name, Value parameters, ScriptType family, Answer<ScriptOutcome> answer) {
    constexpr int again = 6, wrongSessionTicket = 7, invalidToken = 28;
    auto& gate = global<PlayFabHelper>();
    const int* const version = gate.cloudScriptVersions.Find(family);
    // Copied before the first wait, since ReadVersions may empty the dictionary meanwhile and
    // leave the pointer dangling. All attempts of one call therefore use the same revision.
    const auto revision = version ? std::optional(*version) : std::nullopt;
    const double begin = global<Clock>().realTime;
    const auto end = [&](const ScriptOutcome& outcome) {
        const int milliseconds = RoundToInt(float(global<Clock>().realTime - begin) * 1000);
        PlayFabHelper::NoteEnd(name + (revision ? " " + std::to_string(*revision) : ""), outcome, family,
                               " after " + std::to_string(milliseconds) + " ms");
        answer.Give(outcome);
    };
    // Another account that logs in meanwhile neither gets what this one was told, nor asks in its place.
    const auto isSamePlayer = [player = global<PlayFabAuthentication>().playFabId] {
        return global<PlayFabAuthentication>().playFabId == player;
    };
    double backOff = 0;
    while (isSamePlayer()) {
        const auto reply = co_await global<online::Backend>().ExecuteCloudScript(name, Signed(parameters), revision);
        if (!isSamePlayer()) break;
        if (reply.error == Code::RequestRateLimitExceeded || reply.error == Code::DataUpdateRateExceeded) {
            // The waits grow by a factor of about 1.58: 1, 1.6, 2.5, 4, 6.3, 10 seconds and so on
            // to 158. The next would be 251, above MaxRequestTime, so the thirteenth refusal ends
            // the call. The limit is on a single wait; together the twelve take some seven
            // minutes.
            const double wait = std::pow(10.0, backOff);
            backOff += 0.2;
            if (wait > PlayFabHelper::MaxRequestTime) {
                end({{ErrorType::RequestRateLimitExceeded}});
                co_return;
            }
            co_await RealSeconds(float(wait));
            continue;
        }
        if (!reply.IsGood()) {  // it was not heard: who tries again is not too quick
            // Sets the time back by the whole interval: a call at 100 seconds that fails leaves
            // 80, and a repeat at 103 is 23 seconds later and does not raise exceededCount.
            gate.cloudScriptCallData[CountedAs(name, parameters)].lastCall -= PlayFabHelper::minInterval;
            end({Outcome::Of(reply)});
            co_return;
        }
        if (gate.serverLogEnable)
            for (const auto& log : reply.value.logs) PlayFabHelper::Note("server log: " + log.message, family);
        const Value& result = reply.value.result;
        // Stays empty when the script broke off, so that case is neither repeated nor raises an
        // event below, and Explain turns to the logs.
        const auto type = reply.value.error.empty() ? WholeNumber(result, "ResultType") : std::nullopt;
        if (type == again) {
            // The random length keeps devices that were told to ask again together from all coming
            // back at the same moment. It leaves backOff as it is.
            co_await RealSeconds(RandomReal(0.5f, 1.5f));
            continue;
        }
        const Value* value = result.Find("Value");
        // The value is passed on with a failed outcome too; without one the caller gets an empty
        // Value.
        end({PlayFabHelper::Explain(reply.value), value ? *value : Value()});
        // Raised after the answer has been given, so the call is already settled when the
        // listeners act, for instance by logging in again.
        if (type == wrongSessionTicket) gate.WrongSessionTicket.Raise();
        if (type == invalidToken) gate.InvalidToken.Raise();
        co_return;
    }
    // Reached only when the account has changed, before an attempt, during it or in a wait between
    // two.
    end({{ErrorType::WrongUserId}});
}

Sequence AskVersions(Answer<Outcome> answer) {
    const auto reply = co_await global<online::Backend>().GetTitleData({PlayFabHelper::versionsKey});
    const std::string* const versions = reply.value.Find(PlayFabHelper::versionsKey);
    // A good reply without the entry clears the known revisions, while a failed request leaves
    // them as they were.
    if (reply.IsGood()) PlayFabHelper::ReadVersions(versions ? *versions : "{}");
    answer.Give(Outcome::Of(reply));
}

}

// A script that broke off is explained by its logs, one that ran to its end by the ResultType it
// returned.
Outcome PlayFabHelper::Explain(const online::ScriptResult& reply) {
    if (!reply.error.empty()) return ExplainError(reply);
    using enum ErrorType;
    // The position is the server's ResultType, so the order is fixed and new ones go at the end.
    // Positions 6, 7 and 28 are also the constants again, wrongSessionTicket and invalidToken in
    // RunScript.
    static constexpr ErrorType meanings[] = {None,
                                             WrongLeaderboardID,
                                             ServerScript,
                                             ValueNotHigher,
                                             PreviousIterationDoesntExist,
                                             UserNotInLeaderboard,
                                             Other /* asks again */,
                                             ErrorType::WrongSessionTicket,
                                             TournamentConfiguration,
                                             PlayerAlreadyInTournament,
                                             TournamentNotOpened,
                                             PlayerFinishTournament,
                                             PlayerNotInTournament,
                                             TournamentNotExist,
                                             TournamentJoinClosed,
                                             GuildNameOwned,
                                             PlayerAlreadyInGuild,
                                             InvalidGuildConfiguration,
                                             GuildNotExist,
                                             GuildMaxMemberCount,
                                             PlayerNotInGuild,
                                             PlayerNotLeader,
                                             PlayerNotRequested,
                                             LeaderCantLeave,
                                             InvalidMultiplayerConfiguration,
                                             UserDoesntFinishTournament,
                                             PlayersAlreadySaved,
                                             PlayerBanned,
                                             ErrorType::InvalidToken,
                                             CreateChatDisabled,
                                             ChatNameOwned,
                                             ToLongMessage,
                                             ChatNotExist,
                                             GuildDisabled,
                                             UpdateLimitExceeded,
                                             NoRewardToCollect,
                                             RewardToCollect,
                                             ScoreExceededMaximum};
    const auto type = WholeNumber(reply.result, "ResultType");
    // The table holds 0 to 37, so 38 ends here, as does a reply with no ResultType.
    if (!type || *type >= int(std::size(meanings))) return {ServerScript, "Wromg result type"};
    const Value* value = reply.result.Find("Value");
    // Only ServerScript carries its Value as the message; the other types speak for themselves.
    return {meanings[*type], meanings[*type] == ServerScript && value ? value->text : ""};
}

// A refused call returns an answer that is already given, so callers await both cases alike.
Answer<ScriptOutcome> PlayFabHelper::ExecuteCloudScript(const std::string& name, Value parameters, ScriptType type) {
    const auto& gate = global<PlayFabHelper>();
    const bool* isAvailable = gate.servisAvailable.Find(type);
    const auto refusal = [&]() -> Outcome {
        // Comes first and therefore counts calls that are refused for one of the reasons below as
        // well.
        if (!PassesLimit(name, parameters)) return {ErrorType::RequestRateLimitExceeded};
        if (!gate.sendEnable) return {ErrorType::InvalidToken};
        if (isAvailable && !*isAvailable) return {ErrorType::ServiceNotAvailable};
        // Signed just for measuring, as ticket and token are sent along and count towards the
        // size.
        if (IsTooBig(name, Signed(parameters))) return {ErrorType::InvalidParams, "Argument to big"};
        return {};
    }();
    Answer<ScriptOutcome> answer;
    if (!refusal.IsGood()) {
        NoteEnd(name, refusal, type);
        answer.Give({refusal});
        return answer;
    }
    // The coroutine gives its result to the same answer that is returned here.
    CoroutineManager::LaunchCoroutine(RunScript(name, std::move(parameters), type, answer));
    return answer;
}

void PlayFabHelper::Note(const std::string& text, ScriptType type) {
    if (global<PlayFabHelper>().logEnable) global<Log>().Write("[Playfab][" + NameOf(type) + "] " + text);
}

void PlayFabHelper::NoteEnd(const std::string& step, const Outcome& outcome, ScriptType type, const std::string& more) {
    Note(step + (outcome.IsGood() ? " is done" : " failed: " + Reason(outcome)) + more, type);
}

std::string Reason(const Outcome& failed) {
    return std::to_string(failed.Code()) + (failed.message.empty() ? "" : " " + failed.message);
}

// The connection is checked before the plugin, so offline the player is told of the missing
// internet whatever else is wrong.
ErrorType PlayFabHelper::CheckService() {
    if (!ConnectionChecker::IsInternet()) return ErrorType::InternetNotReachable;
    return global<PlayFabAuthentication>().initialized ? ErrorType::None : ErrorType::PluginNotInitialized;
}

ErrorType PlayFabHelper::CheckAccess() {
    const ErrorType problem = CheckService();
    if (problem != ErrorType::None) return problem;
    return global<PlayFabAuthentication>().loggedIn ? ErrorType::None : ErrorType::UserNotLoggedIn;
}

Answer<Outcome> PlayFabHelper::GetCloudScriptVersions() { return CoroutineManager::Begin(&AskVersions); }

void PlayFabHelper::ReadVersions(const std::string& json) {
    auto& versions = global<PlayFabHelper>().cloudScriptVersions;
    // Emptied before parsing: after an unreadable text no old revision remains in force.
    versions = {};
    try {
        const Value all = ParseJson(json);
        // Names that are no ScriptType are skipped, and of a name that comes twice the first
        // counts.
        for (std::size_t i = 0; i < all.names.size(); ++i)
            for (const EnumName& known : EnumNames(ScriptType()))
                if (known.name == all.names[i] && !versions.Find(ScriptType(known.number)))
                    versions[ScriptType(known.number)] = std::atoi(all.items[i].text.c_str());
    } catch (const std::exception&) {
        return;  // the service's own revisions hold
    }
}

}
