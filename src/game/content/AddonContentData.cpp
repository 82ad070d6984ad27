/*
 * Reads addons from the table, adds up their effects and words their names and descriptions. The
 * texts go through one table of kinds, which ties each type to its text ids and to the field
 * holding its value. A type or quality outside the known range gets a fixed placeholder text
 * instead of a lookup.
 */
#include "game/content/AddonContentData.h"

#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"

namespace game {

namespace {

// The member pointer names the one field that the description quotes for this kind.
struct Kind {
    const char *nameId, *descriptionId;
    float AddonContentData::* value;
};

// The rows must stay in the order of AddonType, which starts at 1: MagazineMod is 5 and takes row
// 4. A type of 0 and the kinds 7 to 9 have no row and give null.
const Kind* KindOf(AddonType type) {
    static constexpr Kind kinds[] = {
        {"mod_type_damage", "mod_description_dmg", &AddonContentData::dmgMod},
        {"mod_type_stability", "mod_description_stability", &AddonContentData::stabilityMod},
        {"mod_type_zoom", "mod_description_max_zoom", &AddonContentData::maxZoomMod},
        {"mod_type_reload", "mod_description_reload", &AddonContentData::reloadMod},
        {"mod_type_magazine", "mod_description_magazine", &AddonContentData::magazineMod},
        {"mod_type_life_detection", "mod_description_life_detection", &AddonContentData::lifeDetectionMod},
    };
    const int index = int(type) - 1;
    return index >= 0 && index < int(std::size(kinds)) ? &kinds[index] : nullptr;
}

}

void AddonContentData::LoadData(const TSVRow& row) {
    row.Read({{"id", id},
              {"mod", addonType},
              {"quality_lvl", quality},
              {"cost_id2", diamondCost},
              {"upgr_dmg", dmgMod},
              {"upgr_max_zoom", maxZoomMod},
              {"upgr_stability", stabilityMod},
              {"upgr_reload_time", reloadMod},
              {"upgr_magazine_size", magazineMod},
              {"upgr_max_life_detection", lifeDetectionMod}});
}

const AddonContentData* AddonContentData::Get(int id) { return global<GameDataHolder>().weaponAddons.Find(id); }

// Adds only the six effects; id, type, quality and cost stay those of the object added to. A sum
// begun from a default object therefore has type 0 and no name of its own.
void AddonContentData::Sum(const AddonContentData& addonData) {
    dmgMod += addonData.dmgMod;
    maxZoomMod += addonData.maxZoomMod;
    stabilityMod += addonData.stabilityMod;
    reloadMod += addonData.reloadMod;
    magazineMod += addonData.magazineMod;
    lifeDetectionMod += addonData.lifeDetectionMod;
}

std::string AddonContentData::AddonTypeString() const {
    const Kind* kind = KindOf(addonType);
    return kind ? StringManager::Get(kind->nameId) : "-No name";
}

std::string AddonContentData::AddonQuality() const {
    // Saved or loaded numbers may lie outside the enum's named values, so the range is checked
    // before the name is asked for.
    const bool isKnown = quality >= Quality::Common && quality <= Quality::Legendary;
    return isKnown ? QualityName(quality) : "-No quality";
}

StringData AddonContentData::GetAddonName() const {
    return StringManager::GetData("mod_name", {AddonQuality(), AddonTypeString()});
}

std::string AddonContentData::GetAddonDescription() const {
    const Kind* kind = KindOf(addonType);
    // Reads from this addon the field that its kind points to, so a ReloadMod addon quotes its
    // reloadMod.
    return kind ? StringManager::Get(kind->descriptionId, {this->*kind->value}) : "-No descrption";
}

}
