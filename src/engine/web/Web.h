// Web requests: one worker, answers on the main thread.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Sequence.h"

#include <string>
#include <vector>

namespace engine {

struct WebRequest {
    std::string address;
    std::string method = "GET";
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;
    float timeLimit = 10;  // seconds
};
struct WebAnswer {
    int status = 0;  // 0: no answer
    std::string body, problem;
    bool IsGood() const { return status >= 200 && status < 300; }
};
Answer<WebAnswer> Ask(WebRequest request);
std::string EncodeForWeb(std::string_view text);

}
