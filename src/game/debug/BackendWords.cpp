/*
 * Lets a journey choose how the online backend behaves from here on, by one word that either
 * shapes its answers or changes its state.
 */
#include "game/debug/BackendWords.h"

#include "online/backend/Backend.h"

#include <stdexcept>

namespace game {

namespace {

engine::Sequence SetBackend(std::vector<std::string> words) {
    auto& backend = engine::global<online::Backend>();
    const std::string wanted = words.empty() ? "" : words[0];
    // Starts from the defaults, so each accepted word ends an earlier "slow", "silent" or "fails";
    // sendsMail stays set. An unknown word throws before the backend's call is replaced.
    online::Attempt call;
    if (wanted == "fails") call.fails = true;
    else if (wanted == "slow") call.answerTime = 3;
    else if (wanted == "silent") call.answerTime = online::Attempt::never;
    else if (wanted == "taken") backend.OpenElsewhere();
    else if (wanted == "mails") backend.sendsMail = true;
    else if (wanted != "good") throw std::runtime_error("the backend can't be '" + wanted + "'");
    backend.call = call;
    // Makes this a coroutine, though it waits for nothing.
    co_return;
}

}

engine::JourneyWord BackendWord() {
    return {"backend",
            "backend good | slow | silent | fails | taken | mails: how it answers; another device takes the account; "
            "it can send mail",
            &SetBackend};
}

}
