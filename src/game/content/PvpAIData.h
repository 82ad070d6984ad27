// How a bot of one difficulty plays.
#pragma once

#include "game/content/TSVData.h"

namespace game {

struct PvpAIData {
    int id = 0;  // the difficulty that it serves
    int weaponId = 0, upgradesLevel = 0;
    int equipmentRatingMin = 0, equipmentRatingMax = 0;  // the upper bound is not reached
    float shotDelay = 0;
    float scanningRotationTime = 0, aimingTime = 0;  // seconds
    float fov = 0;  // degrees, up and down; to the sides as much more as a screen is wider
    float minScanAngle = 0, maxScanAngle = 0;
    float scanDelay = 0;
    std::vector<int> pvpRanks;  // shown for such a bot
    int perkAmount = 0;
    std::vector<int> perksId;  // types that it may draw
    int minPerkLevel = 0, maxPerkLevel = 0;

    void LoadData(const TSVRow& row);
    int RandomPvPRank() const;
};

}
