/*
 * Ties the progress saved on the device to an account of the service: it logs in, names the
 * account, sends and fetches the progress and keeps the server's time. After a login by mail two
 * states of progress compete, so isChoosing makes SendPrefs refuse until KeepLocalProgress or
 * TakeCloudProgress settles it, or Login succeeds. Meanwhile customPlayfabAccountID in the saved
 * state holds the account to return to, and Login follows it.
 */
#include "game/backend/PlayFabConnection.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Settings.h"
#include "game/backend/CloudCopy.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/backend/PlayFabHelper.h"
#include "game/foundation/CoroutineManager.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AppStateEventDispatcher.h"
#include "game/services/ConnectionChecker.h"

namespace game {

namespace {

// serverTimeInitialized tells that a question for the time has ended, not that it was answered:
// after a failure answer may still be none.
struct ServerClock {
    std::optional<Date> answer;
    double answeredAt = 0;  // real time of the engine's clock
    bool serverTimeInitialized = false;
};

struct AccountState {
    bool isChoosing = false;  // between the progress of two accounts
};

PrefsContainer& Prefs() { return PlayerPrefsController::Prefs(); }

// The way back to the account that the player came from.
void SetCustomLoginId(const std::string& id) {
    Prefs().customPlayfabAccountID = id;
    PlayerPrefsController::QuickSavePrefs();
}

// A login belongs to the device: another one that takes the copy must not follow it.
std::string TextWithoutLogin() {
    // The id is taken out just while the text is made, then put back. Nothing that saves may come
    // in between, or the way back would be stored as empty.
    std::string& id = Prefs().customPlayfabAccountID;
    const std::string kept = std::exchange(id, "");
    const std::string text = PlayerPrefsController::GetPrefsText();
    id = kept;
    return text;
}

Sequence TakeTime() {
    const TimeOutcome answer = co_await PlayFabAuthentication::GetTime();
    if (answer.IsGood()) PlayFabConnection::SetServerTime(answer.time);
    // Set after a failure too, so that Init stops waiting. ServerTime then goes on from an earlier
    // answer or from the device's clock.
    global<ServerClock>().serverTimeInitialized = true;
}

Sequence NameAccount() {
    constexpr int attempts = 5;  // a name may be taken
    co_await Seconds(0.5f);
    const std::string earlier = Prefs().leaderboardNick;
    // The first try is the nick used before, if there is one; later names are drawn, such as
    // Hunter 4711. A taken name leads to another try, while success, another failure or a logout
    // ends the loop.
    for (int i = 0; i < attempts && PlayFabAuthentication::LoggedIn(); ++i) {
        const std::string name =
            i == 0 && !earlier.empty() ? earlier : "Hunter " + std::to_string(RandomWhole(1, 10000));
        if ((co_await PlayFabConnection::ChangeName(name)).error != ErrorType::NameNotAvailable) break;
    }
}

// Without a way back, or when it leads to the kept account, the kept id is used; otherwise the
// login goes to the account the player came from. A new account is made on NoAccountSaved alone,
// so a failed connection doesn't create one.
Sequence LogIn(Answer<Outcome> answer) {
    const std::string returnId = Prefs().customPlayfabAccountID;
    const bool isOwn = returnId.empty() || returnId == PlayFabAuthentication::CustomId();
    Outcome outcome = co_await (isOwn ? PlayFabAuthentication::LoginWithCustomID()
                                      : PlayFabAuthentication::LoginWithCustomData(returnId));
    if (outcome.error == ErrorType::NoAccountSaved) outcome = co_await PlayFabAuthentication::CreateAccount();
    if (outcome.IsGood()) {
        global<AccountState>().isChoosing = false;
        PlayFabConnection::GetTime();
        if (global<PlayFabAuthentication>().displayName.empty()) CoroutineManager::LaunchCoroutine(NameAccount());
    }
    answer.Give(outcome);
}

// The way back is stored before the login, because a successful one may replace the kept id. Say
// the player goes from A to B by mail and, still choosing, on to C: the kept id may be B by then,
// but isAtHome is false and A stays stored.
Sequence LogInByMail(Answer<Outcome> answer, std::string email, std::string password) {
    // After a way back that failed, the one that is kept still leads to the player's own account.
    const bool isAtHome = PlayFabConnection::IsLogged() && !global<AccountState>().isChoosing;
    const std::string cameFrom = PlayFabAuthentication::CustomId();
    if (!cameFrom.empty() && (isAtHome || Prefs().customPlayfabAccountID.empty())) SetCustomLoginId(cameFrom);
    const Outcome outcome = co_await PlayFabAuthentication::LoginWithEmail(email, password);
    if (outcome.IsGood()) global<AccountState>().isChoosing = true;
    answer.Give(outcome);
}

Sequence Rename(Answer<Outcome> answer, std::string name) {
    const Outcome outcome = co_await PlayFabAuthentication::SetDisplayName(name);
    if (outcome.IsGood()) {
        // Kept in the saved state so that NameAccount can offer it first to an account that has no
        // name yet.
        Prefs().leaderboardNick = PlayFabConnection::GetPlayerName();
        PlayerPrefsController::SavePrefs();
    }
    answer.Give(outcome);
}

Sequence Upload(Answer<Outcome> answer) {
    // The copy is taken before the wait, so progress made during the upload is not in it.
    const std::optional<CloudCopy> copy = CloudCopy::Of(TextWithoutLogin());
    if (const ErrorType problem = PlayFabHelper::CheckAccess(); problem != ErrorType::None) answer.Give({problem});
    else if (!copy) answer.Give({ErrorType::InvalidParams, "The saved state is too long"});
    else answer.Give(Outcome::Of(co_await global<online::Backend>().UpdateUserData(copy->data, copy->keysToRemove)));
}

Sequence Download(Answer<PrefsOutcome> answer) {
    if (const ErrorType problem = PlayFabHelper::CheckAccess(); problem != ErrorType::None) {
        answer.Give({{problem}});
        co_return;
    }
    const auto reply = co_await global<online::Backend>().GetUserData(CloudCopy::Keys());
    const std::string text = CloudCopy::Join(reply.value);
    // An empty text is no fault here: an account may have no copy yet, and a failed reply is told
    // by its own outcome. Other text is read once as a trial, before the player is offered it.
    if (text.empty() || PlayerPrefsController::ReadPrefs(text)) answer.Give({Outcome::Of(reply), text});
    else answer.Give({{ErrorType::Other, "The saved state can't be read"}});
}

Answer<Outcome> Begin(Sequence (*work)(Answer<Outcome>)) {
    Answer<Outcome> answer;
    CoroutineManager::LaunchCoroutine(work(answer));
    return answer;
}

Sequence KeepLocal(Answer<Outcome> answer) {
    // Upload is started directly, as SendPrefs refuses during the choice. If it fails, the choice
    // stays open and the way back stays stored; if it succeeds, the present account counts as the
    // player's own and needs no way back.
    const Outcome outcome = co_await Begin(&Upload);
    if (outcome.IsGood()) {
        global<AccountState>().isChoosing = false;
        SetCustomLoginId("");
    }
    answer.Give(outcome);
}

}

Sequence PlayFabConnection::Init() {
    constexpr float longestWait = 2;
    const auto& settings = global<Settings>();
    const std::string secret = settings.GetText("BackendTokenSecret");
    global<online::Backend>().secretKey = secret;
    PlayFabAuthentication::Init(settings.GetText("BackendTitleId"), secret, 0);
    global<AppStateEventDispatcher>().WillResume.Add(&PlayFabConnection::GetTime);

    const Answer<Outcome> login = Login();
    // The wait ends when the question for the time is over or the login has failed, and after
    // about 2 seconds in any case. The login itself runs on, so the game may start before it is
    // done.
    const auto isOver = [&] {
        return global<ServerClock>().serverTimeInitialized || (login.IsGiven() && !login.Get().IsGood());
    };
    for (float waited = 0; !isOver() && waited < longestWait; waited += FrameTime()) co_await NextFrame();
}

Answer<Outcome> PlayFabConnection::Login() { return Begin(&LogIn); }

// Logged out first, so that a failed login doesn't leave the player in the account that was to be
// left.
Answer<Outcome> PlayFabConnection::ReLoginToCustom() {
    Logout();
    return Login();
}

void PlayFabConnection::Logout() { PlayFabAuthentication::LogOut(); }

bool PlayFabConnection::IsLogged() { return PlayFabAuthentication::LoggedIn(); }

bool PlayFabConnection::IsLinkedAccount() { return !GetPlayerEmail().empty() || Prefs().guestPlayer; }

std::string PlayFabConnection::GetPlayerName() { return PlayFabAuthentication::Name(); }

std::string PlayFabConnection::GetPlayerEmail() { return global<PlayFabAuthentication>().email; }

Answer<Outcome> PlayFabConnection::ChangeName(const std::string& name) {
    Answer<Outcome> answer;
    CoroutineManager::LaunchCoroutine(Rename(answer, name));
    return answer;
}

Answer<Outcome> PlayFabConnection::SendResetEmail(const std::string& email) {
    return PlayFabAuthentication::ResetUserPassword(email);
}

Answer<Outcome> PlayFabConnection::LinkAccounts(const std::string& email, const std::string& password) {
    return PlayFabAuthentication::LinkUserEmail(email, password);
}

Answer<Outcome> PlayFabConnection::LoginWithMailData(const std::string& email, const std::string& password) {
    Answer<Outcome> answer;
    CoroutineManager::LaunchCoroutine(LogInByMail(answer, email, password));
    return answer;
}

Answer<Outcome> PlayFabConnection::KeepLocalProgress() { return Begin(&KeepLocal); }

// Text that can't be read changes nothing, and the choice stays open. Otherwise the present
// account becomes the player's own, so no way back is kept.
void PlayFabConnection::TakeCloudProgress(const std::string& prefsText) {
    auto chosen = PlayerPrefsController::ReadPrefs(prefsText);
    if (!chosen) return;
    chosen->customPlayfabAccountID = "";
    global<AccountState>().isChoosing = false;
    PlayerPrefsController::UsePrefs(std::move(chosen));
}

Answer<Outcome> PlayFabConnection::SendPrefs() {
    // Sending during the choice would overwrite the account's copy before the player has decided
    // between the two.
    if (!global<AccountState>().isChoosing) return Begin(&Upload);
    Answer<Outcome> refused;
    refused.Give({ErrorType::Other, "The progress to keep is not chosen yet"});
    return refused;
}

Answer<PrefsOutcome> PlayFabConnection::GetPlayerPrefs() {
    Answer<PrefsOutcome> answer;
    CoroutineManager::LaunchCoroutine(Download(answer));
    return answer;
}

void PlayFabConnection::GetTime() {
    if (IsLogged()) CoroutineManager::LaunchCoroutine(TakeTime());
}

// An answer of 12:00:00 that came at realTime 50 gives 12:00:30 at realTime 80, even if the
// device's clock is changed meanwhile. Until a first answer the device's clock stands in.
Date PlayFabConnection::ServerTime() {
    const auto& clock = global<ServerClock>();
    return clock.answer ? *clock.answer + (global<Clock>().realTime - clock.answeredAt) : Date::Now();
}

Date PlayFabConnection::ServerPlayerTime() { return ServerTime().ToLocal(); }

Date PlayFabConnection::GetResetDate(int days) { return ServerTime().Midnight() + days * Date::oneDay; }

// To be called as soon as the answer arrives: realTime is read here, and a delay before it would
// make the server's time run late by as much.
void PlayFabConnection::SetServerTime(Date answer) { global<ServerClock>() = {answer, global<Clock>().realTime, true}; }

}
