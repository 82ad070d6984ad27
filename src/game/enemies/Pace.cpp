#include "game/enemies/Pace.h"

#include "game/content/ModificatorsManager.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/GroundNavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/level/Level.h"

namespace game {

void Pace::Set(float newSpeed) {
    speed = newSpeed;
    change = 0;
}

void Pace::ChangeTo(float newSpeed, float rate) {
    if (rate * (newSpeed - speed) <= 0) return;
    change = rate;
    goal = newSpeed;
    turnFactor = 0;
}

// It ends after the same metres, also when a grenade slows the animal or no longer does.
void Pace::ChangeInTurn(float newSpeed, float rate) {
    ChangeTo(newSpeed, rate);
    turnFactor = animal.GetSpeedModificator();
}

float Pace::RunUp() const {
    if (!animal.walk.IsTurning()) return animal.acceleration;
    const float left = animal.walk.NextTurn()->bezierCurve.Length() - animal.walk.covered;
    return std::min(animal.acceleration, ChangeWithin(left, animal.enemyAnimator->runSpeed));
}

float Pace::MetresPerSecond(float animatorSpeed) const {
    const auto& animator = animal.enemyAnimator;
    if (!animator) return 0;
    const bool isWalk = animatorSpeed <= animal.stats.normalSpeed;
    return (isWalk ? animator->walkAnimationMultiplier : animator->animationMultiplier) * animatorSpeed *
           animal.GetSpeedModificator();
}

// So that it has the new speed after so many metres.
float Pace::ChangeWithin(float metres, float newSpeed) const {
    const float average = (MetresPerSecond(speed) + MetresPerSecond(newSpeed)) / 2;
    return (newSpeed - speed) * average / std::max(metres, 0.01f);
}

void Pace::Reset() {
    Set(0);
    share = 1;
    heldTime = 0;
    turnState = TurnState::None;
    RestNoMore();
}

void Pace::Step(float time) {
    const float faster = turnFactor > 0 ? animal.GetSpeedModificator() / turnFactor : 1;
    speed = MoveTowards(speed, goal, std::abs(change) * faster * time);
    if (speed == goal) change = 0;
    MindOthers(time);
    if (animal.enemyAnimator) animal.enemyAnimator->SetSpeed(speed * share);
}

// Others in its way.

// Who has waited too long behind others pushes through for a moment: they may wait for each other.
void Pace::MindOthers(float time) {
    Others others = LookAhead();
    heldTime = others.share < 0.1f || heldTime < 0 ? heldTime + time : 0;
    if (heldTime > 10) heldTime = -3;
    if (heldTime < 0) others.share = 1;

    share = MoveTowards(share, others.share, time * 2.5f);
    float& sidestep = animal.walk.sidestep;
    sidestep = MoveTowards(sidestep, others.sidestep, MetresPerSecond(speed * share) * 0.3f * time);
}

// It goes round whoever comes towards it or lies there, alarmed also round who is slow. Else it keeps behind. On its run
// at the player it only does the latter, so that no two run there inside each other.
Pace::Others Pace::LookAhead() const {
    Others result;
    const float own = MetresPerSecond(speed);
    const bool attacks = animal.walk.move == Walk::Move::ToPlayer && animal.TimeToQTE() > 0;
    if (own == 0 || !(animal.walk.IsMoving() || attacks)) return result;
    const Object& self = animal.Owner();
    const Vec3 here = self.Position(), forward = self.Forward(), right = self.Right();
    bool isFirst = false;  // of two whose ways cross, the first in the list goes on
    for (const auto& other : Level::Current()->animals->GetEnemiesOnMap()) {
        if (&*other == &animal) {
            isFirst = true;
            continue;
        }
        const float its = other->IsDead() ? 0 : other->GetSpeed();
        const float sameWay = Dot(forward, other->Owner().Forward());
        const bool mustPass = sameWay < -0.3f || other->IsDead() || (animal.IsAlerted() && its < own * 0.5f);
        const bool crosses = !mustPass && sameWay < 0.5f;
        if (attacks && (mustPass || crosses || other->TimeToQTE() <= 0)) continue;
        const float lengths = animal.length + other->length, room = lengths * 0.1f + 0.5f;

        Vec3 between = other->Owner().Position() - here;
        if (crosses) between += (other->Owner().Forward() * its - forward * own) * 0.7f;  // in a moment
        const float ahead = Dot(between, forward), aside = Dot(between, right), missing = room - std::abs(aside);
        if (missing <= 0 || ahead < -lengths / 4) continue;

        if (mustPass && ahead < lengths / 2 + 2 + own * 1.5f)
            result.sidestep = Clamp(animal.walk.sidestep + (aside >= 0 ? -missing : missing), -3, 3);
        if (ahead < 0 || ahead > lengths / 2 + 0.5f + own * 0.4f) continue;
        if (mustPass) result.share = std::min(result.share, 1 - missing / room * 0.6f);
        else if (!crosses || !isFirst)
            result.share =
                std::min(result.share, its < own * 0.1f ? 0 : its / own * Clamp(ahead * 2 / lengths, 0.4f, 0.9f));
    }
    return result;
}

// Round a corner.

void Pace::BeginTurn() {
    turnState = TurnState::None;
    restTime = 0;
    auto* point = animal.walk.Next()->As<NavPoint>();
    rests = !animal.IsAlerted() && point && point->idle && point->stoppable;
}

void Pace::RestNoMore() {
    if (std::exchange(rests, false) && turnState == TurnState::Slower) {  // as if it had rested
        HoldSpeed();
        turnState = TurnState::Rests;
    }
    restTime = 0;
}

void Pace::StepTurn() {
    if (restTime > 0) {
        restTime -= Clock::stepTime * animal.GetTimeScale();
        return;
    }
    const Point::TurnData& turn = *animal.walk.NextTurn();
    const float calm = animal.calmAcceleration;
    const float fast = animal.IsAlerted() || animal.cameWithWave ? animal.stats.actionSpeed : animal.stats.normalSpeed;
    const float slow = rests ? 0 : turn.turnSpeedMuliplier * fast;
    switch (turnState) {
    case TurnState::None: {
        const float half = turn.DistFirstHalf(), covered = animal.walk.covered;
        if (!rests && covered > half) return;  // it has only now got up to speed
        const float slowDown = ChangeWithin(rests ? half - covered : half, slow);
        if (rests && slowDown > -calm) return;  // not yet
        if (!IsChanging() || rests) ChangeInTurn(slow, slowDown);
        turnState = TurnState::Slower;
        return;
    }
    case TurnState::Slower:
        if (speed != slow) return;
        if (rests) {
            restTime = RandomReal(ModificatorsManager::GetFloat("minDinoStopTime"),
                                  ModificatorsManager::GetFloat("maxDinoStopTime"));
            turnState = TurnState::Rests;
            return;
        }
        break;
    case TurnState::Rests: break;
    case TurnState::Faster: return;
    }
    if (!IsChanging()) {
        const float speedUp = std::min(ChangeWithin(turn.DistSecondHalf(), fast), calm * 4);
        ChangeInTurn(fast, rests ? std::max(calm, speedUp) : speedUp);
    }
    turnState = TurnState::Faster;
}

}
