#include "game/services/BadWordManager.h"

#include "engine/core/Assets.h"
#include "engine/text/Letters.h"

#include <sstream>

namespace game {

using namespace engine;

namespace {

struct Words {
    std::vector<std::u32string> all;  // in capitals
};

const std::vector<std::u32string>& AllWords() {
    auto& words = global<Words>().all;
    if (!words.empty()) return words;
    std::istringstream file(global<Assets>().Read("Raw/BWF.txt").value_or(""));
    for (std::string word; file >> word;) words.push_back(ToCapitals(ToLetters(word), ""));
    return words;
}

// A capital of an alphabet. There a word ends where another letter would follow; in Korean and Japanese it has no end.
bool IsOfAlphabet(char32_t letter) { return (letter >= 'A' && letter <= 'Z') || (letter >= 0xC0 && letter < 0x1100); }

}

std::string BadWordManager::Replace(const std::string& name) {
    std::u32string letters = ToLetters(name), capitals;
    std::vector<std::size_t> places;  // of each capital's letter: some have two
    for (std::size_t i = 0; i < letters.size(); ++i) {
        capitals += ToCapitals(letters.substr(i, 1), "");
        places.resize(capitals.size(), i);
    }
    for (const std::u32string& word : AllWords())
        for (auto at = capitals.find(word); at != capitals.npos; at = capitals.find(word, at + 1)) {
            const std::size_t end = at + word.size();
            const bool isInside =
                (at > 0 && IsOfAlphabet(capitals[at - 1])) || (end < capitals.size() && IsOfAlphabet(capitals[end]));
            if (isInside && IsOfAlphabet(word[0])) continue;
            for (std::size_t i = at; i < end; ++i) letters[places[i]] = '*';
        }
    return ToUtf8(letters);
}

}
