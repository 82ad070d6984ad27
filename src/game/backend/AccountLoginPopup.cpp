// How the player wants to keep his progress: with an e-mail address that reaches it from anywhere, or on this device.
#include "engine/core/Describe.h"
#include "game/backend/PlayFabConnection.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

class AccountLoginPopup : public Popup {
public:
    void LoginWithFB() { CancelLogin(facebook); }
    void LoginWithGoogle() { CancelLogin(google); }
    void PlayAsGuest() {
        PlayerData::Prefs().guestPlayer = true;
        PlayerPrefsController::QuickSavePrefs();
        Close();
    }
    void OpenMailLoginSystem() {
        PopupManager::Instance()->NewPopup(PopupType::PlayfabAccount)->SetHeader("menu_account").Finish();
    }

    Ref<StringLabelTMP> mailInfo;
    Ref<UIButton> facebookButton, googleButton;
    DESCRIBED(AccountLoginPopup)

protected:
    void Started() override {
        const std::string email = PlayFabConnection::GetPlayerEmail();
        if (!email.empty()) mailInfo->RefreshText(email);
        facebookButton->SetButtonText(facebook);
        googleButton->SetButtonText(google);
        for (const Ref<UIButton>& button : {facebookButton, googleButton}) button->Deactivate();
    }

private:
    // At a desk neither service can ask the player who he is. His account stays as it is, and he hears what works.
    static void CancelLogin(const char* service) {
        PopupFactory::InfoPopup(StringData(service), StringManager::GetData("account_info_sign_in", {service}),
                                "button_ok");
    }
    static constexpr const char *facebook = "Facebook", *google = "Google";
};
DESCRIBE(AccountLoginPopup, Popup) {
    FIELDS(mailInfo, facebookButton, googleButton);
    OPERATIONS(LoginWithFB, LoginWithGoogle, PlayAsGuest, OpenMailLoginSystem);
}

}
