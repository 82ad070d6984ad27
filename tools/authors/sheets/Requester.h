// Asks servers for texts, as anybody or signed in.
#pragma once

#include "engine/web/Web.h"

namespace authors {

using namespace engine;

// Starts web requests that may wait for a sign-in, and counts those under way.
class Requester {
public:
    static constexpr float AuthTimeout = 10, AuthCheckInterval = 2;  // seconds

    enum class Access { Open, Authorized };

    Answer<WebAnswer> StartRequest(std::string url, Access access, std::shared_ptr<WebProgress> progress = nullptr);
    int ActiveRequestCount() const { return activeRequests; }

private:
    Sequence Get(Answer<WebAnswer> answer, WebRequest request, Access access);
    Sequence WaitForAuth();
    // Raised when Get begins, waiting for the token included, and lowered just before the answer
    // is given.
    int activeRequests = 0;
};

}
