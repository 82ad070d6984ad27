// A perk card. A permanent one levels up by moving on to the next row: its id is (type - 1) * 15 + level, that of a
// temporary one (type - 1) * 5 + level.
#pragma once

#include "game/content/PerkCategory.h"
#include "game/content/PerkTypes.h"
#include "game/content/Quality.h"
#include "game/content/TSVData.h"

namespace game {

struct StringData;

Quality GetPerkQuality(PerkCategory category, int level);  // those that run out rise faster

struct PerkContentData {
    int id = 0;
    int levelId = 0;
    PerkTypes type = PerkTypes::None;
    PerkCategory cat = PerkCategory::Any;
    float passiveEffect = 0;               // percent, of types that always help
    float procChance = 0, procEffect = 0;  // percent, of types that help by chance; a wound takes health
    float procDuration = 0;                // seconds

    StringData GetNameData() const;
    StringData GetDescriptionData() const;

    static constexpr std::string_view streamName = "Character.Equipment.PerkContentData";
    template<class Visit> void EachMember(Visit visit) {
        visit("id", id);
        visit("levelId", levelId);
        visit("type", type);
        visit("cat", cat);
        visit("passiveEffect", passiveEffect);
        visit("procChance", procChance);
        visit("procEffect", procEffect);
        visit("procDuration", procDuration);
    }

protected:
    void LoadData(const TSVRow& row, const std::string& prefix);
};

struct PermanentPerkContentData : PerkContentData {
    void LoadData(const TSVRow& row);
    static const PermanentPerkContentData* Get(int id);  // none when there is no such
};

struct TemporaryPerkContentData : PerkContentData {
    int TemporaryDuration = 0;  // seconds

    void LoadData(const TSVRow& row);
    static const TemporaryPerkContentData* Get(int id);  // none when there is no such
};

}
