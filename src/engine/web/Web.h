// Web requests. Another thread speaks with the servers; answers come on the main thread:
//
//     const WebAnswer answer = co_await Ask({.address = "https://example.com/news", .timeLimit = 5});
//     if (answer.IsGood()) Show(answer.body);
#pragma once

#include "engine/core/Sequence.h"

#include <string>
#include <vector>

namespace engine {

struct WebRequest {
    std::string address;  // https or http
    std::string method = "GET";
    std::vector<std::pair<std::string, std::string>> headers = {};
    std::string body = "";
    float timeLimit = 10;  // seconds, from the first look-up to the last byte
};

struct WebAnswer {
    int status = 0;  // 0: no answer, and the problem says why
    std::string body, problem;
    bool IsGood() const { return status >= 200 && status < 300; }
};

Answer<WebAnswer> Ask(WebRequest request);

std::string EncodeForWeb(std::string_view text);  // as a part of an address or of a form

}
