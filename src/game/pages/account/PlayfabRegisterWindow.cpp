// Gives the account that the player is on a name, an e-mail address and a password.
#include "engine/core/Describe.h"
#include "game/foundation/CoroutineManager.h"
#include "game/menu/MenuControl.h"
#include "game/pages/account/AccountField.h"
#include "game/pages/account/PlayfabAccounts.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/UIButton.h"
#include "game/ui/Window.h"

namespace game {

// Link runs login, link, name and upload in that order. A refusal before the link is made leaves
// name and progress unsent and is told at the field that Explain picks.
class PlayfabRegisterWindow : public Window {
public:
    void Refresh() override {
        ForgetProblems();
        nick->present = PlayFabConnection::GetPlayerName();
        nick->SetText(nick->present);
    }
    void Register() { CoroutineManager::LaunchCoroutine(Link()); }

    Ref<AccountField> nick, email, password;
    Ref<UIButton> registerButton;
    DESCRIBED(PlayfabRegisterWindow)

protected:
    void Started() override { AccountField::Guard(registerButton, {nick, email, password}); }

private:
    void ForgetProblems() {
        for (const Ref<AccountField>& field : {nick, email, password}) field->Tell("");
    }
    Sequence Link() {
        ForgetProblems();  // of an earlier try
        PopupFactory::ShowLoadingPopup();
        // Copied before the first wait: the window may be closed while the service answers, and
        // the name is needed after that.
        const std::string name = nick->Text(), address = email->Text(), secret = password->Text();
        // Stays at its default when the player is logged in already, and the next test counts on
        // that being good. A failed Login skips LinkAccounts and ends in the same failure branch.
        Outcome link;
        if (!PlayFabConnection::IsLogged())
            link = co_await PlayFabConnection::Login();  // the game may have begun offline
        if (link.IsGood()) link = co_await PlayFabConnection::LinkAccounts(address, secret);
        if (!link.IsGood()) {
            PopupManager::Instance()->CloseLoadingPopup();
            if (!IsAlive()) co_return;
            if (link.IsPlayedElsewhere()) MenuControl::SessionTicketPopup();
            else Explain(link);
            co_return;
        }
        co_await PlayFabConnection::ChangeName(name);
        const Outcome upload = co_await PlayFabConnection::SendPrefs();
        // From here on no member is used, so it doesn't matter if the window goes with the other
        // popups. Only a session played elsewhere holds back onSuccess, as the account is linked
        // by now.
        PlayfabAccounts::ClosePopups();
        if (upload.IsPlayedElsewhere()) MenuControl::SessionTicketPopup();
        else global<PlayfabAccounts>().onSuccess.Raise();
    }
    // Problems with the address stand at the e-mail field; the rest, known or not, stand at the
    // password.
    void Explain(const Outcome& link) {
        switch (link.error) {
        case ErrorType::EmailAddressNotAvailable: return email->Tell("account_error_already_used");
        case ErrorType::AccountAlreadyLinked: return email->Tell("account_error_has_mail");
        case ErrorType::InvalidEmailAddress: return email->Tell("account_error_mail");
        case ErrorType::InvalidPassword: return password->TellTooShort();
        default: return password->TellFailure(link);
        }
    }
};
DESCRIBE(PlayfabRegisterWindow, Window) {
    FIELDS(nick, email, password, registerButton);
    OPERATIONS(Register);
}

}
