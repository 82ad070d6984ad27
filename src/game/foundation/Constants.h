// Numbers that the whole game shares. Item ids stand in saved states and in tables: they never change.
#pragma once

#include "engine/core/Maths.h"

#include <string_view>

namespace game::Constants {

inline constexpr int DIAMOND_ID = 1;
inline constexpr int XP_ID = 2;
inline constexpr int GOLD_ID = 3;
inline constexpr int RECHARGER_ITEM_ID = 4;
inline constexpr int SUPPLIES_ID = 5;
inline constexpr int CRYSTAL_BULLET_ITEM_ID = 6;
inline constexpr int ENERGY_ID = 7;
inline constexpr int EXTERMINATION_ENERGY_ID = 8;
inline constexpr int SNIPER_RIFLE_BLUEPRINT = 9;
inline constexpr int SHOTGUN_RIFLE_BLUEPRINT = 10;
inline constexpr int ASSAULT_RIFLE_BLUEPRINT = 11;
inline constexpr int RARE_LOOT_BOX = 12;
inline constexpr int EPIC_LOOT_BOX = 13;
inline constexpr int LEGENDARY_LOOT_BOX = 14;
inline constexpr int TIME_WARP_ITEM_ID = 15;
inline constexpr int EXTERMINATION_TOKEN_ID = 16;
inline constexpr int SURVIVAL_POINTS_ID = 17;
inline constexpr int FREE_BOX = 18;
inline constexpr int UNCOMMON_BOX = 19;
inline constexpr int TUTORIAL_MAGAZINE_MOD = 21;
inline constexpr int PVP_CURRENCY = 25;
inline constexpr int ITEM_PERMANENT_ID = 26;
inline constexpr int ITEM_TEMPORARY_ID = 27;

// Boxes were items once; each has a lootbox now. 0 for every other item.
constexpr int GetLootboxOfItem(int itemId) {
    switch (itemId) {
    case UNCOMMON_BOX: return 32;
    case RARE_LOOT_BOX: return 33;
    case EPIC_LOOT_BOX: return 34;
    case LEGENDARY_LOOT_BOX: return 35;
    default: return 0;
    }
}
inline constexpr int TUTORIAL_BOX = 36;  // a lootbox

inline constexpr int SNIPER_RIFLES_COUNT = 15;
inline constexpr int SHOTGUNS_COUNT = 10;
inline constexpr int ASSAULT_RIFLES_COUNT = 10;
inline constexpr int MOST_WEAPON_LEVELS = 10;                 // more than any has; guards tables and saved states
inline constexpr int PARTS_UPGRADE_COUNT = 6;                 // upgradable parts of a weapon, and the levels of each
inline constexpr int premiumGunsArray[] = {6, 9, 15, 12, 1};  // the premium sniper rifle of each tier

inline constexpr int TIERS_COUNT = 5;
inline constexpr int MISSIONS_PER_TIER = 30;
inline constexpr int BOSSES_PER_TIER = 6;
inline constexpr int WANTED_MISSIONS_PER_TIER = 10;
inline constexpr int SURVIVALS_PER_TIER = 3;  // by difficulty
inline constexpr int PVP_LEAGUE_COUNT = 8;
inline constexpr int PVP_THROPHIES = 28;         // the trophy among the icons of the text font
inline constexpr int FREE_DIAMOND_ORDER_ID = 6;  // the diamond row whose amount a reward video gives

inline constexpr int maxEnemiesOnMap = 10;
inline constexpr engine::Vec3 bossScale{1.2f, 1.2f, 1.2f};
inline constexpr int terrainLayer = 17;
inline constexpr int enemyLayer = 19;

inline constexpr float syncDelay = 0.5f;  // between players
inline constexpr float canvasScalerHeight = 768;
inline constexpr std::string_view greenTextColorHash = "#03CB5DFF";

inline constexpr int CONNECTION_ERROR_CODE = 10001;
inline constexpr int AD_INTERUPTED_ERROR_CODE = 10002;
inline constexpr int LEVEL_ERROR_CODE = 10003;  // a level could not be set up

inline constexpr int versionCode = 1;        // of the program, for services that count its versions
inline constexpr float appVersion = 1.073f;  // of the saved state

}
