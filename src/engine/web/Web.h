// Web requests. Another thread speaks with the servers; answers come on the main thread:
//
//     const WebAnswer answer = co_await Ask({.address = "https://example.com/news", .timeLimit = 5});
//     if (answer.IsGood()) Show(answer.body);
//
// A download goes into a file and can be watched and cancelled. Asked again after it broke off, it goes on where the
// file ends, if the server still has the same:
//
//     const auto progress = std::make_shared<WebProgress>();
//     const Answer<WebAnswer> answer = Ask({.address = address, .file = "map.part", .progress = progress});
#pragma once

#include "engine/core/Sequence.h"

#include <atomic>
#include <memory>
#include <string>
#include <vector>

namespace engine {

// Of one request. Another thread writes it.
struct WebProgress {
    static constexpr const char* cancelled = "Cancelled";  // the problem of such an answer

    std::atomic<long long> received = 0, size = 0;  // bytes; the size is 0 as long as the server has not told it
    std::atomic<bool> isCancelled = false;
    void Cancel();  // the answer comes soon
};

struct WebRequest {
    std::string address;  // https or http
    std::string method = "GET";
    std::vector<std::pair<std::string, std::string>> headers = {};
    std::string body = "";
    std::string file = "";         // takes what a good answer brings, in place of its body
    float timeLimit = 10;          // seconds, from the first look-up to the last byte; for a file those without a byte
    long long longest = 64 << 20;  // bytes; a longer answer fails, and none of it is kept
    std::shared_ptr<WebProgress> progress = nullptr;
};

struct WebAnswer {
    int status = 0;  // 0: no answer, and the problem says why
    std::string body, problem;
    bool IsGood() const { return status >= 200 && status < 300; }
    std::string Failure() const;  // in words; empty when it is good
};

Answer<WebAnswer> Ask(WebRequest request);

std::string EncodeForWeb(std::string_view text);  // as a part of an address or of a form

}
