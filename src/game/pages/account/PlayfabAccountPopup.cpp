// Two tabs: an e-mail address for this account, or the way into one that has an address.
#include "engine/core/Describe.h"
#include "game/ui/Popup.h"
#include "game/ui/UIButton.h"
#include "game/ui/Window.h"

namespace game {

class PlayfabAccountPopup : public Popup {
public:
    void OpenRegisterWindow() { Choose(registerWindow, registerTab, loginWindow, loginTab); }
    void OpenLoginWindow() { Choose(loginWindow, loginTab, registerWindow, registerTab); }

    Ref<Window> registerWindow, loginWindow;
    Ref<UIButton> registerTab, loginTab;
    DESCRIBED(PlayfabAccountPopup)

protected:
    void Started() override { OpenRegisterWindow(); }

private:
    static void Choose(const Ref<Window>& chosen, const Ref<UIButton>& chosenTab, const Ref<Window>& other,
                       const Ref<UIButton>& otherTab) {
        if (chosen->IsActive()) return;  // what he has written stays
        other->Hide();
        chosen->Show();
        chosen->Refresh();
        chosenTab->ShowChosen(true);
        otherTab->ShowChosen(false);
    }
};
DESCRIBE(PlayfabAccountPopup, Popup) {
    FIELDS(registerWindow, loginWindow, registerTab, loginTab);
    OPERATIONS(OpenRegisterWindow, OpenLoginWindow);
}

}
