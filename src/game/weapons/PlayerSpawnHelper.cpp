/*
 * Puts a fighter at a numbered place of the map. FindPlace turns the number into a PlayerMove, and
 * SpawnPlayerOn sets the fighter there, gives his step controller its bounds and points his aim;
 * for the local fighter it also switches the surroundings and, outside a match, the hour.
 * SpawnPlayer does this for the level's player and then applies the mission's own angle.
 */
#include "game/weapons/PlayerSpawnHelper.h"

#include "game/foundation/Ground.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/level/SpawnHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/PlayerMove.h"
#include "game/weapons/PlayerMoveController.h"

#include "engine/core/Describe.h"

namespace game {

static constexpr int placesAnHour = 10;

void PlayerSpawnHelper::Created() { Level::Current()->places = this; }

Ref<PlayerMove> PlayerSpawnHelper::FindPlace(int index) {
    const auto places = FindAll<PlayerMove>();
    // The full number is tried on all places first, so the remainder counts only when no place
    // bears it.
    for (const int wanted : {index, index % placesAnHour})
        for (const Ref<PlayerMove>& place : places)
            if (place->Index == wanted) return place;
    global<Log>().Fault("the map has no player place " + std::to_string(index));
    return places.empty() ? nullptr : places.front();
}

Vec3 PlayerSpawnHelper::StandsAt(const PlayerMove& place) {
    const Vec3 at = place.Owner().Position();
    return place.raycastHeight && !Level::IsUnderwater() ? TerrainFloor(at) : at;
}

void PlayerSpawnHelper::SpawnPlayer(int index) {
    SpawnPlayerOn(*Level::Current()->player, index);
    if (const GameMissionData* mission = Level::Mission())
        Level::Current()->aim->SetRotationY(float(mission->playerStartRot));
}

void PlayerSpawnHelper::SpawnPlayerOn(Fighter& fighter, int index) {
    const Ref<PlayerMove> place = FindPlace(index);
    if (!place) return;
    if (fighter.isLocal) {
        for (const Ref<PlayerMove>& other : FindAll<PlayerMove>())  // two places may share theirs
            if (other->surroundings) other->surroundings->SetActive(other->surroundings == place->surroundings);
        const auto map = SpawnHolder::Instance();
        // Number 32 at place 2 gives hour 3; a place found by its full number gives 0.
        if (map && !Level::IsMatch()) map->ShowHour((index - place->Index) / placesAnHour);
    }
    fighter.Owner().SetPosition(StandsAt(*place));
    fighter.Owner().SetRotation(place->axisObject && !Level::IsMatch() ? place->axisObject->Rotation()
                                                                       : place->Owner().Rotation());
    if (fighter.steps) {
        // Back to the middle first, as SetMoveDistance measures the bounds from the present
        // position.
        fighter.steps->Owner().at = {};
        fighter.steps->SetMoveDistance(place);
    }
    if (!fighter.aim) return;
    place->TryRestrictRotation(*fighter.aim);
    fighter.aim->SetRotationY(place->startYRot);
    if (place->overrideStartXRotation) fighter.aim->SetRotationX(place->startXRot);
}

void PlayerSpawnHelper::Face(Vec3 place) {
    const auto view = Level::Current()->aim;
    const Vec3 way = view->Owner().Parent()->ToLocal(place);
    // The height is left out, so that this turn is only sideways.
    view->SetRotationY(Quat::Looking({way.x, 0, way.z}).ToEuler().y);
    view->TiltTo(place);
}

DESCRIBE(PlayerSpawnHelper, Component) {}

}
