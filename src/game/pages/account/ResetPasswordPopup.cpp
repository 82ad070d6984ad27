// Asks for the mail by which a forgotten password is replaced.
#include "engine/core/Describe.h"
#include "game/foundation/CoroutineManager.h"
#include "game/pages/account/AccountField.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

// Send keeps the popup open whatever the answer: success swaps the two groups, and a failure is
// told at the address field, where the player can try again.
class ResetPasswordPopup : public Popup {
public:
    void SendResetEmail() { CoroutineManager::LaunchCoroutine(Send()); }

    Ref<AccountField> email;
    Ref<UIButton> resetButton;
    Ref<StringLabelTMP> resetInfoTMP;
    Ref<Object> resetGroup, resetSuccessGroup;
    DESCRIBED(ResetPasswordPopup)

protected:
    void Started() override { AccountField::Guard(resetButton, {email}); }

private:
    Sequence Send() {
        PopupFactory::ShowLoadingPopup();
        const std::string address = email->Text();
        const Outcome sent = co_await PlayFabConnection::SendResetEmail(address);
        // Closed before the check below, so that it also goes when this popup was left during the
        // wait.
        PopupManager::Instance()->CloseLoadingPopup();
        if (!IsAlive()) co_return;
        if (sent.IsGood()) {
            resetInfoTMP->RefreshWithParams("account_info8", {address});
            // Nothing in this class swaps the groups back, so another mail needs a new popup.
            resetGroup->SetActive(false);
            resetSuccessGroup->SetActive(true);
        } else if (sent.serviceError == online::PlayFabErrorCode::AccountNotFound)
            email->Tell("account_error_wrong_mail");
        else if (!global<online::Backend>().sendsMail) email->Tell("account_error_no_mail");
        else email->TellFailure(sent);
    }
};
DESCRIBE(ResetPasswordPopup, Popup) {
    FIELDS(email, resetButton, resetInfoTMP, resetGroup, resetSuccessGroup);
    OPERATIONS(SendResetEmail);
}

}
