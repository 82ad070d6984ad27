// What the arena's matches pay.
#include "engine/core/Describe.h"
#include "engine/core/Saved.h"
#include "engine/core/Settings.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/economy/AskedPrize.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/Global.h"
#include "game/foundation/Phase.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/pvp/PvPLeague.h"
#include "game/services/PlayFabConnection.h"

namespace game {

namespace {

// Read from the settings for each use instead of being held in memory, so a change must read,
// alter and write without a wait in between.
struct KeptMatches {  // of which the server has not heard, the oldest first
    std::vector<MatchResult> matches;

    static constexpr const char* key = "MatchesToTell";
    static KeptMatches Read() { return RestoredOrNew<KeptMatches>(global<Settings>().GetText(key)); }
    void Write() const {  // in one save with what the player has now
        if (matches.empty()) global<Settings>().Remove(key);
        else global<Settings>().SetText(key, Save(*this));
        PlayerPrefsController::QuickSavePrefs();
    }
    DESCRIBED(KeptMatches)
};

// Remembers the match told last with its outcome, so that SubmitPosition can answer for a match
// that another run has already told.
struct Submission {
    std::optional<Answer<Outcome>> underWay;
    std::string toldMatch;  // the last one, by its id
    Outcome outcome;        // what the league said of it
};

const std::string& Account() { return global<PlayFabAuthentication>().playFabId; }

std::optional<MatchResult> OldestOwn() {
    // Matches of other accounts are passed over and stay kept until their player logs in. One
    // without an account goes to whoever is logged in.
    for (const MatchResult& match : KeptMatches::Read().matches)
        if (match.account.empty() || match.account == Account()) return match;
    return std::nullopt;
}

// Reads the list afresh, since a match may have been kept while the server was answering.
void Forget(const std::string& id) {
    KeptMatches kept = KeptMatches::Read();
    std::erase_if(kept.matches, [&](const MatchResult& match) { return match.id == id; });
    kept.Write();
}

// Such a match is dropped, or it would stay the oldest and hold up those behind it. After other
// errors it is kept for another try.
bool IsRefused(const Outcome& outcome) {  // for good
    return outcome.error == ErrorType::ScoreExceededMaximum || outcome.error == ErrorType::InvalidParams ||
           outcome.error == ErrorType::ServerScript;
}

void TakePay(const SubmitResult& result) {
    global<PvPLeague>().isStale = true;
    const Told told = Phase::IsInMenu() ? Told::Now : Told::Later;  // a match's result counts it up itself
    PlayerItems::Add(Constants::PVP_CURRENCY, result.rankScore.total, told);
    PlayerData::Prefs().pvpRankData = result.rankData;
}

// Tells the matches one after another. If the connection fails at the second of three, the first
// is paid and forgotten, the other two stay kept, and the answer carries the error. With nothing
// to tell, the answer is that of the login.
Sequence SubmitEach(Answer<Outcome> answer) {
    Outcome outcome;
    if (!PlayFabConnection::IsLogged()) outcome = co_await PlayFabConnection::Login();
    if (!outcome.IsGood()) co_return answer.Give(outcome);
    while (const std::optional<MatchResult> match = OldestOwn()) {
        global<Settings>().Finish();  // before the server hears of it
        // A match that isn't surely on the disk is not told, for its id must outlast a restart if
        // the server is to recognise the repeat.
        if (!global<Settings>().CanBeKept()) co_return answer.Give({ErrorType::NotSaved});
        const auto told = co_await PlayFabLeagueLeaderboard::SubmitScore(match->id, match->position, match->avgTrophies,
                                                                         match->eventPoints, 0);
        outcome = told;
        if (!outcome.IsGood() && !IsRefused(outcome)) break;
        global<PvPLeague>().lastMatch = told.value;
        global<Submission>().toldMatch = match->id;
        global<Submission>().outcome = outcome;
        // Before Forget, whose save then holds both the pay and the shortened list. The other way
        // round, a stop in between could lose the pay.
        if (outcome.IsGood()) TakePay(told.value);
        Forget(match->id);
    }
    answer.Give(outcome);
}

}

void PvPLeague::StartGame(float avgTrophies) { PlayFabLeagueLeaderboard::StartGame(avgTrophies); }

// Callers must go on with the returned match: it has the id and the account, the one they passed
// has not.
MatchResult PvPLeague::Keep(MatchResult match) {
    match.id = AskedPrize::NewId();
    match.account = Account();
    KeptMatches kept = KeptMatches::Read();
    kept.matches.push_back(match);
    kept.Write();
    return match;
}

Answer<Outcome> PvPLeague::SubmitPosition(const MatchResult& kept) {
    // A load of the league may have told this match already. Then its outcome is repeated, and
    // lastMatch still holds what it brought.
    if (kept.id != global<Submission>().toldMatch) return SubmitKept();
    Answer<Outcome> answer;
    answer.Give(global<Submission>().outcome);
    return answer;
}

Answer<Outcome> PvPLeague::SubmitKept() {
    auto& underWay = global<Submission>().underWay;
    // A run under way looks for the oldest match again after each one it tells, so it also takes
    // up a match that was kept after it began.
    if (!underWay || underWay->IsGiven()) underWay = CoroutineManager::Begin(&SubmitEach);
    return *underWay;
}

DESCRIBE(MatchResult) { FIELDS(id, account, position, isWon, avgTrophies, eventPoints); }
DESCRIBE(KeptMatches) { FIELDS(matches); }

}
