// Two tabs: an e-mail address for this account, or the way into one that has an address.
#include "engine/core/Describe.h"
#include "game/backend/PlayFabConnection.h"
#include "game/ui/Popup.h"
#include "game/ui/UIButton.h"
#include "game/ui/Window.h"

namespace game {

class PlayfabAccountPopup : public Popup {
public:
    // Both openers hand the same two pairs to Choose in opposite order, so one window is shown,
    // the other is hidden, and the tab colours follow.
    void OpenRegisterWindow() { Choose(registerWindow, registerTab, loginWindow, loginTab); }
    void OpenLoginWindow() { Choose(loginWindow, loginTab, registerWindow, registerTab); }

    Ref<Window> registerWindow, loginWindow;
    Ref<UIButton> registerTab, loginTab;
    DESCRIBED(PlayfabAccountPopup)

protected:
    void Started() override {
        // An account with an address starts on the login window and its register tab gets the
        // state false; one without starts on the register window with that state true.
        const bool hasEmail = !PlayFabConnection::GetPlayerEmail().empty();
        registerTab->SetState(!hasEmail);
        hasEmail ? OpenLoginWindow() : OpenRegisterWindow();
    }

private:
    static void Choose(const Ref<Window>& chosen, const Ref<UIButton>& chosenTab, const Ref<Window>& other,
                       const Ref<UIButton>& otherTab) {
        other->Hide();
        chosen->Show();
        // The window is refreshed on every choice, after it is shown, so coming back to a tab
        // brings its contents up to date.
        chosen->Refresh();
        chosenTab->SetColor({0.949f, 0.659f, 0.231f, 1});
        chosenTab->SetLabelColor({0.133f, 0.086f, 0.043f, 1});
        otherTab->SetColor({1, 1, 1, 0.08f});
        otherTab->SetLabelColor({0.863f, 0.886f, 0.894f, 1});
    }
};
DESCRIBE(PlayfabAccountPopup, Popup) {
    FIELDS(registerWindow, loginWindow, registerTab, loginTab);
    OPERATIONS(OpenRegisterWindow, OpenLoginWindow);
}

}
