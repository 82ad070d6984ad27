/*
 * Answers the first shot and the stun grenade for the whole level. Alert and Stun branch on the
 * kind of level: waves, a boss, or a herd. In a herd, possible ways become AlertRoutes, and one
 * animal after another takes the earliest way that is free; its times are booked at the cross
 * points, so each choice limits the later ones. Hunters choose first and pass the next moment on
 * to the prey. The flag isAlerted links both entries: after a grenade, a first shot gives out no
 * new ways.
 */
#include "game/enemies/AlertManager.h"

#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "game/content/Mode.h"
#include "game/content/ModificatorsManager.h"
#include "game/enemies/AlertRoute.h"
#include "game/enemies/EnemySounds.h"
#include "game/enemies/GroundNavPointEnemyController.h"
#include "game/enemies/MissionSpawner.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/TimeManager.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/weapons/Weapon.h"

namespace game {

namespace {

constexpr float slot = 0.125f;  // seconds from one animal's reaction to the next one's
constexpr int mostPasses = 16;  // each lets the animal look around a slot longer
constexpr float bossReaction = 0.25f;
constexpr float stunStagger = 0.5f;

using Walker = Ref<GroundNavPointEnemyController>;
using Routes = std::vector<AlertRoute>;

// Targets first, then the others.
template<class Condition> std::vector<Walker> FindWhere(Condition condition) {
    std::vector<Walker> found;
    const auto animals = Level::Current()->animals;
    for (const auto* list : {&animals->GetTargetEnemies(), &animals->GetFakeEnemies()})
        for (const auto& enemy : *list) {
            auto* walker = enemy->As<GroundNavPointEnemyController>();
            if (walker && condition(*walker)) found.push_back(walker);
        }
    return found;
}
bool IsHusk(const GroundNavPointEnemyController& walker) { return walker.Type() == EnemyType::Zombie; }
std::vector<Walker> FindWalkers(TypesOfEnemies type) {
    return FindWhere([&](const auto& walker) { return !IsHusk(walker) && walker.stats.type == type; });
}
std::vector<Walker> FindHusks() { return FindWhere(IsHusk); }

Routes FindRoutes(const std::vector<Walker>& walkers, bool wereAlarmed) {
    Routes routes;
    for (const Walker& walker : walkers) {
        // An alarmed animal brings a single entry, after an alarm even with an empty way, so that
        // it still gets its turn. Others bring one entry for each possible way; with none they
        // don't appear and get no orders.
        if (wereAlarmed || !walker->walk.AlarmWay().empty()) {  // it keeps the one that it has, if any
            routes.emplace_back(walker->walk.AlarmWay(), *walker);
            continue;
        }
        for (RouteData& route : walker->GetAlertRoutes()) routes.emplace_back(std::move(route.pointList), *walker);
    }
    return routes;
}

void SortByTime(Routes& routes) {
    std::stable_sort(routes.begin(), routes.end(),
                     [](const AlertRoute& a, const AlertRoute& b) { return a.Time() < b.Time(); });
}

void DropRoutesOf(Routes& routes, const GroundNavPointEnemyController& enemy) {
    std::erase_if(routes, [&](const AlertRoute& route) { return &route.Enemy() == &enemy; });
}

// The earliest way on which it meets nobody. When there is none, it looks around longer and lets the others pass; when
// that does not help either, it takes the earliest.
AlertRoute& ChooseRoute(Routes& routes, float reactionTime, const AlertRoute::ReactionTimes& assigned,
                        const std::vector<Ref<NavPointEnemyController>>& waiting) {
    // The first pass also refuses ways through places where others still stand. Later passes drop
    // that and add a slot of looking around each time, up to 15 * 0.125 = 1.875 seconds.
    for (int pass = 0; pass < mostPasses; ++pass) {
        for (AlertRoute& route : routes)
            route.CalculateTimes(AlertRoute::AlertType::Normal, reactionTime, float(pass) * slot);
        SortByTime(routes);
        for (AlertRoute& route : routes)
            if (route.IsValid(assigned) && (pass > 0 || route.IsValid(waiting))) return route;
    }
    // The last pass left its long look around in each route, and SetRouteToEnemy would hand it on;
    // so the times are worked out afresh without it.
    for (AlertRoute& route : routes) route.CalculateTimes(AlertRoute::AlertType::Normal, reactionTime, 0);
    SortByTime(routes);
    return routes.front();
}

// Gives each a way; tells the moment after the last one's reaction.
float SetAlertPriority(const std::vector<Walker>& walkers, float reactionTime) {
    Routes routes = FindRoutes(walkers, false);
    std::vector<Ref<NavPointEnemyController>> waiting(walkers.begin(), walkers.end());
    AlertRoute::ReactionTimes assigned;
    // Reactions follow one slot apart: three hunters starting from 0.125 react at 0.125, 0.25 and
    // 0.375, and 0.5 is returned for the first prey.
    for (; !routes.empty(); reactionTime += slot) {
        AlertRoute& chosen = ChooseRoute(routes, reactionTime, assigned, waiting);
        // Taken before the routes are dropped: erasing moves the elements, so chosen must not be
        // used after that, while the animal itself stays.
        GroundNavPointEnemyController& enemy = chosen.Enemy();
        std::erase_if(waiting, [&](const auto& other) { return &*other == &enemy; });
        assigned.emplace_back(enemy, reactionTime);
        chosen.SetRouteToEnemy(reactionTime);
        DropRoutesOf(routes, enemy);
    }
    return reactionTime;
}

// Who would meet somebody stands a slot longer, as often as it takes: all its moments move with it.
float SetStunPriority(const std::vector<Walker>& walkers, float stunCooldown, bool wereAlarmed) {
    Routes routes = FindRoutes(walkers, wereAlarmed);
    const float latest = stunCooldown + 120;  // somebody who can't run would hold up the others for good
    for (; !routes.empty(); stunCooldown += slot) {
        for (AlertRoute& route : routes) route.CalculateTimes(AlertRoute::AlertType::Stun, stunCooldown, 0);
        SortByTime(routes);
        auto chosen = std::find_if(routes.begin(), routes.end(), [](const auto& route) { return route.IsValid(); });
        if (chosen == routes.end()) {
            // Nobody can go yet, so the whole group waits a slot more and is calculated again.
            // After 120 seconds the earliest way is taken although it isn't free.
            if (stunCooldown < latest) continue;
            chosen = routes.begin();
        }
        GroundNavPointEnemyController& enemy = chosen->Enemy();
        chosen->EnemyStun(stunCooldown);
        DropRoutesOf(routes, enemy);
    }
    return stunCooldown;
}

// In waves: hunters leave their way for the player at once.
void AlertWaves() {
    for (const auto& [id, group] : Level::Current()->animals->enemyGroups)
        for (const Walker& walker : group) {
            if (IsHusk(*walker) || walker->IsAlerted()) continue;
            if (walker->stats.type != TypesOfEnemies::Hunter) {
                walker->PreyAlert();
                continue;
            }
            Routes routes;
            for (RouteData& route : walker->GetWaveAlertRoutes())
                routes.emplace_back(std::move(route.pointList), *walker);
            for (AlertRoute& route : routes) {
                route.CalculateTimes(AlertRoute::AlertType::Zombie, 0, 0);
                // The first way that is free is taken, or the last one if none is. Its times are
                // booked at once, so the hunters that follow are checked against them.
                if (!route.IsValid() && &route != &routes.back()) continue;
                route.SetRouteToEnemy(0);
                break;
            }
        }
}

// So that those who follow each other don't catch up: tells the longest delay.
float StunWaves(float stun) {
    float longest = 0;
    for (const auto& [id, group] : Level::Current()->animals->enemyGroups) {
        float before = 0;
        for (std::size_t i = 0; i < group.size(); ++i) {
            const Walker& walker = group[i];
            float least = 0;
            if (i > 0) {
                const float gap =
                    GlobalHelper::GetDistanceXZ(walker->Owner().Position(), group[i - 1]->Owner().Position());
                const float change = walker->pace.MetresPerSecond(1) * walker->acceleration;
                // The time to close the gap from a standstill. A gap smaller than its own length
                // gives 0, as if it had caught up at once.
                const float toCatchUp = AlertRoute::GetTimeFromAcceleration(gap - walker->length, 0, change);
                // With 0.4 seconds to catch up and a delay of 0.3 for the one before, it needs at
                // least 0.5 - (0.4 - 0.3) = 0.4, so its own delay falls between 0.4 and 0.9.
                least = std::max(stunStagger - (toCatchUp - before), 0.f);
            }
            before = RandomReal(least, least + stunStagger);
            walker->StandStunned(stun + before);
            longest = std::max(longest, before);
        }
    }
    return longest;
}

}

void AlertManager::Created() { Level::Current()->alarm = this; }

void AlertManager::Enabled() {
    ResetHandler::Register(*this);
    global<Weapon::Events>().ShootAlertEvent.Add(this, &AlertManager::Alert);
}

void AlertManager::Disabled() {
    ResetHandler::Unregister(*this);
    global<Weapon::Events>().ShootAlertEvent.Remove(this, &AlertManager::Alert);
}

void AlertManager::Alert() {
    const auto animals = Level::Current()->animals;
    const auto weapon = Level::Current()->rifle;  // a grenade may have alarmed them before its first shot
    // The rifle's first shot counts apart from the alarm: it is noted here even when a grenade has
    // already set isAlerted.
    if (weapon->lastTimeShoot == 0) {
        weapon->lastTimeShoot = float(global<Clock>().time);
        for (const Walker& husk : FindHusks()) husk->SetAlerted(true);  // they hurry now
    }
    // Later calls stop here, so the event, the cry and the ways are given out once until
    // ResetToDefault.
    if (std::exchange(isAlerted, true)) return;
    global<Events>().alarmed.Raise();
    CallLater(&AlertManager::Cry, 0.25f);

    if (Level::GetMode().animals == Mode::Animals::Waves) {
        if (!Level::IsUnderwater()) return AlertWaves();
        for (const auto& enemy : animals->GetTargetEnemies()) enemy->StartAlertRoute();
    } else if (Level::IsBossMission()) {
        const auto boss = animals->GetFirstTargetEnemyController();
        const auto routes = boss ? boss->GetAlertRoutes() : std::vector<RouteData>();
        if (!routes.empty()) boss->Alert(routes.front().pointList, bossReaction, 0);
    } else {
        const float next = SetAlertPriority(FindWalkers(TypesOfEnemies::Hunter), slot);
        SetAlertPriority(FindWalkers(TypesOfEnemies::Prey), next);
    }
}

void AlertManager::Cry() {
    Ref<NavPointEnemyController> nearest;
    for (const Walker& animal : FindWalkers(TypesOfEnemies::Prey))
        if (!nearest || animal->GetDistanceToPlayer() < nearest->GetDistanceToPlayer()) nearest = animal;
    if (nearest && nearest->voice) nearest->voice->PlayAlarmSound();
}

void AlertManager::Stun() {
    const bool isBoss = Level::IsBossMission();
    float stun = ModificatorsManager::GetFloat(isBoss ? "StunTimeBoss" : "StunTime");
    const auto animals = Level::Current()->animals;
    if (Level::IsUnderwater())  // who swims can't stand still
        for (const auto* list : {&animals->GetTargetEnemies(), &animals->GetFakeEnemies()})
            for (const auto& enemy : *list) {
                if (!isAlerted) enemy->StartAlertRoute();
                enemy->SlowMotion(stun);
            }

    if (Level::GetMode().animals == Mode::Animals::Waves) {
        if (!Level::IsUnderwater()) {
            // The stun lasts until the most delayed animal may go: 4 seconds and a longest delay
            // of 0.8 make 4.8. Spawning stays disabled for that long.
            stun += StunWaves(stun);
            global<GameStatusHolder>().spawningDisabled = true;
        }
        stunTime = stun;
        // A second grenade must end the running countdown, or two of them would take time off
        // stunTime together.
        Stop(endingStun);
        endingStun = Start(EndStun());
    } else if (isBoss) {
        const auto boss = animals->GetFirstTargetEnemyController();
        const auto routes = boss ? boss->GetAlertRoutes() : std::vector<RouteData>();
        // An alarmed boss goes on along the way it has; otherwise it takes its first one. Without
        // a boss the routes are empty, so the second branch needs no check of its own.
        if (boss && isAlerted) boss->Stun(stun, boss->walk.AlarmWay());
        else if (!routes.empty()) boss->Stun(stun, routes.front().pointList);
    } else {
        // The booked times were worked out without this stun, so they are dropped and the walkers
        // book anew.
        for (const auto& crossPoint : animals->crossPointList) crossPoint->crossTimeList.clear();
        for (const Walker& husk : FindHusks()) {  // the others keep clear of their ways too
            AlertRoute way(husk->walk.AlarmWay(), *husk);
            way.CalculateTimes(AlertRoute::AlertType::Stun, stun, 0);
            // Booked without asking whether the way is free; the hunters and the prey, who come
            // after, are checked against it.
            way.EnemyStun(stun);
            stun += slot;
        }
        const float next = SetStunPriority(FindWalkers(TypesOfEnemies::Hunter), stun, isAlerted);
        SetStunPriority(FindWalkers(TypesOfEnemies::Prey), next, isAlerted);
    }
    // Set last: the lines above must still learn whether the animals already had their ways when
    // the grenade went off.
    isAlerted = true;
}

Sequence AlertManager::EndStun() {
    while (stunTime > 0) {
        // While the global time isn't active, the stun doesn't run down.
        if (TimeManager::IsGlobalTimeActive()) stunTime -= FrameTime();
        co_await NextFrame();
    }
    stunTime = 0;
    global<GameStatusHolder>().spawningDisabled = false;
}

DESCRIBE(AlertManager, Component) { OPERATIONS(Alert, Stun, EndStun); }

}
