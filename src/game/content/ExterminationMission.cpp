/*
 * Picks a random extermination mission for a difficulty from the loaded content. The result points
 * into that content, so the caller does not own it.
 */
#include "game/content/ExterminationMission.h"

#include "game/content/GameDataHolder.h"
#include "game/foundation/Lists.h"

namespace game {

const ExterminationMission* ExterminationMission::Draw(Difficulty difficulty, int lastPlayed) {
    std::vector<const ExterminationMission*> offered;
    for (const auto& [id, mission] : global<GameDataHolder>().exterminationMissions)
        if (mission.mapGroupID == int(difficulty)) offered.push_back(&mission);
    // The last mission is dropped only when another remains, so a difficulty with a single mission
    // repeats it instead of giving null.
    if (offered.size() > 1)
        std::erase_if(offered, [&](const ExterminationMission* mission) { return mission->id == lastPlayed; });
    return offered.empty() ? nullptr : GetRandom(offered);
}

}
