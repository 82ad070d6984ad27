// The press that lets a player skip a film.
#pragma once

#include "engine/input/Input.h"

#include <algorithm>

namespace game {

inline bool IsAnythingPressed() {  // a key, a button or a finger, in this frame
    const engine::Input& input = engine::global<engine::Input>();
    return !input.KeysThatWentDown().empty() ||
           std::ranges::any_of(input.fingers, [](const auto& it) { return it.phase == engine::Finger::Began; });
}

}
