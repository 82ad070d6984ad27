/*
 * Logs the player in, holds what the service tells of the account in
 * global<PlayFabAuthentication>, and passes on calls that read or change it. The logins go through
 * StartLogin to the coroutine LogIn, which lets one run at a time, stores the account, claims the
 * session and then keeps the custom id for the next start. The other calls each start a small
 * coroutine that turns the service's reply into an Outcome. Init must have run before LoggedIn can
 * be true.
 */
#include "game/backend/PlayFabAuthentication.h"

#include "engine/core/Settings.h"
#include "game/backend/AskService.h"
#include "online/backend/TOTPSigner.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdio>

namespace game {

namespace {

using Code = online::PlayFabErrorCode;
using LoginReply = online::Reply<online::LoginResult>;
using LoginCall = std::function<Answer<LoginReply>()>;
constexpr const char* customIdKey = "PF_CustomID";

// A login that brings no custom id leaves the kept one as it is.
void KeepCustomId(const std::string& id) {
    if (id.empty()) return;
    global<Settings>().SetText(customIdKey, id);
    global<Settings>().Flush();  // lost, it would take the account with it
}

// The fields are overwritten even with empty values, so that nothing of the account before shows
// through. loggedIn is left to the caller, as the session is not claimed yet.
void SetUserData(const online::LoginResult& login) {
    auto& player = global<PlayFabAuthentication>();
    const online::Account& account = login.account;
    player.playFabId = account.playFabId;
    player.userName = account.userName;
    player.displayName = account.displayName;
    player.email = account.email;
    player.facebookInfo = account.facebookInfo;
    player.googleInfo = account.googleInfo;
    player.sessionTicket = login.sessionTicket;
    player.titleData = login.titleData;
    // The versions are for PlayFabHelper and don't stay in titleData. The pointer leads into
    // titleData, so the entry may be removed only after it is read.
    if (const std::string* versions = player.titleData.Find(PlayFabHelper::versionsKey))
        PlayFabHelper::ReadVersions(*versions);
    player.titleData.Remove(PlayFabHelper::versionsKey);
}

// The service's reasons that players are told in words of the game.
Outcome Explain(const Outcome& failed, std::initializer_list<std::pair<Code, ErrorType>> known) {
    // A known reason replaces the whole outcome: message and serviceError are dropped, and Code()
    // gives the game's number, such as 13 for AccountNotFound. Another failure keeps the service's
    // own code, and a good outcome passes through.
    for (const auto& [code, error] : known)
        if (failed.serviceError == code) return {error};
    return failed;
}

// A reply that fails, or an account that should have been new and is not, leaves the earlier
// account and its loggedIn untouched. Once SetUserData has run there is no way back: if the
// session is then refused, the new account's data stays, but loggedIn is false.
Sequence LogIn(LoginCall call, bool mustBeNew, Answer<Outcome> answer) {
    auto& player = global<PlayFabAuthentication>();
    while (player.isLoggingIn) co_await NextFrame();
    // No co_await stands between the end of the wait and this line, so that another waiting login
    // can't slip in.
    player.isLoggingIn = true;
    const LoginReply reply = co_await call();
    Outcome outcome = Outcome::Of(reply);
    if (outcome.IsGood() && mustBeNew && !reply.value.newlyCreated)
        outcome = {ErrorType::Other, "Account already created"};
    if (outcome.IsGood()) {
        SetUserData(reply.value);
        player.loggedIn = false;
        // From now on the server takes this device's calls, and those of no other.
        const ScriptOutcome session = co_await PlayFabHelper::ExecuteCloudScript("SetSessionTicket");
        player.loggedIn = session.IsGood();
        if (player.loggedIn) KeepCustomId(reply.value.account.customId);
        else outcome = {ErrorType::PlayFab, "Set session ticket fail.", session.serviceError};
    }
    // Lowered after a failure too, or later logins would wait without end. It comes before the
    // answer, so that whoever gets that can start the next login without waiting for this one.
    player.isLoggingIn = false;
    answer.Give(outcome);
}

// Refuses at once when CheckService finds a problem, without waiting for a turn. The call itself
// is made later, when the login before it is over, which is why the callers' lambdas hold copies
// of their arguments.
Answer<Outcome> StartLogin(LoginCall call, bool mustBeNew = false) {
    if (const ErrorType problem = PlayFabHelper::CheckService(); problem != ErrorType::None)
        return Refuse<Outcome>(problem);
    Answer<Outcome> answer;
    CoroutineManager::LaunchCoroutine(LogIn(std::move(call), mustBeNew, answer));
    return answer;
}

// LogIn knows nothing of how the player logs in, so the reasons that belong to an address and
// password are translated here, around it.
Sequence LogInByEmail(Answer<Outcome> answer, std::string email, std::string password) {
    const Outcome outcome =
        co_await StartLogin([=] { return global<online::Backend>().LoginWithEmailAddress(email, password); });
    answer.Give(Explain(outcome, {{Code::AccountNotFound, ErrorType::AccountNotFound},
                                  {Code::InvalidEmailOrPassword, ErrorType::InvalidEmailOrPassword}}));
}

Sequence SendReset(Answer<Outcome> answer, std::string email) {
    answer.Give(Outcome::Of(co_await global<online::Backend>().SendAccountRecoveryEmail(email)));
}

Sequence LinkEmail(Answer<Outcome> answer, std::string email, std::string password) {
    auto& player = global<PlayFabAuthentication>();
    // The service takes a user name along with the address. Made from playFabId, it differs from
    // account to account, and players need not think of one.
    const Outcome outcome =
        Outcome::Of(co_await global<online::Backend>().AddUsernamePassword("Kzrv" + player.playFabId, email, password));
    if (outcome.IsGood()) player.email = email;
    answer.Give(Explain(outcome, {{Code::InvalidEmailAddress, ErrorType::InvalidEmailAddress},
                                  {Code::EmailAddressNotAvailable, ErrorType::EmailAddressNotAvailable},
                                  {Code::InvalidPassword, ErrorType::InvalidPassword},
                                  {Code::AccountAlreadyLinked, ErrorType::AccountAlreadyLinked}}));
}

Sequence LinkToFacebook(Answer<Outcome> answer, std::string accessToken) {
    const Outcome outcome = Outcome::Of(co_await global<online::Backend>().LinkIdentity("facebook", accessToken));
    // A filled optional stands for a linked account, so even an empty record is enough to show it.
    if (outcome.IsGood()) global<PlayFabAuthentication>().facebookInfo.emplace();  // the next login fills it
    PlayFabHelper::NoteEnd("LinkFacebookAccount", outcome, ScriptType::PlayFabAuthentication);
    answer.Give(outcome);
}

Sequence LinkToGoogle(Answer<Outcome> answer, std::string serverAuthCode) {
    answer.Give(Outcome::Of(co_await global<online::Backend>().LinkIdentity("google", serverAuthCode)));
}

Sequence Rename(Answer<Outcome> answer, std::string name) {
    if (name.empty()) {
        answer.Give({ErrorType::InvalidParams});
        co_return;
    }
    auto& player = global<PlayFabAuthentication>();
    // Another login may finish while the service is asked, and the new name must not land on that
    // account. displayName takes the name from the reply, not the one that was sent.
    const std::string renamed = player.playFabId;
    const auto reply = co_await global<online::Backend>().UpdateUserTitleDisplayName(name);
    if (reply.IsGood() && player.playFabId == renamed) player.displayName = reply.value;
    answer.Give(Explain(Outcome::Of(reply), {{Code::NameNotAvailable, ErrorType::NameNotAvailable}}));
}

Sequence AskTime(Answer<TimeOutcome> answer) {
    const auto reply = co_await global<online::Backend>().GetTime();
    answer.Give({Outcome::Of(reply), reply.value});
}

Sequence AskInventory(Answer<InventoryOutcome> answer) {
    const auto reply = co_await global<online::Backend>().GetUserInventory();
    answer.Give({Outcome::Of(reply), reply.value});
}

// Serves both directions: a positive amount is added, a negative one is taken away.
Sequence ChangeBalance(Answer<BalanceOutcome> answer, std::string currency, long long by) {
    const auto reply = co_await global<online::Backend>().ChangeUserVirtualCurrency(currency, by);
    answer.Give({Outcome::Of(reply), reply.value});
}

Sequence AskRegion(Answer<FlagOutcome> answer) {
    const ScriptOutcome outcome = co_await PlayFabHelper::ExecuteCloudScript("RegionEnable");
    std::string flag = outcome.value.text;
    // Makes True and true alike. The letter goes in as unsigned char because tolower is not
    // defined for negative values other than EOF.
    std::ranges::transform(flag, flag.begin(), [](unsigned char letter) { return std::tolower(letter); });
    // A script that ran but gave neither word counts as a failure, not as a no. One that failed
    // keeps its own error.
    if (outcome.IsGood() && flag != "true" && flag != "false") answer.Give({{ErrorType::ServerScript, "No flag"}});
    else answer.Give({outcome, flag == "true"});
}

}

void PlayFabAuthentication::Init(const std::string& secretKey, int version) {
    auto& player = global<PlayFabAuthentication>();
    player.tokenSecretKey = secretKey;
    player.appVersion = version;
    player.initialized = true;
}

bool PlayFabAuthentication::LoggedIn() {
    const auto& player = global<PlayFabAuthentication>();
    return player.initialized && player.loggedIn;
}

// Empty names are passed over. Before a first login all three are empty, and so is the result.
std::string PlayFabAuthentication::Name() {
    const auto& player = global<PlayFabAuthentication>();
    return !player.displayName.empty() ? player.displayName
           : !player.userName.empty()  ? player.userName
                                       : player.playFabId;
}

std::string PlayFabAuthentication::CustomId() { return global<Settings>().GetText(customIdKey); }

// The local time down to the millisecond, then 10 to 20 random characters, so that ids made in the
// same millisecond still differ in all likelihood. At 07:08:09.045 the time part ends in
// 070809045; a random byte of 200 gives 10 + 200 % 11 = 12 characters after it.
std::string PlayFabAuthentication::NewCustomId() {
    constexpr const char* letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnoprqstuvwxyz0123456789";
    constexpr int shortest = 10, lengths = 11;
    const long long now = std::llround(Date::Now().ToLocal().seconds * 1000);
    // The division drops the milliseconds, which are printed from the same number below, so the
    // second and its fraction can't disagree.
    const auto [year, month, day, hour, minute, second, weekDay] = Date{double(now / 1000)}.ToCalendar();
    char time[48];
    std::snprintf(time, sizeof time, "%d%02d%02d%02d%02d%02d%03d", year, month, day, hour, minute, second,
                  int(now % 1000));
    const int length = shortest + static_cast<unsigned char>(online::SecureBytes(1)[0]) % lengths;
    return time + online::SecureText(length, letters);
}

// CheckService comes first, so that its problem is told rather than NoAccountSaved: on that one
// PlayFabConnection goes on to create a new account.
Answer<Outcome> PlayFabAuthentication::LoginWithCustomID() {
    if (const ErrorType problem = PlayFabHelper::CheckService(); problem != ErrorType::None)
        return Refuse<Outcome>(problem);
    const std::string id = CustomId();
    if (id.empty()) return Refuse<Outcome>(ErrorType::NoAccountSaved);
    return StartLogin([id] { return global<online::Backend>().LoginWithCustomID(id, true); });
}

// For an account other than the kept one. If the login succeeds and brings a custom id, LogIn
// keeps that id, and LoginWithCustomID leads there from then on.
Answer<Outcome> PlayFabAuthentication::LoginWithCustomData(const std::string& customId) {
    return StartLogin([customId] { return global<online::Backend>().LoginWithCustomID(customId, false); });
}

Answer<Outcome> PlayFabAuthentication::CreateAccount() {
    // The id is made inside the call, when this login's turn has come. Should it belong to an
    // account already, mustBeNew turns the login down before any of that account's data is taken
    // over.
    return StartLogin([] { return global<online::Backend>().LoginWithCustomID(NewCustomId(), true); }, true);
}

Answer<Outcome> PlayFabAuthentication::LoginWithEmail(const std::string& email, const std::string& password) {
    return CoroutineManager::Begin(&LogInByEmail, email, password);
}

Answer<Outcome> PlayFabAuthentication::LoginWithFB(const std::string& accessToken, bool createAccount) {
    return LoginWithIdentity("facebook", accessToken, createAccount);
}

Answer<Outcome> PlayFabAuthentication::LoginWithGoogle(const std::string& serverAuthCode, bool createAccount) {
    return LoginWithIdentity("google", serverAuthCode, createAccount);
}

Answer<Outcome> PlayFabAuthentication::LoginWithIdentity(const std::string& service, const std::string& token,
                                                         bool createAccount) {
    return StartLogin([=] { return global<online::Backend>().LoginWithIdentity(service, token, createAccount); });
}

// Needs no login, since a player who has forgotten the password can't log in with it.
Answer<Outcome> PlayFabAuthentication::ResetUserPassword(const std::string& email) {
    if (const ErrorType problem = PlayFabHelper::CheckService(); problem != ErrorType::None)
        return Refuse<Outcome>(problem);
    return CoroutineManager::Begin(&SendReset, email);
}

Answer<Outcome> PlayFabAuthentication::LinkUserEmail(const std::string& email, const std::string& password) {
    return AskService(&LinkEmail, email, password);
}

Answer<Outcome> PlayFabAuthentication::LinkFacebook(const std::string& accessToken) {
    return AskService(&LinkToFacebook, accessToken);
}

Answer<Outcome> PlayFabAuthentication::LinkGoogle(const std::string& serverAuthCode) {
    return AskService(&LinkToGoogle, serverAuthCode);
}

Answer<Outcome> PlayFabAuthentication::SetDisplayName(const std::string& newName) {
    return AskService(&Rename, newName);
}

Answer<TimeOutcome> PlayFabAuthentication::GetTime() { return AskService(&AskTime); }

Answer<InventoryOutcome> PlayFabAuthentication::GetUserInventory() { return AskService(&AskInventory); }

Answer<BalanceOutcome> PlayFabAuthentication::AddUserVirtualCurrencyRequest(const std::string& virtualCurrency,
                                                                            int amount) {
    return AskService(&ChangeBalance, virtualCurrency, (long long)(amount));
}

Answer<BalanceOutcome> PlayFabAuthentication::SubtractUserVirtualCurrency(const std::string& virtualCurrency,
                                                                          int amount) {
    // Widened before the sign is turned: the lowest int, -2147483648, has no positive counterpart
    // in an int.
    return AskService(&ChangeBalance, virtualCurrency, -(long long)(amount));
}

Answer<FlagOutcome> PlayFabAuthentication::RegionEnable() { return CoroutineManager::Begin(&AskRegion); }

}
