// Players meet only where the numbers of a match, its map and the form in which they travel are the same: else each
// would see another result.
#pragma once

#include "engine/core/Assets.h"
#include "engine/core/SafeFile.h"

namespace game {

inline std::string ArenaVersion() {
    std::string numbers = "2";  // raise it whenever their form changes
    for (const char* file : {"Leagues.txt", "Raw/guns.txt", "Raw/pvpai.txt", "Raw/pvpcamouflage.txt",
                             "Raw/pvpdecals.txt", "Raw/pvpequipment.txt", "Raw/pvpperks.txt", "models/Rev2EdidPvP.glb",
                             "templates/maps/Rev2EdidPvPPlaces.yaml"})
        numbers += engine::global<engine::Assets>().Read(file).value_or("");
    return "0.0.2 " + engine::SumOf(numbers);
}

}
