// The part of the options that signs the player in to the platform's service for games, and out of it.
#include "engine/core/Describe.h"
#include "engine/core/Settings.h"
#include "game/backend/ConnectionChecker.h"
#include "game/services/GooglePlayManager.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/UIButton.h"
#include "online/games/GameService.h"

namespace game {

class OptionsGps : public Component {
public:
    // One button for both directions, so the state is asked at the press and not taken from the
    // label. Without a connection the popup gets this same action to try again.
    void LogInOutAction() {
        auto& service = global<online::GameService>();
        if (service.signIn.HasSucceeded()) {
            service.signIn.Undo();
            // Signing out here also switches this setting off; signing in here does not switch it
            // on again.
            global<Settings>().SetInt("CanAutoLogGPS", 0);
        } else if (ConnectionChecker::IsInternet()) GooglePlayManager::SignIn();
        else PopupFactory::NoInternet({}, {this, &OptionsGps::LogInOutAction});
    }

    Ref<UIButton> logInOutButton;
    DESCRIBED(OptionsGps)

protected:
    void Enabled() override { RefreshState(); }
    void Frame() override {
        // A sign-in ends some time after the press and may also be started elsewhere, so the state
        // is compared each frame. The label is written only when it differs.
        if (isIn != global<online::GameService>().signIn.HasSucceeded()) RefreshState();
    }

private:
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
