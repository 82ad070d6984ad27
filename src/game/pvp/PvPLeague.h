// What the arena's league says of the player and of a match.
#pragma once

#include "game/backend/RankData.h"

namespace game {

struct PvPLeague {
    enum class PvPEventPoints { event_kill, event_headshot, event_one_shot, event_revenge, event_streak };

    static int GetPlayerLeagueNo();  // from 1
    static RankData GetPlayerRank();
    static int GetEventPoints(PvPEventPoints type);
};

}
