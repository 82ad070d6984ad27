// For .cpp files that call scripts: what many of them give back is a document in a text.
#pragma once

#include "engine/core/Fields.h"
#include "game/backend/PlayFabHelper.h"

namespace game {

template<class T> Outcome ReadDocument(const ScriptOutcome& reply, T& record) {
    if (!reply.IsGood()) return reply;
    try {
        Reader reader(Reader::Saved);
        ReadValue(record, ParseJson(reply.value.text), reader);
        return {};
    } catch (const std::exception&) {
        return {ErrorType::ServerScript, "The answer can't be read"};
    }
}

}
