/*
 * Takes a chosen hunt through its tests and starts its level. Hunt asks for energy first, then for
 * what the rifle must have, then for what it should have; each failure ends in a popup instead of
 * the level. LoadMapLevel does the rest: it selects the mission, pays for it, notes what was
 * played and calls the loader. StartFirst and StartWanted go to it directly, past the tests.
 */
#include "game/pages/map/MissionLaunch.h"

#include "game/ads/AdManager.h"
#include "game/character/CharacterStats.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/Mode.h"
#include "game/content/ModificatorsManager.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/hunt/BaseLoader.h"
#include "game/hunt/BossMapLoader.h"
#include "game/hunt/MapLoader.h"
#include "game/level/GameMissionData.h"
#include "game/menu/MenuControl.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/modes/MissionRequirements.h"
#include "game/pages/map/RequirementPopups.h"
#include "game/pages/map/StagePane.h"
#include "game/player/EquippedGun.h"
#include "game/player/Lesson.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"
#include "game/player/WeaponStats.h"
#include "game/services/ModeAnalytics.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupFactory.h"

#include "engine/core/Background.h"
#include "engine/core/Log.h"

namespace game {

namespace {

// The rifle is set before the menu opens the upgrades, so that it is known by then. Without a menu
// only the number is kept.
void GoToArmory(int gunID) {
    global<MenuFlowTrigger>().forcedGunID = gunID;
    if (const auto menu = MenuControl::Instance()) menu->ShowWeaponUpgrades();
}

// Only changes the rifle and draws the pane again. The hunt doesn't start by itself: the player
// has to press once more, and the tests run anew.
void EquipGun(int gunID) {
    PlayerWeapons::EquipWeapon(WeaponType::SniperRifle, gunID);
    if (const auto menu = MenuControl::Instance()) menu->RefreshCurrentPane();
}

void GoToEquippedWeapon() {
    Lesson::Tell(Happened::SentToArmory);
    GoToArmory(EquippedGun::Get()->gunID);
}

// Hunts when the rifle has all that is asked for. Else the player is led to what would help: another rifle that he
// owns, one to buy, or better parts. What is only recommended he may pass over.
void TestRequirements(const std::shared_ptr<GameMissionData>& mission, bool isRequired) {
    using Status = MissionRequirements::RequirementsStatus;
    // Read anew on each call, so a rifle equipped since the last press is the one that is tested.
    const auto inHand = EquippedGun::Get();
    // One switch serves two rounds: what is required comes first, and when that is fulfilled the
    // function calls itself for what is recommended. It can't go deeper, as the second round loads
    // the level.
    const auto [status, better] = isRequired
                                      ? MissionRequirements::CheckWeaponRequiredCondition(*mission, inHand.get())
                                      : MissionRequirements::CheckWeaponRecommendedCondition(*mission, inHand.get());
    const MissionRequirementsData& needs = isRequired ? mission->missionRequired : mission->missionRecommended;
    Callback<> hunt;
    // In the round of what is required this stays empty, so the popups get no way to hunt
    // regardless. The lambda holds the mission itself, which therefore lives as long as the popup
    // may call it.
    if (!isRequired) hunt = {nullptr, [mission] { MissionLaunch::LoadMapLevel(mission); }};
    switch (status) {
    case Status::Fullfilled:
        return isRequired ? TestRequirements(mission, false) : MissionLaunch::LoadMapLevel(mission);
    case Status::NeedUpgrade: return RequirementPopups::UpgradeRecommended(needs, &GoToEquippedWeapon, hunt);
    case Status::EquipGun:
        // Gets no hunt callback in either round; its one action is to equip the better rifle.
        return RequirementPopups::EquipWeapon(*mission, better, {nullptr, [better] { EquipGun(better); }});
    case Status::NoWeapon:
    case Status::BuyGun:
        if (const auto rifle = MissionRequirements::FindWeaponWithRequirements(*mission))
            RequirementPopups::BuyBetterWeapon(needs, *rifle, {nullptr, [rifle] { GoToArmory(*rifle); }}, hunt);
        return;
    case Status::LockTier: return;
    }
}

// What the scene of a hunt is made of is read while the loading screen still closes.
void PrepareLevel(const std::string& scene) {
    // One background task for each part. Each takes its own copy of the name, since the loop's
    // strings are gone before a task may run.
    for (const std::string& part : {std::string("SoundEnemyManager"), "maps/" + scene, std::string("level/Campaign")})
        RunInBackground([part] { global<Scenes>().FindTemplate(part); });
}

}

// Energy is tested before the rifle, so nobody is sent to the armory for a hunt that he can't pay.
// A mode that lends its rifle skips both rounds of the rifle's test. Nothing is spent here.
void MissionLaunch::Hunt(const std::shared_ptr<GameMissionData>& mission) {
    if (!mission) return;
    if (!CheckEnergy(*mission))
        return PopupFactory::ShowNotEnoughResourcePopup(mission->GetMode().energy, mission->energyCost);
    if (mission->GetMode().lendsRifle) LoadMapLevel(mission);
    else TestRequirements(mission, true);
}

bool MissionLaunch::CheckEnergy(const GameMissionData& mission) {
    // Until the lesson is over lack of energy holds nobody up. After it, having exactly the cost
    // is enough.
    if (!global<Lesson>().isOver) return true;
    return PlayerItems::Get(mission.GetMode().energy) >= mission.energyCost;
}

void MissionLaunch::LoadMapLevel(const std::shared_ptr<GameMissionData>& mission, bool isTest) {
    if (!mission || BaseLoader::Instance()) return;  // a second press finds the first one's loading screen
    // Must come after the test above: a second press must neither change the selection nor pay
    // again.
    GameMissionData::Selected() = mission;
    if (!isTest) AdManager::CountLevelStart();
    global<Global>().levelToLoad = Global::GetMapName(mission->levelID);
    PrepareLevel(global<Global>().levelToLoad);
    // This save comes before the marks of the daily hunt and of extermination are set below, so
    // those rely on the quick save further down, which has to stay behind them.
    PlayerPrefsController::ForceSavePrefs();
    PlayFabConnection::KeepCopy();
    PlayerItems::Spend(mission->GetMode().energy, mission->energyCost);
    if (mission->IsDaily()) {
        PrefsContainer& prefs = PlayerData::Prefs();
        global<PlayerData>().currentDailyHuntID = -1;
        prefs.dailyLastPlayedGunID = mission->dailyGunID;
        prefs.lastPlayedDailyHuntID = mission->id;
    }
    // Kept for each map apart. Tiers count from 1 and the array from 0: on map 3 the id goes to
    // place 2.
    if (mission->type == MissionModes::Extermination)
        PlayerData::Prefs().lastPlayedExtermination[std::size_t(StagePane::GetCurrentTierNo()) - 1] = mission->id;
    CharacterStats::Calculate();
    ModeAnalytics::SendGameStart(mission->type);
    PlayerPrefsController::QuickSavePrefs();
    // Comes last, when the selection, the level's name and the prefs are all set.
    if (mission->IsBoss()) BossMapLoader::Load(false);
    else MapLoader::Load(false);
}

// Lends a rifle of level 1, whose number comes from the settings, and starts mission 1 without the
// tests of Hunt. That mission has to be in the table, for the row is used without a check.
void MissionLaunch::StartFirst() {
    OwnedGunData gun(WeaponType::SniperRifle, ModificatorsManager::GetInt("TutorialGunID"));
    gun.weaponLevel = 1;
    EquippedGun::Lend(WeaponStats::GetOwnedWeaponStats(gun));
    const auto mission = std::make_shared<GameMissionData>(*global<GameDataHolder>().missions.Find(1));
    // This is an object of its own, so the table's row keeps its price.
    mission->energyCost = 0;
    LoadMapLevel(mission);
}

bool MissionLaunch::StartWanted() {
    // Reads the wish and clears it in one step, so it is served once, even when its number turns
    // out to be unknown.
    const int id = std::exchange(global<MissionLaunch>().wantedMission, 0);
    if (id == 0) return false;
    const Mission* row = global<GameDataHolder>().missions.Find(id);
    if (!row) {
        global<Log>().Write("there is no story mission " + std::to_string(id));
        // An unknown number gives the same answer as no wish, and the caller can go on as usual.
        return false;
    }
    EquippedGun::TakeBack();
    // The requirements are passed over, but the mission keeps its price, which LoadMapLevel takes.
    LoadMapLevel(std::make_shared<GameMissionData>(*row));
    return true;
}

}
