// The player at the platform's service for games.
#pragma once

#include "game/ui/Popup.h"

namespace game {

struct GooglePlayManager {
    static bool IsSignedIn();
    static std::string GetUserName();     // at that service; empty when he isn't signed in
    static std::string GetAccessToken();  // proves to the backend who he is; each serves one request

    // Tries it silently, and if that fails once more so that the player may be asked. The answer decides whether later
    // starts try again, also when nobody waits for it any more.
    static Answer<bool> SignIn();

    // The menu's question whether he wants to sign in: in the first two runs and every other one after them, until he
    // has accepted. None when it isn't due, or the setting "dontAskMe1" forbids it.
    static Ref<Popup> OfferSignIn();
};

}
