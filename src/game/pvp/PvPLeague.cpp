#include "game/pvp/PvPLeague.h"

#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

int PvPLeague::GetPlayerLeagueNo() { return 1; }

RankData PvPLeague::GetPlayerRank() { return PlayerData::Prefs().pvpRankData; }

int PvPLeague::GetEventPoints(PvPEventPoints type) {
    constexpr int points[] = {10, 5, 5, 5, 10};
    return points[int(type)];
}

}
