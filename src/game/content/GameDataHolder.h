// All shipped content: a dictionary for each table, read at the start and not changed after that.
//
//     const Gun* gun = GameDataHolder::GetGun(WeaponType::SniperRifle, 3);
//     const Mission* mission = global<GameDataHolder>().missions.Find(12);
//
// Include the header of the row that you use. A faulty cell is one line in the log; a missing table stays empty.
#pragma once

#include "engine/core/Dictionary.h"
#include "engine/core/Global.h"
#include "engine/core/Sequence.h"
#include "game/content/CharacterEqPart.h"
#include "game/content/ShopItemTypes.h"
#include "game/content/UpgradableParts.h"
#include "game/content/WeaponType.h"

#include <array>

namespace game {

using namespace engine;

class Gun;
struct AchievementData;
struct AddonContentData;
struct BonusGiftAdRewards;
struct BossMission;
struct CharacterEquipmentContent;
struct DailyHunting;
struct DailyMissionData;
struct DailyQuestMod;
struct DailyRewardData;
struct Enemy;
struct EquipmentUpgradeContent;
struct ExterminationLocalRewards;
struct ExterminationMission;
struct Freebox;
struct IAPData;
struct LevelUpPrize;
struct LevelUpReward;
struct LootboxData;
struct Mission;
struct PerkLevelsContentData;
struct PerkSlotsContentData;
struct PermanentPerkContentData;
struct PositionRewards;
struct PvPCamouflageContent;
struct PvPDecalContent;
struct PvPLeagueAI;
struct PvpAIData;
struct RankRangeData;
struct SensitivityData;
struct ShopItemData;
struct SpecialOffer;
struct SurvivalMission;
struct TemporaryPerkContentData;
struct WantedMission;
struct WeaponPart;

struct GameDataHolder {
    GameDataHolder();
    ~GameDataHolder();

    bool initialized = false;        // all tables are read
    bool useDownloadedData = false;  // the tuning values in use are a newer copy

    // By the row's id unless said otherwise.
    Dictionary<int, Gun> sniperRifles, shotguns, assaultRifles;
    std::array<Dictionary<WeaponType, Dictionary<int, WeaponPart>>, 6> weaponParts;  // of each UpgradableParts
    Dictionary<int, AddonContentData> weaponAddons;                                  // by position

    Dictionary<int, Mission> missions;
    Dictionary<int, BossMission> bosses;
    Dictionary<int, WantedMission> wantedMissions;
    Dictionary<int, SurvivalMission> survivalMissions;
    Dictionary<int, ExterminationMission> exterminationMissions;
    Dictionary<int, DailyHunting> dailyHuntingMissions;
    Dictionary<int, Enemy> enemies;
    Dictionary<int, std::vector<int>> enemiesOnMap;  // by map
    Dictionary<int, SensitivityData> sensitivities;  // by position

    Dictionary<int, DailyMissionData> dailyMissions;
    Dictionary<int, DailyQuestMod> dailyQuestMod;
    Dictionary<std::string, AchievementData> achievements;  // in their order
    Dictionary<int, PositionRewards> survivalRewards, exterminationRewards;
    Dictionary<int, ExterminationLocalRewards> exterminationModeRewards;

    Dictionary<int, DailyRewardData> dailyRewards;
    Dictionary<int, LevelUpPrize> levelUpPrizes;  // by level
    Dictionary<int, LevelUpReward> levelUpAds;
    Dictionary<int, BonusGiftAdRewards> bonusGiftAdRewards;
    Dictionary<int, Freebox> freebox;
    Dictionary<int, LootboxData> lootboxData;  // by position
    Dictionary<std::string, IAPData> iaps;
    Dictionary<int, ShopItemData> shopItems;
    Dictionary<ShopItemTypes, Dictionary<int, ShopItemData>> shopGroups;  // each by order
    Dictionary<int, SpecialOffer> specialOffers;

    Dictionary<int, PermanentPerkContentData> permanentPerks;
    Dictionary<int, TemporaryPerkContentData> temporaryPerks;
    Dictionary<int, PerkSlotsContentData> characterPerkSlots;
    Dictionary<int, PerkLevelsContentData> characterPerkLevels;                                  // by level
    Dictionary<CharacterEqPart, Dictionary<int, CharacterEquipmentContent>> characterEquipment;  // each by order
    Dictionary<int, EquipmentUpgradeContent> equipmentUpgrades;                                  // by route
    Dictionary<int, PvPCamouflageContent> camouflages;
    Dictionary<int, PvPDecalContent> decals;

    Dictionary<int, PvpAIData> aiData;
    Dictionary<int, PvPLeagueAI> leagueAI;
    Dictionary<int, RankRangeData> rankData;  // by position
    std::vector<std::string> botNames;

    static Sequence InitC();  // a few frames
    static void Init();       // in one go

    // None when there is no such.
    static const Gun* GetGun(WeaponType type, int id);
    static const Gun* GetGunByOrder(WeaponType type, int orderID);
    static const WeaponPart* GetCurrentPart(WeaponType type, int gunID, UpgradableParts part, int level);
    static const ShopItemData* GetShopItem(ShopItemTypes type, int order);
    static const CharacterEquipmentContent* GetCharacterEquipment(CharacterEqPart partType, int order);

    static int GetWeaponCount(WeaponType type);
    static int GetPartID(int gunID, int level) { return level + gunID * 6 - 6; }
    static int GetShopItemCount(ShopItemTypes type);

private:
    const Dictionary<int, Gun>* Guns(WeaponType type) const;
};

}

extern template game::GameDataHolder& engine::global<game::GameDataHolder>();
