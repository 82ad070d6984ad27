/*
 * Chooses one key for the device in use and turns it into letters or the path of a picture. Of
 * relies on FindKey, whose empty result gives an empty sign.
 */
#include "game/hud/KeySign.h"

#include "engine/input/Input.h"
#include "game/content/StringManager.h"

#include <algorithm>
#include <map>

namespace game {

std::string KeySign::FindKey(const std::vector<std::string>& keys) {
    const engine::Input::Device device = engine::global<engine::Input>().inUse;
    // Matches pad names on a pad and all others elsewhere: from "escape" and "pad b", a pad gets
    // "pad b" and a desk "escape".
    const auto key = std::ranges::find_if(
        keys, [&](const std::string& one) { return one.starts_with("pad ") == (device == engine::Input::Pad); });
    return device == engine::Input::Fingers || key == keys.end() ? "" : *key;
}

KeySign KeySign::Of(const std::vector<std::string>& keys) {
    const std::string key = FindKey(keys);
    if (key.empty()) return {};

    static const std::map<std::string, std::string> names = {
        {"escape", "Esc"},
        {"pad a", "A"},
        {"pad b", "B"},
        {"pad x", "X"},
        {"pad y", "Y"},
        {"pad start", "Start"},
        {"pad back", "Back"},
        {"pad left trigger", "LT"},
        {"pad right trigger", "RT"},
        {"pad left shoulder", "LB"},
        {"pad right shoulder", "RB"},
    };
    // Asked for each time, because the table above is built once and would keep the first
    // language's word.
    if (key == "space") return {.letters = StringManager::Get("key_space")};
    if (const auto name = names.find(key); name != names.end()) return {.letters = name->second};
    // Keys that the table lacks show their own name, while mouse and pad names go on to a picture:
    // "mouse left" becomes "icons/mouse-left".
    if (!key.starts_with("mouse ") && !key.starts_with("pad ")) return {.letters = key};
    std::string picture = "icons/" + key;  // "mouse left", "pad up-down"
    std::ranges::replace(picture, ' ', '-');
    return {.picture = picture};
}

}
