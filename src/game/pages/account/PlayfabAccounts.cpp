/*
 * Leads the player from the offer of accounts through signing in to a saved, named account.
 * Facebook and Google take the same path in LogInWith: sign in there, log in to the account that
 * belongs to it, and only if none exists link the present one and ask for a name. The steps run as
 * coroutines outside the popups, since these open and close on the way. Whoever waits for the end
 * listens to onSuccess, which is raised after the name has been dealt with, or at once for a
 * guest.
 */
#include "game/pages/account/PlayfabAccounts.h"

#include "game/backend/ConnectionChecker.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/foundation/CoroutineManager.h"
#include "game/menu/MenuControl.h"
#include "game/pages/account/SetLeaderboardNamePopup.h"
#include "game/pages/account/SyncAccountsPopup.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/services/FacebookWrapper.h"
#include "game/services/GooglePlayManager.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"

namespace game {

namespace {

// What differs between the services, so that LogInWith can be written once. These are plain
// function pointers: a lambda put here must not capture anything.
struct Service {
    Answer<bool> (*signIn)();
    LoginErrorType (*getProblem)();  // of a sign-in that failed
    std::string (*getToken)();       // of who is signed in there, for one request
    Answer<Outcome> (*toItsAccount)(const std::string& token);
    Answer<Outcome> (*link)(const std::string& token);
};

// The loading popup goes first, so that it does not stay behind with the error.
void GiveUp(const Outcome& failed, Callback<> onClose = {}) {
    PopupManager::Instance()->CloseLoadingPopup();
    MenuControl::ServiceErrorPopup(failed, std::move(onClose));
}

// When this is true the player has been told already, and the caller has only to stop.
bool IsMissing(const std::string& token) {
    if (!token.empty()) return false;
    PopupManager::Instance()->CloseLoadingPopup();
    PopupFactory::GenericErrorPopup(int(LoginErrorType::NoToken), &PlayfabAccounts::ClosePopups);
    return true;
}

// Runs after either button of the name popup. The popup is held by a Ref because it may disappear
// while the name is being changed, hence the test before it is closed.
Sequence EndWithName(Ref<Popup> popup, bool isChanged) {
    PlayerData::Prefs().playerNameSet = true;
    PlayerPrefsController::ForceSavePrefs();
    if (isChanged) {
        auto* const entry = popup->As<SetLeaderboardNamePopup>();
        const std::string name = entry->GetName();
        // Until the request is answered the popup must not be left by escape.
        entry->SetCloseableViaEscape(false);
        entry->ShowLoading();
        co_await PlayFabConnection::ChangeName(name);
    }
    if (popup) popup->Close();
    PopupFactory::ShowLoadingPopup();
    const Outcome upload = co_await PlayFabConnection::SendPrefs();
    PlayfabAccounts::ClosePopups();
    // Only this outcome keeps onSuccess from being raised; then the popup about the session takes
    // its place.
    if (upload.IsPlayedElsewhere()) MenuControl::SessionTicketPopup();
    else global<PlayfabAccounts>().onSuccess.Raise();
}

// Suggests the name known from Facebook, else the one from Google if that is linked, else a new
// one. Either button goes on to EndWithName, and only "change" sends the name.
void AskName() {
    std::string known = PlayFabConnection::GetFacebookName();
    if (known.empty() && global<PlayFabAuthentication>().googleInfo) known = GooglePlayManager::GetUserName();
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::SetLeaderboardName);
    const auto end = [popup](bool isChanged) -> Callback<> {
        // Launched through the manager and not on the popup, as the work goes on after the popup
        // has closed.
        return {popup, [=] { CoroutineManager::LaunchCoroutine(EndWithName(popup, isChanged)); }};
    };
    popup->As<SetLeaderboardNamePopup>()
        ->SetName(known.empty() ? PlayFabConnection::NewName() : known)
        .SetHeader("")
        .SetCloseableViaButtons(false)
        .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton,
                      .action = end(false),
                      .labelId = "button_cancel",
                      .isDefault = true},
                     {.action = end(true), .labelId = "button_change"}})
        .Finish();
}

// Turns the login, which can only be asked whether it is over, into an answer that LogInWith can
// wait for.
Sequence SignInToFacebook(Answer<bool> answer) {
    auto& login = global<online::Facebook>().login;
    login.Begin();
    co_await Until([&login] { return login.IsOver(); });
    answer.Give(login.HasSucceeded());
}

