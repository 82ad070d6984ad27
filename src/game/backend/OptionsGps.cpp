// The part of the options that signs the player in to the platform's service for games, and out of it.
#include "engine/core/Describe.h"
#include "engine/core/Settings.h"
#include "game/backend/PlayfabAccounts.h"
#include "game/foundation/CoroutineManager.h"
#include "game/services/ConnectionChecker.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/UIButton.h"
#include "online/games/GameService.h"

namespace game {

// One button serves both ways: its text and state are drawn anew from the service's signIn when
// the component is enabled and in End. End also writes to CanAutoLogGPS whether the player is
// signed in now, so signing out leaves 0 there.
class OptionsGps : public Component {
public:
    // Signing out needs no connection, so that is checked on the way in alone; the popup for a
    // missing one is handed this same action.
    void LogInOutAction() {
        auto& service = global<online::GameService>();
        if (service.signIn.HasSucceeded()) {
            service.signIn.Undo();
            End();
        } else if (ConnectionChecker::IsInternet()) CoroutineManager::LaunchCoroutine(LogIn(this));
        else PopupFactory::NoInternet({}, {this, &OptionsGps::LogInOutAction});
    }

    Ref<UIButton> logInOutButton;
    DESCRIBED(OptionsGps)

protected:
    void Enabled() override { RefreshState(); }

private:
    // Static and with a Ref, since the options may be gone when the sign-in ends. The loading
    // popup is closed in either case, and End follows if they still exist.
    static Sequence LogIn(Ref<OptionsGps> options) {
        co_await PlayfabAccounts::SignIn("Google", global<online::GameService>().signIn);
        PopupManager::Instance()->CloseLoadingPopup();
        if (options) options->End();
    }
    void End() {
        global<Settings>().SetInt("CanAutoLogGPS", global<online::GameService>().signIn.HasSucceeded());
        RefreshState();
    }
    void RefreshState() {
        const online::Attempt& signIn = global<online::GameService>().signIn;
        logInOutButton->RefreshWithId(signIn.HasSucceeded() ? "button_logout" : "login");
        logInOutButton->SetState(!signIn.fails);
    }
};
DESCRIBE(OptionsGps, Component) {
    FIELDS(logInOutButton);
    OPERATIONS(LogInOutAction);
}

}
