// Words that no player's name may hold. They are listed in assets/Raw/BWF.txt, one a line.
#pragma once

#include <string>

namespace game {

struct BadWordManager {
    static std::string Replace(const std::string& name);  // stars stand for their letters
};

}
