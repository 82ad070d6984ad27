// The animals of a level: who is there, who is a target, who is dying. It stands on the level's spawner object and
// holds the routes of its map. Animals belong to their pools; the lists only name them.
#pragma once

#include "engine/core/Dictionary.h"
#include "game/Precompiled.h"

namespace game {

class GroundNavPointEnemyController;
class NavPointEnemyController;
class NavPointRoute;
class RouteHolder;
struct CrossPoint;

class SpawnController : public Component {
public:
    using Enemies = std::vector<Ref<NavPointEnemyController>>;

    std::vector<Ref<RouteHolder>> newSpawners;  // by spawn group; those of the scene when the list is empty
    Dictionary<int, std::vector<Ref<GroundNavPointEnemyController>>> enemyGroups;  // of waves, by route
    std::vector<std::shared_ptr<CrossPoint>> crossPointList;                       // of the mission's routes

    void DisableShowcase();
    void EnableShadows();
    void LockOutlines();
    void UnlockOutlines();

    static void AddTargetEnemy(NavPointEnemyController& enemy);
    static void AddFakeEnemy(NavPointEnemyController& enemy);
    static void RemoveEnemy(NavPointEnemyController& enemy);     // it is dying
    static void EnemyDestroyed(NavPointEnemyController& enemy);  // it is gone
    static void Escaped(NavPointEnemyController& enemy);
    void DestroyEnemies();  // all back to their pools
    void DestroyLiving();
    // A film leaves out all others, or only who stands or lies close to the one that it shows, or walks there.
    void BeginFilm(const Ref<NavPointEnemyController>& shown, bool areOthersShown = false);
    static bool IsInFilm(const NavPointEnemyController& animal);
    void EndFilm();
    void ClearBody(int enemyID);  // the one that has lain longest where nobody sees it

    int TargetCount() const { return int(targetEnemyList.size()); }
    int FakeCount() const { return int(fakeEnemyList.size()); }
    int EnemyCount() const { return int(enemiesOnMap.size()); }  // the dead too
    const Enemies& GetTargetEnemies() const { return targetEnemyList; }
    const Enemies& GetFakeEnemies() const { return fakeEnemyList; }
    const Enemies& GetEnemiesOnMap() const { return enemiesOnMap; }  // the dead too
    Enemies GetAllHunters() const;
    Ref<GroundNavPointEnemyController> GetFirstTargetEnemyController() const;
    Ref<NavPointEnemyController> GetLastFallen() const;  // if it still lies there
    // Who is nearer than that: the nearest first, the dying too.
    Enemies OrderEnemies(float sceneHitDistance) const;

    void PrepareEnemyGroups(const std::vector<int>& routes);
    void AddEnemyToGroup(int routeID, GroundNavPointEnemyController& enemy);
    void RemoveEnemyFromGroup(NavPointEnemyController& enemy);

    Ref<RouteHolder> GetRouteHolder(int spawnGroupID) const;
    Ref<NavPointRoute> GetRoute(int spawnGroupID, int routeID) const;  // none when there is no such

protected:
    void Created() override;

private:
    void Add(NavPointEnemyController& enemy);

    Enemies enemiesOnMap, dyingEnemies, fakeEnemyList, targetEnemyList;
    bool isAlone = false;  // the one in the film: who comes meanwhile isn't seen either
    DESCRIBED(SpawnController)
};

}
