/*
 * Makes the signed text with which a service account asks for access. JWT::Get writes the claims
 * as JSON, joins them to a fixed header, and signs that with the key that ReadKey takes out of
 * certData. EncodeToBase64Url puts all three parts into letters that can stand in an address.
 */
#include "authors/sheets/JWT.h"

#include "engine/core/Base64.h"
#include "engine/core/Describe.h"

#include <openssl/evp.h>
#include <openssl/pkcs12.h>
#include <openssl/provider.h>

namespace authors {

DESCRIBE(JWTParams) { FIELDS(user, scope, aud, expireSeconds, keyPath); }

namespace {

template<auto free> struct Free {
    template<class T> void operator()(T* given) const { free(given); }
};
using Key = std::unique_ptr<EVP_PKEY, Free<&EVP_PKEY_free>>;

// The provider stays loaded until the key has been taken out. Both a wrong password and a box
// without a private key end in the exception.
Key ReadKey(const std::string& file, const std::string& password) {
    // Old key files are locked by ciphers that stand apart.
    const std::unique_ptr<OSSL_PROVIDER, Free<&OSSL_PROVIDER_unload>> oldCiphers(
        OSSL_PROVIDER_try_load(nullptr, "legacy", 1));
    // d2i_PKCS12 moves the pointer it is given, so it gets a copy.
    auto bytes = reinterpret_cast<const unsigned char*>(file.data());
    const std::unique_ptr<PKCS12, Free<&PKCS12_free>> box(d2i_PKCS12(nullptr, &bytes, long(file.size())));
    EVP_PKEY* key = nullptr;
    X509* certificate = nullptr;
    if (!box || !PKCS12_parse(box.get(), password.c_str(), &key, &certificate, nullptr) || !key)
        throw std::runtime_error("the key file is damaged, or has another password");
    X509_free(certificate);
    return Key(key);
}

// Signs with RSA and SHA-256, as the header's "RS256" says; a key of another kind throws. The
// first EVP_DigestSign only tells the size, 256 bytes for a 2048-bit key.
std::string Sign(const std::string& text, EVP_PKEY& key) {
    const std::unique_ptr<EVP_MD_CTX, Free<&EVP_MD_CTX_free>> signing(EVP_MD_CTX_new());
    const auto bytes = reinterpret_cast<const unsigned char*>(text.data());
    std::size_t size = 0;
    const bool isReady = EVP_PKEY_get_base_id(&key) == EVP_PKEY_RSA &&
                         EVP_DigestSignInit(signing.get(), nullptr, EVP_sha256(), nullptr, &key) == 1 &&
                         EVP_DigestSign(signing.get(), nullptr, &size, bytes, text.size()) == 1;
    std::string signature(size, '\0');
    if (!isReady || EVP_DigestSign(signing.get(), reinterpret_cast<unsigned char*>(signature.data()), &size, bytes,
                                   text.size()) != 1)
        throw std::runtime_error("the key file's key can't sign");
    return signature;
}

}

// The bytes FB FF give "+/8=" and end as "-_8".
std::string EncodeToBase64Url(std::string_view bytes) {
    std::string text = ToBase64(bytes);
    std::erase(text, '=');
    std::ranges::replace(text, '+', '-');
    std::ranges::replace(text, '/', '_');
    return text;
}

std::string JWT::Get(const std::string& password) const {
    Value claims = Value::OfKind(Value::Named);
    claims.Add("iss", params.user);
    claims.Add("scope", params.scope);
    claims.Add("aud", params.aud);
    claims.Add("exp", issueSeconds + params.expireSeconds);
    claims.Add("iat", issueSeconds);
    // The signature covers exactly this text, dot included, so it must go out unchanged.
    const std::string text =
        EncodeToBase64Url(R"({"alg":"RS256","typ":"JWT"})") + "." + EncodeToBase64Url(ToJson(claims));
    return text + "." + EncodeToBase64Url(Sign(text, *ReadKey(certData, password)));
}

}
