// Who signs in, and for what: the service account's parameters, and the signed text that proves it.
#pragma once

#include "engine/core/Type.h"

namespace authors {

using namespace engine;

struct JWTParams {
    std::string user, scope, aud;
    int expireSeconds = 3600;
    std::string keyPath;  // the account's key, a .p12 file
    DESCRIBED(JWTParams)
};

struct JWT {
    JWTParams params;
    long long issueSeconds = 0;  // since 1970
    std::string certData;        // what the key file holds

    std::string Get(const std::string& password) const;  // throws when the key can't be read
};

std::string EncodeToBase64Url(std::string_view bytes);

}
