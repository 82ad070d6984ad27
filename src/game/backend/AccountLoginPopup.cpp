// How the player wants to keep his progress: with an e-mail address that reaches it from anywhere, or on this device.
#include "engine/core/Describe.h"
#include "game/backend/PlayFabConnection.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

class AccountLoginPopup : public Popup {
public:
    void PlayAsGuest() {
        PlayerData::Prefs().guestPlayer = true;
        PlayerPrefsController::QuickSavePrefs();
        Close();
    }
    void OpenMailLoginSystem() {
        PopupManager::Instance()->NewPopup(PopupType::PlayfabAccount)->SetHeader("menu_account").Finish();
    }

    Ref<StringLabelTMP> mailInfo;
    DESCRIBED(AccountLoginPopup)

protected:
    void Started() override {
        const std::string email = PlayFabConnection::GetPlayerEmail();
        if (!email.empty()) mailInfo->RefreshText(email);
    }
};
DESCRIBE(AccountLoginPopup, Popup) {
    FIELDS(mailInfo);
    OPERATIONS(PlayAsGuest, OpenMailLoginSystem);
}

}
