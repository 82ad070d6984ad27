#include "game/services/GooglePlayManager.h"

#include "engine/core/Settings.h"
#include "game/foundation/CoroutineManager.h"
#include "online/games/GameService.h"

namespace game {

namespace {

Sequence SignIn(Answer<bool> answer) {
    auto& service = global<online::GameService>();
    for (const bool isSilent : {true, false}) {
        service.SignIn(isSilent);
        co_await Until([&service] { return service.signIn.IsOver(); });
        global<Settings>().SetInt("CanAutoLogGPS", service.signIn.HasSucceeded());
        if (service.signIn.HasSucceeded()) break;
    }
    answer.Give(service.signIn.HasSucceeded());
}

}

bool GooglePlayManager::IsSignedIn() { return global<online::GameService>().signIn.HasSucceeded(); }

std::string GooglePlayManager::GetUserName() { return IsSignedIn() ? global<online::GameService>().userName : ""; }

std::string GooglePlayManager::GetAccessToken() { return global<online::GameService>().NewServerAuthCode(); }

Answer<bool> GooglePlayManager::SignInAtStart() { return CoroutineManager::Begin(&SignIn); }

}
