/*
 * Signs the player in at the platform's service for games and offers him to do so from the menu.
 * SignIn runs TrySignIn as a coroutine, and the popup's login button starts the same one. All
 * methods read the sign-in state of the one GameService, while the settings keep the outcome and
 * the count of runs.
 */
#include "game/services/GooglePlayManager.h"

#include "engine/core/Settings.h"
#include "game/backend/ConnectionChecker.h"
#include "game/content/StringManager.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/GlobalHelper.h"
#include "game/ui/PopupManager.h"
#include "online/games/GameService.h"

namespace game {

namespace {

Sequence TrySignIn(Answer<bool> answer) {
    auto& service = global<online::GameService>();
    for (const bool isSilent : {true, false}) {
        // Leaves before any request when he is signed in already, and skips the second, visible
        // attempt when the silent one has worked.
        if (service.signIn.HasSucceeded()) break;
        service.SignIn(isSilent);
        co_await Until([&service] { return service.signIn.IsOver(); });
        global<Settings>().SetInt("CanAutoLogGPS", service.signIn.HasSucceeded());
    }
    answer.Give(service.signIn.HasSucceeded());
}

}

bool GooglePlayManager::IsSignedIn() { return global<online::GameService>().signIn.HasSucceeded(); }

std::string GooglePlayManager::GetUserName() { return IsSignedIn() ? global<online::GameService>().userName : ""; }

std::string GooglePlayManager::GetAccessToken() { return global<online::GameService>().NewServerAuthCode(); }

Answer<bool> GooglePlayManager::SignIn() { return CoroutineManager::Begin(&TrySignIn); }

Ref<Popup> GooglePlayManager::OfferSignIn() {
    static constexpr const char *runsKey = "SessionGameVantor", *acceptedKey = "PlayGameServicesLogin";
    Settings& settings = global<Settings>();
    const int run = GlobalHelper::Sum(settings.GetInt(runsKey), 1);
    // Stored before the checks below, so a run without a network counts too.
    settings.SetInt(runsKey, run);
    // Runs 1, 2, 4 and 6 are due, 3 and 5 are not.
    const bool isDue = run <= 2 || run % 2 == 0, exists = !global<online::GameService>().signIn.fails;
    if (!isDue || !exists || IsSignedIn() || settings.GetInt(acceptedKey) != 0 || settings.GetInt("dontAskMe1") != 0 ||
        !ConnectionChecker::IsInternet())
        return nullptr;
    const auto accept = [] {
        // Noted before the sign-in has an outcome: even if that fails, the question doesn't come
        // again.
        global<Settings>().SetInt(acceptedKey, 1);
        SignIn();
    };
    return PopupManager::Instance()
        ->NewPopup(PopupType::Normal)
        ->SetHeader("menu_account")
        .SetBodyTemplate("Text")
        .SetBodyLabel("Text", StringManager::GetData("account_info_offer", {"Google"}))
        .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton, .labelId = "button_cancel"},
                     {.action = {nullptr, accept}, .labelId = "login"}})
        .Finish();
}

}
