// How the player wants to keep his progress: with an e-mail address that reaches it from anywhere, or on this device.
#include "engine/core/Describe.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/PopupManager.h"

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
    DESCRIBED(AccountLoginPopup)
};
DESCRIBE(AccountLoginPopup, Popup) { OPERATIONS(PlayAsGuest, OpenMailLoginSystem); }

}
