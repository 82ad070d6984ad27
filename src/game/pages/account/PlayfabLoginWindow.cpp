// Into an account that has an e-mail address; then the player chooses between its progress and the device's.
#include "engine/core/Describe.h"
#include "game/foundation/CoroutineManager.h"
#include "game/menu/MenuControl.h"
#include "game/pages/account/AccountField.h"
#include "game/pages/account/SyncAccountsPopup.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/UIButton.h"
#include "game/ui/Window.h"

namespace game {

// Login and ResetPassword are pressed here, and the work runs in a coroutine outside the window. A
// failed login is told at the password field, while a good one hands over to
// SyncAccountsPopup::Offer.
class PlayfabLoginWindow : public Window {
public:
    void Refresh() override {
        email->Tell("");
        password->Tell("");
    }
    void Login() { CoroutineManager::LaunchCoroutine(LogIn()); }
    void ResetPassword() {
        PopupManager::Instance()->NewPopup(PopupType::ResetPassword)->SetHeader("menu_forgot_password").Finish();
    }

    Ref<AccountField> email, password;
    Ref<UIButton> loginButton;
    DESCRIBED(PlayfabLoginWindow)

protected:
    void Started() override {
        AccountField::Guard(loginButton, {email, password});
        email->field->begun.Add(this, [this](const std::string&) { email->Tell(""); });
    }

private:
    Sequence LogIn() {
        PopupFactory::ShowLoadingPopup();
        // Read before the login: afterwards GetPlayerName answers for the account, and the name is
        // needed to label the device's own progress.
        const std::string currentNick = PlayFabConnection::GetPlayerName();
        const Outcome login = co_await PlayFabConnection::LoginWithMailData(email->Text(), password->Text());
        if (login.IsGood()) {
            // The loading popup stays open on this path, because Offer closes it once the
            // account's progress is there.
            co_await SyncAccountsPopup::Offer(currentNick);
            co_return;
        }
        PopupManager::Instance()->CloseLoadingPopup();
        // The window may have gone during the wait, so its fields mustn't be touched. The loading
        // popup is closed before this, or it would stay behind.
        if (!IsAlive()) co_return;
        if (login.IsPlayedElsewhere()) MenuControl::SessionTicketPopup();
        else if (login.error == ErrorType::InvalidEmailOrPassword || login.error == ErrorType::AccountNotFound)
            password->Tell("account_error_wrong_mail");
        else password->TellFailure(login);
    }
};
DESCRIBE(PlayfabLoginWindow, Window) {
    FIELDS(email, password, loginButton);
    OPERATIONS(Login, ResetPassword);
}

}
