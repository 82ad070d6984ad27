#include "WholeEngine.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "game/content/GameDataHolder.h"
#include "game/enemies/AlertManager.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/GroundNavPointEnemyController.h"
#include "game/enemies/MissionEnemyBundles.h"
#include "game/enemies/NavPointRoute.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/GlobalHelper.h"
#include "game/level/GameController.h"
#include "game/level/GameMissionData.h"
#include "game/tutorial/TutorialManager.h"

using namespace tests;
using namespace game;

namespace {

// Flat ground, the player at 0, two herds around their meadows, two exits and two ways to the player.
constexpr const char* field = R"(
- name: Ground
  layer: 17
  BoxCollider: {size: [600, 2, 600], centre: [0, -1, 0]}
- {name: Enemies, from: level/Enemies}
- {name: Pools, MissionEnemyBundles: {}}
- name: Routes
  RouteHolder: {navPointSpawnDict: {1: Left, 2: Right}}
  children:
  - name: Left
    NavPointRoute: {}
    children:
    - {name: P1, at: [-30, 0, 60], NavPoint: {nextPoints: ../P2, attackPoints: ../A1, idle: yes, stoppable: yes}}
    - {name: P2, at: [-10, 0, 70], NavPoint: {nextPoints: [../P3, ../E1], idle: yes, stoppable: yes}}
    - {name: P3, at: [-14, 0, 95], NavPoint: {nextPoints: [../P4, ../F1], idle: yes, stoppable: yes}}
    - {name: P4, at: [-38, 0, 85], NavPoint: {nextPoints: ../P1, idle: yes, stoppable: yes}}
    - {name: E1, at: [10, 0, 100], NavPoint: {nextPoints: ../E2}}
    - {name: E2, at: [60, 0, 140], NavPoint: {}}
    - {name: F1, at: [-20, 0, 130], NavPoint: {nextPoints: ../F2}}
    - {name: F2, at: [-70, 0, 150], NavPoint: {}}
    - {name: A1, at: [-25, 0, 40], AttackPoint: {nextPoints: ../A2}}
    - {name: A2, at: [-12, 0, 25], AttackPoint: {}}
  - name: Right
    NavPointRoute: {}
    children:
    - {name: P1, at: [20, 0, 60], NavPoint: {nextPoints: ../P2, attackPoints: ../A1, idle: yes, stoppable: yes}}
    - {name: P2, at: [42, 0, 66], NavPoint: {nextPoints: [../P3, ../E1], idle: yes, stoppable: yes}}
    - {name: P3, at: [40, 0, 88], NavPoint: {nextPoints: ../P4, idle: yes}}
    - {name: P4, at: [18, 0, 84], NavPoint: {nextPoints: [../P1, ../F1], idle: yes, stoppable: yes}}
    - {name: E1, at: [70, 0, 90], NavPoint: {nextPoints: ../E2}}
    - {name: E2, at: [60, 0, 150], NavPoint: {}}
    - {name: F1, at: [0, 0, 110], NavPoint: {nextPoints: ../F2}}
    - {name: F2, at: [-60, 0, 160], NavPoint: {}}
    - {name: A1, at: [20, 0, 38], AttackPoint: {nextPoints: ../A2}}
    - {name: A2, at: [10, 0, 24], AttackPoint: {}}
)";

class HerdTest : public WholeEngine {
protected:
    HerdTest() {
        WriteFile("scenes/Field", field);
        GameDataHolder::Init();
        global<TutorialManager>().step = TutorialStep::MainTutorialFinished;
        global<Scenes>().Load("Field");
        Frames(3, 0.02);
    }
    void Release(std::vector<BaseRouteData> herds) {
        mission.spawns.singleSpawn = std::move(herds);
        const auto pools = MissionEnemyBundles::Instance();
        pools->Start(pools->LoadMissionEnemyBundles(mission));
        Frames(10, 0.02);
        SpawnController::Instance()->PrepareMissionSpawners(mission);
        Frames(1, 0.02);
        global<GameController::Events>().onGameStart.Raise();
    }
    static std::vector<Ref<GroundNavPointEnemyController>> Animals() { return FindAll<GroundNavPointEnemyController>(); }

    GameMissionData mission;
};

TEST_F(HerdTest, Watch) {
    global<Log>().isShown = true;
    Release({{1, false, {{2}, {2}, {3}, {2}}}, {2, false, {{4}, {5}, {2}}}});
    const int alarm = std::atoi(std::getenv("ALARM"));
    for (int i = 0; i < 60 * (alarm + 40); ++i) {
        if (i == 60 * alarm) AlertManager::Instance()->Alert();
        Frames(1, 1 / 60.0);
        const auto all = Animals();
        if (i % 60 == 0 && std::getenv("TALK")) {
            std::printf("%d:", i / 60);
            for (const auto& a : all)
                std::printf("  %d(%.1f %.1f) v%.0f s%d m%d", a->stats.id, a->Owner().Position().x, a->Owner().Position().z,
                            a->enemyAnimator->Speed(), int(a->GetAlertState()), int(a->moveType));
            std::puts("");
        }
        for (std::size_t x = 0; x < all.size(); ++x)
            for (std::size_t y = x + 1; y < all.size() && i % 30 == 0; ++y) {
                const auto &a = all[x], &b = all[y];
                const float d = Distance(a->Owner().Position(), b->Owner().Position());
                if (d < (a->length + b->length) / 4 && a->GetDistanceToPlayer() > 12)
                    std::printf("   close %d/%d %d/%d %.1f at %.1f s  v %.0f %.0f\n", int(x), a->stats.id, int(y), b->stats.id, d, i / 60.0, a->enemyAnimator->Speed(), b->enemyAnimator->Speed());
            }
    }
    for (const auto& fault : Faults()) std::puts(fault.c_str());
}

}
