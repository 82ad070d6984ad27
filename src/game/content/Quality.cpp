/*
 * Turns a quality into its translated name. Clamping before the shift to index 0 sends All (-1) to
 * the common name, and Legendary (5) to index 4.
 */
#include "game/content/Quality.h"

#include "game/content/StringManager.h"

namespace game {

std::string QualityName(Quality quality) {
    static constexpr const char* names[] = {"mod_quality_common", "mod_quality_uncommon", "mod_quality_rare",
                                            "mod_quality_epic", "mod_quality_legendary"};
    return StringManager::Get(names[std::clamp(int(quality), 1, 5) - 1]);
}

}
