#include "game/moments/FightPlaces.h"

#include "game/enemies/EnemyMovement.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/Ground.h"
#include "game/level/Level.h"
#include "game/weapons/PlayerMoveController.h"

#include <algorithm>
#include <cmath>

namespace game {

namespace {

Vec3 WayFromPlayer(const NavPointEnemyController& animal) {
    Vec3 way = animal.Owner().Position() - PlayerMoveController::PlayerPosition();
    way.y = 0;
    return way;
}

// A rail runs before each look-out. An animal that comes from the side falls between player and rail, any other beyond
// the rail.
Vec3 OffTheRail(Vec3 place, float length) {
    constexpr float nearest = 2, farthest = 2.7f;
    const Object& lookOut = *Level::Current()->steps->Owner().Parent();
    Vec3 at = lookOut.ToLocal(place);
    const float distance = Length({at.x, 0, at.z}), side = std::abs(at.x);
    if (at.z <= 0 || at.z * (1 - length / 2 / distance) > farthest) return place;
    if (at.z > side) {
        at.z = farthest + length / 2;
    } else {
        at.z = std::min(at.z, nearest - 0.3f * length);
        at.x *= std::sqrt(std::max(distance * distance - at.z * at.z, 0.f)) / side;
    }
    return lookOut.ToWorld(at);
}

bool IsBehindHill(Vec3 place) {
    const auto ground = FindGround(place + Vec3{0, 2, 0}, 10);
    if (!ground) return !Level::IsUnderwater();
    const Vec3 eye = PlayerMoveController::EyePosition();
    const Vec3 way = ground->point + Vec3{0, 0.5f, 0} - eye;
    return CastRay({eye, Normalized(way)}, Length(way), shownGround).has_value();
}

bool IsTaken(Vec3 place, const NavPointEnemyController& animal) {
    return std::ranges::any_of(Level::Current()->animals->GetEnemiesOnMap(), [&](const auto& other) {
        const float apart = 0.3f * (animal.length + other->length);
        return &*other != &animal && other->IsDead() &&
               GlobalHelper::GetDistanceXZ(other->Owner().Position(), place) < apart;
    });
}

// The way is turned around the player until it leads to a place where no dead animal lies. If the player shall see the
// animal there, the place is also off the rail and not behind a hill.
Vec3 FreePlace(const NavPointEnemyController& animal, Vec3 way, bool isSeen) {
    Vec3 player = PlayerMoveController::PlayerPosition();
    player.y = animal.Owner().Position().y;
    for (const float angle : {0.f, 30.f, -30.f, 60.f, -60.f, 90.f, -90.f, 120.f, -120.f, 150.f, -150.f, 180.f}) {
        const Vec3 turned = player + Quat::About({0, 1, 0}, angle) * way;
        const Vec3 place = isSeen ? OffTheRail(turned, animal.length) : turned;
        if (!IsTaken(place, animal) && !(isSeen && IsBehindHill(place))) return place;
    }
    return player + way;
}

}

void PutBeforePlayer(NavPointEnemyController& attacker, Vec3 way) {
    constexpr float lowestSwimmer = 2;  // above the ground on which the player stands
    if (!attacker.isUnderwater) way.y = 0;
    way = Normalized(way) * std::min(Length(way), 5 + 0.6f * attacker.length);
    if (attacker.isUnderwater) way.y = std::max(way.y, lowestSwimmer);
    attacker.walk.PutBeforePlayer(PlayerMoveController::PlayerPosition() + way);
    if (attacker.em) attacker.em->RaycastFast(true);  // else its body leans as the ground did where it stood before
}

void PutAside(NavPointEnemyController& animal, const NavPointEnemyController& attacker, float angle) {
    const float distance = 8 + 1.2f * animal.length;
    const Vec3 way = Quat::About({0, 1, 0}, angle) * Normalized(WayFromPlayer(attacker)) * distance;
    animal.walk.PutBeforePlayer(FreePlace(animal, way, false));
}

// The shot has thrown the beaten animal back so far that the player sees it lie before his rifle.
void LayBeforePlayer(NavPointEnemyController& beaten, Vec3 direction) {
    const float distance = std::max({Length(WayFromPlayer(beaten)), 4.5f, 1.6f * beaten.length - 3.5f});
    beaten.walk.PutBeforePlayer(FreePlace(beaten, direction * distance, true));
}

}
