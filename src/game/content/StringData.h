// A text for the player, ready to show.
#pragma once

#include <string>
#include <vector>

namespace game {

struct StringData {
    StringData() = default;
    StringData(std::string text, float sizeMod = 0) : text(std::move(text)), sizeMod(sizeMod) {}
    StringData(int number) : text(std::to_string(number)) {}

    const std::string& GetText() const { return text; }

    std::string text;
    float sizeMod = 0;  // the font size to show it in; 0: the label's own
};

// What stands for {0}, {1} and so on in a text: GetData("gold_left", {3, name}).
struct TextArgument {
    TextArgument(std::string text) : text(std::move(text)) {}
    TextArgument(const char* text) : text(text) {}
    TextArgument(int number) : text(std::to_string(number)) {}
    TextArgument(float number);  // as short as it can be: 1.5
    std::string text;
};
using TextArguments = std::vector<TextArgument>;

}
