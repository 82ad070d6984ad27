/*
 * Finds the map's place with the wanted index, moves the player's rig there and sets the view. The
 * scene around the other places is switched off on the way. Without a player or a place nothing
 * happens.
 */
#include "game/level/PlayerSpawnHelper.h"

#include "game/foundation/Ground.h"
#include "game/level/GameController.h"
#include "game/level/MissionInitializer.h"
#include "game/level/PlayerMove.h"
#include "game/level/PlayerMoveController.h"
#include "game/weapons/FPSController.h"

#include "engine/core/Describe.h"

namespace game {

namespace {

// A wrong index is logged and answered with the first place found, so the level can still start.
// The result is empty only if the map has no place at all.
Ref<PlayerMove> FindPlace(int index) {
    Ref<PlayerMove> other;
    for (const Ref<PlayerMove>& place : FindAll<PlayerMove>()) {
        if (place->Index == index) return place;
        if (!other) other = place;
    }
    global<Log>().Fault("the map has no player place " + std::to_string(index));
    return other;
}

}

void PlayerSpawnHelper::SpawnPlayer(int index) {
    const auto player = PlayerMoveController::Instance();
    const Ref<PlayerMove> place = FindPlace(index);
    if (!player || !place) return;
    for (const Ref<PlayerMove>& other : FindAll<PlayerMove>())
        if (other->surroundings) other->surroundings->SetActive(other == place);
    const Ref<Object> rig = player->Owner().Parent() ? player->Owner().Parent() : Ref<Object>(player->Owner());
    Vec3 at = place->Owner().Position();
    // The search starts 10 above the place, so ground somewhat higher than the marker is found
    // too. If none is found, the place's own height stays.
    if (place->raycastHeight && !MissionInitializer::IsUnderwater())
        if (const auto ground = FindGround(at + Vec3{0, 10, 0}, 30))
            at.y = ground->point.y;
    rig->SetPosition(at);
    rig->SetRotation(place->axisObject ? place->axisObject->Rotation() : place->Owner().Rotation());
    player->Owner().at = {};
    player->SetMoveDistance(place);
    GameController::SetStartHeroRotation();
    const auto view = FPSController::Instance();
    // Set after the general start rotation, so that the place's own angle has the last word.
    if (view && place->overrideStartXRotation) view->SetRotationX(place->startXRot);
}

void PlayerSpawnHelper::Face(Vec3 place) {
    const auto view = FPSController::Instance();
    if (!view) return;
    // Dropping the height in the parent's space leaves a pure turn to the side; the view's tilt
    // isn't changed.
    const Vec3 way = view->Owner().Parent()->ToLocal(place);
    view->SetRotationY(Quat::Looking({way.x, 0, way.z}).ToEuler().y);
}

DESCRIBE(PlayerSpawnHelper, Component) {}

}
