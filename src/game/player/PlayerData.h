// The player's state as the whole game reads and changes it. What has a rule is an operation here; plain values are
// read and changed in the state itself:
//
//     if (PlayerData::GetGold() >= price) PlayerData::SpendGold(price);
//     PlayerData::Prefs().totalShots += 1;
#pragma once

#include "engine/core/Date.h"
#include "engine/core/Event.h"
#include "engine/core/Global.h"
#include "game/content/CharacterEqPart.h"
#include "game/content/MissionModes.h"
#include "game/content/PerkTypes.h"
#include "game/content/UpgradableParts.h"
#include "game/player/ItemsBackpack.h"

#include <deque>

namespace game {

using namespace engine;

struct CharacterStats;
struct GameMissionData;
struct OwnedGunData;
struct PrefsContainer;
struct ProgressData;
struct TierProgress;
struct WeaponStats;

struct PlayerData {
    // Not saved: global<PlayerData>().activeMode.
    std::shared_ptr<WeaponStats> equippedGun;        // none: no weapon is equipped
    std::shared_ptr<CharacterStats> characterStats;  // in play; none before the first CalculateCharacterStats
    std::shared_ptr<GameMissionData> selectedMissionGameData;
    MissionModes activeMode = MissionModes::None;
    int currentDailyHuntID = 0;
    int loseCnt = 0, gameCount = 0;
    int latestPlayedTier = 0;
    std::deque<bool> lastMissionsSuccessRate;  // of the last ten, the newest last

    Event<> softChanged, hardChanged, pvpChanged;  // gold, diamonds, PvP currency
    Event<> onEnergyChanged, onExterminationEnergyChanged;
    Event<WeaponType, int, UpgradableParts> onPartImported;  // a delivery has come
    Event<WeaponType, int> onWeaponLevelImported;
    Event<CharacterEqPart, int> onCharacterPartImported;
    Event<> onGoalsChanged;  // an achievement has progress, or a goal's reward was claimed

    static PrefsContainer& Prefs();

    // Items by id. Currencies and energy keep their own rules, whichever way they come.
    static int GetItem(int id);
    static void SetItem(int id, int value);
    static void AddItem(int rewardID, int amount);
    static void AddRewardWithoutAnim(int rewardID, int amount);  // the top bar is not told; a negative amount is spent
    static void SpendItem(int id, int amount, bool raiseChangeEvent = true);

    static int GetGold();
    static int GetDiamonds();
    static int GetPvPCurrency();
    static void SetGold(int amount, bool raiseChangeEvent = true);
    static void SetDiamonds(int amount, bool raiseChangeEvent = true);
    static void SetPvPCurrency(int amount, bool raiseChangeEvent = true);
    static void AddGold(int amount, bool raiseChangeEvent = true);
    static void AddDiamonds(int amount, bool raiseChangeEvent = true);
    static void AddPvPCurrency(int amount, bool raiseChangeEvent = true);
    static void SpendGold(int amount, bool raiseChangeEvent = true);  // the sign of the amount does not matter
    static void SpendDiamonds(int amount, bool raiseChangeEvent = true);
    static void SpendPvPCurrency(int amount, bool raiseChangeEvent = true);

    static int GetEnergy();
    static int GetExterminationEnergy();
    static void SetEnergy(int energy);  // 0 to Global::MaximumEnergy
    static void SetExterminationEnergy(int energy);
    static void RefreshEnergy();  // full again

    static int BlueprintsOf(WeaponType type);  // their item
    static int GetOwnedBlueprints(WeaponType type);
    static void AddBlueprints(WeaponType type, int amount);
    static void UseBlueprints(WeaponType type, int amount);
    static void SetSurvivalPoints(int tierIndex, int amount);  // from 0
    static int GetSurvivalPoints(int tierIndex);

    // Weapons.
    static OwnedGunData* GetOwnedWeaponData(WeaponType type, int gunID);  // none for an unknown gun
    static int GetEquipedWeapon(WeaponType type);                         // 0: none
    static void EquipWeapon(WeaponType type, const OwnedGunData* ownedGun);
    static void LoadEquippedGun(WeaponType type);
    static void TryUpdateEquippedGun();  // in the menu, after its parts or addons have changed
    static void BuyWeapon(WeaponType type, int gunID);
    static void ImportWeaponLevelEnded(WeaponType type, int gunID);
    static void ImportPartEnded(WeaponType type, int gunID, UpgradableParts part);
    static void CheckUpgradeImports();
    static void ResetOwnedGuns();

    // Addons and perk cards of the backpack.
    static void PutAddonInSlot(WeaponType type, int gunID, int slotID, int addonID);
    static void RemoveAddonFromSlot(WeaponType type, int gunID, int slotID);
    static void AddonUsed(int addonID);
    static void AddAddon(int addonID, int amount);
    static void AddPermamentPerk(int perkId);
    static void AddTemporaryPerk(int perkId, int amount);

    // Character.
    static void CharacterPartImportEnded(CharacterEqPart type, int orderId);
    static const CharacterStats& CalculateCharacterStats();  // before each mission and match
    static void UpdateEquipment();
    static void UpdateDecalEqRating();
    static int GetDecalsEquipmentRating();
    static int GetEquipmentRatingWithDecals();

    // Progress on the map; tiers are 1 to 5.
    static void SetLatestTier(int tier);  // never lower
    static TierProgress& GetTierProgress(int tier);
    static int GetLastMissionsCompletedGlobal();  // the last story mission won; -1 before any
    static void AddMissionProgress(int tier, int missionID);
    static void AddLastBossUnlocked(int tier, int bossMissionNo);
    static void TryUnlockTier(int tier);
    static void SurvivalPlayed(int tier);
    static void ResetTier(int tier);
    static void ResetSurvival();

    static void ResetDailyMission();
    static void RenewDay();  // all that begins anew each day, when a new one has begun
    static ProgressData GetDailyMissionProgress(int dailyNo);
    static void AddDailyMissionProgress(int dailyNo, int delta);
    static bool IsDailyMissionReady(int dailyNo);  // to be claimed
    static void SetDailyMissionClaimed(int dailyNo);
    static void ReportDailyMissionCompleted(int missionNo);
    static int GetDailyHuntUnlockSecondsLeft();
    static void SetCurrentDailyHuntingMission(int id);

    // Bounties, by their keys.
    static int GetAchievementProgress(const std::string& key);
    static bool IsAchievementMaxed(const std::string& key);
    static int GetAchievementLevel(const std::string& key);
    static bool IsReadyToClaim(const std::string& key);
    static void AddBountyProgress(const std::string& key, int delta);
    static void SetBountyProgress(const std::string& key, int value);
    static void SaveAchievmentClaim(const std::string& key);

    static void SaveLastMissionResult(bool isCompleted);
    static void LoadLastMissionResults();
    static float GetAccuracy();  // 0 to 1
    static int GetBossCompleted();
    static void SetBossCompleted(int count);
};

}

extern template game::PlayerData& engine::global<game::PlayerData>();
