#include "game/backend/CloudCopy.h"

namespace game {

namespace {

constexpr int mostPieces = 10, pieceLength = 10'000;  // in 16-bit letters, as the service counts

std::string GetPrefsKey(int no) { return "prefsKey_" + std::to_string(no); }

// The place behind the next piece. Letters outside the 16-bit ones count twice and are never cut.
std::size_t EndOfPiece(const std::string& text, std::size_t start) {
    int length = 0;
    while (start < text.size()) {
        const auto first = static_cast<unsigned char>(text[start]);
        const int bytes = first < 0x80 ? 1 : first < 0xE0 ? 2 : first < 0xF0 ? 3 : 4;
        length += bytes == 4 ? 2 : 1;
        if (length > pieceLength) break;
        start += bytes;
    }
    return std::min(start, text.size());
}

}

std::optional<CloudCopy> CloudCopy::Of(const std::string& text) {
    CloudCopy copy;
    int count = 0;
    for (std::size_t start = 0, end = 0; start < text.size(); start = end) {
        if (count == mostPieces) return {};
        end = EndOfPiece(text, start);
        copy.data[GetPrefsKey(count++)] = text.substr(start, end - start);
    }
    for (; count < mostPieces; ++count) copy.keysToRemove.push_back(GetPrefsKey(count));
    return copy;
}

std::vector<std::string> CloudCopy::Keys() {
    std::vector<std::string> keys{"prefsKey"};
    for (int i = 0; i < mostPieces; ++i) keys.push_back(GetPrefsKey(i));
    return keys;
}

std::string CloudCopy::Join(const online::Texts& data) {
    std::string text;
    for (int i = 0; i < mostPieces; ++i) {
        const std::string* piece = data.Find(GetPrefsKey(i));
        if (!piece || piece->empty()) break;
        text += *piece;
    }
    return text;
}

}
