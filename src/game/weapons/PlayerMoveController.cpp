/*
 * Moves the player sideways between two bounds that SetMoveDistance works out from the place where
 * he stands. While a button is held, Move marks the side and MovePlayer takes one frame's step,
 * keeps it within the bounds and notes whether one was reached, upon which Move ends the walk.
 * Without a place MovePlayer does nothing, so SetMoveDistance must come first. Locks are counted,
 * and the time scale set by the global timeline multiplies the step.
 */
#include "game/weapons/PlayerMoveController.h"

#include "game/audiovisual/SoundManager.h"
#include "game/audiovisual/WalkSoundPlayer.h"
#include "game/content/ModificatorsManager.h"
#include "game/foundation/Ground.h"
#include "game/level/Level.h"
#include "game/weapons/PlayerMove.h"

#include "engine/audio/SoundSource.h"
#include "engine/core/Describe.h"

#include <cmath>

namespace game {

Vec3 PlayerMoveController::PlayerPosition() {
    const auto level = Level::Current();
    const auto player = level ? level->steps : nullptr;
    return player ? player->Owner().Position() : Vec3();
}

void PlayerMoveController::Created() {
    Level::Current()->steps = this;
    // PlaySteps overwrites the source's pitch, so the first one is kept as the base for later
    // changes.
    if (stepsAudioSource) stepsPitch = stepsAudioSource->pitch;
}
void PlayerMoveController::Enabled() {
    ResetHandler::Register(*this);
    TimeManager::RegisterItem(Timelines::Global, *this, true);
}
void PlayerMoveController::Disabled() {
    ResetHandler::Unregister(*this);
    TimeManager::UnregisterItem(Timelines::Global, *this);
}

void PlayerMoveController::Init() {
    moveLeft = moveRight = false;
    speed = ModificatorsManager::GetFloat("PlayerMoveSpeed", speed);
}

void PlayerMoveController::SetMoveDistance(const Ref<PlayerMove>& place) {
    // MovePlayer needs the left bound to be the smaller x. For a player turned half round, an
    // inverter of -1 brings right back to 1: at x 10 with 3 to each side the bounds are 7 and 13.
    const float x = Owner().at.x, right = (Owner().turn * Vec3{maxPosInverter, 0, 0}).x;
    maxLeftPos = x - place->distanceLeft * right;
    maxRightPos = x + place->distanceRight * right;
    maxLeft = maxRight = false;
    thisPlayerMoveData = place;
    raycastHeight = place->raycastHeight && !Level::IsUnderwater();
    if (raycastHeight) Owner().SetPosition(TerrainFloor(Owner().Position()));
}

void PlayerMoveController::Move(float direction) {
    if (moveLockCounter > 0) return;
    (direction < 0 ? moveLeft : moveRight) = true;
    MovePlayer(direction);
    if (direction < 0 ? maxLeft : maxRight) MoveStop();
}

void PlayerMoveController::ShowSurroundings(bool areShown) const {
    if (thisPlayerMoveData && thisPlayerMoveData->surroundings) thisPlayerMoveData->surroundings->SetActive(areShown);
}

void PlayerMoveController::MovePlayer(float delta) {
    if (moveLockCounter > 0 || !thisPlayerMoveData || delta == 0) return;
    onPlayerMove.Raise(delta);
    const float step = speed * delta * FrameTime() * timeScale * moveDir;
    const Vec3 wanted = Owner().at + Owner().turn * Vec3{step, 0, 0};
    // Taken before the clamp, so a step that would overshoot counts as having reached the bound.
    maxLeft = wanted.x <= maxLeftPos;
    maxRight = wanted.x >= maxRightPos;
    Owner().at = {std::min(std::max(wanted.x, maxLeftPos), maxRightPos), wanted.y, wanted.z};
    if (raycastHeight) Owner().SetPosition(TerrainFloor(Owner().Position()));
    // With time stopped the step is 0, and no sound may start.
    if (timeScale <= 0) return;
    PlaySteps(std::abs(delta));
    if (walk && !maxLeft && !maxRight && !walk->IsPlaying()) walk->Play();
}

void PlayerMoveController::PlaySteps(float pace) {
    if (!stepsAudioSource) return;
    if (pace <= 0.01f) return stepsAudioSource->Pause();
    // A pace of 0.2 gives 0.5, raised to 0.6 of the base pitch; from 0.7 up it is the full pitch.
    stepsAudioSource->pitch = stepsPitch * Clamp(pace + 0.3f, 0.6f, 1);
    stepsAudioSource->Resume();
    if (stepsAudioSource->IsPlaying()) return;
    stepsAudioSource->group = SoundManager::GroupHere("Effects");
    stepsAudioSource->Play();
}

void PlayerMoveController::MoveStop() {
    moveLeft = moveRight = false;
    PlaySteps(0);
    global<Events>().onStopped.Raise();
}

void PlayerMoveController::BlockMoveButton() const {
    if (maxRight) global<Events>().onBlocked.Raise(1);
    if (maxLeft) global<Events>().onBlocked.Raise(-1);
}

void PlayerMoveController::DisableMove() {
    ++moveLockCounter;
    if (IsMoving()) MoveStop();
}

// Held at 0, so that one call too many doesn't use up the next DisableMove.
void PlayerMoveController::EnableMove() { moveLockCounter = std::max(0, moveLockCounter - 1); }

void PlayerMoveController::ResetToDefault() {
    moveLockCounter = 0;
    moveLeft = moveRight = false;
    PlaySteps(0);
}

void PlayerMoveController::StopTime(Timelines /*from*/) {
    if (IsMoving()) MoveStop();
    timeScale = 0;
}
void PlayerMoveController::StartTime(Timelines from, float time) { SetTime(from, time); }
void PlayerMoveController::SetTime(Timelines /*from*/, float time) { timeScale = time; }

DESCRIBE(PlayerMoveController, Component) {
    FIELDS(maxPosInverter, moveDir);
    UNSAVED(speed, walk, stepsAudioSource, moveLeft, moveRight);
    OPERATIONS(MoveLeft, MoveRight, MoveStop);
}

}
