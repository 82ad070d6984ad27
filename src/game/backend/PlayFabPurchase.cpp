/*
 * Unpacks the purchase text and its signature from a store receipt, keeps them in Settings and
 * lets a coroutine have the backend validate them. The caller holds an Answer at once: it is given
 * on the spot for another platform, an unreadable receipt or a failed access check, and otherwise
 * when the backend has replied.
 */
#include "game/backend/PlayFabPurchase.h"

#include "engine/core/Settings.h"
#include "engine/program/Device.h"
#include "game/backend/PlayFabHelper.h"
#include "game/foundation/CoroutineManager.h"

namespace game {

namespace {

constexpr const char *jsonKey = "PF_gpJson", *signatureKey = "PF_gpSig", *productKey = "PF_id";

// The texts come by value because the coroutine goes on after ProcessPurchase has returned and its
// own strings are gone.
Sequence Validate(Answer<Outcome> answer, std::string json, std::string signature) {
    const auto reply = co_await global<online::Backend>().ValidateGooglePlayPurchase(json, signature);
    for (const char* key : {jsonKey, signatureKey, productKey}) global<Settings>().Remove(key);
    // A receipt that was used before gets its own error, so that callers can tell a repeat from
    // other failures.
    const bool isUsed = reply.error == online::PlayFabErrorCode::ReceiptAlreadyUsed;
    answer.Give(isUsed ? Outcome{ErrorType::ReceiptAlreadyUsed} : Outcome::Of(reply));
}

std::string TextOf(const Value& document, std::string_view name) {
    const Value* found = document.Find(name);
    return found ? found->text : "";
}

}

Answer<Outcome> PlayFabPurchase::ProcessPurchase(const std::string& productId, const std::string& receipt) {
    Answer<Outcome> answer;
    if (global<Device>().platform != "android") {
        answer.Give({});
        return answer;
    }
    std::string json, signature;
    try {
        // The receipt is a document whose "Payload" is a second document written as text, hence
        // the two parses.
        const Value payload = ParseJson(TextOf(ParseJson(receipt), "Payload"));
        json = TextOf(payload, "json");
        signature = TextOf(payload, "signature");
    } catch (const std::exception&) {
        answer.Give({ErrorType::InvalidParams, "The receipt can't be read"});
        return answer;
    }
    auto& settings = global<Settings>();
    // Stored ahead of the access check, so the purchase is still on record when that check stops
    // the request.
    settings.SetText(jsonKey, json);  // until it is answered
    settings.SetText(signatureKey, signature);
    settings.SetText(productKey, productId);
    if (const ErrorType problem = PlayFabHelper::CheckAccess(); problem != ErrorType::None) answer.Give({problem});
    else CoroutineManager::LaunchCoroutine(Validate(answer, json, signature));
    return answer;
}

}
