#include "game/backend/PlayFabAuthentication.h"
#include "game/backend/PlayFabConnection.h"
#include "game/debug/DebugPages.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

void ShowOr(const std::string& text, const char* none) { DebugLabel(text.empty() ? none : text); }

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
               PlayFabConnection::ServerPlayerTime().Text());
    DebugRow();
    if (DebugButton("Login")) PlayFabConnection::ReLoginToCustom();
    if (DebugButton("Ask for the time")) PlayFabConnection::GetTime();
}

}
