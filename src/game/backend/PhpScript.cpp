/*
 * Sends a form to the web page named by a setting and turns its JSON into results and lists. Run
 * builds the form and starts Post; a page that can't be asked, a reply without success and a
 * document that can't be read all come out as ConnectionFailed. The data of a good answer is
 * itself JSON text, which the caller hands to ReadBoard or ReadVersions.
 */
#include "game/backend/PhpScript.h"

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "engine/web/Web.h"
#include "game/foundation/CoroutineManager.h"

#include <algorithm>

namespace game {

namespace {

// Others on the way could read and change what goes by http; inside this computer there are none.
bool IsSafe(const std::string& address) {
    if (address.starts_with("https://")) return true;
    if (address.find('@') != std::string::npos) return false;  // what stands before it is no host
    // The sign after the host must be there, or a longer host name that merely begins with
    // localhost would pass as well.
    for (const std::string host : {"http://127.0.0.1", "http://localhost"})
        if (address.starts_with(host + ":") || address.starts_with(host + "/")) return true;
    return false;
}

Sequence Post(Answer<PhpResult> answer, std::string form) {
    const std::string address = global<Settings>().GetText("BackendWebScript");
    PhpResult result;
    if (IsSafe(address)) {
        const WebAnswer reply = co_await Ask({.address = address,
                                              .method = "POST",
                                              .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                                              .body = form});
        try {
            const Value document = reply.IsGood() ? ParseJson(reply.body) : Value();
            const Value *type = document.Find("resultType"), *data = document.Find("data");
            const int number = type ? std::stoi(type->text) : -1;
            // The page's number is the place in PhpResultType, 0 to 5. A missing one counts as -1
            // and, like a 6, leaves ConnectionFailed; text that is no number makes stoi throw.
            if (number >= 0 && number <= int(PhpResultType::ConnectionFailed))
                result = {PhpResultType(number), data ? data->text : ""};
        } catch (const std::exception&) {
            result = {};
        }
    } else {
        global<Log>().Write("The setting BackendWebScript must be an address that begins with https://");
        co_await NextFrame();
    }
    answer.Give(result);
}

// Without a member the document itself is the list, as for a board. A fault half-way empties the
// list, so callers don't get a part of it.
template<class T> std::vector<T> ReadList(const std::string& json, const char* member) {
    std::vector<T> list;
    try {
        const Value document = ParseJson(json);
        const Value* const found = member ? document.Find(member) : &document;
        Reader reader(Reader::Saved);
        if (found) ReadValue(list, *found, reader);
    } catch (const std::exception&) {
        list.clear();
    }
    return list;
}

}

DESCRIBE(UserLeaderboardData) { FIELDS(playFabId, displayName, value, position, region); }

DESCRIBE(PlayerStatisticVersion) {
    FIELDS(StatisticName, Version, ActivationTime, ScheduledActivationTime, ScheduledDeactivationTime,
           DeactivationTime);
}

// The type is sent as the enumerator's place, so LeaderboardData goes out as type=2. An action
// inserted before it would change what the page is asked for.
Answer<PhpResult> PhpScript::Run(PhpActionType type, const std::string& arg1, const std::string& arg2) {
    const std::string title = global<Settings>().GetText("BackendTitle");
    return CoroutineManager::Begin(&Post, "type=" + std::to_string(int(type)) + "&titleID=" + EncodeForWeb(title) +
                                              "&arg1=" + EncodeForWeb(arg1) + "&arg2=" + EncodeForWeb(arg2));
}

std::vector<UserLeaderboardData> PhpScript::ReadBoard(const std::string& json) {
    auto board = ReadList<UserLeaderboardData>(json, nullptr);
    // Stable, so players with equal values keep the order of the document.
    std::ranges::stable_sort(board, std::greater(), &UserLeaderboardData::value);
    return board;
}

std::vector<PlayerStatisticVersion> PhpScript::ReadVersions(const std::string& json) {
    return ReadList<PlayerStatisticVersion>(json, "StatisticVersions");
}

}
