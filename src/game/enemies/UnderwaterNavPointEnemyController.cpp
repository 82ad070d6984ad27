// An animal that swims: its route runs through the water, each point with a height of its own. The first shot makes it
// faster for a while. A hunter swims at the player; who dies drifts on, sinks and settles above the sea floor.
#include "engine/animation/Clip.h"
#include "engine/core/Curve.h"
#include "engine/core/Describe.h"
#include "engine/core/Resource.h"
#include "engine/draw/Particles.h"
#include "game/content/ModificatorsManager.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/Ground.h"
#include "game/foundation/Lists.h"
#include "game/level/Level.h"
#include "game/weapons/PlayerMoveController.h"
#include "game/weapons/Weapon.h"

#include <cmath>
#include <numbers>

namespace game {

// Fills in the movement hooks of its base. They advance walk.place and walk.facing rather than the
// object itself, and the moving ones return true once their stretch is finished. After death,
// DeathMove goes on changing walk.place frame by frame.
class UnderwaterNavPointEnemyController : public NavPointEnemyController {
public:
    struct DeathMoveParameters {
        Resource<Clip> leftDead;  // by its length the drift is measured
        Curve slowDownCurve;      // of the drift's speed, from 0 to 1
        Curve downAccelearionCurve;
        float downMaxSpeed = 1;  // metres a second
        // The first is the share of the clip's length that the drift lasts, the second the share
        // of the drift after which sinking begins. A clip of 4 seconds gives a drift of 1.14
        // seconds, with sinking from 0.741.
        float endSlowDownMultiplier = 0.285f, startGoDownMultiplier = 0.65f;
        float downAccelerateTime = 1;
        float slowDownAngle = 15;  // degrees below its way
        DESCRIBED(DeathMoveParameters)
    };

    EnemyType Type() const override { return EnemyType::Underwater; }
    float TimeToQTE() const override;
    float GetTimeScale() const override;
    float GetSpeed() const override;
    float GetSpeedModificator() const override;
    void StartLogic() override;
    void Reset() override;
    void ResetMoveToPlayer(float distance, float animTime) override;
    void StartAlertRoute() override;
    void Death(HitBoxType hitType) override;
    Ref<Point> GetNextPoint(const Ref<Point>& point, const Ref<Point>& bannedPoint) const override;

protected:
    void FixedStep() override;
    void BeginForward() override;
    bool MoveForward() override;
    void BeginTurning() override { walk.EnterTurn(); }
    bool Turning() override;
    bool MoveToPlayer() override;

private:
    float Stroke(float speedFactor) const;  // metres in this step
    void SwimAlong(Vec3 way);
    bool SwimOnCurve(const BezierCurve3D& curve, float step);
    void SwimStraightAtPlayer();
    enum class BodyEnd { Head, Tail };
    float WaterBelow(BodyEnd end) const;
    bool DinstanceToTerrain() const;  // whether both ends are clear of the sea floor
    bool HangsOnSlope() const;        // by its head, with open water below the rest
    Sequence DeathMove();
    Sequence SlowDownDeath();

    Ref<Object> bubblesParticle;
    DeathMoveParameters deathMoveParameters;
    float alertBoostMod = 1;   // of its speed, while the first shot frightens it
    float speedBoostTime = 0;  // seconds that this lasts

