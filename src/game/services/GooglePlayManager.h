// The player at the platform's service for games.
#pragma once

#include "game/ui/Popup.h"

namespace game {

struct GooglePlayManager {
    static bool IsSignedIn();
    static std::string GetUserName();     // there; none when he isn't signed in
    static std::string GetAccessToken();  // by which the backend knows him: each serves one request

    // At the start and before the boards: silently, and if that fails once so that the player may be asked. Whether
    // later starts try it is kept when the answer comes, also when nobody waits for it any more.
    static Answer<bool> SignIn();

    // In the menu, in the first two runs and every other one after them, until he has accepted. None when it isn't due,
    // or the setting "dontAskMe1" forbids it.
    static Ref<Popup> OfferSignIn();
};

}
