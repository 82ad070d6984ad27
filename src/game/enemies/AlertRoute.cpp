/*
 * Predicts when an animal on a given way will be at each cross point, so that two animals can be
 * kept from meeting there. The constructor cuts the way into turns and straight parts and finds
 * the cross points on it. CalculateTimes then moves the animal through the parts on paper, handing
 * a Moment of state, time and speed from one to the next. The IsValid checks read these times, and
 * SetRouteToEnemy and EnemyStun book them, so CalculateTimes has to run first.
 */
#include "game/enemies/AlertRoute.h"

#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/GroundNavPointEnemyController.h"
#include "game/enemies/MissionSpawner.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/GlobalHelper.h"
#include "game/level/Level.h"

#include <cmath>

namespace game {

namespace {

float DistanceXZ(Vec3 a, Vec3 b) { return GlobalHelper::GetDistanceXZ(a, b); }

// At a steady change of speed the mean is half the sum: 6 metres from speed 4 to 2 take 12 / 6 = 2
// seconds. Who stands at both ends gets 0 instead of a division by zero.
float TimeBetween(float distance, float from, float to) { return from + to > 0 ? 2 * distance / (from + to) : 0; }

float NeededAcceleration(float distance, float from, float to) {
    // Going from speed 2 to 6 within 8 metres needs (36 - 4) / 16 = 2. The least distance of 0.01
    // keeps the divisor above zero.
    return (to * to - from * from) / (2 * std::max(distance, 0.01f));
}

float RunSpeedOf(const NavPointEnemyController& enemy) {  // after the alarm, whatever it is now
    const EnemyAnimatorNew& animator = *enemy.enemyAnimator;
    return std::max(animator.runSpeed * animator.animationMultiplier * enemy.GetAlarmedSpeedModificator(), 0.1f);
}

}

AlertRoute::AlertRoute(std::vector<Ref<Point>> points, GroundNavPointEnemyController& runner)
    : pointList(std::move(points)), enemy(runner) {
    const EnemyAnimatorNew& animator = *enemy->enemyAnimator;
    const float calm = enemy->GetSpeedModificator(), alarmed = enemy->GetAlarmedSpeedModificator();
    runSpeed = RunSpeedOf(*enemy);
    walkSpeed = std::max(animator.walkSpeed * animator.walkAnimationMultiplier * calm, 0.1f);
    acceleration = std::max(enemy->acceleration * animator.animationMultiplier * alarmed, 0.1f);
    FindParts();

    for (const auto& crossPoint : Level::Current()->animals->crossPointList)
        for (std::size_t i = 0; i + 1 < pointList.size(); ++i) {
            const Ref<Point>&from = pointList[i], &to = pointList[i + 1];
            if (crossPoint->lineSegment1.Joins(from, to) || crossPoint->lineSegment2.Joins(from, to))
                passages.push_back({int(i), DistanceXZ(from->Position(), crossPoint->position), crossPoint});
        }
}

// From the animal's place on, each leg is the end of a turn, a straight part, and the beginning of the next turn.
void AlertRoute::FindParts() {
    const Vec3 here = enemy->Owner().Position();
    Point::Turn before;
    for (std::size_t i = 0; i + 1 < pointList.size(); ++i) {
        const Ref<Point>&from = pointList[i], &to = pointList[i + 1];
        const float leg = DistanceXZ(from->Position(), to->Position());
        const Point::Turn next = i + 2 < pointList.size() ? Walk::FindTurn(from, to, pointList[i + 2]) : nullptr;
        // An animal in the middle of a turn has some metres of it behind it. With halves of 2
        // metres each and 3 covered, the first half counts as passed, and so does 1 metre of the
        // second.
        const float turned = enemy->walk.IsTurning() ? enemy->walk.covered : 0;  // of its first turn

        float start = 0;
        if (i == 0 && !enemy->walk.IsTurning()) start = DistanceXZ(from->Position(), here);
        if (before) {
            const float passed = i == 1 ? std::max(turned - before->DistFirstHalf(), 0.f) : 0;
            // Start and length lie on the straight line between the points, while path and passed
            // are measured along the curve.
            parts.push_back(
                {int(i), SegmentType::FirstTurn, before, 0, before->distP3, before->DistSecondHalf(), passed, {}});
            start = before->distP3;
        }
        const float end = next ? leg - next->distP0 : leg;
        if (i > 0 || !enemy->walk.IsTurning())
            parts.push_back(
                {int(i), SegmentType::Forward, nullptr, start, end - start, std::max(end - start, 0.f), 0, {}});
        if (next) {
            const float passed = i > 0 ? 0 : enemy->walk.IsTurning() ? turned : std::max(start - end, 0.f);
            parts.push_back(
                {int(i), SegmentType::SecondTurn, next, end, next->distP0, next->DistFirstHalf(), passed, {}});
        }
        before = next;
    }
}

// The earliest moment at which it has covered the distance; 0 when it never does.
float AlertRoute::GetTimeFromAcceleration(float distance, float speed, float change) {
    if (change == 0) return speed > 0 ? distance / speed : 0;
    // Both moments at which the distance is reached. At speed 4 with a change of -1, 6 metres are
    // reached after 2 seconds and again after 6, on the way back; the earlier one counts.
    const float root = speed * speed + 2 * change * distance;
    if (root < 0) return 0;
    const float first = (-speed - std::sqrt(root)) / change, second = (-speed + std::sqrt(root)) / change;
    return first < 0 ? second : second < 0 ? first : std::min(first, second);
}

AlertRoute::Moment AlertRoute::Brake(const Part& part, float path, Moment from) const {
    // It brakes at half its acceleration. At speed 4 with acceleration 2 it stops after 16 / 2 = 8
    // metres: with 6 left it ends the part after 2 seconds, still at speed 2; with 10 it stops
    // within 4 seconds, looks around, and starts on the other 2 metres from rest.
    const float toStop = from.v * from.v / acceleration;
    if (path < toStop) {
        const float taken = GetTimeFromAcceleration(path, from.v, -acceleration / 2);
        return {AlertState::Deaccelerate, from.time + taken, from.v - taken * acceleration / 2};
    }
    const float taken = TimeBetween(toStop, from.v, 0) + lookAround;
    return After(part, path - toStop, {AlertState::Accelerate, from.time + taken, 0});
}

// So far along a part, that was begun at the given moment.
AlertRoute::Moment AlertRoute::After(const Part& part, float path, Moment from) const {
    const bool isStraight = part.type == SegmentType::Forward;
    const bool intoCorner = part.type == SegmentType::SecondTurn;
    const float slower = isStraight ? 1 : part.turn->turnSpeedMuliplier;  // at the corner
    const float v = from.v;

    switch (from.alertState) {
    case AlertState::Reaction: {
        // Until it reacts it goes on as before. With 0.5 seconds left at speed 2 on a straight it
        // covers 1 metre, and what remains of the part goes to Brake.
        const float left = std::max(reaction - from.time, 0.f);
        const float goal = isStraight ? v : intoCorner ? walkSpeed * slower : walkSpeed;
        float change = 0;  // as it walks round corners; who rests there stays
        if (!isStraight && v > 0) {
            const float half = intoCorner ? part.turn->DistFirstHalf() : part.turn->DistSecondHalf();
            const float before = intoCorner ? walkSpeed : walkSpeed * slower;
            change = std::min(NeededAcceleration(half, before, goal), acceleration);
        }
        const float covered = v > 0 ? std::max(v * left + change * left * left / 2, 0.f) : 0;
        if (covered > path) return {AlertState::Reaction, from.time + TimeBetween(path, v, goal), goal};
        return Brake(part, path - covered, {AlertState::Deaccelerate, reaction, std::max(v + change * left, 0.f)});
    }
    case AlertState::Deaccelerate: return Brake(part, path, from);
    case AlertState::Accelerate: {
        const float toRun = NeededAcceleration(intoCorner ? path + part.turn->DistSecondHalf() : path, v, runSpeed);
        if (isStraight && toRun <= acceleration) {
            // Full acceleration first, then a steady run: from rest to speed 6 at 2 takes 3
            // seconds and 9 metres, so 15 metres take 3 + 6 / 6 = 4 seconds.
            const float speedingUp = (runSpeed * runSpeed - v * v) / (2 * acceleration);
            const float taken = (runSpeed - v) / acceleration + (path - speedingUp) / runSpeed;
            return {AlertState::Run, from.time + taken, runSpeed};
        }
        const float change = std::min(toRun, acceleration);
        const float taken = GetTimeFromAcceleration(path, v, change);
        const bool runs = !intoCorner && toRun <= acceleration;
        return {runs ? AlertState::Run : AlertState::Accelerate, from.time + taken, v + change * taken};
    }
    case AlertState::Run: break;
    }
    // A runner slows towards the corner and regains its speed after it, so both halves use the
    // same mean: 9 metres between speeds 6 and 3 take 2 seconds.
    return {AlertState::Run, from.time + TimeBetween(path, runSpeed, runSpeed * slower), runSpeed};
}

void AlertRoute::CalculateTimes(AlertType alertType, float reactionTime, float extraCooldown) {
    reaction = reactionTime;
    additionalAlertCooldown = extraCooldown;
    lookAround = enemy->stats.alertCooldown + extraCooldown;
    Moment now{AlertState::Accelerate, alertType == AlertType::Stun ? reactionTime : 0, 0};
    if (alertType == AlertType::Normal) now = {AlertState::Reaction, 0, enemy->GetSpeed()};
    for (Part& part : parts) {
        part.begin = now;
        if (part.path > part.passed) now = After(part, part.path - part.passed, now);
    }
    time = now.time;

    for (Passage& passage : passages) {
        // Stays -1 when the cross point is already behind the animal, and the checks then ignore
        // it.
        passage.time = -1;
        for (const Part& part : parts) {
            const float within = passage.distance - part.start;
            if (part.segment != passage.segment || within < 0 || within > part.length + 0.01f) continue;
            // The place on the straight leg becomes the same share of the path: 3 of 4 metres, on
            // a path of 5, is 3.75, less what is passed.
            const float share = part.length > 0 ? std::min(within / part.length, 1.f) : 0;
            const float path = part.path * share - part.passed;
            if (path >= 0) passage.time = After(part, path, part.begin).time;
        }
    }
}

float AlertRoute::Width() const {
    constexpr float margin = 0.5f;
    return enemy->length / 2 / runSpeed + margin;
}

bool AlertRoute::IsTaken(const Passage& passage) const {
    const float width = Width();
    return !passage.crossPoint->IsValid(*enemy, passage.time - width, passage.time + width);
}

bool AlertRoute::IsValid() const {
    return std::none_of(passages.begin(), passages.end(),
                        [&](const Passage& passage) { return passage.time >= 0 && IsTaken(passage); });
}

bool AlertRoute::IsValid(const std::vector<Ref<NavPointEnemyController>>& waiting) const {
    // A waiting animal blocks the place that it covers, whatever the time of passing.
    for (const Passage& passage : passages)
        for (const auto& other : waiting)
            if (passage.time >= 0 && &*other != &*enemy &&
                DistanceXZ(passage.crossPoint->position, other->Owner().Position()) < other->length / 2)
                return false;
    return true;
}

bool AlertRoute::IsValid(const ReactionTimes& assigned) const {
    if (!IsValid()) return false;
    for (const Passage& passage : passages)
        for (const auto& [other, reactionTime] : assigned) {
            if (passage.time < 0 ||
                DistanceXZ(passage.crossPoint->position, other->Owner().Position()) >= other->length / 2)
                continue;
            // The other is gone once it has reacted and run half its length: reacting at 0.25, 2
            // metres long and at speed 4, it clears the place at 0.5.
            const float leaves = reactionTime + other->length / 2 / RunSpeedOf(*other);
            if (passage.time - Width() < leaves) return false;
        }
    return true;
}

void AlertRoute::RecordTimes() {
    for (const Passage& passage : passages)
        if (passage.time >= 0) passage.crossPoint->AddEnemy(*enemy, passage.time - Width(), passage.time + Width());
}

void AlertRoute::SetRouteToEnemy(float reactionTime) {
    // Booking waits until a way is chosen, so ways that were merely tried leave no trace at the
    // cross points.
    RecordTimes();
    enemy->Alert(pointList, reactionTime, additionalAlertCooldown);
}

void AlertRoute::EnemyStun(float stunCooldown) {
    RecordTimes();
    enemy->Stun(stunCooldown, pointList);
}

}
