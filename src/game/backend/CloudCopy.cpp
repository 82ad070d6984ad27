#include "game/backend/CloudCopy.h"

#include "online/backend/PackedText.h"

namespace game {

namespace {

constexpr int mostPieces = 10, pieceLength = 10'000;

std::string GetPrefsKey(int no) { return "prefsKey_" + std::to_string(no); }

}

std::optional<CloudCopy> CloudCopy::Of(const std::string& prefsText) {
    const std::string text = prefsText.empty() ? "" : online::Pack(prefsText);
    CloudCopy copy;
    int count = 0;
    for (std::size_t start = 0; start < text.size(); start += pieceLength) {
        if (count == mostPieces) return {};
        copy.data[GetPrefsKey(count++)] = text.substr(start, pieceLength);
    }
    for (; count < mostPieces; ++count) copy.keysToRemove.push_back(GetPrefsKey(count));
    return copy;
}

std::vector<std::string> CloudCopy::Keys() {
    std::vector<std::string> keys{"prefsKey"};
    for (int i = 0; i < mostPieces; ++i) keys.push_back(GetPrefsKey(i));
    return keys;
}

std::optional<std::string> CloudCopy::Join(const online::Texts& data) {
    std::string text;
    for (int i = 0; i < mostPieces; ++i) {
        const std::string* piece = data.Find(GetPrefsKey(i));
        if (!piece || piece->empty()) break;
        text += *piece;
    }
    return online::Unpack(text);
}

}
