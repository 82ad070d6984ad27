// Players meet only where the numbers of a match are the same: else each would see another result.
#pragma once

#include "engine/core/Assets.h"

#include <cstdint>

namespace game {

inline std::string ArenaVersion() {
    std::uint64_t sum = 14695981039346656037u;
    for (const char* file :
         {"Leagues.txt", "Raw/guns.txt", "Raw/pvpai.txt", "Raw/pvpequipment.txt", "Raw/pvpperks.txt"})
        for (const char letter : engine::global<engine::Assets>().Read(file).value_or(""))
            sum = (sum ^ static_cast<unsigned char>(letter)) * 1099511628211u;
    return "0.0.2 " + std::to_string(sum);
}

}
