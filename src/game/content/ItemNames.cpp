/*
 * Finds the text that names an item, by its id and amount. Some kinds go through GetNameData,
 * which can choose a text for several; the others, apart from one blueprint, have a single text
 * whatever the amount. An id without a case gives an empty StringData, so a new item needs its
 * line in the switch.
 */
#include "game/content/ItemNames.h"

#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"

namespace game {

// For shopText_0 and an amount of 3 this takes shopText_0_many if that text exists, else
// shopText_0. Amounts of 0 and 1 take the plain id without looking.
StringData GetNameData(const std::string& id, int amount) {
    const std::string many = id + "_many";
    return StringManager::GetData(amount > 1 && StringManager::Has(many) ? many : id);
}

StringData GetItemNameData(int itemId, int amount) {
    switch (itemId) {
    case Constants::DIAMOND_ID: return StringManager::GetData("diamonds_id");
    case Constants::GOLD_ID: return StringManager::GetData("gold_id");
    case Constants::RECHARGER_ITEM_ID: return GetNameData("shopText_0", amount);
    case Constants::SUPPLIES_ID: return StringManager::GetData("shopText_1");
    case Constants::CRYSTAL_BULLET_ITEM_ID: return GetNameData("shopText_2", amount);
    case Constants::SNIPER_RIFLE_BLUEPRINT:
        // Here the special text is the one for exactly 1; an amount of 0, the default, gets the
        // general name.
        return StringManager::GetData(amount == 1 ? "blueprints_one" : "blueprints_id");
    case Constants::SHOTGUN_RIFLE_BLUEPRINT: return StringManager::GetData("blueprints_shotgun");
    case Constants::ASSAULT_RIFLE_BLUEPRINT: return StringManager::GetData("blueprints_assault");
    case Constants::RARE_LOOT_BOX: return GetNameData("lootbox_rare_name", amount);
    case Constants::EPIC_LOOT_BOX: return GetNameData("lootbox_epic_name", amount);
    case Constants::LEGENDARY_LOOT_BOX: return GetNameData("lootbox_legendary_name", amount);
    case Constants::TIME_WARP_ITEM_ID: return GetNameData("shop_text_time_warp", amount);
    case Constants::EXTERMINATION_TOKEN_ID: return StringManager::GetData("Extermination Token");
    case Constants::SURVIVAL_POINTS_ID: return StringManager::GetData("Survival Points");
    case Constants::FREE_BOX: return StringManager::GetData("freebox_name");
    case Constants::UNCOMMON_BOX: return GetNameData("lootbox_uncommon_name", amount);
    case Constants::XP_ID: return StringManager::GetData("popup_save_xp");
    case Constants::ENERGY_ID: return StringManager::GetData("shop_info_energy");
    case Constants::EXTERMINATION_ENERGY_ID: return StringManager::GetData("Extermination Energy");
    case Constants::PVP_CURRENCY: return StringManager::GetData("shop_tags");
    default: return {};
    }
}

}
