// One piece of equipment for one part of the body.
#pragma once

#include "game/content/CharacterEqPart.h"
#include "game/content/TSVData.h"

namespace game {

struct StringData;

struct CharacterEquipmentContent {
    int id = 0;
    int order = 0;  // its number within its part, from 0; 0 is free from the start
    CharacterEqPart partType = CharacterEqPart::None;
    std::string bodyNameId;
    int eqRating = 0;                 // without upgrades
    int softId = -1, softPrice = -1;  // item and amount; -1: not for this
    int hardId = -1, hardPrice = -1;
    int upgradeRouteId = 0;   // 0: cannot be upgraded
    int pvpRankRequired = 0;  // from 1
    std::string modelName;

    void LoadData(const TSVRow& row);
    bool AvailableOnStart() const { return softPrice == 0; }
    int GetRating(int upgradeLevel) const;
    int GetMaxedRating() const;
    StringData GetName() const;
};

}
