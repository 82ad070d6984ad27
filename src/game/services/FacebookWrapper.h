// Why a login with the social network has failed. Its raw answer stays here: it may hold a secret.
#pragma once

#include "online/social/Facebook.h"

namespace game {

enum class LoginErrorType { NoResult, Cancelled, Error, Empty, NoToken };

struct FacebookWrapper {
    static LoginErrorType LoginResults(const std::optional<online::Facebook::Result>& result) {
        if (!result) return LoginErrorType::NoResult;
        if (!result->error.empty()) return LoginErrorType::Error;
        if (result->isCancelled) return LoginErrorType::Cancelled;
        return result->rawResult.empty() ? LoginErrorType::Empty : LoginErrorType::NoToken;
    }
};

}
