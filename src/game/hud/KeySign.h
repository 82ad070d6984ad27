// How the player reads which key, mouse or pad button does something: "Esc", "RT", or a picture.
#pragma once

#include <string>
#include <vector>

namespace game {

struct KeySign {
    std::string letters, picture;  // one of them; neither for who plays with fingers

    // Of keys that all do the same, the first one on what the player uses now.
    static KeySign Of(const std::vector<std::string>& keys);
    static std::string FindKey(const std::vector<std::string>& keys);  // its name; none for fingers
};

}
