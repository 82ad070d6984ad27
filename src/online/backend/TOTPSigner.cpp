/*
 * Signs a version with HMAC-SHA1 over a fresh nonce, the version and the number of the current
 * time step. SignAppVersion draws the nonce and joins secret and id into the key; Sign puts the
 * nonce before the code, so that whoever has the same key can compute it again.
 */
#include "online/backend/TOTPSigner.h"

#include "engine/core/Base64.h"

#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <algorithm>
#include <stdexcept>

namespace online {

std::string SecureBytes(int count) {
    std::string bytes(count, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), count) != 1)
        throw std::runtime_error("the system gives no secure chance");
    return bytes;
}

std::string SecureText(int length, std::string_view letters) {
    // With 62 letters this is 248: bytes from 248 to 255 are dropped and others drawn. There must
    // be 1 to 256 letters.
    const int fairBelow =
        256 / int(letters.size()) * int(letters.size());  // bytes above would favour the first letters
    std::string text;
    while (int(text.size()) < length)
        for (const char byte : SecureBytes(length))
            if (const int number = static_cast<unsigned char>(byte); number < fairBelow && int(text.size()) < length)
                text += letters[number % letters.size()];
    return text;
}

std::string TOTPSigner::Sign(const std::string& nonce, int version, const std::string& key, long long timeStep) {
    const std::string message = nonce + std::to_string(version) + std::to_string(timeStep);
    unsigned char code[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    HMAC(EVP_sha1(), key.data(), int(key.size()), reinterpret_cast<const unsigned char*>(message.data()),
         message.size(), code, &length);
    return nonce + engine::ToBase64({reinterpret_cast<const char*>(code), length});
}

SignedVersion TOTPSigner::SignAppVersion(int version, const std::string& secret, const std::string& id,
                                         engine::Date date, int interval) {
    constexpr int nonceBytes = 12;
    // With an interval of 30, seconds 60 to 89 share step 2. The lower limit of 1 prevents a
    // division by zero.
    const long long timeStep = static_cast<long long>(date.seconds) / std::max(interval, 1);
    return {version, Sign(engine::ToBase64(SecureBytes(nonceBytes)), version, secret + id, timeStep)};
}

}
