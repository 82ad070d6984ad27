#include "game/enemies/GroundNavPointEnemyController.h"

#include "engine/core/Describe.h"
#include "game/content/ModificatorsManager.h"
#include "game/content/RemoteConfigHelper.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/Lists.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/player/Lesson.h"
#include "game/weapons/PlayerMoveController.h"

#include <cmath>

namespace game {

namespace {

bool Elapses(float& delay, float time) { return delay >= 0 && (delay -= time) < 0; }

}

// Start.

void GroundNavPointEnemyController::StartLogic() {
    if (std::exchange(initialized, true)) return;
    NavPointEnemyController::StartLogic();
    waitTimeMin = ModificatorsManager::GetFloat("minDinoStopTime");
    waitTimeMax = ModificatorsManager::GetFloat("maxDinoStopTime");
    if (!cameWithWave) global<Level::Events>().onGameStart.Add(this, &GroundNavPointEnemyController::StartGame);
    else StartGame();
}

void GroundNavPointEnemyController::StartGame() {
    if (IsDead()) return;
    global<Events>().setsOff.Raise(*this);
    alertState = AlertState::None;
    if (!tutorialCanMove) return;
    if (isAlerted) {
        AlertOnRandomRoute();
    } else if (cameWithWave) {
        initializedMove = true;
        SetSpeed(stats.actionSpeed);
        StartMove();
    } else if (global<Lesson>().animalsRoam) {
        startDelay = RandomReal(enemyStartMinTime, enemyStartMaxTime);
    }
}

void GroundNavPointEnemyController::EndIdle() {
    initializedMove = true;
    if (isAlerted) StartAccelerate(acceleration, stats.actionSpeed);
    else StartAccelerate(calmAcceleration, stats.normalSpeed);
    StartMove();
}

void GroundNavPointEnemyController::MoveWithAnim() {
    NavPointEnemyController::MoveWithAnim();
    SetSpeed(stats.normalSpeed);
}

void GroundNavPointEnemyController::Reset() {
    global<Level::Events>().onGameStart.Remove(this, &GroundNavPointEnemyController::StartGame);
    NavPointEnemyController::Reset();
    alertState = AlertState::None;
    turningState = TurningState::None;
    startDelay = reactionDelay = -1;
    alertTime = stopTime = stunTime = speedRate = additionalAlertCooldown = 0;
    initializedMove = isStopping = false;
    SetSpeed(0);
    pace = 1;
    heldTime = 0;
    if (enemyAnimator) enemyAnimator->ResetAnimator();
}

void GroundNavPointEnemyController::Disabled() {
    global<Level::Events>().onGameStart.Remove(this, &GroundNavPointEnemyController::StartGame);
    NavPointEnemyController::Disabled();
}

void GroundNavPointEnemyController::FixedStep() {
    if (IsTimeActive() && !IsDead()) {
        const float time = Clock::stepTime * GetTimeScale();
        if (Elapses(startDelay, time)) EndIdle();
        if (Elapses(reactionDelay, time)) StartAlertBehaviour();
        speed = MoveTowards(speed, speedGoal, std::abs(speedRate) * time);
        if (speed == speedGoal) speedRate = 0;
        UpdatePace(time);
        if (enemyAnimator) enemyAnimator->SetSpeed(speed * pace);
        if (isStuned) StepStun(time);
    }
    NavPointEnemyController::FixedStep();
}

// Speed.

void GroundNavPointEnemyController::SetSpeed(float newSpeed) {
    speed = newSpeed;
    speedRate = 0;
}

// Who has waited too long behind others pushes through for a moment: they may wait for each other.
void GroundNavPointEnemyController::UpdatePace(float time) {
    Others others = LookAhead();
    heldTime = others.pace < 0.1f || heldTime < 0 ? heldTime + time : 0;
    if (heldTime > 10) heldTime = -3;
    if (heldTime < 0) others.pace = 1;

    pace = MoveTowards(pace, others.pace, time * 2.5f);
    walk.sidestep = MoveTowards(walk.sidestep, others.sidestep, GetZervaSpeed(speed * pace) * 0.3f * time);
}

// It goes round whoever comes towards it or lies there, alarmed also round who is slow. Else it keeps behind.
GroundNavPointEnemyController::Others GroundNavPointEnemyController::LookAhead() const {
    Others result;
    const auto level = SpawnController::Instance();
    const float own = GetZervaSpeed(speed);
    if (!level || own == 0 || !walk.IsMoving()) return result;
    const Vec3 here = Owner().Position(), forward = Owner().Forward(), right = Owner().Right();
    bool isFirst = false;  // of two whose ways cross, the first in the list goes on
    for (const auto& other : level->GetEnemiesOnMap()) {
        if (&*other == this) {
            isFirst = true;
            continue;
        }
        const float its = other->IsDead() ? 0 : other->GetSpeed();
        const float sameWay = Dot(forward, other->Owner().Forward());
        const bool mustPass = sameWay < -0.3f || other->IsDead() || (isAlerted && its < own * 0.5f);
        const bool crosses = !mustPass && sameWay < 0.5f;
        const float lengths = length + other->length, room = lengths * 0.1f + 0.5f;

        Vec3 between = other->Owner().Position() - here;
        if (crosses) between += (other->Owner().Forward() * its - forward * own) * 0.7f;  // in a moment
        const float ahead = Dot(between, forward), aside = Dot(between, right), missing = room - std::abs(aside);
        if (missing <= 0 || ahead < -lengths / 4) continue;

        if (mustPass && ahead < lengths / 2 + 2 + own * 1.5f)
            result.sidestep = Clamp(walk.sidestep + (aside >= 0 ? -missing : missing), -3, 3);
        if (ahead < 0 || ahead > lengths / 2 + 0.5f + own * 0.4f) continue;
        if (mustPass) result.pace = std::min(result.pace, 1 - missing / room * 0.6f);
        else if (!crosses || !isFirst)
            result.pace =
                std::min(result.pace, its < own * 0.1f ? 0 : its / own * Clamp(ahead * 2 / lengths, 0.4f, 0.9f));
    }
    return result;
}

void GroundNavPointEnemyController::StartAccelerate(float rate, float destSpeed) {
    if (rate * (destSpeed - speed) <= 0) return;
    speedRate = rate;
    speedGoal = destSpeed;
}

float GroundNavPointEnemyController::GetZervaSpeed(float vAnimation) const {
    if (!enemyAnimator) return 0;
    const bool isWalk = vAnimation <= enemyAnimator->walkSpeed;
    return (isWalk ? enemyAnimator->walkAnimationMultiplier : enemyAnimator->animationMultiplier) * vAnimation *
           GetSpeedModificator();
}

// So that it has the new speed after so many metres.
float GroundNavPointEnemyController::TurnAcceleration(float length, float destSpeed) const {
    const float average = (GetZervaSpeed(speed) + GetZervaSpeed(destSpeed)) / 2;
    return (destSpeed - speed) * average / std::max(length, 0.01f);
}

float GroundNavPointEnemyController::RunUpInTurn() const {
    const float left = walk.NextTurn()->bezierCurve.Length() - walk.covered;
    return std::min(acceleration, TurnAcceleration(left, enemyAnimator->runSpeed));
}

// Straight on.

void GroundNavPointEnemyController::BeginForward() {
    leavesLookAround = false;
    const Vec3 way = walk.goal - walk.place;
    walk.direction = Normalized({way.x, 0, way.z});
    walk.TurnAlong(walk.direction);

    if (!std::exchange(initializedMove, true)) return SetSpeed(0);
    if (IsAccelerating() || !enemyAnimator) return;
    const bool runs = cameWithWave || isAlerted || IsZombie();
    if (alertState == AlertState::MaxSpeed || (alertState == AlertState::None && runs))
        SetSpeed(enemyAnimator->runSpeed);
    else if (alertState == AlertState::None) SetSpeed(enemyAnimator->walkSpeed);
}

bool GroundNavPointEnemyController::MoveForward() {
    UpdateAlertState(acceleration);
    Vec3 way = walk.goal - walk.place;
    way.y = 0;
    if (Dot(way, walk.direction) <= walk.StepLength()) return true;
    walk.StepAlong(walk.direction);
    return false;
}

// Round a corner.

void GroundNavPointEnemyController::BeginTurning() {
    leavesLookAround = false;
    turningState = TurningState::None;
    walk.covered = stopTime = 0;
    auto* point = walk.Next()->As<NavPoint>();
    isStopping = !isAlerted && point && point->idle && point->stoppable;
}

bool GroundNavPointEnemyController::Turning() {
    UpdateAlertState(RunUpInTurn());
    if (alertState == AlertState::None || alertState == AlertState::MaxSpeed) UpdateTurnSpeed();
    return walk.StepOn(walk.NextTurn()->bezierCurve);
}

// Slower until the middle of the curve, then faster again. Where it wants to stand for a while, it stops there.
void GroundNavPointEnemyController::UpdateTurnSpeed() {
    if (stopTime > 0) {
        stopTime -= Clock::stepTime * GetTimeScale();
        return;
    }
    const Point::TurnData& turn = *walk.NextTurn();
    const float fastSpeed = isAlerted || cameWithWave ? stats.actionSpeed : stats.normalSpeed;
    const float slowSpeed = isStopping ? 0 : turn.turnSpeedMuliplier * fastSpeed;
    switch (turningState) {
    case TurningState::None: {
        const float slowDown = TurnAcceleration(turn.DistFirstHalf() - walk.covered, slowSpeed);
        if (isStopping && slowDown > -calmAcceleration) return;  // not yet
        if (!IsAccelerating() || isStopping) StartAccelerate(slowDown, slowSpeed);
        turningState = TurningState::Deceleration;
        return;
    }
    case TurningState::Deceleration:
        if (speed != slowSpeed) return;
        if (isStopping) {
            stopTime = RandomReal(waitTimeMin, waitTimeMax);
            turningState = TurningState::Wait;
            return;
        }
        break;
    case TurningState::Wait: break;
    case TurningState::Acceleration: return;
    }
    if (!IsAccelerating()) {
        const float speedUp = std::min(TurnAcceleration(turn.DistSecondHalf(), fastSpeed), calmAcceleration * 4);
        StartAccelerate(isStopping ? std::max(calmAcceleration, speedUp) : speedUp, fastSpeed);
    }
    turningState = TurningState::Acceleration;
}

// The alarm.

void GroundNavPointEnemyController::AlertOnRandomRoute() {
    const std::vector<RouteData> routes = GetAlertRoutes();
    Alert(routes.empty() ? std::vector<Ref<Point>>() : GetRandom(routes).pointList, 0, 0);
}

void GroundNavPointEnemyController::Alert(const std::vector<Ref<Point>>& pointList, float reactionTime,
                                          float extraCooldown) {
    if (alertState != AlertState::None || reactionDelay >= 0 || IsDead()) return;
    const GameMissionData* mission = Level::Mission();
    const auto& remote = global<RemoteConfigHelper>();
    if (mission && mission->IsSecondHunt()) extraCooldown += remote.tutorialM2Delay;
    if (mission && mission->IsFirstBoss()) extraCooldown += remote.tutorialBossDelay;
    additionalAlertCooldown = extraCooldown;

    startDelay = -1;
    walk.TakeAlarmWay(pointList);
    if (cameWithWave) {
        initializedMove = true;
        StartAlertBehaviour();
    } else {
        reactionDelay = reactionTime;
    }
    if (!walk.IsMoving()) StartMove();
}

void GroundNavPointEnemyController::StartAlertBehaviour() {
    enemyAnimator->ResetTrigger("Move");
    SetAlerted(true);
    isStopping = false;  // this is no time to rest
    stopTime = 0;
    if (cameWithWave) {
        alertState = AlertState::MaxSpeed;
        return;
    }
    speedRate = 0;
    StartAccelerate(-0.5f * acceleration, 0);
    alertState = AlertState::Deaccelerate;
}

void GroundNavPointEnemyController::UpdateAlertState(float runUp) {
    switch (alertState) {
    case AlertState::Deaccelerate:
        if (speed != 0) return;
        alertTime = stats.alertCooldown + additionalAlertCooldown;
        alertState = AlertState::LookAround;
        enemyAnimator->SetTrigger("Alert");
        return;
    case AlertState::LookAround:
        if (alertTime <= endAlertTransitionTime && !std::exchange(leavesLookAround, true)) EndLookAround();
        if (alertTime <= 0) {
            StartAccelerate(runUp, enemyAnimator->runSpeed);
            alertState = AlertState::Accelerate;
        }
        alertTime -= Clock::stepTime * GetTimeScale();
        return;
    case AlertState::Accelerate:
        if (speed == enemyAnimator->runSpeed) alertState = AlertState::MaxSpeed;
        return;
    case AlertState::None:
    case AlertState::MaxSpeed: return;
    }
}

// The stun grenade.

void GroundNavPointEnemyController::Stun(float stunCooldown, const std::vector<Ref<Point>>& pointList) {
    if (IsDead()) return;
    if (IsBoss() && isAlerted) return SlowMotion(stunCooldown);
    startDelay = reactionDelay = -1;
    isStopping = false;  // afterwards it runs, though it was about to rest
    stopTime = 0;
    if (!isAlerted) {
        walk.TakeAlarmWay(pointList);
        SetAlerted(true);
        alertState = AlertState::Deaccelerate;
    }
    if (!walk.IsMoving() && walk.move != Walk::Move::ToPlayer) StartMove();
    StandStunned(stunCooldown);
}

void GroundNavPointEnemyController::StandStunned(float stunCooldown) {
    stunTime = stunCooldown;
    stunAlertTime = alertState == AlertState::LookAround ? -1 : stunTime - RandomReal(0, 0.5f);
    isStuned = true;
    SetSpeed(0);
}

void GroundNavPointEnemyController::StepStun(float time) {
    if (speedModificator != 1) return;  // a boss in slow motion
    stunTime -= time;
    if (stunAlertTime >= 0 && stunTime < stunAlertTime) {
        enemyAnimator->SetTrigger("Alert");
        stunAlertTime = -1;
    }
    if (stunTime > 0) return;
    isStuned = false;
    alertState = IsBoss() ? AlertState::Deaccelerate : AlertState::Accelerate;
    if (!IsBoss()) StartAccelerate(walk.IsTurning() ? RunUpInTurn() : acceleration, enemyAnimator->runSpeed);
    EndLookAround();
}

// Two grenades may have made it look around twice: it would begin again at once.
void GroundNavPointEnemyController::EndLookAround() {
    enemyAnimator->ResetTrigger("Alert");
    enemyAnimator->SetTrigger("Move");
}

// At the player.

bool GroundNavPointEnemyController::MoveToPlayer() {
    if (enemyState == EnemyState::QTEQueued && !walk.isOnApproach) return false;
    Vec3 way = PlayerMoveController::PlayerPosition() - walk.place;
    way.y = 0;
    const bool hasArrived = !walk.isOnApproach && Length(way) <= walk.StepLength();
    if (walk.isOnApproach) {
        walk.isOnApproach = !walk.StepOn(walk.approach);
    } else if (hasArrived) {
        SetSpeed(0);
    } else {
        walk.TurnAlong(way);
        walk.StepAlong(way);
    }
    // Where few frames are shown, what is seen of it may still be on its way when it has arrived.
    if (!hasAttacked && (hasArrived || GetDistanceToPlayer() < qteDistance)) {
        hasAttacked = true;
        StartAttacking();
    }
    return hasArrived;
}

float GroundNavPointEnemyController::TimeToQTE() const {
    if (enemyState != EnemyState::Normal || IsDead()) return -1;
    const Vec3 player = PlayerMoveController::PlayerPosition();
    return (GlobalHelper::GetDistanceXZ(Owner().Position(), player) - qteDistance) / GetSpeed();
}

void GroundNavPointEnemyController::ResetMoveToPlayer(float distance, float animTime) {
    const Vec3 player = PlayerMoveController::PlayerPosition();
    walk.place = player + Normalized(Owner().Position() - player) * distance;
    walk.TurnAlong(player - walk.place);
    SetSpeed(enemyAnimator->runSpeed);
    enemyAnimator->PlayAnimAtTime("Attack", animTime, 0);
    walk.move = Walk::Move::ToPlayer;
    walk.isOnApproach = hasAttacked = false;
}

// A body falls to the side where its way leaves room.
Point::DeathSide GroundNavPointEnemyController::GetDeathSide() const {
    const bool isPastCorner = walk.IsTurning() && walk.NextTurn() && walk.covered > walk.NextTurn()->DistFirstHalf();
    const Ref<Point> from = isPastCorner ? walk.Next() : walk.From();
    const Ref<Point> to = isPastCorner ? walk.AfterNext() : walk.Next();
    if (!from || !to) return Point::DeathSide::Both;
    const auto side = [&](const std::vector<Ref<Point>>& next, const std::vector<Point::DeathSide>& sides) {
        const auto place = std::size_t(std::find(next.begin(), next.end(), to) - next.begin());
        return place < next.size() && place < sides.size() ? sides[place] : Point::DeathSide::Both;
    };
    auto* walked = from->As<NavPoint>();
    if (walked && to->Type() == Point::PointType::Attack) return side(walked->attackPoints, walked->attackDeathSides);
    return side(from->nextPoints, from->deathSides);
}

DESCRIBE(GroundNavPointEnemyController, NavPointEnemyController) {
    FIELDS(acceleration, calmAcceleration, endAlertTransitionTime);
    OPERATIONS(StartGame, PreyAlert);
    type.Add({MakeOperation<Described, &Described::StandStunned>("StunFreelancePray")});
}

}
