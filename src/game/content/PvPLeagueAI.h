// How hard the bots of a league are.
#pragma once

#include "game/content/TSVData.h"

namespace game {

struct PvPLeagueAI {
    int id = 0;                      // the league's number
    std::vector<float> spawnChance;  // weights of difficulty 1, 2, 3 …

    void LoadData(const TSVRow& row) { row.Read({{"league_id", id}, {"spawn_chance_league", spawnChance}}); }
    int RandomDifficulty() const;
};

}
