// The short-lived signature by which the server knows a request of this program.
#pragma once

#include "engine/core/Date.h"

namespace online {

struct SignedVersion {
    int v = 0;
    std::string sig;  // 16 letters of chance, 28 of the signature
};

struct TOTPSigner {
    // Holds for the interval, in seconds, that the date lies in.
    static SignedVersion SignAppVersion(int version, const std::string& secret, const std::string& id,
                                        engine::Date date, int interval);
    static std::string Sign(const std::string& nonce, int version, const std::string& key, long long timeStep);
};

// Of the system's secure source.
std::string SecureBytes(int count);
std::string SecureText(int length, std::string_view letters);

}