    float far = 0;  // metres of the straight part
    DESCRIBED(UnderwaterNavPointEnemyController)
};

namespace {

constexpr float fadeSpeed = 0.25f;  // of changes of its speed, a second
constexpr float maxAnimationSpeed = 3;
constexpr float restHeight = 0.5f;  // over the sea floor

Vec3 PlayersHead() { return PlayerMoveController::PlayerPosition() + Vec3{0, 1.5f, 0}; }

// A time of 0 stands for no shot yet; both callers test for it.
float FirstShot() { return Level::Current()->rifle->lastTimeShoot; }

}

// Its time and speed.

float UnderwaterNavPointEnemyController::TimeToQTE() const {
    // The answer is -1 when no attack can be foretold. Otherwise, at 50 metres with a qteDistance
    // of 10 and a speed of 4, it is 10 seconds; longer times are cut to 20.
    if (enemyState != EnemyState::Normal || IsDead()) return -1;
    return std::min((Distance(Owner().Position(), PlayerMoveController::PlayerPosition()) - qteDistance) / GetSpeed(),
                    20.f);
}

float UnderwaterNavPointEnemyController::GetTimeScale() const {
    if (isShowcase) return 1;
    // A stun quarters its time only before the attack itself; in other states it has no effect
    // here.
    const bool isCalm = enemyState == EnemyState::Normal || enemyState == EnemyState::QTEQueued;
    return NavPointEnemyController::GetTimeScale() * (isCalm && isStuned ? 0.25f : 1);
}

float UnderwaterNavPointEnemyController::GetSpeed() const { return stats.actionSpeed * GetSpeedModificator(); }

// It rises with the first shot, holds, and falls to what it keeps.
float UnderwaterNavPointEnemyController::GetSpeedModificator() const {
    if (IsDead() || !isAlerted || FirstShot() == 0) return NavPointEnemyController::GetSpeedModificator();
    const float since = float(global<Clock>().time) - FirstShot(), boostEnd = speedBoostTime + fadeSpeed;
    // With speeds of 1, 2 and 1.5 for normal, boost and alert, and a boost time of 10, the pace is
    // 1.5 after 2 seconds and 2 from the fourth on. After 10.25 it falls, through 1.75 at 12.25,
    // to 1.5 at 14.25.
    const float pace = since <= boostEnd
                           ? Blend(normalSpeedMod, alertBoostMod, Clamp(since * fadeSpeed, 0, 1))
                           : Blend(alertBoostMod, alertSpeedMod, Clamp((since - boostEnd) * fadeSpeed, 0, 1));
    return pace * speedModificator;
}

float UnderwaterNavPointEnemyController::Stroke(float speedFactor) const {
    // The time scale is part of the length, so whatever swims by Stroke slows down with a stun.
    return stats.actionSpeed * speedFactor * GetTimeScale() * Clock::stepTime;
}

void UnderwaterNavPointEnemyController::StartLogic() {
    // DisableShowcase calls this for each animal, also for those already under way; the flag makes
    // a repeated call harmless to their route.
    if (std::exchange(initialized, true)) return;
    speedBoostTime = ModificatorsManager::GetFloat("SpeedBoostTime");
    SetStartData();
    if (isAlerted) StartAlertRoute();
    StartMove();
}

void UnderwaterNavPointEnemyController::Reset() {
    NavPointEnemyController::Reset();
    if (bubblesParticle) bubblesParticle->SetActive(false);
    if (enemyAnimator) enemyAnimator->ResetAnimator();
}

// Each hears the first shot.
void UnderwaterNavPointEnemyController::FixedStep() {
    // StartAlertRoute sets isAlerted, so this happens once. It comes before the base's step, which
    // then already moves at the alerted pace.
    if (!isAlerted && !IsDead() && FirstShot() > 0) StartAlertRoute();
    NavPointEnemyController::FixedStep();
    if (!enemyAnimator || IsDead()) return;
    // The way it will face, seen from its present body: x is the sideways part. The angle is
    // tripled, so 0.1 radians give 0.3 and a third of a radian, about 19 degrees, already gives
    // the full turn.
    const Vec3 aside = Owner().Rotation().Inverse() * (walk.facing * Vec3{0, 0, 1});
    enemyAnimator->animator->Set("Turn", Clamp(std::atan2(aside.x, aside.z) * 3, -1, 1));
}

void UnderwaterNavPointEnemyController::StartAlertRoute() {
    // This must come first: GetNextPoint offers attack points only to an alerted animal, so points
    // chosen before it would be those of the calm route.
    SetAlerted(true);
    if (walk.AfterNext()) RecalculatePoints();
    if (enemyAnimator) enemyAnimator->SetSpeed(Clamp(alertBoostMod, 1, maxAnimationSpeed));
    if (bubblesParticle) bubblesParticle->SetActive(true);
}

// Its way.

Ref<Point> UnderwaterNavPointEnemyController::GetNextPoint(const Ref<Point>& point, const Ref<Point>&) const {
    if (!point) return nullptr;
    auto* walked = point->As<NavPoint>();
    // Only an alerted hunter that came with a wave leaves for attack points; others, and hunters
    // at a point without any, take an ordinary next point. The banned point isn't looked at.
    const bool attacks = isAlerted && stats.type == TypesOfEnemies::Hunter && cameWithWave;
    if (attacks && walked && !walked->attackPoints.empty()) return GetRandom(walked->attackPoints);
    return point->nextPoints.empty() ? nullptr : GetRandom(point->nextPoints);
}

void UnderwaterNavPointEnemyController::SwimAlong(Vec3 way) {
    // A way of almost no length has no direction, so the old facing is kept.
    if (Length(way) > 0.001f) walk.facing = Quat::Looking(way);
}

void UnderwaterNavPointEnemyController::BeginForward() {
    const Vec3 way = walk.goal - walk.place;
    far = Length(way);
    walk.direction = Normalized(way);
    walk.covered = 0;
    SwimAlong(way);
}

bool UnderwaterNavPointEnemyController::MoveForward() {
    const float step = Stroke(GetSpeedModificator());
    // What is left is measured along the direction, so a goal already passed counts as reached
    // too. With 0.05 metres left and a step of 0.06 it ends without moving, short of the goal.
    if (Dot(walk.goal - walk.place, walk.direction) <= step) return true;
    walk.place += walk.direction * step;
    return false;
}

bool UnderwaterNavPointEnemyController::Turning() {
    const Point::TurnData& turn = *walk.NextTurn();
    // The lower bound keeps a curve without length from dividing by zero.
    const float part = Clamp(walk.covered / std::max(turn.bezierCurve.Length(), 0.01f), 0, 1);
    // A quarter of the way gives 0.5, the middle 1 and the end 0, so the pace returns to normal as
    // it leaves the corner.
    const float inCorner = 1 - std::abs(2 * part - 1);  // 1: at the tightest place
    const float pace = EaseBlend(1, turn.turnSpeedMuliplier, inCorner);
    return SwimOnCurve(turn.bezierCurve, Stroke(pace * GetSpeedModificator()));
}

bool UnderwaterNavPointEnemyController::SwimOnCurve(const BezierCurve3D& curve, float step) {
    walk.covered += step;
    const Vec3 next = curve.GetPointAt(walk.covered);
    // It faces from its old place to the new one, so this must happen before the place is
    // overwritten.
    SwimAlong(next - walk.place);
    walk.place = next;
    return walk.covered >= curve.Length();
}

// At the player: out of the turn, then straight. Only a stun grenade slows it down.

void UnderwaterNavPointEnemyController::SwimStraightAtPlayer() {
    // The goal is where the player's head is now; the straight part doesn't follow a player who
    // moves afterwards.
    walk.goal = PlayersHead();
    walk.isOnApproach = false;
    BeginForward();
}

bool UnderwaterNavPointEnemyController::MoveToPlayer() {
    // The plain modificator, not GetSpeedModificator: the boost of the first shot doesn't count in
    // the attack.
    const float step = Stroke(speedModificator);
    if (walk.isOnApproach) {
        if (SwimOnCurve(walk.approach, step)) SwimStraightAtPlayer();
    } else {
        // While its attack is queued it waits on the straight part; on the curve it swims on.
        if (enemyState == EnemyState::QTEQueued) return false;
        walk.covered += step;
        walk.place += walk.direction * step;
        if (walk.covered >= far) return true;
    }
    // Once hasAttacked is set, coming closer starts nothing more; ResetMoveToPlayer clears it for
    // another approach.
    if (!hasAttacked && GetDistanceToPlayer() < qteDistance) StartAttacking();
    return false;
}

void UnderwaterNavPointEnemyController::ResetMoveToPlayer(float distance, float animTime) {
    const Vec3 player = PlayersHead();
    // Puts it on the line from the player's head to where it is now: from 8 metres away, a
    // distance of 5 moves it 3 metres closer.
    walk.place = player + Normalized(Owner().Position() - player) * distance;
    if (enemyAnimator) enemyAnimator->PlayAnimAtTime("swim_attack", animTime, 0);
    walk.move = Walk::Move::ToPlayer;
    hasAttacked = false;
    SwimStraightAtPlayer();
}

void UnderwaterNavPointEnemyController::Death(HitBoxType hitType) {
    NavPointEnemyController::Death(hitType);
    Start(DeathMove());
}

// Below an end of its body, where it is going.
float UnderwaterNavPointEnemyController::WaterBelow(BodyEnd end) const {
    constexpr float above = 5;  // it may have swum into a slope
    // The body's centre is moved to walk.place, because the object itself may not have got there
    // yet.
    const Vec3 middle = walk.place + dinoCenter->Position() - Owner().Position();
    const Vec3 place = middle + Owner().Forward() * (end == BodyEnd::Head ? length / 2 : -length / 2);
    const auto ground = FindGround(place + Vec3{0, above, 0}, 300);
    // The search starts 5 metres higher, which is taken off again. A floor 3 metres below is found
    // at 8 and gives 3; an end that is 1 metre inside the slope gives -1. No ground within reach
    // counts as 300 metres of open water.
    return ground ? ground->distance - above : 300;
}

bool UnderwaterNavPointEnemyController::DinstanceToTerrain() const {
    return WaterBelow(BodyEnd::Head) > restHeight && WaterBelow(BodyEnd::Tail) > restHeight;
}

bool UnderwaterNavPointEnemyController::HangsOnSlope() const {
    // For a body of 6 metres, the head must be at rest height or lower while the tail has more
    // than 1 metre below it.
    return WaterBelow(BodyEnd::Head) <= restHeight && WaterBelow(BodyEnd::Tail) > length / 6;
}

Sequence UnderwaterNavPointEnemyController::DeathMove() {
    if (bubblesParticle)
        for (const auto& bubbles : bubblesParticle->GetAllBelow<Particles>()) bubbles->Stop();
    const DeathMoveParameters& drift = deathMoveParameters;
    const float slope = std::tan(drift.slowDownAngle * std::numbers::pi_v<float> / 180);
    const Vec3 way = Normalized(Owner().Forward() - Owner().Up() * slope);
    // Without a clip the drift lasts 0 seconds: its branch, which divides by that time, is never
    // entered, and sinking starts at once.
    const float driftTime = (drift.leftDead ? drift.leftDead->length : 0) * drift.endSlowDownMultiplier;
    const float sinkStart = driftTime * drift.startGoDownMultiplier;
    // It ends when an end of the body is near the floor, unless the head alone has caught on a
    // slope; then it goes on until the body is free or lies.
    for (float time = 0; DinstanceToTerrain() || HangsOnSlope(); time += FrameTime()) {
        const float frame = FrameTime() * GetTimeScale();
        const bool slidesOff = HangsOnSlope();
        if (slidesOff) {
            // Backs off the slope at twice the greatest sinking speed, and doesn't sink in the
            // same frame.
            walk.place -= Owner().Forward() * (2 * drift.downMaxSpeed * frame);
            time = std::max(time, driftTime);  // it drifts no further
        } else if (time < driftTime) {
            walk.place += way * (stats.actionSpeed * drift.slowDownCurve.At(time / driftTime) * frame);
        }
        // Between sinkStart and driftTime both moves act, so the drift bends into the sinking
        // without a halt.
        if (time >= sinkStart && !slidesOff) {
            const float part = Clamp((time - sinkStart) / drift.downAccelerateTime, 0, 1);
            const float speed = drift.downMaxSpeed * (part < 1 ? drift.downAccelearionCurve.At(part) : 1);
            walk.place -= Owner().Up() * (speed * frame);
        }
        co_await NextFrame();
    }
    co_await SlowDownDeath();
}

Sequence UnderwaterNavPointEnemyController::SlowDownDeath() {
    for (float part = 0; part < 1;
         part += NavPointEnemyController::GetTimeScale(Timelines::QTEDeath) * GetTimeScale()) {
        // The speed fades instead of stopping dead at the floor: with a downMaxSpeed of 1, it
        // still sinks at 0.25 metres a second when part is 0.75.
        walk.place -= Owner().Up() * (deathMoveParameters.downMaxSpeed * FrameTime() * GetTimeScale() * (1 - part));
        co_await NextFrame();
    }
}

DESCRIBE(UnderwaterNavPointEnemyController::DeathMoveParameters) {
    FIELDS(leftDead, slowDownCurve, downAccelearionCurve, downMaxSpeed, endSlowDownMultiplier, startGoDownMultiplier,
           downAccelerateTime, slowDownAngle);
}
DESCRIBE(UnderwaterNavPointEnemyController, NavPointEnemyController) {
    FIELDS(bubblesParticle, deathMoveParameters, alertBoostMod);
}

}
