// A small level: flat ground, a shooter in its middle, what is needed to hit animals, and a mission against pack
// runners (enemy 3).
#pragma once

#include "engine/draw/Camera.h"
#include "game/Reach.h"
#include "game/SmallLevel.h"
#include "game/content/GameDataHolder.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/GroundNavPointEnemyController.h"
#include "game/enemies/HitBoxes.h"
#include "game/enemies/MissionEnemyBundles.h"
#include "game/enemies/MissionProgressController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Phase.h"
#include "game/hunt/GameController.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/meshcast/DRCM.h"
#include "game/meshcast/DRCS.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/GunController.h"
#include "game/weapons/Weapon.h"

namespace tests {

using namespace game;

class HuntTest : public SmallLevel {
protected:
    // The game data and the scene file must be there before the scene is loaded, and two frames
    // pass before its objects are looked up. The phase is entered last, when the mission and its
    // objectives are set.
    HuntTest() {
        GameDataHolder::Init();
        WriteFile("scenes/Hunt", R"(
name: Hunt
children:
- {from: SmallLevel}
- {name: MainCamera, at: [0, 1.7, 0], Camera: {fieldOfView: 20}}
- {name: Cameras, CameraHolder: {fpsCloseDistanceCamera: ../MainCamera}}
- {name: Ground, layer: 17, BoxCollider: {centre: [0, -0.5, 0], size: [1000, 1, 1000]}}
- {from: level/Hits}
)");
        global<Scenes>().Load("Hunt");
        Frames(2, 0.02);
        camera = FindObject("MainCamera");
        level = Level::Current();
        // Each test gets a mission of its own, so it may change it freely. What Mission() returns
        // is valid as long as the level holds this pointer.
        level->thisMission = std::make_shared<GameMissionData>();
        Mission().spawns.targetsID = {3};
        Mission().spawns.singleSpawn = {{.routeID = 1, .enemies = {{.enemyID = 3}}}};
        level->progress->SetObjectives(1000, HitBoxType::Any, 1000);  // it goes on
        Mission().extermination.maxBadgeReward = 1000;
        Reach(LevelPhase::Hunt);
    }
    GameMissionData& Mission() const { return *level->thisMission; }

    // As the level's spawner does it, but without a route: it stands and looks along z.
    Ref<NavPointEnemyController> Release(int id, Vec3 at) {
        const auto pools = Level::Current()->pools;
        // The table is built only if none is there yet. A test that changes the mode afterwards
        // has to call Init itself.
        if (!HitBoxes::Get(HitBoxType::BodyShot)) HitBoxes::Init();
        // The pools are loaded at the first need, from the mission as it stands then, and get five
        // frames to fill. The id must be among the spawns: a kind that wasn't loaded gives null,
        // and the lines below use the enemy at once.
        if (!pools->GetEnemyPrefab(id)) {
            pools->Start(pools->LoadMissionEnemyBundles(Mission()));
            Frames(5, 0.02);
        }
        const Ref<NavPointEnemyController> enemy = pools->GetEnemy(id);
        SpawnController::AddTargetEnemy(*enemy);
        enemy->UpdateStats(id, false, nullptr, 0, 0, 0, false);
        enemy->Owner().SetPosition(at);
        // The new place gets a few frames to take effect before a test aims at the animal or asks
        // it something.
        Frames(3, 0.02);
        return enemy;
    }
    void AimAt(Vec3 point) const { camera->LookAt(point); }
    // Starts from the camera as it is now, so AimAt has to come first.
    DRCRay Ray() const { return DRCRay(*camera); }

    Ref<Object> camera;
    Ref<Level> level;
};

}
