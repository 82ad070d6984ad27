/*
 * Drives an animal on the ground by three things that its methods share: walk holds the way, pace
 * the speed, and alertState how far an alarm has come. FixedStep() counts down the delays, steps
 * the pace and then lets the base class step. An alarm goes from braking through looking around
 * and speeding up to full speed, and those stages advance from MoveForward() and Turning(). A stun
 * cuts across this: it stops the pace at once and ends in the same run.
 */
#include "game/enemies/GroundNavPointEnemyController.h"

#include "engine/core/Describe.h"
#include "game/content/RemoteConfigHelper.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/Lists.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/player/Lesson.h"
#include "game/weapons/PlayerMoveController.h"

namespace game {

namespace {

// True just once, in the step that takes the delay below zero; afterwards it is negative and stays
// idle. With 0.05 left and steps of 0.02 it goes 0.03, 0.01, -0.01 and fires on the third.
bool Elapses(float& delay, float time) { return delay >= 0 && (delay -= time) < 0; }

}

// Start.

void GroundNavPointEnemyController::StartLogic() {
    if (std::exchange(initialized, true)) return;
    NavPointEnemyController::StartLogic();
    if (!cameWithWave) global<Level::Events>().onGameStart.Add(this, &GroundNavPointEnemyController::StartGame);
    else StartGame();
}

void GroundNavPointEnemyController::StartGame() {
    if (IsDead()) return;
    global<Events>().setsOff.Raise(*this);
    // Alert() refuses an animal in any other state, so this has to come before
    // AlertOnRandomRoute().
    alertState = AlertState::None;
    if (!tutorialCanMove) return;
    if (isAlerted) {
        AlertOnRandomRoute();
    } else if (cameWithWave) {
        initializedMove = true;
        pace.Set(stats.actionSpeed);
        StartMove();
    } else if (global<Lesson>().animalsRoam) {
        // Until this runs out in FixedStep() the animal has not begun to walk; then EndIdle() sets
        // it going.
        startDelay = RandomReal(enemyStartMinTime, enemyStartMaxTime);
    }
}

void GroundNavPointEnemyController::EndIdle() {
    // Flag and pace come before StartMove(): BeginForward() sets the speed to 0 while the flag is
    // unset, and leaves a pace that is already changing alone.
    initializedMove = true;
    if (isAlerted) pace.ChangeTo(stats.actionSpeed, acceleration);
    else pace.ChangeTo(stats.normalSpeed, calmAcceleration);
    StartMove();
}

void GroundNavPointEnemyController::MoveWithAnim() {
    NavPointEnemyController::MoveWithAnim();
    pace.Set(stats.normalSpeed);
}

void GroundNavPointEnemyController::Reset() {
    global<Level::Events>().onGameStart.Remove(this, &GroundNavPointEnemyController::StartGame);
    NavPointEnemyController::Reset();
    alertState = AlertState::None;
    // Negative means that nothing is pending. At 0 both would fire in the next step that lets time
    // pass.
    startDelay = reactionDelay = -1;
    alertTime = stunTime = additionalAlertCooldown = 0;
    initializedMove = false;
    pace.Reset();
    if (enemyAnimator) enemyAnimator->ResetAnimator();
}

void GroundNavPointEnemyController::Disabled() {
    global<Level::Events>().onGameStart.Remove(this, &GroundNavPointEnemyController::StartGame);
    NavPointEnemyController::Disabled();
}

void GroundNavPointEnemyController::FixedStep() {
    if (IsTimeActive() && !IsDead()) {
        // Delays, pace and stun run on the animal's own time, so slowing it stretches them all.
        // They stand still when it is dead, while the base class is stepped regardless.
        const float time = Clock::stepTime * GetTimeScale();
        if (Elapses(startDelay, time)) EndIdle();
        if (Elapses(reactionDelay, time)) StartAlertBehaviour();
        pace.Step(time);
        if (isStuned) StepStun(time);
    }
    NavPointEnemyController::FixedStep();
}

// Straight on.

void GroundNavPointEnemyController::BeginForward() {
    leavesLookAround = false;
    const Vec3 way = walk.goal - walk.place;
    // Height is left out, and the direction stays fixed for this stretch; MoveForward() measures
    // the rest of the way along it.
    walk.direction = Normalized({way.x, 0, way.z});
    walk.TurnAlong(walk.direction);

    // The first stretch of an animal that has not been set going is begun at speed 0, which marks
    // it as begun.
    if (!std::exchange(initializedMove, true)) return pace.Set(0);
    if (pace.IsChanging() || !enemyAnimator) return;
    const bool runs = cameWithWave || isAlerted || stats.IsZombie();
    // While it brakes, looks around or speeds up, the alarm governs the speed and a new stretch
    // must not overwrite it.
    if (alertState == AlertState::MaxSpeed || (alertState == AlertState::None && runs))
        pace.Set(enemyAnimator->runSpeed);
    else if (alertState == AlertState::None) pace.Set(enemyAnimator->walkSpeed);
}

bool GroundNavPointEnemyController::MoveForward() {
    UpdateAlertState();
    Vec3 way = walk.goal - walk.place;
    way.y = 0;
    // Arrived when the rest is no longer than one step: 0.04 left with a step of 0.05 ends the
    // stretch. A goal already behind gives a negative product and ends it too.
    if (Dot(way, walk.direction) <= walk.StepLength()) return true;
    walk.StepAlong(walk.direction);
    return false;
}

// Round a corner.

void GroundNavPointEnemyController::BeginTurning() {
    leavesLookAround = false;
    walk.EnterTurn();
    pace.BeginTurn();
}

bool GroundNavPointEnemyController::Turning() {
    const BezierCurve3D& curve = walk.NextTurn()->bezierCurve;
    if (curve.Length() == 0) return true;  // a sharp corner
    UpdateAlertState();
    // In the other states the alarm is changing the speed or holding it at 0, so the corner has no
    // say in it.
    if (alertState == AlertState::None || alertState == AlertState::MaxSpeed) pace.StepTurn();
    return walk.StepOn(curve);
}

// The alarm.

void GroundNavPointEnemyController::AlertOnRandomRoute() {
    const std::vector<RouteData> routes = GetAlertRoutes();
    Alert(routes.empty() ? std::vector<Ref<Point>>() : GetRandom(routes).pointList, 0, 0);
}

void GroundNavPointEnemyController::Alert(const std::vector<Ref<Point>>& pointList, float reactionTime,
                                          float extraCooldown) {
    // A further alarm neither restarts the stages nor shortens a reaction that is already being
    // waited for.
    if (alertState != AlertState::None || reactionDelay >= 0 || IsDead()) return;
    const GameMissionData* mission = Level::Mission();
    const auto& remote = global<RemoteConfigHelper>();
    if (mission && mission->IsSecondHunt()) extraCooldown += remote.tutorialM2Delay;
    if (mission && mission->IsFirstBoss()) extraCooldown += remote.tutorialBossDelay;
    additionalAlertCooldown = extraCooldown;

    // A calm start still to come would call EndIdle() in the middle of the alarm and change the
    // pace.
    startDelay = -1;
    walk.TakeAlarmWay(pointList);
    if (cameWithWave || isAlerted) {  // it has known of the hunter from the start: it needn't look for him
        initializedMove = true;
        StartAlertBehaviour();
    } else {
        reactionDelay = reactionTime;
    }
    if (!walk.IsMoving()) StartMove();
}

void GroundNavPointEnemyController::StartAlertBehaviour() {
    // Has to be read before SetAlerted(true), or an animal alarmed just now would count as one
    // that knew from the start.
    const bool runsAtOnce = cameWithWave || isAlerted;
    enemyAnimator->ResetTrigger("Move");
    SetAlerted(true);
    pace.RestNoMore();
    if (runsAtOnce) {
        // No speed is set here: in this state BeginForward() takes the run speed when the next
        // stretch begins.
        alertState = AlertState::MaxSpeed;
        return;
    }
    pace.HoldSpeed();
    // Brakes at half the rate of acceleration: 20 gives -10. UpdateAlertState() waits for the
    // standstill.
    pace.ChangeTo(0, -0.5f * acceleration);
    alertState = AlertState::Deaccelerate;
}

void GroundNavPointEnemyController::RunOff() {
    pace.ChangeTo(enemyAnimator->runSpeed, pace.RunUp());
    alertState = AlertState::Accelerate;
}

void GroundNavPointEnemyController::UpdateAlertState() {
    switch (alertState) {
    case AlertState::Deaccelerate:
        // Compared exactly, here with 0 and below with the run speed, so the pace has to end on
        // its target itself and not merely near it.
        if (pace.Speed() != 0) return;
        alertTime = stats.alertCooldown + additionalAlertCooldown;
        alertState = AlertState::LookAround;
        enemyAnimator->SetTrigger("Alert");
        return;
    case AlertState::LookAround:
        // The animation leaves before the animal does. With 3 seconds to look around and a
        // transition of 0.35 it is told to move after about 2.65 and runs off at 3; the flag keeps
        // the trigger from being set again in each step between.
        if (alertTime <= endAlertTransitionTime && !std::exchange(leavesLookAround, true)) EndLookAround();
        if (alertTime <= 0) RunOff();
        alertTime -= Clock::stepTime * GetTimeScale();
        return;
    case AlertState::Accelerate:
        if (pace.Speed() == enemyAnimator->runSpeed) alertState = AlertState::MaxSpeed;
        return;
    case AlertState::None:
    case AlertState::MaxSpeed: return;
    }
}

// The stun grenade.

void GroundNavPointEnemyController::Stun(float stunCooldown, const std::vector<Ref<Point>>& pointList) {
    if (IsDead()) return;
    // On a boss mission an alarmed animal is slowed instead of stopped, unless it is standing
    // stunned already: then the stun is renewed.
    if (Level::IsBossMission() && isAlerted && !isStuned) return SlowMotion(stunCooldown);
    startDelay = reactionDelay = -1;
    pace.RestNoMore();  // afterwards it runs
    if (!isAlerted) {
        walk.TakeAlarmWay(pointList);
        SetAlerted(true);
        // Any state but None keeps Alert() from starting a second alarm; when the stun ends,
        // RunOff() replaces it.
        alertState = AlertState::Deaccelerate;
    }
    if (!walk.IsMoving() && walk.move != Walk::Move::ToPlayer) StartMove();
    StandStunned(stunCooldown);
}

void GroundNavPointEnemyController::StandStunned(float stunCooldown) {
    stunTime = stunCooldown;
    // Looking around begins up to half a second into the stun, so that several animals hit
    // together don't move in step. With 4 seconds and a draw of 0.3 it begins when less than 3.7
    // are left. If it is looking around already, -1 leaves the animation alone.
    stunAlertTime = alertState == AlertState::LookAround ? -1 : stunTime - RandomReal(0, 0.5f);
    isStuned = true;
    pace.Set(0);
}

void GroundNavPointEnemyController::StepStun(float time) {
    stunTime -= time;
    if (stunAlertTime >= 0 && stunTime < stunAlertTime) {
        enemyAnimator->SetTrigger("Alert");
        stunAlertTime = -1;
    }
    if (stunTime > 0) return;
    isStuned = false;
    RunOff();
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
    // Taken before the curve is stepped, so the step that finishes the approach never counts as
    // the arrival; the straight run follows from the next step on.
    const bool hasArrived = !walk.isOnApproach && Length(way) <= walk.StepLength();
    if (walk.isOnApproach) {
        walk.isOnApproach = !walk.StepOn(walk.approach);
    } else if (hasArrived) {
        pace.Set(0);
    } else {
        walk.TurnAlong(way);
        walk.StepAlong(way);
    }
    // Where few frames are shown, what is seen of it may still be on its way when it has arrived.
    if (!hasAttacked && (hasArrived || GetDistanceToPlayer() < qteDistance)) StartAttacking();
    return hasArrived && hasAttacked;
}

float GroundNavPointEnemyController::TimeToQTE() const {
    if (enemyState != EnemyState::Normal || IsDead()) return -1;
    const Vec3 player = PlayerMoveController::PlayerPosition();
    // Seconds until it comes within qteDistance at its present speed: 12 away, a distance of 4 and
    // a speed of 8 give 1.
    return (GlobalHelper::GetDistanceXZ(Owner().Position(), player) - qteDistance) / GetSpeed();
}

void GroundNavPointEnemyController::ResetMoveToPlayer(float distance, float animTime) {
    const Vec3 player = PlayerMoveController::PlayerPosition();
    // Puts it on the line from the player to where it is shown now, at the given distance, facing
    // him. Clearing both flags below lets MoveToPlayer() run straight on and attack again.
    walk.place = player + Normalized(Owner().Position() - player) * distance;
    walk.TurnAlong(player - walk.place);
    pace.Set(enemyAnimator->runSpeed);
    enemyAnimator->PlayAnimAtTime("Attack", animTime, 0);
    walk.move = Walk::Move::ToPlayer;
    walk.isOnApproach = hasAttacked = false;
}

// A body falls to the side where its way leaves room.
Point::DeathSide GroundNavPointEnemyController::GetDeathSide() const {
    // Beyond the first half of a curve the body counts as lying on the next stretch: with a first
    // half of 2 and 2.5 covered, the sides are those between the corner and the point after it.
    const bool isPastCorner = walk.IsTurning() && walk.NextTurn() && walk.covered > walk.NextTurn()->DistFirstHalf();
    const Ref<Point> from = isPastCorner ? walk.Next() : walk.From();
    const Ref<Point> to = isPastCorner ? walk.AfterNext() : walk.Next();
    if (!from || !to) return Point::DeathSide::Both;
    const auto side = [&](const std::vector<Ref<Point>>& next, const std::vector<Point::DeathSide>& sides) {
        // Sides are matched to points by their index, so both lists must keep the same order. A
        // point without an entry leaves both sides open.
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
    // Under this name just the standing still is reached: unlike Stun() it takes no alarm way and
    // doesn't mark the animal as alarmed, yet it runs off afterwards.
    type.Add({MakeOperation<Described, &Described::StandStunned>("StunFreelancePray")});
}

}
