// Shows who the player is already, and the ways to keep his progress.
#include "engine/canvas/Rectangle.h"
#include "engine/core/Describe.h"
#include "game/backend/PlayFabConnection.h"
#include "game/backend/PlayfabAccounts.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"
#include "online/games/GameService.h"
#include "online/social/Facebook.h"

namespace game {

// Its operations pass straight on to PlayfabAccounts; the popup's own work is to fit its contents,
// once at the start, to what is known of the player and to the services that can be used.
class AccountLoginPopup : public Popup {
public:
    void LoginWithFB() { PlayfabAccounts::LoginWithFB(); }
    void LoginWithGoogle() { PlayfabAccounts::LoginWithGoogle(); }
    void PlayAsGuest() { PlayfabAccounts::PlayAsGuest(); }
    void OpenMailLoginSystem() { PlayfabAccounts::OpenMailLoginSystem(); }

    Ref<StringLabelTMP> mailInfo;
    Ref<UIButton> facebookButton, googleButton;
    Ref<Object> services;  // with both buttons
    Ref<Rectangle> window;
    DESCRIBED(AccountLoginPopup)

protected:
    void Started() override {
        const std::string email = PlayFabConnection::GetPlayerEmail();
        // Without an address the label keeps the text it came with.
        if (!email.empty()) mailInfo->RefreshText(email);
        facebookButton->SetButtonText("Facebook");
        googleButton->SetButtonText("Google");
        // A login that is marked as failing switches its button off.
        const bool hasFacebook = !global<online::Facebook>().login.fails;
        const bool hasGoogle = !global<online::GameService>().signIn.fails;
        facebookButton->SetState(hasFacebook);
        googleButton->SetState(hasGoogle);
        // One usable service is enough to keep the row and the window's full height.
        if (hasFacebook || hasGoogle) return;
        constexpr float heightOfServices = 80;
        services->SetActive(false);
        // Takes away the height of the hidden row. It is subtracted from the present size, so a
        // second run would shrink the window again.
        window->size.y -= heightOfServices;
    }
};
DESCRIBE(AccountLoginPopup, Popup) {
    FIELDS(mailInfo, facebookButton, googleButton, services, window);
    OPERATIONS(LoginWithFB, LoginWithGoogle, PlayAsGuest, OpenMailLoginSystem);
}

}
