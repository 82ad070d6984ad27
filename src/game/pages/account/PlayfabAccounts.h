// The ways to keep one's progress: with an e-mail address, an account of another service, or on this device alone.
#pragma once

#include "game/ui/Popup.h"

namespace game {

struct PlayfabAccounts {
    static Ref<Popup> Offer();  // all of them, in a popup
    static void Link();         // offers them once there is a connection
    static void ClosePopups();  // once he has an account; who came from the options is there again

    static void LoginWithFB();
    static void LoginWithGoogle();
    static void OpenMailLoginSystem();
    static void PlayAsGuest();

    // For who needs an account: after Offer, what goes on once the player has chosen one.
    Event<> onSuccess;
};

}
