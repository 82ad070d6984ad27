// How far the player has come on one tier of the map.
#pragma once

#include "engine/core/Dictionary.h"
#include "game/content/Difficulty.h"
#include "game/content/MissionModes.h"

#include <vector>

namespace game {

using namespace engine;

// What opens a kind of hunt: so many of the first map's story, or of its bosses. 0: it is open from the start.
struct Opening {
    int afterStory = 0, afterBoss = 0;
};
struct Openings {  // as the map's pins have them
    Dictionary<MissionModes, Opening> byMode;
};

struct TierProgress {
    TierProgress() = default;
    explicit TierProgress(int tier);  // of a new player

    bool unlocked = false;
    int tier = 0;                // 1 to 5
    int tierBossMissionNo = 0;   // the next one; 7 when all are won
    int tierStoryMissionNo = 0;  // the next one; 31 when all are won
    int lastPlayedWantedMissionID = 0;
    int wantedMissionID = 0;                  // -1: none
    std::vector<int> wantedPossibleMissions;  // not yet drawn in this round
    int survivalTimesPlayed = 0;              // since the last reset
    Difficulty lastSelectedSurvivalDifficulty = {};

    bool Locks(const Opening& opening) const;  // what it opens is still closed
    bool IsStoryCompleted() const;
    bool IsBossCompleted() const;
    int GetMissionID() const;  // of the next ones, in the content
    int GetBossID() const;
    int GetSurvivalID() const;                  // of the chosen difficulty
    int GetWantedMissionID();                   // draws one when there is none, or the game has it no more
    MissionModes GetDefaultMode() const;        // story, then bosses, then wanted animals; None while it is closed
    bool TryAddMissionProgress(int missionID);  // false when that far already
    bool TryAddBossProgress(int bossID);
    void RandomNewWantedMission();  // each of the tier once before one comes again
    DESCRIBED(TierProgress)

private:
    void LoadPossibleWanted();
};

}
