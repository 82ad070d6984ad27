// What can be put on for some hours: a camouflage on the weapon or a decal.
#pragma once

#include "game/content/TSVData.h"

namespace game {

struct StringData;

struct PatternContent {
    int id = 0;
    int buffAmount = 0;         // percent
    int Duration = 0;           // seconds
    int pvpRankRequired = 0;    // from 1
    int costId = 0, cost = -1;  // -1: not for sale

    virtual ~PatternContent() = default;
    virtual StringData GetDesription() const = 0;
    virtual std::string GetPicture() const = 0;

protected:
    void LoadData(const TSVRow& row);
};

struct PvPCamouflageContent : PatternContent {
    enum class BuffType { None = 0, DmgBoost = 1, FireRate = 2 };
    BuffType buffType = BuffType::None;
    int patternId = 0;  // of the picture

    void LoadData(const TSVRow& row);
    static const PvPCamouflageContent* Get(int id);  // none when there is no such
    StringData GetDesription() const override;
    std::string GetPicture() const override { return "icons/camouflage-" + std::to_string(patternId + 1); }
};

struct PvPDecalContent : PatternContent {
    enum class BuffType { None = 0, GearRating = 1, RespawnTime = 2 };
    BuffType buffType = BuffType::None;
    int decalId = 0;  // of the picture

    void LoadData(const TSVRow& row);
    static const PvPDecalContent* Get(int id);  // none when there is no such
    StringData GetDesription() const override;
    std::string GetPicture() const override { return "icons/decal-" + std::to_string(decalId + 1); }
};

}
