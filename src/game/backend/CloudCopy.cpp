/*
 * Turns the saved text into numbered pieces for an account's data and puts them together again. Of
 * cuts the text and packs it first when ten pieces don't hold it; the numbered keys left over go
 * into keysToRemove. Join reads from piece 0 up to the first gap, so a leftover of a longer copy
 * would be taken for part of the text.
 */
#include "game/backend/CloudCopy.h"

#include "online/backend/PackedText.h"

namespace game {

namespace {

constexpr int mostPieces = 10, pieceLength = 10'000;

std::string GetPrefsKey(int no) { return "prefsKey_" + std::to_string(no); }

// No letter is cut. Rare ones, of four bytes, count for two, as the service counts them.
std::vector<std::string> Cut(const std::string& text) {
    std::vector<std::string> pieces;
    int length = 0;
    for (const char byte : text) {
        const auto bits = static_cast<unsigned char>(byte);
        const int letters = bits >= 0xF0 ? 2 : (bits & 0xC0) == 0x80 ? 0 : 1;  // none: more of the one before
        // A byte that continues a letter counts 0, so it stays in its letter's piece. At 9,999 a
        // four-byte letter would make 10,001 and goes whole to the next piece.
        if (pieces.empty() || length + letters > pieceLength) {
            pieces.emplace_back();
            length = 0;
        }
        pieces.back() += byte;
        length += letters;
    }
    return pieces;
}

}

std::optional<CloudCopy> CloudCopy::Of(const std::string& text) {
    std::vector<std::string> pieces = Cut(text);
    if (pieces.size() > mostPieces) pieces = Cut(online::Pack(text));
    if (pieces.size() > mostPieces) return {};
    CloudCopy copy;
    // 25,000 plain letters fill keys 0 to 2, and 3 to 9 are removed; an empty text removes all
    // ten.
    for (std::size_t i = 0; i < mostPieces; ++i)
        if (i < pieces.size()) copy.data[GetPrefsKey(int(i))] = pieces[i];
        else copy.keysToRemove.push_back(GetPrefsKey(int(i)));
    return copy;
}

std::vector<std::string> CloudCopy::Keys() {
    std::vector<std::string> keys{"prefsKey"};
    for (int i = 0; i < mostPieces; ++i) keys.push_back(GetPrefsKey(i));
    keys.emplace_back(marksKey);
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
