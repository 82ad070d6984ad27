// How an animal walks its route: straight to each corner, round it on a curve, and on to the next point.
#include "game/enemies/NavPointEnemyController.h"

#include "engine/physics/Physics.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyMovement.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/EnemySounds.h"
#include "game/enemies/MissionProgressController.h"
#include "game/enemies/NavPointRoute.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Ground.h"
#include "game/foundation/Lists.h"
#include "game/foundation/TimeSmoother.h"
#include "game/weapons/PlayerMoveController.h"

#include <cmath>

namespace game {

namespace {

constexpr float tumbleTime = 0.35f;  // seconds that its last speed would carry a dead animal on

Vec3 OnGround(Vec3 way) { return {way.x, 0, way.z}; }

std::size_t PlaceIn(const std::vector<Ref<Point>>& list, const Ref<Point>& point) {
    // A point that is not in the list gives the list's size, which FindTurn then answers with no
    // turn.
    return std::size_t(std::find(list.begin(), list.end(), point) - list.begin());
}

Point::Turn FindTurn(const Point::TurnTable& table, std::size_t row, std::size_t column) {
    // Both indexes are checked, as a row can be missing or shorter than others. Null means there
    // is no curve.
    return row < table.size() && column < table[row].size() ? table[row][column] : nullptr;
}

// From its back it swings about and comes out heading for the player.
BezierCurve3D ApproachCurve(const Object& animal, Vec3 player) {
    const Vec3 forward = Normalized(animal.Forward());
    const Vec3 toPlayer = Normalized(player - animal.Position());
    // Compared on the ground, so a player standing higher or lower doesn't change how wide the
    // swing is.
    const float cosine = Dot(Normalized(OnGround(-forward)), Normalized(OnGround(toPlayer)));
    // Clamped because rounding can push the cosine just past 1, where acos gives no number.
    const float behind = 1 - std::acos(Clamp(cosine, -1, 1)) / 3.14159265f;  // 1: the player is straight behind it
    // A player straight behind gives behind 1, so far is 3 and near 1. One straight ahead gives 0,
    // so far is 1 and near 0.5: the more it must turn, the wider it swings.
    const float far = 2 * behind + 1, near = 0.5f * behind + 0.5f;
    const Vec3 corner = animal.Position() + forward * far;
    return {animal.Position(), corner - forward * near, corner + toPlayer * near, corner + toPlayer * far};
}

}

void NavPointEnemyController::SetPoints(const Ref<Point>& current, const Ref<Point>& next1, const Ref<Point>& next2) {
    const Ref<NavPointEnemyController> self(this);
    // After a dead end the same point can stand twice among the three, and so twice in its own
    // list. Erase takes out all entries of this animal at once.
    for (const Ref<Point>& point : {currentPoint, nextPoint1, nextPoint2})
        if (point) std::erase(point->enemyList, self);
    // The order matters: UpdatePoints passes nextPoint1 and nextPoint2 themselves by reference, so
    // each must be read before it is overwritten.
    currentPoint = current;
    nextPoint1 = next1;
    nextPoint2 = next2;
    for (const Ref<Point>& point : {currentPoint, nextPoint1, nextPoint2})
        if (point) point->enemyList.push_back(self);
}

void NavPointEnemyController::SetStartData() {
    if (body) boundSize = body->GetBoundSize();
    if (!navPointRoute || navPointRoute->points.empty()) return;
    const auto& points = navPointRoute->points;
    Ref<Point> start = points.front();
    if (!usingFreelanceRoute) {
        const auto index = std::size_t(navPointRoute->statrtIndex);
        // A forced index beyond the points leaves the first one as the start. A negative one does
        // too, since the cast makes it huge.
        if (navPointRoute->forceStartIndex && index < points.size()) start = points[index];
        else if (!navPointRoute->forceStartIndex) start = navPointRoute->GetIdlePoint();
    }
    const Ref<Point> next = GetNextPoint(start, nullptr);
    // The start is banned for the second draw, so it turns straight back only where nothing else
    // leads on.
    SetPoints(start, next, GetNextPoint(next, start));
    SetTurnData();
    desiredPosition = start->Position();
    velocity = {};
    Owner().SetPosition(desiredPosition);
    if (!next) return;
    TurnAlong(next->Position() - desiredPosition);
    // Turned at once, else Frame would swing it round slowly from its former heading.
    rotation = desiredRotation;
    Owner().SetRotation(rotation);
}

// Who is shot in full run tumbles on, as far as there is room; no bush may hide him.
void NavPointEnemyController::Tumble() {
    // At 8 metres a second this carries it 2.8 metres.
    const Vec3 way = OnGround(velocity) * tumbleTime;
    if (Length(way) < 0.1f) return;
    // Half its length is added to the ray and taken off again, so its front end stops at the
    // obstacle. With length 3 and a way of 2.8 the ray is 4.3 long: a thing at 2.5 leaves 1 metre,
    // and one nearer than 1.5 leaves none.
    const float far = Length(way) + length / 2;
    const auto thing = CastRay({Owner().Position() + Vec3{0, 1, 0}, Normalized(way)}, far, 1 | leaves);
    desiredPosition += Normalized(way) * std::max((thing ? thing->distance : far) - length / 2, 0.f);
}

void NavPointEnemyController::StandOnGround() {
    if (isUnderwater) return;
    const float above = 30;  // metres that its point may lie too low
    const auto ground = FindGround(desiredPosition + Vec3{0, above, 0}, 300);
    // Where no ground is found it keeps the height of its point.
    if (ground) desiredPosition.y = ground->point.y;
    Owner().SetPosition(desiredPosition);
    if (em) em->RaycastFast(true);
}

Ref<Point> NavPointEnemyController::GetNextPoint(const Ref<Point>& point, const Ref<Point>& bannedPoint) const {
    if (!point) return nullptr;
    std::vector<Ref<Point>> candidates;
    if (auto* walked = point->As<NavPoint>()) {
        if (walked->nextPoints.empty()) candidates = walked->attackPoints;
        for (const Ref<Point>& next : walked->nextPoints)
            if (next->IsIdlePoint() && next != bannedPoint) candidates.push_back(next);
    }
    // This fallback also admits neighbours that are not idle points, which the loop above leaves
    // out.
    if (candidates.empty()) candidates = point->nextPoints;
    return candidates.empty() ? nullptr : GetRandom(candidates);
}

Point::Turn NavPointEnemyController::GetTurnData(const Ref<Point>& from, const Ref<Point>& at, const Ref<Point>& to) {
    // At the end of a route one of the three is missing, and the answer is no turn.
    if (!from || !at || !to) return nullptr;
    const std::size_t column = PlaceIn(at->nextPoints, to);
    if (auto* attack = at->As<AttackPoint>()) {
        // The rows of an attack point follow its navPoints, or its previousPoints if it has none
        // of those. The list chosen must be the one the table was built by, else a wrong curve is
        // found.
        const auto& sources = attack->navPoints.empty() ? attack->previousPoints : attack->navPoints;
        return FindTurn(attack->turnDataArray, PlaceIn(sources, from), column);
    }
    const std::size_t row = PlaceIn(at->previousPoints, from);
    auto* walked = at->As<NavPoint>();
    // Ways to an attack point have their own table, whose columns follow attackPoints and not
    // nextPoints.
    if (walked && to->Type() == Point::PointType::Attack)
        return FindTurn(walked->attackTurnData, row, PlaceIn(walked->attackPoints, to));
    // Coming from previousPoints[1] and going to nextPoints[2] takes the curve at row 1, column 2.
    return FindTurn(at->turnDataArray, row, column);
}

void NavPointEnemyController::SetTurnData() {
    currentTurnData = GetTurnData(currentPoint, nextPoint1, nextPoint2);
    // With a curve the straight part ends where the curve begins, short of the corner. Without one
    // it leads right to the point.
    if (currentTurnData) nextTargetPosition = currentTurnData->bezierCurve.GetPoint(0);
    else if (nextPoint1) nextTargetPosition = nextPoint1->Position();
}

void NavPointEnemyController::UpdatePoints() {
    // A, B, C becomes B, C, D, with D drawn from the neighbours of C and B avoided where possible.
    SetPoints(nextPoint1, nextPoint2, GetNextPoint(nextPoint2, nextPoint1));
}

void NavPointEnemyController::RecalculatePoints() {
    // In a turn it already follows the curve to the old point, which must not change under it.
    if (IsTurning() || !nextPoint1) return;
    SetPoints(currentPoint, nextPoint1, GetNextPoint(nextPoint1, currentPoint));
    SetTurnData();
    if (IsMoving()) BeginForward();
}

void NavPointEnemyController::RotateTowardsPlayer() {
    TurnAlong(PlayerMoveController::PlayerPosition() - Owner().Position());
    // Both rotations are set, so that Frame has nothing left to turn.
    rotation = desiredRotation;
    Owner().SetRotation(rotation);
}

void NavPointEnemyController::MoveToFirstPoins() {
    if (!navPointRoute || navPointRoute->points.empty()) return;
    const Object& first = navPointRoute->points.front()->Owner();
    PutAt(first.Position(), first.Rotation());
    StandOnGround();
}

void NavPointEnemyController::PutAt(Vec3 place, Quat turn) {
    desiredPosition = place;
    desiredRotation = rotation = turn;
    // The old speed must not carry into the new place, where Frame would smooth on with it.
    velocity = {};
    Owner().SetPosition(place);
    Owner().SetRotation(turn);
}

void NavPointEnemyController::StartMove() {
    global<Events>().setsOff.Raise(*this);
    if (!nextPoint1) return;  // it has nowhere to go
    moveType = MoveType::Forward;
    BeginForward();
}

void NavPointEnemyController::StopMove() { moveType = MoveType::None; }

void NavPointEnemyController::MoveWithAnim() {
    // Starts from where the object now stands, since otherwise Frame would draw it back to its
    // former goal.
    desiredPosition = Owner().Position();
    desiredRotation = rotation = Owner().Rotation();
    isPresented = true;
}

void NavPointEnemyController::FixedStep() {
    if (!IsTimeActive()) return;
    // Counted only while its own time runs, because of the return above.
    if (slowMotionTime > 0 && (slowMotionTime -= Clock::stepTime) <= 0) {
        speedModificator = 1;
        isStuned = false;
        RefreshAnimatorSpeed();
    }
    if (!isStuned || IsDead()) StepRoute();
}

void NavPointEnemyController::StepRoute() {
    switch (moveType) {
    case MoveType::None:
        // Without a route it goes straight ahead, as far as the animator's own step reaches.
        if (isPresented) desiredPosition += OnGround(Owner().Forward()) * StepLength();
        break;
    case MoveType::Forward:
        if (!MoveForward()) break;
        // No turn at the end of a straight part means that the way ends here.
        if (currentTurnData) {
            moveType = MoveType::Turning;
            BeginTurning();
        } else {
            moveType = MoveType::None;
            OnMoveEnd();
        }
        break;
    case MoveType::Turning:
        if (!Turning()) break;
        moveType = MoveType::Forward;
        // The points move up first, as SetTurnData reads them, and BeginForward needs the target
        // that it sets.
        UpdatePoints();
        SetTurnData();
        BeginForward();
        break;
    case MoveType::ToPlayer:
        if (MoveToPlayer()) moveType = MoveType::None;
        break;
    case MoveType::Death:
        // The death clip moves the body along the ground, and its height is left out.
        if (enemyAnimator) desiredPosition += OnGround(enemyAnimator->DeltaPosition());
        break;
    }
}

void NavPointEnemyController::OnMoveEnd() {
    const bool canAttack = currentPoint && nextPoint1 && nextPoint1->Type() == Point::PointType::Attack;
    if (stats.type == TypesOfEnemies::Hunter && (canAttack || IsZombie())) {
        moveType = MoveType::ToPlayer;
        BeginMoveToPlayer(ApproachCurve(Owner(), PlayerMoveController::PlayerPosition()));
        return;
    }
    // Cover is sought once. When the run there ends, isLeaving brings it here again and it
    // escapes.
    const std::optional<Vec3> cover = isLeaving ? std::nullopt : FindCover();
    if (!cover) {
        SpawnController::Escaped(*this);
        global<Events>().escaped.Raise(*this);
        return ReturnToPool();
    }
    isLeaving = true;
    // A curve left over from the route would make StepRoute turn at the cover and not come back to
    // OnMoveEnd.
    currentTurnData = nullptr;
    nextTargetPosition = *cover;
    moveType = MoveType::Forward;
    BeginForward();
}

// The nearest place, straight on from here, where the player doesn't see it vanish. None where he sees it no more.
std::optional<Vec3> NavPointEnemyController::FindCover() const {
    constexpr float step = 4, farthest = 40, steepest = 0.6f;
    constexpr float railing = 4;  // so near the player, things hide nobody
    const Vec3 at = Owner().Position(), eye = PlayerMoveController::PlayerPosition() + Vec3{0, 1.7f, 0};
    const Vec3 middle{0, dinoCenter->Position().y - at.y, 0};
    const auto isSeen = [&](Vec3 place) {
        const Vec3 way = Normalized(place + middle - eye);
        // The ray starts 4 metres from the eye, so a thing nearer to the player than that doesn't
        // count as cover.
        return !IsHidden(place + middle, eye + way * railing);
    };
    if (isUnderwater || !body->IsVisible() || !isSeen(at)) return {};
    const Vec3 away = Normalized(OnGround(at - eye));
    struct Way {
        float angle;
        Vec3 end = {};
        bool isFree = true;
    };
    // Straight away from the player comes first, then ever wider to both sides, so at equal
    // distance the smaller angle wins.
    std::vector<Way> ways{{0}, {30}, {-30}, {60}, {-60}, {90}, {-90}};
    for (Way& way : ways) way.end = at;
    // All ways are tried at one distance before any goes farther, so the first hidden place is
    // also the nearest by these steps of 4 metres.
    for (float far = step; far <= farthest; far += step)
        for (Way& way : ways) {
            if (!way.isFree) continue;
            const Vec3 next = PutOnGround(at + Quat::About({0, 1, 0}, way.angle) * away * far), part = next - way.end;
            // A way ends for good where a step rises or falls by 2.4 metres or more, or where
            // something stands between its last place and the next.
            way.isFree = std::abs(part.y) < steepest * step &&
                         !CastRay({way.end + Vec3{0, 1, 0}, Normalized(part)}, Length(part) + 1, 1 | leaves);
            if (way.isFree && !isSeen(next)) return next;
            way.end = next;
        }
    return {};
}

float NavPointEnemyController::StepLength() const {
    return enemyAnimator ? Length(OnGround(enemyAnimator->DeltaPosition())) : 0;
}

void NavPointEnemyController::TurnAlong(Vec3 direction) {
    direction.y = 0;
    // A zero direction has no heading, so the old one stays. The height is dropped to keep the
    // animal level.
    if (Length(direction) > 0) desiredRotation = Quat::Looking(direction);
}

// On the ground, unless that lies far below him.
void NavPointEnemyController::PutBeforePlayer(Vec3 place) {
    // Both tries reach 8 metres below the place and differ only in how high they begin. If neither
    // finds ground, the given height stays.
    const auto groundBelow = [&](float above) { return FindGround(place + Vec3{0, above, 0}, above + 8, shownGround); };
    auto ground = groundBelow(2);          // a roof is no ground
    if (!ground) ground = groundBelow(4);  // uphill
    if (ground && !isUnderwater) place.y = ground->point.y;
    desiredPosition = place;
    sidestep = 0;
    velocity = {};
    TurnAlong(PlayerMoveController::PlayerPosition() - place);
    Owner().SetPosition(place);
}

void NavPointEnemyController::FollowCurve(const BezierCurve3D& curve, float distance) {
    const float around = 0.1f;  // metres before and after, to know its direction
    // At distance 0 the point before is held at the start, so the direction comes from the first
    // 0.1 metre alone.
    TurnAlong(curve.GetPointAt(distance + around) - curve.GetPointAt(std::max(distance - around, 0.f)));
    const Vec3 place = curve.GetPointAt(distance);
    // The curve gives no height: Frame brings the animal to the terrain by itself.
    desiredPosition = {place.x, Owner().Position().y, place.z};
}

void NavPointEnemyController::Frame() {
    if (!IsTimeActive()) return;
    const float time = TimeSmoother::Instance()->SmoothDeltaTime();
    // At 50 degrees a second, a frame of 0.02 seconds turns it by 1 degree at most.
    rotation = TurnTowards(rotation, desiredRotation, rotSpeed * time);
    Owner().SetRotation(rotation);
    if (moveType == MoveType::None && !isPresented) {
        // Cleared while it stands, so the next move doesn't begin with the speed of the last.
        velocity = {};
        return;
    }

    const Vec3 aside = desiredRotation * Vec3{sidestep, 0, 0};
    const Vec3 before = Owner().Position(), wanted = desiredPosition + aside;
    // A dead animal glides to its place over a longer time, 0.7 seconds, and at its own time
    // scale, so the fall slows with the death scene.
    Vec3 position = IsDead() ? Smooth(before, wanted, velocity, 2 * tumbleTime, time * GetTimeScale())
                             : Smooth(before, wanted, velocity, positionSmooth, time);
    // In a sharp turn its place beside the way swings round faster than it can run.
    if (IsMoving()) position = MoveTowards(before, position, (GetSpeed() * 1.4f + 0.5f) * time);
    // The height follows the terrain by 10 metres a second at most, so an edge in the ground
    // doesn't make it jump.
    if (!isUnderwater && em) position.y = MoveTowards(position.y, em->getPointTerrainHeight().y, 10 * time);
    Owner().SetPosition(position);
}

void NavPointEnemyController::LateFrame() { distanceToPlayer = -1; }

}
