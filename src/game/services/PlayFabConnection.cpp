
#include "game/services/PlayFabConnection.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Settings.h"
#include "game/backend/CloudCopy.h"
#include "game/backend/ConnectionChecker.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/backend/PlayFabHelper.h"
#include "game/backend/ServerTime.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/Global.h"
#include "game/foundation/Phase.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlaytimeTimer.h"
#include "game/player/PrefsContainer.h"
#include "game/player/ProgressMark.h"
#include "game/services/AppStateEventDispatcher.h"

namespace game {

namespace {

struct TimeAsked {
    bool isAnswered = false;  // also when it has failed
};

struct RunningLogin {
    std::optional<Answer<Outcome>> answer;
};

// What is known of the account's copy since a login. Nobody else changes it: the account is open on one device at a time.
struct FoundCopy {
    std::string ticket;   // of that login
    PrefsOutcome others;  // another device's, until the player has chosen
    std::string mark;     // of the copy that is there
};

using LoginCall = std::function<Answer<Outcome>()>;

PrefsContainer& Prefs() { return PlayerPrefsController::Prefs(); }

// The way back to the account that the player came from.
void SetCustomLoginId(const std::string& id) {
    Prefs().customPlayfabAccountID = id;
    PlayerPrefsController::QuickSavePrefs();
}

// Between the progress of the account that is logged in and that of the one that the player came from.
bool IsChoosing() {
    const std::string& cameFrom = Prefs().customPlayfabAccountID;
    return !cameFrom.empty() && cameFrom != PlayFabAuthentication::CustomId();
}

// A login belongs to the device: another one that takes the copy must not follow it.
std::string TextWithoutLogin() {
    std::string& id = Prefs().customPlayfabAccountID;
    const std::string kept = std::exchange(id, "");
    PlaytimeTimer::Keep();
    const std::string text = PlayerPrefsController::GetPrefsText();
    id = kept;
    return text;
}

constexpr const char* playedKey = "LastPlayed";

std::string KnownMarks() { return global<Settings>().GetText(PlayerPrefsController::marksKey); }

bool Has(const std::string& marks, const std::string& mark) { return marks.find(mark) != std::string::npos; }

bool ThisGoesOnFrom(const PrefsOutcome& copy) {
    if (copy.text.empty() || Has(KnownMarks(), copy.mark) || copy.mark == MarkOf(Prefs())) return true;
    return !copy.marksBefore && IsNoFurther(*PlayerPrefsController::ReadPrefs(copy.text), Prefs());
}

void EndChoice(const std::string& mark = "") {
    global<FoundCopy>() = {global<PlayFabAuthentication>().sessionTicket, {}, mark};
}

// Once after each login, before anything is sent.
Sequence LookAtCopy(Answer<Outcome> answer) {
    auto& found = global<FoundCopy>();
    const std::string& ticket = global<PlayFabAuthentication>().sessionTicket;
    while (PlayFabConnection::HasIdentity() && !IsChoosing() && found.ticket != ticket) {
        const std::string asked = ticket;
        const PrefsOutcome copy = co_await PlayFabConnection::GetPlayerPrefs();
        if (asked != ticket || found.ticket == asked) continue;  // a newer login, or another look was faster
        const bool isDamaged = copy.error == ErrorType::Other;   // nobody could take it
        if (!copy.IsGood() && !isDamaged) co_return answer.Give(copy);
        found = {asked, ThisGoesOnFrom(copy) ? PrefsOutcome() : copy, copy.mark};
        if (!found.others.text.empty()) global<PlayFabConnection::Events>().playedOn.Raise();
    }
    answer.Give({});
}

Sequence TakeTime() {
    const TimeOutcome answer = co_await PlayFabAuthentication::GetTime();
    if (answer.IsGood()) SetServerTime(answer.time);
    global<TimeAsked>().isAnswered = true;
}

Sequence NameAccount() {
    constexpr int attempts = 5;  // a name may be taken
    co_await Seconds(0.5f);
    const auto isNameless = [] { return global<PlayFabAuthentication>().displayName.empty(); };
    for (int i = 0; i < attempts && PlayFabAuthentication::LoggedIn() && isNameless(); ++i) {
        const std::string name = i == 0 ? PlayFabConnection::GetPlayerName() : PlayFabConnection::NewName();
        if ((co_await PlayFabConnection::ChangeName(name)).error != ErrorType::NameNotAvailable) break;
    }
}

// On an account.
void Arrive() {
    Prefs().leaderboardNick = PlayFabConnection::GetPlayerName();  // he may have changed it elsewhere
    PlayFabConnection::GetTime();
    global<PlayFabConnection::Events>().arrived.Raise();
    CoroutineManager::Begin(&LookAtCopy);
    if (global<PlayFabAuthentication>().displayName.empty()) CoroutineManager::LaunchCoroutine(NameAccount());
}

Sequence BeginAnew(Answer<Outcome> answer) {
    const Outcome outcome = co_await PlayFabAuthentication::CreateAccount();
    if (outcome.IsGood()) {
        SetCustomLoginId("");  // else the next login would lead to the one before
        Arrive();
    }
    answer.Give(outcome);
}

Sequence LogIn(Answer<Outcome> answer) {
    if (global<PlayFabAuthentication>().isLoggingIn) {  // maybe to another account: he stays there
        co_await Until([] { return !global<PlayFabAuthentication>().isLoggingIn; });
        if (PlayFabConnection::IsLogged()) co_return answer.Give({});
    }
    Outcome outcome =
        co_await (IsChoosing() ? PlayFabAuthentication::LoginWithCustomData(Prefs().customPlayfabAccountID)
                               : PlayFabAuthentication::LoginWithCustomID());
    if (outcome.error == ErrorType::NoAccountSaved) outcome = co_await PlayFabAuthentication::CreateAccount();
    if (outcome.IsGood()) Arrive();
    answer.Give(outcome);
}

// The network is there. Where it had been away, a login under way may have begun too early: another follows.
Sequence ComeBack(bool wasAway) {
    const bool wasLoggingIn = global<PlayFabAuthentication>().isLoggingIn;
    if (wasLoggingIn || !PlayFabConnection::IsLogged()) co_await PlayFabConnection::Login();
    if (wasLoggingIn && wasAway && !PlayFabConnection::IsLogged()) co_await PlayFabConnection::Login();
    if (PlayFabConnection::IsLogged() && !IsChoosing()) global<PlayFabConnection::Events>().cameBack.Raise();
}

// Of another account: they are not the player's, also when the way back to his own fails.
void ForgetIdentities() {
    auto& player = global<PlayFabAuthentication>();
    player.email.clear();
    player.facebookInfo.reset();
    player.googleInfo.reset();
}

// To another account. The way back is kept before, and stays until the player has chosen.
Sequence ChangeAccount(Answer<Outcome> answer, LoginCall login) {
    if (PlayFabAuthentication::CustomId().empty()) {  // the first start was offline
        const Outcome first = co_await PlayFabConnection::Login();
        if (!first.IsGood()) {  // without an account of his own there would be no way back
            answer.Give(first);
            co_return;
        }
    }
    if (const std::string own = PlayFabAuthentication::CustomId(); !own.empty() && !IsChoosing()) SetCustomLoginId(own);
    const std::string id = global<PlayFabAuthentication>().playFabId;
    const Outcome outcome = co_await login();
    const bool isHalfWay = !outcome.IsGood() && global<PlayFabAuthentication>().playFabId != id;
    if (isHalfWay) {  // else he would stay there by name alone
        ForgetIdentities();
        co_await PlayFabConnection::ReLoginToCustom();
    }
    answer.Give(outcome);
}

Sequence Rename(Answer<Outcome> answer, std::string name) {
    const Outcome outcome = co_await PlayFabAuthentication::SetDisplayName(name);
    if (outcome.IsGood()) {
        Prefs().leaderboardNick = PlayFabConnection::GetPlayerName();
        global<PlayFabConnection::Events>().renamed.Raise();
    }
    answer.Give(outcome);
}

Outcome NotChosen() { return {ErrorType::Other, "The progress to keep is not chosen yet"}; }

Sequence Upload(Answer<Outcome> answer) {
    const bool wasChoosing = IsChoosing();  // he keeps this progress: nobody else uploads any meanwhile
    if (PlayFabHelper::CheckAccess() == ErrorType::UserNotLoggedIn) co_await PlayFabConnection::Login();
    if (!wasChoosing) {
        if (const Outcome look = co_await CoroutineManager::Begin(&LookAtCopy); !look.IsGood())
            co_return answer.Give(look);
        const bool isElsewhere = IsChoosing();  // he has come to another account
        if (isElsewhere || !PlayFabConnection::GetOthersProgress().text.empty()) co_return answer.Give(NotChosen());
    }
    if (const ErrorType problem = PlayFabHelper::CheckAccess(); problem != ErrorType::None)
        co_return answer.Give({problem});
    const std::string mark = MarkOf(Prefs());
    if (!KnownMarks().starts_with(mark)) PlayerPrefsController::QuickSavePrefs();  // which notes it
    std::optional<CloudCopy> copy = CloudCopy::Of(TextWithoutLogin());
    if (!copy) co_return answer.Give({ErrorType::InvalidParams, "The saved state is too long"});
    copy->data[CloudCopy::marksKey] = KnownMarks();
    const std::string ticket = global<PlayFabAuthentication>().sessionTicket;
    const Outcome outcome =
        Outcome::Of(co_await global<online::Backend>().UpdateUserData(copy->data, copy->keysToRemove));
    const bool isLoginOver = ticket != global<PlayFabAuthentication>().sessionTicket;  // by a newer one of this device
    if (isLoginOver && outcome.IsPlayedElsewhere()) co_return answer.Give(co_await CoroutineManager::Begin(&Upload));
    if (auto& found = global<FoundCopy>(); outcome.IsGood() && found.ticket == ticket) found.mark = mark;
    answer.Give(outcome);
}

Sequence SendCopy() {
    if ((co_await PlayFabConnection::SendPrefs()).IsPlayedElsewhere())
        global<PlayFabConnection::Events>().opened.Raise();
}

// What he has claimed, bought and opened in the menu: else another device would go on without it.
Sequence KeepCopyInMenu() {
    constexpr float rest = 5;
    for (;;) {
        co_await RealSeconds(rest);
        const auto& found = global<FoundCopy>();
        const bool isOpen =
            PlayFabConnection::IsLogged() && PlayFabConnection::HasIdentity() && found.others.text.empty();
        if (isOpen && Phase::Now() == LevelPhase::Menu && found.mark != MarkOf(Prefs())) co_await SendCopy();
    }
}

Sequence Download(Answer<PrefsOutcome> answer) {
    if (const ErrorType problem = PlayFabHelper::CheckAccess(); problem != ErrorType::None) {
        answer.Give({{problem}});
        co_return;
    }
    const auto reply = co_await global<online::Backend>().GetUserData(CloudCopy::Keys());
    const std::optional<std::string> text = CloudCopy::Join(reply.value);
    const auto prefs = text ? PlayerPrefsController::ReadPrefs(*text) : nullptr;
    if (prefs) {
        PrefsOutcome copy{Outcome::Of(reply), *text, MarkOf(*prefs)};
        const std::string* const marks = reply.value.Find(CloudCopy::marksKey);
        // An earlier version sends none, and leaves those of the copy before.
        if (marks && marks->starts_with(copy.mark + " ")) copy.marksBefore = marks->substr(copy.mark.size() + 1);
        answer.Give(std::move(copy));
    } else if (text && text->empty()) answer.Give({Outcome::Of(reply)});
    else answer.Give({{ErrorType::Other, "The saved state can't be read"}});
}

void GoOnWith(const PrefsOutcome& copy, std::unique_ptr<PrefsContainer> state) {
    EndChoice(copy.mark);
    global<Settings>().SetText(PlayerPrefsController::marksKey, copy.mark + " " + copy.marksBefore.value_or(""));
    global<Settings>().SetText(playedKey, Date{double(state->timestamp)}.Text());
    state->customPlayfabAccountID = "";
    state->leaderboardNick = PlayFabConnection::GetPlayerName();
    PlayerPrefsController::UsePrefs(std::move(state));
    global<PlayFabConnection::Events>().arrived.Raise();
}

Sequence KeepLocal(Answer<Outcome> answer) {
    EndChoice();
    const Outcome outcome = co_await CoroutineManager::Begin(&Upload);
    if (outcome.IsGood()) {
        Prefs().leaderboardNick = PlayFabConnection::GetPlayerName();
        SetCustomLoginId("");
        global<PlayFabConnection::Events>().arrived.Raise();
    }
    answer.Give(outcome);
}

}

Sequence PlayFabConnection::Init() {
    constexpr float longestWait = 2;
    const std::string secret = global<Settings>().GetText("BackendTokenSecret");
    global<online::Backend>().secretKey = secret;
    PlayFabAuthentication::Init(secret, 0);
    global<AppStateEventDispatcher>().WillResume.Add(&PlayFabConnection::GetTime);
    // The first look tells of the network also where it has been there since the start.
    auto follow = [wasAway = !ConnectionChecker::IsInternet()](bool isThere) mutable {
        if (isThere) CoroutineManager::LaunchCoroutine(ComeBack(wasAway));
        wasAway = true;
    };
    global<Global>().OnNetworkStateChanged.Add(nullptr, follow);

    CoroutineManager::LaunchCoroutine(KeepCopyInMenu());
    const Answer<Outcome> login = Login();
    const auto isOver = [&] { return global<TimeAsked>().isAnswered || (login.IsGiven() && !login.Get().IsGood()); };
    for (float waited = 0; !isOver() && waited < longestWait; waited += FrameTime()) co_await NextFrame();
}

Answer<Outcome> PlayFabConnection::Login() {
    auto& login = global<RunningLogin>().answer;
    if (!login || login->IsGiven()) login = CoroutineManager::Begin(&LogIn);  // who asks meanwhile waits for the same
    return *login;
}

Answer<Outcome> PlayFabConnection::ReLoginToCustom() {
    const auto& login = global<RunningLogin>().answer;
    const bool isOnItsWay = login && !login->IsGiven();  // he stays in by that one
    if (!isOnItsWay) Logout();
    if (IsChoosing()) ForgetIdentities();
    return Login();
}

Answer<Outcome> PlayFabConnection::CreateAccount() {
    auto& login = global<RunningLogin>().answer;
    login = CoroutineManager::Begin(&BeginAnew);  // a login meanwhile would lead back to the old one
    return *login;
}

void PlayFabConnection::Logout() { PlayFabAuthentication::LogOut(); }

bool PlayFabConnection::IsLogged() { return PlayFabAuthentication::LoggedIn(); }

bool PlayFabConnection::HasIdentity() {
    const auto& player = global<PlayFabAuthentication>();
    return !player.email.empty() || player.facebookInfo || player.googleInfo;
}

bool PlayFabConnection::IsLinkedAccount() { return HasIdentity() || Prefs().guestPlayer; }

std::string PlayFabConnection::GetPlayerName() {
    std::string& nick = Prefs().leaderboardNick;
    const bool isNamed = !global<PlayFabAuthentication>().displayName.empty();
    if (IsLogged() && isNamed) return PlayFabAuthentication::Name();
    if (nick.empty()) nick = NewName();  // a new account gets it in a moment
    return nick;
}

std::string PlayFabConnection::GetPlayerEmail() { return global<PlayFabAuthentication>().email; }

std::string PlayFabConnection::NewName() { return "Hunter " + std::to_string(RandomWhole(1, 10000)); }

std::string PlayFabConnection::GetFacebookName() {
    const auto& info = global<PlayFabAuthentication>().facebookInfo;
    return info ? info->facebookFullName : "";
}

Answer<Outcome> PlayFabConnection::ChangeName(const std::string& name) {
    return CoroutineManager::Begin(&Rename, name);
}

Answer<Outcome> PlayFabConnection::SendResetEmail(const std::string& email) {
    return PlayFabAuthentication::ResetUserPassword(email);
}

Answer<Outcome> PlayFabConnection::LinkAccounts(const std::string& email, const std::string& password) {
    return PlayFabAuthentication::LinkUserEmail(email, password);
}

Answer<Outcome> PlayFabConnection::LinkFacebookAccount(const std::string& accessToken) {
    return PlayFabAuthentication::LinkFacebook(accessToken);
}

Answer<Outcome> PlayFabConnection::LinkGoogleAccount(const std::string& serverAuthCode) {
    return PlayFabAuthentication::LinkGoogle(serverAuthCode);
}

Answer<Outcome> PlayFabConnection::LoginWithMailData(const std::string& email, const std::string& password) {
    return CoroutineManager::Begin(&ChangeAccount,
                                   LoginCall([=] { return PlayFabAuthentication::LoginWithEmail(email, password); }));
}

Answer<Outcome> PlayFabConnection::LoginWithFBData(const std::string& accessToken) {
    return CoroutineManager::Begin(&ChangeAccount,
                                   LoginCall([=] { return PlayFabAuthentication::LoginWithFB(accessToken, false); }));
}

Answer<Outcome> PlayFabConnection::LoginWithGoogleData(const std::string& serverAuthCode) {
    return CoroutineManager::Begin(
        &ChangeAccount, LoginCall([=] { return PlayFabAuthentication::LoginWithGoogle(serverAuthCode, false); }));
}

Answer<Outcome> PlayFabConnection::KeepLocalProgress() { return CoroutineManager::Begin(&KeepLocal); }

void PlayFabConnection::TakeCloudProgress(const PrefsOutcome& copy) {
    if (auto chosen = PlayerPrefsController::ReadPrefs(copy.text)) GoOnWith(copy, std::move(chosen));
}

Answer<Outcome> PlayFabConnection::SendPrefs() {
    if (!IsChoosing()) return CoroutineManager::Begin(&Upload);
    Answer<Outcome> refused;
    refused.Give(NotChosen());
    return refused;
}

void PlayFabConnection::KeepCopy() {
    global<Settings>().SetText(playedKey, ServerPlayerTime().Text());
    if (IsLinkedAccount()) CoroutineManager::LaunchCoroutine(SendCopy());
}

PrefsOutcome PlayFabConnection::GetOthersProgress() {
    const auto& found = global<FoundCopy>();
    return found.ticket == global<PlayFabAuthentication>().sessionTicket ? found.others : PrefsOutcome();
}

bool PlayFabConnection::FollowOthers() {
    const PrefsOutcome others = GetOthersProgress();
    if (others.text.empty() || !Has(others.marksBefore.value_or(""), MarkOf(Prefs()))) return false;
    auto newer = PlayerPrefsController::ReadPrefs(others.text);
    newer->TakeSettings(Prefs());  // each device sounds and aims as it did
    GoOnWith(others, std::move(newer));
    return true;
}

Date PlayFabConnection::GetLastPlayed() {
    return Date::Parse(global<Settings>().GetText(playedKey)).value_or(PlayerPrefsController::GetLastGame());
}

Answer<PrefsOutcome> PlayFabConnection::GetPlayerPrefs() { return CoroutineManager::Begin(&Download); }

void PlayFabConnection::GetTime() {
    if (IsLogged()) CoroutineManager::LaunchCoroutine(TakeTime());
}

}
