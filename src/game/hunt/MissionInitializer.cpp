/*
 * Builds a hunt once the level's scene runs, and rebuilds it for another try. SetUp awaits
 * InitScene, which copies the selected mission into the level, and then InitMission, which resets,
 * arms, loads the animals, places the player and reports to the waiting loader. Each step relies
 * on those before it, and a failure in either part is reported to the loader instead. Restart
 * repeats the cheap steps at once, without loading the rifle or the animals again.
 */
#include "game/hunt/MissionInitializer.h"

#include "game/content/RemoteConfigHelper.h"
#include "game/enemies/AlertManager.h"
#include "game/enemies/MissionEnemyBundles.h"
#include "game/enemies/MissionProgressController.h"
#include "game/enemies/MissionSpawner.h"
#include "game/enemies/SpawnController.h"
#include "game/hud/GameGUI.h"
#include "game/hud/InfraVisionHelper.h"
#include "game/hud/MissionGUIController.h"
#include "game/hud/SurvivalCombo.h"
#include "game/hunt/BaseLoader.h"
#include "game/hunt/GameController.h"
#include "game/hunt/GameInitializer.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/level/TemporaryData.h"
#include "game/player/EquippedGun.h"
#include "game/player/OwnedGunData.h"
#include "game/player/WeaponStats.h"
#include "game/weapons/PlayerSpawnHelper.h"

#include "engine/core/Describe.h"

namespace game {

void MissionInitializer::Started() { Start(SetUp()); }

Sequence MissionInitializer::SetUp() {
    // The checks below throw instead of returning, so one place turns each failure into a fault
    // report and a failed level.
    try {
        co_await InitScene();
        co_await InitMission();
    } catch (const std::exception&) {
        ReportFault(GetKeeper(), "setting up the level");
        BaseLoader::LevelFailed("the level can't be set up");
    }
}

Sequence MissionInitializer::InitScene() {
    co_await NextFrame();  // all parts of the level have started
    if (!GameMissionData::Selected()) throw std::runtime_error("no mission is selected");
    // The level plays its own copy, so another selection during the hunt doesn't change the
    // mission under it.
    Level::Current()->thisMission = std::make_shared<GameMissionData>(*GameMissionData::Selected());
    global<TemporaryData>().lastPlayedMission = Level::MissionType();
    Level::Current()->streak->Init(Level::MissionType());
    co_await NextFrame();
    co_await GameInitializer::InitScene();
    Level::Current()->missionDisplay->Init();
}

Sequence MissionInitializer::InitMission() {
    ResetHandler::ResetAll();
    const auto animals = Level::Current()->pools;
    co_await InitGun();
    Level::Current()->display->LateInit();
    co_await animals->LoadMissionEnemyBundles(*Level::Mission());
    // Checked before the player is placed, because this prefab is what the loader receives at the
    // end.
    if (!animals->GetEnemyPrefab(Level::Mission()->GetMainTargetEnemyID()))
        throw std::runtime_error("the animal is missing");
    global<GameStatusHolder>().loseReason = LoseReason::NotDefined;
    co_await NextFrame();
    Level::Current()->places->SpawnPlayer(Level::Mission()->playerSpawnID);
    co_await NextFrame();
    Level::Current()->spawner->PrepareSpawner(*Level::Mission());
    co_await NextFrame();
    SetObjectives();
    Level::Current()->play->PreGamePage();
    co_await Level::Current()->display->PreRender();
    co_await NextFrame();
    const int target = Level::Mission()->GetMainTargetEnemyID();
    // Tells the loader only after the look-out page is set and the display has been rendered once,
    // so that it doesn't uncover a half-built level.
    BaseLoader::LevelStands(animals->GetEnemyPrefab(target));
    auto& ready = global<Events>().OnEnd;
    ready.Raise(animals->GetEnemyPrefab(target), target);
    // Listeners hear of one set-up only. Those who want the next one must add themselves again.
    ready.Clear();
}

Sequence MissionInitializer::InitGun() {
    // A mode that lends a rifle ignores the equipped one, so such a hunt doesn't depend on what
    // the player carries.
    const std::shared_ptr<const WeaponStats> gun = Level::GetMode().lendsRifle ? GetDailyGun() : EquippedGun::Get();
    if (!gun) throw std::runtime_error("the player has no rifle");
    co_await GameInitializer::InitGun(*gun);
    const float more = Level::Mission()->IsSecondHunt() ? global<RemoteConfigHelper>().tutorialM2LifeDetectionDelay : 0;
    // The rifle's time, the mission's bonus and the second hunt's extra add up: 10, 5 and 3 give
    // 18, and other hunts leave out the last.
    Level::Current()->heatVision->SetInfravisionTimer(gun->gunStats.lifeDetectionTime +
                                                      Level::Mission()->bonusLifeDetection + more);
}

std::shared_ptr<WeaponStats> MissionInitializer::GetDailyGun() const {
    // The loaned rifle exists only as this local record, from which the stats are made. Nothing is
    // written to the player's own guns.
    OwnedGunData gun;
    gun.gunID = Level::Mission()->dailyGunID;
    gun.weaponType = WeaponType::SniperRifle;
    gun.weaponLevel = 1;
    gun.MaxGun();
    auto stats = std::make_shared<WeaponStats>(WeaponStats::GetOwnedWeaponStats(gun));
    // Replaces the scope from the computed stats with the one for scopeUpgrade.
    stats->scopeSlot = WeaponStats::GetScopeSlot(scopeUpgrade);
    return stats;
}

void MissionInitializer::SetObjectives() {
    Level::Current()->progress->SetObjectives(Level::Mission()->targetsToKill, Level::Mission()->killType,
                                              Level::Mission()->spawns.CountTargets());
}

// Runs through in one go and relies on a finished SetUp, since it uses the rifle, mission and
// animals that are already loaded. As in InitMission, the reset comes first and the player is
// placed before the spawner is prepared.
void MissionInitializer::Restart(bool keepsProgress) {
    ResetHandler::ResetAll();
    Level::Current()->heatVision->ResetInfravision();
    global<GameStatusHolder>().loseReason = LoseReason::NotDefined;
    Level::Current()->places->SpawnPlayer(Level::Mission()->playerSpawnID);
    Level::Current()->play->Init();
    Level::Current()->streak->Init(Level::MissionType());
    Level::Current()->spawner->PrepareSpawner(*Level::Mission());
    // Setting the objectives starts the count anew, so a bought second try skips it and its
    // earlier kills stay.
    if (!keepsProgress) SetObjectives();
    Level::Current()->play->PreGamePage();
    Level::Current()->play->InitPlayer();  // no loading screen covers the map
}

void MissionInitializer::SwitchToPreGame() { Restart(false); }
void MissionInitializer::SwitchToPreGameRestart() { Restart(true); }

DESCRIBE(MissionInitializer, Component) {
    FIELDS(scopeUpgrade);
    OPERATIONS(SwitchToPreGame);
}

}
