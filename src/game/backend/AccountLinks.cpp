/*
 * Carries out requests about the player's identities as coroutines that ask the online service
 * step by step. The public methods at the end check first whether the service can be asked, then
 * begin one of these sequences or refuse at once. Link and Unlink work through a list and sort the
 * kinds by success. LinkOne and TakeOver may sign the client in to another account, after which
 * ComeBack has to restore the player's own session before anything is done for him again. The
 * facebookInfo of PlayFabAuthentication is set and cleared along with the link.
 */
#include "game/backend/AccountLinks.h"

#include "engine/core/Describe.h"
#include "engine/core/Saved.h"
#include "game/backend/AskService.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/backend/ScriptDocument.h"
#include "online/backend/TOTPSigner.h"

#include <algorithm>

namespace game {

DESCRIBE(FacebookUserData) { FIELDS(playfabID, data); }
DESCRIBE(FacebookUserTavroData) { FIELDS(playfabID, facebookID, soft, avatarId, bestTrophie, hard, lv); }

namespace {

struct FacebookUserTavroDataList {
    std::vector<FacebookUserTavroData> userList;
    std::vector<std::string> userWithoutDataList;  // to be asked for with the next call
    DESCRIBED(FacebookUserTavroDataList)
};
DESCRIBE(FacebookUserTavroDataList) { FIELDS(userList, userWithoutDataList); }

using Code = online::PlayFabErrorCode;

// Null for CustomID, EmailAddress, PlayFab and Twitch. Unlink passes over such a kind, which then
// appears in neither list; Link does the same, but has a branch of its own for PlayFab.
const char* ServiceOf(AccountType type) {  // none for what isn't linked
    switch (type) {
    case AccountType::AndroidDeviceID: return "android";
    case AccountType::Facebook: return "facebook";
    case AccountType::GameCenter: return "gamecenter";
    case AccountType::GoogleAccount: return "google";
    case AccountType::IOSDeviceID: return "ios";
    case AccountType::Kongregate: return "kongregate";
    case AccountType::Steam: return "steam";
    default: return nullptr;
    }
}

bool HasAccess() { return PlayFabHelper::CheckAccess() == ErrorType::None; }

online::Backend& Service() { return global<online::Backend>(); }

// The service's own words go to the log; players are told an ErrorType.
template<class T> online::Reply<T> Noted(const std::string& step, const online::Reply<T>& reply) {
    // The reply is passed through, so that a call can be logged within the expression that uses
    // it.
    PlayFabHelper::NoteEnd(step, Outcome::Of(reply), ScriptType::PlayFabAuthentication);
    return reply;
}

void Count(LinksOutcome& outcome, const std::string& step, AccountType type,
           const online::Reply<online::Nothing>& reply) {
    const bool isDone = Noted(step + " " + NameOf(type), reply).IsGood();
    (isDone ? outcome.successList : outcome.failList).push_back(type);
}

// One success is enough for a good outcome. With none, the answer is made afresh from the error
// and the text, and the failList isn't handed over; this is also what an empty list of requests
// leads to.
void Finish(const Answer<LinksOutcome>& answer, LinksOutcome outcome, const char* nothing) {
    if (outcome.successList.empty()) answer.Give({{ErrorType::Other, nothing}});
    else answer.Give(std::move(outcome));
}

Sequence Link(Answer<LinksOutcome> answer, std::vector<LinkData> links) {
    LinksOutcome outcome;
    for (const LinkData& link : links) {
        // Asked anew before each link, because access can end while an earlier one is being waited
        // for. What is skipped here counts neither as success nor as failure.
        if (!HasAccess()) continue;
        if (link.type == AccountType::PlayFab) {
            const auto reply = co_await Service().AddUsernamePassword(link.userName, link.email, link.password);
            if (reply.IsGood()) global<PlayFabAuthentication>().userName = link.userName;
            Count(outcome, "LinkAccounts", link.type, reply);
        } else if (const char* service = ServiceOf(link.type)) {
            const auto reply = co_await Service().LinkIdentity(service, link.token);
            if (reply.IsGood() && link.type == AccountType::Facebook)
                global<PlayFabAuthentication>().facebookInfo.emplace();  // the next login fills it
            Count(outcome, "LinkAccounts", link.type, reply);
        }
    }
    Finish(answer, std::move(outcome), "None account link succeeded");
}

// Tries one after the other, until the service accepts one.
Sequence LogIn(Answer<LinksOutcome> answer, std::vector<LinkData> loginPriority) {
    for (const LinkData& login : loginPriority) {
        const char* service = ServiceOf(login.type);
        // The kind PlayFab signs in by user name, the others by e-mail address.
        const std::string& name = login.type == AccountType::PlayFab ? login.userName : login.email;
        // Stays so when an entry lacks what its kind needs, and the next entry is tried.
        Outcome outcome{ErrorType::InvalidParams};
        // A token goes before a password: a Facebook entry with an empty token, but with an e-mail
        // address and a password, is still tried by e-mail.
        if (login.type == AccountType::CustomID && !login.token.empty())
            outcome = co_await PlayFabAuthentication::LoginWithCustomData(login.token);
        else if (service && !login.token.empty())
            outcome = co_await PlayFabAuthentication::LoginWithIdentity(service, login.token);
        else if (!name.empty() && !login.password.empty())
            outcome = co_await PlayFabAuthentication::LoginWithEmail(name, login.password);
        if (!outcome.IsGood()) continue;
        answer.Give({{}, {login.type}});
        co_return;
    }
    answer.Give({{ErrorType::Other, "Non custom data succeeded"}});
}

Sequence Describe(Answer<AccountOutcome> answer) {
    if (const Outcome session = co_await PlayFabHelper::CheckSessionTicket(); !session.IsGood()) {
        answer.Give({session});
        co_return;
    }
    const auto reply = co_await Service().GetAccountInfo();
    // The value goes along with a failure too, so the error has to be looked at first.
    answer.Give({Outcome::Of(reply), reply.value});
}

Sequence Unlink(Answer<LinksOutcome> answer, std::vector<AccountType> kinds) {
    LinksOutcome outcome;
    for (const AccountType type : kinds) {
        const char* service = ServiceOf(type);
        if (!service || !HasAccess()) continue;
        const auto reply = co_await Service().UnlinkIdentity(service);
        if (reply.IsGood() && type == AccountType::Facebook) global<PlayFabAuthentication>().facebookInfo.reset();
        Count(outcome, "UnlinkAccounts", type, reply);
    }
    Finish(answer, std::move(outcome), "None account unlink succeeded");
}

// Back from the other account to the player's own, whose session the service forgot meanwhile.
Sequence ComeBack(Answer<AccountOutcome> answer, std::string loginProblem) {
    // Each failure on this way carries LogOut, because the client may still be signed in to the
    // other account. The callers hand it to Fail, which then ends the session.
    const std::string ownId = PlayFabAuthentication::CustomId();
    if (ownId.empty()) co_return answer.Give({{ErrorType::LogOut, "Custom id is epmty"}});
    const auto login = Noted("LoginWithCustomID", co_await Service().LoginWithCustomID(ownId, false));
    if (!login.IsGood()) co_return answer.Give({{ErrorType::LogOut, loginProblem}});
    // The login alone isn't enough: the way back counts as complete once the script has succeeded
    // too.
    global<PlayFabAuthentication>().sessionTicket = login.value.sessionTicket;
    if ((co_await PlayFabHelper::ExecuteCloudScript("SetSessionTicket")).IsGood())
        answer.Give({{}, login.value.account});
    else answer.Give({{ErrorType::LogOut, "Set session ticket fail"}});
}

template<class Result> void Fail(const Answer<Result>& answer, const Outcome& outcome) {
    // Logged out before the answer is given, so that whoever waits for it finds the session
    // already ended.
    if (outcome.error == ErrorType::LogOut) PlayFabAuthentication::LogOut();
    answer.Give({outcome});
}

Value Keys(const std::vector<std::string>& keys) {
    Value list = Value::OfKind(Value::List), parameters = Value::OfKind(Value::Named);
    for (const std::string& key : keys) list.items.emplace_back(key);
    parameters.Add("Keys", list);
    return parameters;
}

// The client has just logged in to the account that owns the identity. Reads what that account holds, and goes back to
// the player's own.
template<class User>
Sequence Recover(Answer<OwnerOutcome<User>> answer, std::string owner, std::string script, Value parameters) {
    // The parameters are this sequence's own copy, so the owner's id doesn't reach the caller's.
    parameters.Add("User", owner);
    const ScriptOutcome data = co_await PlayFabHelper::ExecuteCloudScript(script, parameters);
    User user;
    user.playfabID = owner;
    try {
        if (data.IsGood()) Restore(user, data.value.text);
    } catch (const std::exception&) {  // then only the owner's id is told
    }
    if constexpr (std::is_same_v<User, FacebookUserTavroData>)  // only how far the owner has come
        user = {.playfabID = owner, .soft = user.soft, .hard = user.hard, .lv = user.lv};
    // Needed even when the data couldn't be read, since the client is still in the owner's
    // account.
    const AccountOutcome back = co_await CoroutineManager::Begin(&ComeBack, std::string("Get user data fail"));
    // Missing data ends in a logout even if the way back succeeded. When both went well, the
    // answer still bears an error, AccountAlreadyLinked: nothing has been linked, and the user
    // beside it shows whose identity it is.
    if (!data.IsGood()) Fail(answer, {ErrorType::LogOut, "Get user data fail"});
    else if (!back.IsGood()) Fail(answer, back);
    else answer.Give({{ErrorType::AccountAlreadyLinked}, user});
}

// givesWay: when the player's account has another identity of this kind, that one is unlinked first, but only if no
// account owns the new one.
template<class User>
Sequence LinkOne(Answer<OwnerOutcome<User>> answer, std::string token, bool givesWay, std::string script,
                 Value parameters) {
    if (token.empty()) {
        answer.Give({{ErrorType::InvalidParams, "Facebook token is epmty"}});
        co_return;
    }
    // Tried at once without asking who owns the identity; the two errors below tell what stands in
    // the way.
    auto reply = Noted("LinkFacebookAccount", co_await Service().LinkIdentity("facebook", token));
    // AccountAlreadyLinked means that the player's account has another identity,
    // LinkedAccountAlreadyClaimed that another account has this one. Say he has A and brings B,
    // with givesWay: if nobody owns B, the login below ends in AccountNotFound, A is unlinked and
    // B linked. If another account owns B, A stays and that account's data is the answer.
    const bool hasAnother = givesWay && reply.error == Code::AccountAlreadyLinked;
    if (hasAnother || reply.error == Code::LinkedAccountAlreadyClaimed) {
        // Signing in with the identity is how its owner is found out. If it succeeds with a
        // foreign id, the client has left the player's account, and Recover has to bring it back.
        const auto owner = Noted("LoginWithFacebook", co_await Service().LoginWithIdentity("facebook", token, false));
        const std::string& id = owner.value.account.playFabId;
        if (owner.IsGood() && id != global<PlayFabAuthentication>().playFabId)
            co_return answer.Give(co_await CoroutineManager::Begin(&Recover<User>, id, script, parameters));
        if (!owner.IsGood() && !hasAnother) co_return answer.Give({{ErrorType::Other, "Login with facebook fail"}});
        // The old identity is given up here and not earlier, since now it is known that the new
        // one is free.
        if (owner.error == Code::AccountNotFound) {
            if (!Noted("UnlinkFacebookAccount", co_await Service().UnlinkIdentity("facebook")).IsGood())
                co_return answer.Give({{ErrorType::Other, "Unlink facebook fail"}});
            global<PlayFabAuthentication>().facebookInfo.reset();
            reply = Noted("LinkFacebookAccount", co_await Service().LinkIdentity("facebook", token));
        } else reply = {owner.error, owner.message};  // good: the player's own account has it
    }
    // Left empty, as in Link, for the next login to fill.
    if (reply.IsGood()) global<PlayFabAuthentication>().facebookInfo.emplace();
    answer.Give({Outcome::Of(reply)});
}

// Moves an identity from the account that owns it to the player's own; the parameters name the data that is copied with
// it. givesWay: when the player's account has another identity of this kind, that one is unlinked, but last, so that it
// stays if the new one can't be had.
Sequence TakeOver(Answer<Outcome> answer, std::string token, bool givesWay, Value parameters) {
    const auto failLogin = [&](const std::string& message) {
        answer.Give({ErrorType::Other, "Login with facebook fail - " + (message.empty() ? "" : ", " + message)});
    };
    if (!givesWay) {  // else the owner would lose the identity for nothing
        // Looked up before anything is moved, while the client is still in the player's own
        // account.
        const auto own = co_await Service().GetAccountInfo();
        if (!own.IsGood()) co_return failLogin(own.message);
        if (own.value.identities.Find("facebook")) co_return answer.Give({ErrorType::Other, "Link facebook fail"});
    }
    const auto old = Noted("LoginWithFacebook", co_await Service().LoginWithIdentity("facebook", token, false));
    // Up to here nothing has changed hands, so a plain error will do and no logout is needed.
    if (!old.IsGood()) co_return failLogin(old.message);
    // This acts on the owner's account, to which the client has just logged in; it must come
    // before ComeBack.
    const bool isFree = Noted("UnlinkFacebookAccount", co_await Service().UnlinkIdentity("facebook")).IsGood();
    // Done whether or not the identity was freed, because the client can't stay in the other
    // account.
    const AccountOutcome back = co_await CoroutineManager::Begin(&ComeBack, std::string("Login with custom id fail"));
    bool hasOwn = givesWay && back.account.facebookInfo;
    if (isFree && hasOwn) {
        // From here on hasOwn tells whether the old identity is still in the way: it stays true
        // when the unlinking failed, and the new link isn't tried then.
        hasOwn = !Noted("UnlinkFacebookAccount", co_await Service().UnlinkIdentity("facebook")).IsGood();
        if (!hasOwn) global<PlayFabAuthentication>().facebookInfo.reset();
    }
    // The order matters: a failure to free the identity is told first and logs out, even if the
    // way back succeeded.
    if (!isFree) Fail(answer, {ErrorType::LogOut, "Unlink with facebook fail"});
    else if (!back.IsGood()) Fail(answer, back);
    else if (hasOwn) answer.Give({ErrorType::Other, "Unlink facebook fail"});
    else if (!Noted("LinkFacebookAccount", co_await Service().LinkIdentity("facebook", token)).IsGood())
        answer.Give({ErrorType::Other, "Link facebook fail"});
    else {
        global<PlayFabAuthentication>().facebookInfo.emplace();
        // The script learns from which account to copy; old still holds its id, though the session
        // has changed since.
        parameters.Add("PlayFabId", old.value.account.playFabId);
        parameters.Add("Id", online::SecureText(16, "0123456789ABCDEF"));
        // A failure here doesn't undo the link, so the outcome stays good and the message alone
        // tells of it.
        const Outcome copied = co_await PlayFabHelper::ExecuteCloudScript("OverrideFacebook", parameters);
        answer.Give({ErrorType::None, copied.IsGood() ? "" : "Its data stayed behind: " + copied.message});
    }
}

Sequence ListFriends(Answer<FriendsOutcome> answer) {
    FacebookUserTavroDataList reply;
    Outcome outcome = ReadDocument(co_await PlayFabHelper::ExecuteCloudScript("GetFacebookFriends"), reply);
    std::vector<FacebookUserTavroData> friends = std::move(reply.userList);
    // The script may answer in portions. If X and Y lack data, the next call asks for both; if it
    // brings X and names Y again, one more round follows, until no id is left or a call fails.
    while (outcome.IsGood() && !reply.userWithoutDataList.empty()) {
        Value parameters = Value::OfKind(Value::Named), users = Value::OfKind(Value::List);
        for (const std::string& id : reply.userWithoutDataList) users.items.emplace_back(id);
        parameters.Add("Users", std::move(users));
        // Emptied after its ids have gone into the parameters, so that nothing of the last round
        // is taken for new.
        reply = {};
        outcome = ReadDocument(
            co_await PlayFabHelper::ExecuteCloudScript("GetFacebookFriendsUserData", std::move(parameters)), reply);
        if (!outcome.IsGood()) outcome.message = "GetFacebookFriendsUserDataFail fail: " + outcome.message;
        for (const FacebookUserTavroData& data : reply.userList) {
            // Data for somebody who wasn't in the first list is dropped. For the others the two
            // ids and hard stay as they were, and the rest is replaced.
            const auto known = std::ranges::find(friends, data.playfabID, &FacebookUserTavroData::playfabID);
            if (known == friends.end()) continue;
            *known = {known->playfabID, known->facebookID, data.soft, data.avatarId,
                      data.bestTrophie, known->hard,       data.lv};
        }
    }
    // One failed round spoils the whole list: the friends gathered so far aren't handed over.
    if (outcome.IsGood()) answer.Give({outcome, std::move(friends)});
    else answer.Give({outcome});
}

}

Answer<LinksOutcome> AccountLinks::LoginWithCustomData(const std::vector<LinkData>& loginPriority) {
    // Whoever logs in has no access yet, so CheckService is asked here and not CheckAccess, as
    // AskService would do.
    const ErrorType problem = PlayFabHelper::CheckService();
    if (problem != ErrorType::None) return Refuse<LinksOutcome>(problem);
    return CoroutineManager::Begin(&LogIn, loginPriority);
}

Answer<AccountOutcome> AccountLinks::GetAccountInfo() { return AskService(&Describe); }

Answer<LinksOutcome> AccountLinks::LinkAccounts(const std::vector<LinkData>& links) { return AskService(&Link, links); }

Answer<LinksOutcome> AccountLinks::UnlinkAccounts(const std::vector<AccountType>& kinds) {
    return AskService(&Unlink, kinds);
}

Answer<FacebookOutcome> AccountLinks::LinkFacebook(const std::string& facebookToken,
                                                   const std::vector<std::string>& playerPrefsToShow) {
    // True lets another Facebook identity of the player give way to the new one.
    return AskService(&LinkOne<FacebookUserData>, facebookToken, true, std::string("GetUserData"),
                      Keys(playerPrefsToShow));
}

Answer<Outcome> AccountLinks::OverrideFacebook(const std::string& facebookToken,
                                               const std::vector<std::string>& prefsToCopy) {
    return AskService(&TakeOver, facebookToken, true, Keys(prefsToCopy));
}

Answer<FacebookTavroOutcome> AccountLinks::LinkFacebookAccountForTavro(const std::string& facebookToken) {
    // With false, another identity of the player ends the attempt: the service's refusal is the
    // answer, with no user beside it.
    return AskService(&LinkOne<FacebookUserTavroData>, facebookToken, false, std::string("GetTavroUserData"),
                      Value::OfKind(Value::Named));
}

Answer<Outcome> AccountLinks::OverrideFacebookAccountInTavro(const std::string& facebookToken) {
    return AskService(&TakeOver, facebookToken, false, Value::OfKind(Value::Named));
}

Answer<FriendsOutcome> AccountLinks::GetFacebookFriends() { return AskService(&ListFriends); }

}
