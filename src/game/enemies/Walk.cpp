/*
 * Keeps the pose that one animal should have, `place` and `facing`, and eases the real object
 * after it. SetPoints holds the three points from, next and afterNext, and SetTurn derives from
 * them the curve to take and the goal of the straight part before it. The Step methods carry
 * `place` on by what the animation moved over the ground, and MoveAnimal then brings position and
 * rotation closer to the pose. While alarmWay holds points, Advance takes them from there instead
 * of drawing new ones.
 */
#include "game/enemies/Walk.h"

#include "engine/physics/Physics.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyMovement.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/NavPointRoute.h"
#include "game/foundation/Ground.h"
#include "game/weapons/PlayerMoveController.h"

#include <cmath>

namespace game {

namespace {

constexpr float tumbleTime = 0.35f;  // seconds that its last speed would carry a dead animal on

Vec3 OnGround(Vec3 way) { return {way.x, 0, way.z}; }

// A point that isn't in the list gives the list's size, which TurnIn then refuses as out of range,
// so an unknown point means no turn.
std::size_t PlaceIn(const std::vector<Ref<Point>>& list, const Ref<Point>& point) {
    return std::size_t(std::find(list.begin(), list.end(), point) - list.begin());
}

Point::Turn TurnIn(const Point::TurnTable& table, std::size_t row, std::size_t column) {
    return row < table.size() && column < table[row].size() ? table[row][column] : nullptr;
}

// An animal that has the player behind it swings about and comes out heading for him.
BezierCurve3D ApproachCurve(const Object& animal, Vec3 player) {
    const Vec3 forward = Normalized(animal.Forward());
    const Vec3 toPlayer = Normalized(player - animal.Position());
    // Clamped before acos, because rounding may carry the cosine of two unit vectors just past 1,
    // and acos would give NaN.
    const float cosine = Dot(Normalized(OnGround(-forward)), Normalized(OnGround(toPlayer)));
    const float behind = 1 - std::acos(Clamp(cosine, -1, 1)) / 3.14159265f;  // 1: the player is straight behind it
    // With the player straight behind, behind is 1, far 3 and near 1; beside the animal it is 0.5,
    // with far 2 and near 0.75; straight ahead it is 0, with far 1 and near 0.5. So the more the
    // animal has to turn, the wider it swings.
    const float far = 2 * behind + 1, near = 0.5f * behind + 0.5f;
    const Vec3 corner = animal.Position() + forward * far;
    // The inner control points lie before and after the corner, so the curve leaves along the
    // animal's forward and ends along the direction to the player.
    return {animal.Position(), corner - forward * near, corner + toPlayer * near, corner + toPlayer * far};
}

}

// The points of its way.

void Walk::SetPoints(const Ref<Point>& newFrom, const Ref<Point>& newNext, const Ref<Point>& newAfterNext) {
    const Ref<NavPointEnemyController> self(&animal);
    // The old points let go of the animal before the new ones take it. The other way round, a
    // point that is in both sets would lose it again.
    for (const Ref<Point>& point : {from, next, afterNext})
        if (point) std::erase(point->enemyList, self);
    // This order matters: Advance passes the members next and afterNext themselves by reference,
    // so each must be read before it is overwritten.
    from = newFrom;
    next = newNext;
    afterNext = newAfterNext;
    for (const Ref<Point>& point : {from, next, afterNext})
        if (point) point->enemyList.push_back(self);
}

void Walk::Leave() { SetPoints(nullptr, nullptr, nullptr); }

Point::Turn Walk::FindTurn(const Ref<Point>& from, const Ref<Point>& at, const Ref<Point>& to) {
    if (!from || !at || !to) return nullptr;
    // The row stands for the point it comes from, the column for the point it goes to. Attack
    // points have a table and a list of their own.
    const std::size_t row = PlaceIn(at->Sources(), from);
    auto* walked = at->As<NavPoint>();
    if (walked && to->Type() == Point::PointType::Attack)
        return TurnIn(walked->attackTurnData, row, PlaceIn(walked->attackPoints, to));
    return TurnIn(at->turnDataArray, row, PlaceIn(at->nextPoints, to));
}

void Walk::SetTurn() {
    turn = FindTurn(from, next, afterNext);
    // With a turn, the straight part ends where the curve begins, not at the point itself. Without
    // a next point the old goal stays.
    if (turn) goal = turn->bezierCurve.GetPoint(0);
    else if (next) goal = next->Position();
}

void Walk::Begin() {
    if (!route || route->points.empty()) return;
    const auto& points = route->points;
    Ref<Point> start = points.front();
    // An animal of a wave starts at the first point, and so does one whose forced index lies
    // outside the list.
    if (!animal.cameWithWave) {
        const auto index = std::size_t(route->statrtIndex);
        if (route->forceStartIndex && index < points.size()) start = points[index];
        else if (!route->forceStartIndex) start = route->GetIdlePoint();
    }
    const Ref<Point> second = animal.GetNextPoint(start, nullptr);
    SetPoints(start, second, animal.GetNextPoint(second, start));
    SetTurn();
    place = start->Position();
    velocity = {};
    animal.Owner().SetPosition(place);
    if (!second) return;
    TurnAlong(second->Position() - place);
    // Set together with facing, or MoveAnimal would swing the animal round from its old rotation.
    rotation = facing;
    animal.Owner().SetRotation(rotation);
}

void Walk::Advance() {
    if (alarmWay.empty()) {
        SetPoints(next, afterNext, animal.GetNextPoint(afterNext, next));
    } else {
        // The way begins with the point behind the animal. From A, B, C, D it had from A, next B
        // and afterNext C; without A these become B, C and D.
        alarmWay.erase(alarmWay.begin());
        FollowAlarmWay();
    }
    SetTurn();
}

void Walk::Redraw() {
    // Only the point after the next is drawn anew; the turn depends on all three, so it is looked
    // up again.
    SetPoints(from, next, animal.GetNextPoint(next, from));
    SetTurn();
}

// The animal is on the points of this way at once, so that no turn leads it elsewhere.
void Walk::TakeAlarmWay(const std::vector<Ref<Point>>& points) {
    alarmWay = points;
    if (alarmWay.empty()) return;
    FollowAlarmWay();
    // A turn under way keeps its curve, since `covered` counts metres along that one. The turn for
    // the new points is then found at the next Advance.
    if (!IsTurning()) SetTurn();
}

void Walk::FollowAlarmWay() {
    // Past the end of the way the points are null, so FindTurn gives no turn there.
    const auto point = [&](std::size_t i) { return i < alarmWay.size() ? alarmWay[i] : nullptr; };
    SetPoints(point(0), point(1), point(2));
}

void Walk::Reset() {
    isLeaving = false;
    covered = 0;
    alarmWay.clear();
    place = animal.Owner().Position();
}

bool Walk::RunToCover() {
    // Only a success sets isLeaving, so after a failed search a later call may look again. Once
    // set, it holds until Reset.
    const std::optional<Vec3> cover = isLeaving ? std::nullopt : FindCover();
    if (!cover) return false;
    isLeaving = true;
    turn = nullptr;
    goal = *cover;
    move = Move::Forward;
    return true;
}

// The nearest place, straight on from here, where the player doesn't see the animal vanish. None when he doesn't see
// the animal now.
std::optional<Vec3> Walk::FindCover() const {
    constexpr float step = 4, farthest = 40, steepest = 0.6f;
    constexpr float railing = 4;  // so near the player, things hide nobody
    const Vec3 at = animal.Owner().Position(), eye = PlayerMoveController::EyePosition();
    // Sight is judged at the height of the animal's centre, not at its feet.
    const Vec3 middle{0, animal.dinoCenter->Position().y - at.y, 0};
    const auto isSeen = [&](Vec3 spot) {
        const Vec3 way = Normalized(spot + middle - eye);
        return !IsHidden(spot + middle, eye + way * railing);
    };
    if (animal.isUnderwater || !animal.body->IsVisible() || !isSeen(at)) return {};
    const Vec3 away = Normalized(OnGround(at - eye));
    struct Way {
        float angle;
        Vec3 end = {};
        bool isFree = true;
    };
    std::vector<Way> ways{{0}, {30}, {-30}, {60}, {-60}, {90}, {-90}};
    for (Way& way : ways) way.end = at;
    // Distance is the outer loop, so the nearest ring with cover wins, and within a ring the way
    // that bends least. Ten rings of seven ways make at most 70 spots.
    for (float far = step; far <= farthest; far += step)
        for (Way& way : ways) {
            if (!way.isFree) continue;
            const Vec3 spot = PutOnGround(at + Quat::About({0, 1, 0}, way.angle) * away * far), part = spot - way.end;
            // A way stays open only if there is ground at the spot, the step rises or falls by
            // less than 2.4 m (0.6 * 4), and nothing stands between the last spot and this one.
            // Once closed, it is skipped in the farther rings.
            way.isFree = FindGround(spot + Vec3{0, 1, 0}, 2) && std::abs(part.y) < steepest * step &&
                         !CastRay({way.end + Vec3{0, 1, 0}, Normalized(part)}, Length(part) + 1, 1 | leaves);
            if (way.isFree && !isSeen(spot)) return spot;
            way.end = spot;
        }
    return {};
}

// The pose that it wants.

void Walk::Stop() {
    // MoveAnimal aims at place plus sidestep. Moving the sidestep into place and clearing it keeps
    // that target where it was, so the animal doesn't slide back.
    place += facing * Vec3{std::exchange(sidestep, 0.f), 0, 0};
    move = Move::None;
    isPresented = false;
}

void Walk::Present() {
    // Starts from the pose that the animal really has, so that nothing jumps. isPresented lets
    // MoveAnimal move it although there is no Move.
    place = animal.Owner().Position();
    facing = rotation = animal.Owner().Rotation();
    isPresented = true;
}

void Walk::PutAt(Vec3 newPlace, Quat newFacing) {
    place = newPlace;
    facing = rotation = newFacing;
    velocity = {};
    animal.Owner().SetPosition(place);
    animal.Owner().SetRotation(facing);
}

// The animal stands on the ground, unless that lies far below the player.
void Walk::PutBeforePlayer(Vec3 newPlace) {
    place = newPlace;
    // The reach grows with the starting height, so both tries end 8 m below the place. If neither
    // finds ground, the given height stays.
    const auto groundBelow = [&](float above) { return HeightOfGround(place + Vec3{0, above, 0}, above + 8); };
    auto ground = groundBelow(2);          // a roof is no ground
    if (!ground) ground = groundBelow(4);  // uphill
    if (ground && !animal.isUnderwater) place.y = *ground;
    isOnApproach = false;
    sidestep = 0;
    velocity = {};
    TurnAlong(PlayerMoveController::PlayerPosition() - place);
    animal.Owner().SetPosition(place);
}

void Walk::TurnToPlayer() {
    TurnAlong(PlayerMoveController::PlayerPosition() - animal.Owner().Position());
    rotation = facing;
    animal.Owner().SetRotation(rotation);
}

void Walk::StandOnGround() {
    if (animal.isUnderwater) return;
    const float above = 30;  // metres that a point of the way may lie too low
    const auto ground = FindGround(place + Vec3{0, above, 0}, 300);
    if (ground) place.y = ground->point.y;
    animal.Owner().SetPosition(place);
    if (animal.em) animal.em->RaycastFast(true);
}

void Walk::TurnAlong(Vec3 way) {
    way.y = 0;
    // The way is levelled first, so the animal doesn't tilt. A way of no length has no direction
    // and leaves facing as it was.
    if (Length(way) > 0) facing = Quat::Looking(way);
}

// The animal may have chosen this turn only when it was past the turn's beginning.
void Walk::EnterTurn() { covered = std::max(Dot(place - turn->bezierCurve.GetPoint(0), direction), 0.f); }

void Walk::Approach() {
    move = Move::ToPlayer;
    approach = ApproachCurve(animal.Owner(), PlayerMoveController::PlayerPosition());
    isOnApproach = true;
    covered = 0;
}

// With its animation, over the ground.

float Walk::StepLength() const {
    return animal.enemyAnimator ? Length(OnGround(animal.enemyAnimator->DeltaPosition())) : 0;
}

void Walk::StepAlong(Vec3 way) {
    place += Normalized(OnGround(way)) * StepLength();
    // The height stays that of the object; on land MoveAnimal brings it to the terrain.
    place.y = animal.Owner().Position().y;
}

bool Walk::StepOn(const BezierCurve3D& curve) {
    const float around = 0.1f;  // metres before and after, to know the curve's direction
    covered += StepLength();
    // The direction is that of the chord around the place reached. At either end GetPointAt stops
    // at the curve's end, which leaves a shorter chord.
    TurnAlong(curve.GetPointAt(covered + around) - curve.GetPointAt(std::max(covered - around, 0.f)));
    const Vec3 there = curve.GetPointAt(covered);
    place = {there.x, animal.Owner().Position().y, there.z};
    return covered >= curve.Length();
}

void Walk::StepPresented() {
    if (isPresented) place += OnGround(animal.Owner().Forward()) * StepLength();
}

void Walk::StepDead() {
    // The whole movement counts here, not only its length, so the body goes where its animation
    // carries it, even sideways.
    if (animal.enemyAnimator) place += OnGround(animal.enemyAnimator->DeltaPosition());
}

// A runner tumbles on, as far as there is room; no bush may hide the body. A swimmer drifts.
void Walk::Tumble() {
    if (animal.isUnderwater) return;
    const Vec3 way = OnGround(velocity) * tumbleTime;
    if (Length(way) < 0.1f) return;
    // At 8 m/s the way is 2.8 m; an animal 3 m long looks 4.3 m ahead. With a thing at 2.5 m it
    // moves on 1 m, which leaves half its length free. Nearer than 1.5 m, it doesn't move on.
    const float far = Length(way) + animal.length / 2;
    const auto thing = CastRay({animal.Owner().Position() + Vec3{0, 1, 0}, Normalized(way)}, far, 1 | leaves);
    place += Normalized(way) * std::max((thing ? thing->distance : far) - animal.length / 2, 0.f);
}

void Walk::MoveAnimal(float time) {
    rotation = TurnTowards(rotation, facing, animal.rotSpeed * time);
    animal.Owner().SetRotation(rotation);
    if (move == Move::None && !isPresented) {
        velocity = {};
        return;
    }

    const Vec3 aside = facing * Vec3{sidestep, 0, 0};
    const Vec3 before = animal.Owner().Position(), wanted = place + aside;
    const bool tumbles = animal.IsDead() && !animal.isUnderwater;
    // At a speed of 5 this is 7.5 m/s. An animal that is already faster keeps its speed as the
    // limit, so it isn't braked at once.
    const float fastest = std::max(animal.GetSpeed() * 1.4f + 0.5f, Length(velocity));
    Vec3 position = tumbles ? Smooth(before, wanted, velocity, 2 * tumbleTime, time * animal.GetTimeScale())
                            : Smooth(before, wanted, velocity, animal.positionSmooth, time);
    // In a sharp turn the place beside the way swings round faster than the animal can run.
    if (IsMoving() && Distance(before, position) > fastest * time) {
        position = MoveTowards(before, position, fastest * time);
        // The velocity must match the shortened step, or the next frame would start from a speed
        // that the animal never had.
        velocity = Normalized(position - before) * fastest;
    }
    // On land the height follows the terrain by at most 10 m/s, so an edge in the ground doesn't
    // make the animal jump.
    if (!animal.isUnderwater && animal.em)
        position.y = MoveTowards(position.y, animal.em->getPointTerrainHeight().y, 10 * time);
    animal.Owner().SetPosition(position);
}

}
