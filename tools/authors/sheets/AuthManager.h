// Signs in as a service account and keeps the token that it is given, also for the next run.
#pragma once

#include "engine/core/Sequence.h"

namespace authors {

using namespace engine;

class AuthManager {
public:
    enum class AuthStatus { NotAuthd, Authing, Authd, AuthFailed, AuthExpired };
    enum class LogLevel { None, ErrorsOnly, All };
    static constexpr const char* JWTParamsPath = "AuthParams/jwtParams.json";  // in the program's folder

    Event<> AccessTokenRefreshedEvent;
    LogLevel logLevel = LogLevel::All;

    void RequestAuth();  // begins anew when it is under way
    void ClearToken();

    AuthStatus Status();
    bool IsTokenValid() { return Status() == AuthStatus::Authd; }
    bool IsReadyToRequest();
    const std::string& AccessToken() const { return token; }
    const std::string& AuthFailureReason() const { return failure; }

private:
    std::string MakeJWT() const;
    Sequence StartAuth(std::string packedJWT);
    void Fail(std::string reason);
    void Load();

    AuthStatus status = AuthStatus::NotAuthd;
    std::string token, failure;
    double expiry = 0;  // seconds since 1970
    bool isLoaded = false;
    Run signingIn;
};

}