// To the account that belongs to who he is there. If there is none, he is linked to the present one.
Sequence LogInWith(Service service) {
    // In seconds of real time. A sign-in that never answers would otherwise leave the loading
    // popup up for good.
    constexpr double longestWait = 60;
    PopupFactory::ShowLoadingPopup();
    const Answer<bool> isIn = service.signIn();
    const double begin = global<Clock>().realTime;
    while (!isIn.IsGiven() && global<Clock>().realTime < begin + longestWait) co_await NextFrame();
    if (!isIn.IsGiven() || !isIn.Get()) {
        PopupManager::Instance()->CloseLoadingPopup();
        const LoginErrorType problem = service.getProblem();
        // Who cancelled knows it himself and sees no error.
        if (problem != LoginErrorType::Cancelled) PopupFactory::GenericErrorPopup(int(problem));
        co_return;
    }
    std::string token = service.getToken();
    if (IsMissing(token)) co_return;
    // Taken before the login, which may change to another account with another name.
    const std::string currentNick = PlayFabConnection::GetPlayerName();
    const Outcome login = co_await service.toItsAccount(token);
    if (login.IsGood()) {
        co_await SyncAccountsPopup::Offer(currentNick);
        co_return;
    }
    // Only "not found" leads on to linking. Any other error leaves open whether an account exists,
    // so nothing may be linked on the strength of it.
    if (login.serviceError != online::PlayFabErrorCode::AccountNotFound) {
        GiveUp(login, &PlayfabAccounts::ClosePopups);
        co_return;
    }
    // The first token was spent on the login above and serves one request, so linking needs its
    // own.
    token = service.getToken();
    if (IsMissing(token)) co_return;
    if (const Outcome link = co_await service.link(token); !link.IsGood()) co_return GiveUp(link);
    const Outcome again = co_await PlayFabConnection::ReLoginToCustom();  // which tells who he is there
    if (!again.IsGood()) co_return GiveUp(again, &MenuControl::GoToStageMenu);
    PopupManager::Instance()->CloseLoadingPopup();
    AskName();
}

// The last argument is the public function that was pressed, offered again when there is no
// connection.
void Begin(Service service, void (*again)()) {
    if (ConnectionChecker::IsInternet()) CoroutineManager::LaunchCoroutine(LogInWith(std::move(service)));
    else PopupFactory::NoInternet({}, again);
}

// Who began offline is logged in first: then it shows which ways he has already.
Sequence OfferOnceLoggedIn() {
    if (!PlayFabConnection::IsLogged()) {
        PopupFactory::ShowLoadingPopup();
        co_await PlayFabConnection::Login();
        PopupManager::Instance()->CloseLoadingPopup();
    }
    PlayfabAccounts::Offer();
}

}

Ref<Popup> PlayfabAccounts::Offer() {
    // Drops who listened to an earlier offer. It must come before the caller adds his own
    // listener, which he does after this returns.
    global<PlayfabAccounts>().onSuccess.Clear();
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::LoginAccountPopup);
    popup->SetHeader("menu_account").Finish();
    return popup;
}

void PlayfabAccounts::Link() {
    if (ConnectionChecker::IsInternet()) CoroutineManager::LaunchCoroutine(OfferOnceLoggedIn());
    else PopupFactory::NoInternet({}, &Link);
}

void PlayfabAccounts::ClosePopups() { PopupManager::Instance()->CloseAllPopupsExcept({PopupType::MenuOptions}); }

void PlayfabAccounts::LoginWithFB() {
    Begin({[] { return CoroutineManager::Begin(&SignInToFacebook); },
           [] { return FacebookWrapper::LoginResults(global<online::Facebook>().result); },
           [] { return global<online::Facebook>().accessToken; }, &PlayFabConnection::LoginWithFBData,
           &PlayFabConnection::LinkFacebookAccount},
          &LoginWithFB);
}

void PlayfabAccounts::LoginWithGoogle() {
    // Google's sign-in gives no reason for a failure, so each one, a cancelled one too, is shown
    // as the general error.
    Begin({&GooglePlayManager::SignIn, [] { return LoginErrorType::Error; }, &GooglePlayManager::GetAccessToken,
           &PlayFabConnection::LoginWithGoogleData, &PlayFabConnection::LinkGoogleAccount},
          &LoginWithGoogle);
}

void PlayfabAccounts::OpenMailLoginSystem() {
    PopupManager::Instance()->NewPopup(PopupType::PlayfabAccount)->SetHeader("menu_account").Finish();
}

void PlayfabAccounts::PlayAsGuest() {
    PlayerData::Prefs().guestPlayer = true;
    PlayerPrefsController::QuickSavePrefs();
    // Closed before the event is raised: this closes whichever popup is current, which could be
    // one that a listener has just opened.
    PopupManager::Instance()->ClosePopup();
    global<PlayfabAccounts>().onSuccess.Raise();
}

}
