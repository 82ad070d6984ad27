// The player's saved state, as all code reads and changes its plain values, and what is known of him in this run alone.
// What has a rule is an operation beside it: PlayerItems, PlayerWeapons, PlayerProgress, PlayerGoals.
//
//     PlayerData::Prefs().totalShots += 1;
//     ++global<PlayerData>().gameCount;
#pragma once

#include "engine/core/Global.h"

namespace game {

using namespace engine;

struct PrefsContainer;

struct PlayerData {
    static PrefsContainer& Prefs();

    int currentDailyHuntID = -1;
    int loseCnt = 0, gameCount = 0;
    int latestPlayedTier = 0;
};

}

extern template game::PlayerData& engine::global<game::PlayerData>();
