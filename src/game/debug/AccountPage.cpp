#include "game/backend/AccountLinks.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/backend/PlayFabConnection.h"
#include "game/backend/PlayFabHelper.h"
#include "game/debug/DebugPages.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

void ShowOr(const std::string& text, const char* none) { DebugLabel(text.empty() ? none : text); }

// To the account that this device had last, or to a new one; then the server's clock runs.
Sequence Login() {
    const auto tell = [](const std::string& what, const Outcome& outcome) {
        global<Log>().Write(what + (outcome.IsGood()
                                        ? " is done"
                                        : " failed: " + std::to_string(int(outcome.error)) + " " + outcome.message));
    };
    Outcome login = co_await PlayFabAuthentication::LoginWithCustomID();
    tell("The login", login);
    if (login.error == ErrorType::NoAccountSaved) {
        login = co_await PlayFabAuthentication::CreateAccount();
        tell("A new account", login);
    }
    if (login.IsGood()) PlayFabConnection::GetTime();
}

Sequence Describe() {
    const AccountOutcome outcome = co_await AccountLinks::GetAccountInfo();
    std::string text = outcome.IsGood() ? "account " + outcome.account.playFabId : "no account: " + outcome.message;
    for (const auto& [service, name] : outcome.account.identities) text += ", " + service + " " + name;
    global<Log>().Write(text);
}

void Logout() {
    PlayerData::Prefs().guestPlayer = false;
    PlayFabConnection::Logout();
    PlayFabAuthentication::CreateAccount();
}

}

void AccountPage() {
    ShowOr(PlayFabConnection::GetPlayerEmail(), "NO EMAIL");
    ShowOr(PlayFabConnection::GetPlayerName(), "NO Name");
    DebugLabel(PlayFabConnection::IsLogged() ? "Logged" : "Not Logged");
    if (DebugButton("Logout")) Logout();
    // The server's clock as it runs on.
    DebugRow();
    DebugLabel("Server " + PlayFabConnection::ServerTime().Text() + ", here " +
               PlayFabConnection::ServerPlayerTime().Text() + "; this device is " +
               std::to_string(GlobalHelper::GetSecondsBetweenDates(PlayFabConnection::ServerTime(), Date::Now())) +
               " s ahead");
    DebugRow();
    if (DebugButton("Login")) CoroutineManager::LaunchCoroutine(Login());
    if (DebugButton("Ask for the time")) PlayFabConnection::GetTime();
    if (DebugButton("Account info")) CoroutineManager::LaunchCoroutine(Describe());
    bool& logs = global<PlayFabHelper>().logEnable;
    if (DebugButton(logs ? "Scripts are logged" : "Log scripts")) logs = !logs;
}

}
