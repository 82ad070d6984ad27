#include "authors/sheets/AuthManager.h"

#include "authors/AuthorSettings.h"
#include "authors/FileHelper.h"
#include "authors/sheets/JWT.h"
#include "engine/core/Assets.h"
#include "engine/core/Date.h"
#include "engine/core/Log.h"
#include "engine/core/Settings.h"
#include "engine/web/Web.h"
#include "game/backend/ConnectionChecker.h"
#include "game/foundation/CoroutineManager.h"

namespace authors {

namespace {

constexpr const char* tokenKey = "AccessToken";
constexpr const char* expiryKey = "AccessTokenExp";  // in ticks since the year 1
constexpr double ticksInASecond = 1e7, lifeOfToken = 3600;

JWTParams ReadParams() {
    const std::string text = global<Assets>().Read(AuthManager::JWTParamsPath).value_or("");
    try {
        if (!text.empty()) return ReadRecord<JWTParams>(AuthManager::JWTParamsPath, text);
    } catch (const std::exception& error) {
        global<Log>().Fault(error.what());
    }
    throw std::runtime_error("No JWT params");
}

}

void AuthManager::Load() {
    if (std::exchange(isLoaded, true)) return;
    const Settings& settings = global<Settings>();
    token = settings.GetText(tokenKey);
    expiry = std::strtod(settings.GetText(expiryKey).c_str(), nullptr) / ticksInASecond + Date::earliest;
    if (!token.empty() && expiry > Date::Now().seconds) status = AuthStatus::Authd;
    else ClearToken();
}

AuthManager::AuthStatus AuthManager::Status() {
    Load();
    if (status == AuthStatus::Authd && expiry <= Date::Now().seconds) {
        ClearToken();
        status = AuthStatus::AuthExpired;
    }
    return status;
}

void AuthManager::ClearToken() {
    token.clear();
    if (status == AuthStatus::Authd) status = AuthStatus::NotAuthd;
    global<Settings>().Remove(tokenKey);
    global<Settings>().Remove(expiryKey);
}

bool AuthManager::IsReadyToRequest() {
    return Status() != AuthStatus::Authing && game::ConnectionChecker::IsInternet();
}

void AuthManager::RequestAuth() {
    Load();
    game::CoroutineManager::StopC(signingIn);
    ClearToken();
    if (!game::ConnectionChecker::IsInternet()) return Fail("No net");
    try {
        signingIn = game::CoroutineManager::LaunchCoroutine(StartAuth(MakeJWT()));
    } catch (const std::exception& error) {
        Fail(error.what());
    }
}

std::string AuthManager::MakeJWT() const {
    const Assets& assets = global<Assets>();
    JWT jwt{.params = ReadParams(), .issueSeconds = (long long)(Date::Now().seconds), .certData = ""};
    jwt.certData = assets.Read(jwt.params.keyPath).value_or("");
    return jwt.Get(AuthorSettings::Get().keyPassword);
}

Sequence AuthManager::StartAuth(std::string packedJWT) {
    status = AuthStatus::Authing;
    const double requested = Date::Now().seconds;
    const WebAnswer answer =
        co_await Ask({.address = AuthorSettings::Get().tokenServer + "/oauth2/v3/token",
                      .method = "POST",
                      .headers = {{"Content-Type", "application/x-www-form-urlencoded"}},
                      .body = "grant_type=" + EncodeForWeb("urn:ietf:params:oauth:grant-type:jwt-bearer") +
                              "&assertion=" + packedJWT});
    if (!answer.IsGood()) {
        Fail("WWW error:\n" + answer.Failure());
        co_return;
    }
    try {
        const Value given = ParseJson(answer.body);
        if (const Value* found = given.Find("access_token")) token = found->text;
    } catch (const std::exception&) {  // told below
    }
    if (token.empty()) {
        Fail("No token returned:\n" + answer.body);
        co_return;
    }
    expiry = requested + lifeOfToken;
    status = AuthStatus::Authd;
    failure.clear();
    global<Settings>().SetText(tokenKey, token);
    global<Settings>().SetText(expiryKey, std::to_string((long long)((expiry - Date::earliest) * ticksInASecond)));
    if (logLevel >= LogLevel::All) global<Log>().Write("signed in");
    AccessTokenRefreshedEvent.Raise();
}

void AuthManager::Fail(std::string reason) {
    status = AuthStatus::AuthFailed;
    if (logLevel >= LogLevel::ErrorsOnly && failure != reason) global<Log>().Write("not signed in: " + reason);
    failure = std::move(reason);
}

}
