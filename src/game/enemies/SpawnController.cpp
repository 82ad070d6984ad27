/*
 * Keeps the lists of a level's animals and moves each animal between them. One that is added goes
 * on the map list and on either the target or the fake list; death moves it from the latter to the
 * dying, and only its destruction takes it off the map list. Sorting, films, the clearing of
 * bodies and the wave groups work from these lists. The static calls reach the controller through
 * the current level, where Created puts it, so that must come before the first animal is added.
 */
#include "game/enemies/SpawnController.h"

#include "engine/core/Describe.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/GroundNavPointEnemyController.h"
#include "game/enemies/RouteHolder.h"
#include "game/level/Level.h"

namespace game {

namespace {

bool Erase(SpawnController::Enemies& list, const Ref<NavPointEnemyController>& enemy) {
    return std::erase(list, enemy) > 0;
}

// None while a level goes, and in the menu.
Ref<SpawnController> FindAnimals() {
    const auto level = Level::Current();
    return level ? level->animals : nullptr;
}

}

void SpawnController::Created() { Level::Current()->animals = this; }

void SpawnController::DisableShowcase() {
    // The braces copy both lists, so the loop holds even if StartLogic leads to a change in the
    // members.
    for (const Enemies& list : {targetEnemyList, fakeEnemyList})
        for (const auto& enemy : list) {
            enemy->isShowcase = false;
            enemy->StartLogic();
        }
}

void SpawnController::EnableShadows() {
    for (const Enemies& list : {targetEnemyList, fakeEnemyList})
        for (const auto& enemy : list) enemy->body->EnableShadows();
}

void SpawnController::LockOutlines() {
    for (const auto& enemy : enemiesOnMap) enemy->body->LockOutline();
}

void SpawnController::UnlockOutlines() {
    for (const auto& enemy : enemiesOnMap) enemy->body->UnlockOutline();
}

void SpawnController::AddTargetEnemy(NavPointEnemyController& enemy) {
    const auto animals = Level::Current()->animals;
    animals->targetEnemyList.push_back(enemy);
    animals->Add(enemy);
}

void SpawnController::AddFakeEnemy(NavPointEnemyController& enemy) {
    const auto animals = Level::Current()->animals;
    animals->fakeEnemyList.push_back(enemy);
    animals->Add(enemy);
}

void SpawnController::RemoveEnemy(NavPointEnemyController& enemy) {
    const auto animals = FindAnimals();
    if (!animals) return;
    animals->RemoveEnemyFromGroup(enemy);
    // An animal found in neither list isn't added to the dying, so a second call for the same one
    // can't enter it twice. It stays in enemiesOnMap.
    if (Erase(animals->targetEnemyList, enemy) || Erase(animals->fakeEnemyList, enemy))
        animals->dyingEnemies.push_back(enemy);
}

void SpawnController::EnemyDestroyed(NavPointEnemyController& enemy) {
    const auto animals = FindAnimals();
    if (!animals) return;
    Erase(animals->enemiesOnMap, enemy);
    Erase(animals->dyingEnemies, enemy);
}

void SpawnController::Escaped(NavPointEnemyController& enemy) {
    const auto animals = FindAnimals();
    // One that escaped never joins the dying, so GetLastFallen and ClearBody don't meet it; it
    // stays on the map list until EnemyDestroyed.
    if (animals && !Erase(animals->targetEnemyList, enemy)) Erase(animals->fakeEnemyList, enemy);
}

void SpawnController::DestroyEnemies() {
    // Walks a copy, because EnemyDestroyed erases from enemiesOnMap and would upset a loop over
    // the member itself.
    for (const auto& enemy : Enemies(enemiesOnMap))
        if (enemy) enemy->ReturnToPool();
    for (Enemies* list : {&enemiesOnMap, &fakeEnemyList, &targetEnemyList, &dyingEnemies}) list->clear();
}

// The fallen are taken out of both lists, so that DestroyEnemies passes them by, and are put back
// afterwards. With A, B and C on the map and B dying, A and C go to their pools and both lists end
// up with just B.
void SpawnController::DestroyLiving() {
    const Enemies fallen = std::exchange(dyingEnemies, {});
    for (const auto& enemy : fallen) std::erase(enemiesOnMap, enemy);
    DestroyEnemies();
    enemiesOnMap = dyingEnemies = fallen;
}

static constexpr int usualLayer = 0, unseenLayer = 19;

// Only the layer changes; nothing is deactivated here. IsInFilm reads the same layer back.
static void Show(const NavPointEnemyController& animal, bool isShown) {
    for (const Ref<Object>& part : animal.enemyAnimator->Owner().Children())
        part->SetLayerOfAll(isShown ? usualLayer : unseenLayer);
}

void SpawnController::Add(NavPointEnemyController& enemy) {
    enemiesOnMap.push_back(enemy);
    Show(enemy, !isAlone);  // in its last life it may have been hidden
}

void SpawnController::BeginFilm(const Ref<NavPointEnemyController>& shown, bool areOthersShown) {
    isAlone = !areOthersShown;
    // Who stands where the shown one falls, lies through it, or would walk through it.
    const auto isInTheWay = [&](const NavPointEnemyController& other) {
        constexpr float walked = 12;  // metres, until the film is over
        const Vec3 way = shown->dinoCenter->Position() - other.dinoCenter->Position(), along = other.Owner().Forward();
        // A living animal is taken to the point of its way that is closest to the shown one, at
        // most 12 metres on. If it is 5 metres long and the shown one is 10 ahead and 2 aside, 2
        // remain, less than 3, and it is hidden; at 20 ahead, 8 remain and it stays. Bodies don't
        // move: lengths of 4 and 6 hide one nearer than 5 metres.
        const float ahead = other.IsDead() ? 0 : Clamp(Dot(way, along), 0, walked);
        const float apart = other.IsDead() ? 0.5f * (shown->length + other.length) : 0.6f * other.length;
        return Length(way - along * ahead) < apart;
    };
    for (const auto& animal : enemiesOnMap)
        if (animal != shown && (!areOthersShown || isInTheWay(*animal))) Show(*animal, false);
}

bool SpawnController::IsInFilm(const NavPointEnemyController& animal) {
    const auto& parts = animal.enemyAnimator->Owner().Children();
    // Show gives all parts the same layer, so the first speaks for the rest. An animal without
    // parts counts as seen.
    return parts.empty() || parts.front()->layer != unseenLayer;
}

void SpawnController::EndFilm() {
    isAlone = false;
    for (const auto& animal : enemiesOnMap) Show(*animal, true);
}

Ref<NavPointEnemyController> SpawnController::GetLastFallen() const {
    return dyingEnemies.empty() ? nullptr : dyingEnemies.back();
}

SpawnController::Enemies SpawnController::GetAllHunters() const {
    Enemies hunters;
    for (const Enemies* list : {&targetEnemyList, &fakeEnemyList})
        for (const auto& enemy : *list)
            if (enemy->stats.type == TypesOfEnemies::Hunter) hunters.push_back(enemy);
    return hunters;
}

Ref<GroundNavPointEnemyController> SpawnController::GetFirstTargetEnemyController() const {
    return targetEnemyList.empty() ? nullptr : targetEnemyList.front()->As<GroundNavPointEnemyController>();
}

SpawnController::Enemies SpawnController::OrderEnemies(float sceneHitDistance) const {
    Enemies near;
    for (const Enemies* list : {&targetEnemyList, &fakeEnemyList, &dyingEnemies})
        for (const auto& enemy : *list)
            if (enemy->GetDistanceToPlayer() < sceneHitDistance) near.push_back(enemy);
    // Animals at equal distance keep the order of the lists: targets, then fakes, then the dying.
    std::stable_sort(near.begin(), near.end(),
                     [](const auto& a, const auto& b) { return a->GetDistanceToPlayer() < b->GetDistanceToPlayer(); });
    return near;
}

void SpawnController::ClearBody(int enemyID) {
    // The dying are appended as they fall, so the first match is the one that fell earliest. At
    // most one body goes with each call.
    const auto body = std::ranges::find_if(dyingEnemies, [&](const auto& enemy) {
        return enemy->stats.id == enemyID && enemy->IsLying() && !enemy->body->IsVisible();
    });
    if (body == dyingEnemies.end()) return;
    (*body)->DestroyDino();
    dyingEnemies.erase(body);  // the next call takes another
}

void SpawnController::PrepareEnemyGroups(const std::vector<int>& routes) {
    enemyGroups = {};
    // The bare index creates an empty group, so each route has an entry before any animal is added
    // to it.
    for (const int route : routes) enemyGroups[route];
}

void SpawnController::AddEnemyToGroup(int routeID, GroundNavPointEnemyController& enemy) {
    enemyGroups[routeID].push_back(enemy);
}

void SpawnController::RemoveEnemyFromGroup(NavPointEnemyController& enemy) {
    // All groups are searched, as the caller gives no route; a group left empty keeps its entry.
    for (auto& [route, group] : enemyGroups)
        std::erase_if(group, [&](const auto& member) { return &*member == &enemy; });
}

Ref<RouteHolder> SpawnController::GetRouteHolder(int spawnGroupID) const {
    // A negative id turns into a huge number here and fails the bounds check below. With three
    // spawners, id 2 gives the last, while 3 and -1 give none; the scene isn't searched then.
    const auto place = std::size_t(spawnGroupID);
    if (!newSpawners.empty()) return place < newSpawners.size() ? newSpawners[place] : nullptr;
    for (const auto& holder : FindAll<RouteHolder>())
        if (holder->spawnerNumber == spawnGroupID) return holder;
    return nullptr;
}

Ref<NavPointRoute> SpawnController::GetRoute(int spawnGroupID, int routeID) const {
    const Ref<RouteHolder> holder = GetRouteHolder(spawnGroupID);
    return holder ? holder->FindRoute(routeID) : nullptr;
}

DESCRIBE(SpawnController, Component) {
    FIELDS(newSpawners);
    OPERATIONS(DisableShowcase, EnableShadows, LockOutlines, UnlockOutlines, DestroyEnemies);
}

}
