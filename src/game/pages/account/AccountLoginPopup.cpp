// Shows who the player is already, and the ways to keep his progress.
#include "engine/canvas/Rectangle.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/content/StringManager.h"
#include "game/pages/account/PlayfabAccounts.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"
#include "online/games/GameService.h"
#include "online/social/Facebook.h"

namespace game {

// The buttons only pass the press on to PlayfabAccounts; what is decided here is which ways are
// shown and in what order, once, when the popup starts.
class AccountLoginPopup : public Popup {
public:
    void LoginWithFB() { PlayfabAccounts::LoginWithFB(); }
    void LoginWithGoogle() { PlayfabAccounts::LoginWithGoogle(); }
    void PlayAsGuest() { PlayfabAccounts::PlayAsGuest(); }
    void OpenMailLoginSystem() { PlayfabAccounts::OpenMailLoginSystem(); }

    Ref<StringLabelTMP> mailInfo, guestInfo;
    Ref<UIButton> mailButton, facebookButton, googleButton, guestButton;
    Ref<Object> services;  // with both buttons
    Ref<Rectangle> window;
    DESCRIBED(AccountLoginPopup)

protected:
    void Started() override {
        const std::string email = PlayFabConnection::GetPlayerEmail();
        // Without an address the label keeps the text it came with.
        if (!email.empty()) mailInfo->RefreshText(email);
        const auto& player = global<PlayFabAuthentication>();
        const bool hasFacebook = !global<online::Facebook>().login.fails;
        const bool hasGoogle = !global<online::GameService>().signIn.fails;
        ShowService(*facebookButton, "Facebook", hasFacebook, player.facebookInfo.has_value());
        ShowService(*googleButton, "Google", hasGoogle, player.googleInfo.has_value());
        // The row goes only when neither service is there. If just one is missing, its button
        // stays, switched off.
        if (!hasFacebook && !hasGoogle) Remove({services}, 80);
        // Who has an identity needs no way in as a guest. Otherwise a listener on onSuccess means
        // that something waits for the player to go on. Offer clears that event, so the listener
        // must be added after Offer and before this runs.
        if (PlayFabConnection::HasIdentity()) Remove({&guestInfo->Owner(), &guestButton->Owner()}, 148);
        else if (global<PlayfabAccounts>().onSuccess.Count() > 0) PutGuestFirst();
    }

private:
    // Who is linked already would choose between his account and its own copy.
    static void ShowService(UIButton& button, const std::string& name, bool isThere, bool isLinked) {
        button.SetButtonText(isLinked ? name + ": " + StringManager::Get("linked") : name);
        button.staysPressable = !isLinked;
        button.SetState(isThere && !isLinked);
    }
    void Remove(const std::vector<Ref<Object>>& rows, float height) {
        for (const Ref<Object>& row : rows) row->SetActive(false);
        // The window shrinks by what was taken out, and calls add up: without services and guest
        // it loses 80 + 148 = 228.
        window->size.y -= height;
    }
    void PutGuestFirst() {  // he came to play
        // The text goes to the top and its button right below it. The mail button then gives up
        // the accent colour, so that only one button stands out.
        guestInfo->Owner().SetPlace(0);
        guestButton->Owner().SetPlace(1);
        guestButton->SetImage(Resource<Sprite>("parts/button-amber"));
        guestButton->SetLabelColor(NamedColour("textOnAccent"));
        mailButton->SetImage(Resource<Sprite>("parts/button-steel"));
        mailButton->SetLabelColor(NamedColour("text"));
        guestButton->Select();
    }
};
DESCRIBE(AccountLoginPopup, Popup) {
    FIELDS(mailInfo, guestInfo, mailButton, facebookButton, googleButton, guestButton, services, window);
    OPERATIONS(LoginWithFB, LoginWithGoogle, PlayAsGuest, OpenMailLoginSystem);
}

}
