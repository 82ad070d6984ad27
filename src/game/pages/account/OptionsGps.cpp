// The part of the options that signs the player in to the platform's service for games, and out of it.
#include "engine/core/Describe.h"
#include "engine/core/Settings.h"
#include "game/backend/ConnectionChecker.h"
#include "game/foundation/CoroutineManager.h"
#include "game/pages/account/PlayfabAccounts.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/UIButton.h"
#include "online/games/GameService.h"

namespace game {

class OptionsGps : public Component {
public:
    void LogInOutAction() {
        auto& service = global<online::GameService>();
        if (service.signIn.HasSucceeded()) {
            service.signIn.Undo();
            End();
        } else if (ConnectionChecker::IsInternet()) CoroutineManager::LaunchCoroutine(LogIn());
        else PopupFactory::NoInternet({}, {this, &OptionsGps::LogInOutAction});
    }

    Ref<UIButton> logInOutButton;
    DESCRIBED(OptionsGps)

protected:
    void Enabled() override { RefreshState(); }
    void Frame() override {  // he may have signed in elsewhere
        if (isIn != global<online::GameService>().signIn.HasSucceeded()) RefreshState();
    }

private:
    static Sequence LogIn() {
        co_await PlayfabAccounts::SignIn(global<online::GameService>().signIn);
        PopupManager::Instance()->CloseLoadingPopup();
        End();
    }
    static void End() {
        global<Settings>().SetInt("CanAutoLogGPS", global<online::GameService>().signIn.HasSucceeded());
    }
    void RefreshState() {
        isIn = global<online::GameService>().signIn.HasSucceeded();
        logInOutButton->RefreshWithId(isIn ? "button_logout" : "login");
    }

    bool isIn = false;
};
DESCRIBE(OptionsGps, Component) {
    FIELDS(logInOutButton);
    OPERATIONS(LogInOutAction);
}

}
