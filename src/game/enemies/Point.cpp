/*
 * Works out how to round the corner at a point, with one turn for each pair of source and next
 * point. Points first register with those they lead to; then missing turns are made, ends that
 * overlap on a leg are shortened, and the curves are drawn from the final distances. Rows follow
 * Sources() and columns the list of next points, so those lists must keep their order between the
 * steps.
 */
#include "game/enemies/Point.h"

#include "engine/core/Describe.h"
#include "engine/core/Saved.h"

#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/NavPointRoute.h"

#include <cmath>

namespace game {

namespace {

// Height is left out, so a slope doesn't count as a bend.
float AngleOnGround(Vec3 a, Vec3 b) {  // 0 to 180 degrees
    const float cross = a.x * b.z - a.z * b.x;
    return std::abs(std::atan2(cross, a.x * b.x + a.z * b.z)) * 57.29578f;
}

template<class T> void AddOnce(std::vector<Ref<T>>& list, const Ref<T>& item) {
    if (std::find(list.begin(), list.end(), item) == list.end()) list.push_back(item);
}

// With its inner point beyond the outer one, a curve would begin backwards.
float InnerDistance(float told, float outer) { return told < outer ? told : outer / 2; }

// One end of a turn. It stays round.
void Shorten(float& outer, float& inner, float longest) {
    // It never lengthens, so a leg that fits still fits after later calls.
    if (outer <= longest) return;
    outer = longest;
    inner = std::min(inner, outer / 2);
}

}

float Point::TurnData::DistFirstHalf() const {
    // The corner divides the curve's length in proportion to the outer distances: 6 before and 9
    // after put 40% in the first half. Without the check, two distances of 0 would divide 0 by 0.
    return distP0 > 0 ? bezierCurve.Length() * distP0 / (distP0 + distP3) : 0;
}
float Point::TurnData::DistSecondHalf() const { return bezierCurve.Length() - DistFirstHalf(); }

Point::Turn Point::CreateTurnData(Vec3 posIn, Vec3 posOut) const {
    const NavPointRoute usual;
    const NavPointRoute& route = navPointRoute ? *navPointRoute : usual;
    // Both vectors point at the corner: straight on they are opposed, 180 degrees, which gives 1;
    // a right angle gives 0.5 and a hairpin 0.
    const float straightness = AngleOnGround(Position() - posIn, Position() - posOut) / 180;

    const auto turn = std::make_shared<TurnData>();
    turn->distP0 = turn->distP3 = Blend(route.maxP0, route.minP0, straightness);
    turn->distP1 = turn->distP2 = Blend(route.maxP1, route.minP1, straightness);
    turn->turnSpeedMuliplier = Blend(route.minSpeedMultiplier, route.maxSpeedMultiplier, straightness);
    CreateBezier(*turn, posIn, posOut);
    return turn;
}

void Point::CreateBezier(TurnData& turn, Vec3 posIn, Vec3 posOut) const {
    const Vec3 corner = Position();
    const Vec3 in = Normalized(corner - posIn), out = Normalized(corner - posOut);
    const Vec3 start = corner - in * turn.distP0, end = corner - out * turn.distP3;
    const float near = InnerDistance(turn.distP1, turn.distP0), nearAfter = InnerDistance(turn.distP2, turn.distP3);

    // Who goes back where it came from needs room to turn round.
    const float sharpness = Clamp(1 - AngleOnGround(in, out) / 60, 0, 1);
    // The inner points are pushed apart along the line between the curve's ends: fully on a
    // hairpin, half as far at 30 degrees, not at all from 60. On an exact hairpin the ends can
    // coincide, so the direction is then taken square to the way in.
    Vec3 aside{start.x - end.x, 0, start.z - end.z};
    if (Length(aside) < 0.1f) aside = Cross({0, 1, 0}, in);
    aside = Normalized(aside) * (sharpness * 1.2f * std::min(near, nearAfter));
    turn.bezierCurve = BezierCurve3D(start, corner - in * near + aside, corner - out * nearAfter - aside, end);
}

void Point::SetPoints() {
    for (const Ref<Point>& next : nextPoints) AddOnce(next->previousPoints, Ref<Point>(this));
}

void Point::CheckDeathSide() {
    if (deathSides.size() < nextPoints.size()) deathSides.resize(nextPoints.size(), DeathSide::Both);
}

void Point::CheckTable(TurnTable& table, const std::vector<Ref<Point>>& next) const {
    const std::vector<Ref<Point>> sources = Sources();
    // The sources must be complete by now, as surplus rows are cut off here. Turns that were told
    // stay; only empty places are filled.
    table.resize(sources.size());
    for (std::size_t i = 0; i < table.size(); ++i) {
        table[i].resize(next.size());
        for (std::size_t j = 0; j < next.size(); ++j)
            if (!table[i][j]) table[i][j] = CreateTurnData(sources[i]->Position(), next[j]->Position());
    }
}

void Point::UpdateTable(TurnTable& table, const std::vector<Ref<Point>>& next) const {
    const std::vector<Ref<Point>> sources = Sources();
    for (std::size_t i = 0; i < std::min(table.size(), sources.size()); ++i)
        for (std::size_t j = 0; j < std::min(table[i].size(), next.size()); ++j)
            if (table[i][j]) CreateBezier(*table[i][j], sources[i]->Position(), next[j]->Position());
}

// The turns at the point before end on the leg where these begin: each with each must leave room, or an animal would
// have to go back between them.
void Point::FitTable(TurnTable& table) {
    const std::vector<Ref<Point>> sources = Sources();
    for (std::size_t i = 0; i < std::min(table.size(), sources.size()); ++i) {
        Point& before = *sources[i];
        const float leg = Distance(before.Position(), Position()) * 0.99f;
        const auto fit = [&](const std::vector<Ref<Point>>& next, TurnTable& turns) {
            const auto column = std::size_t(std::find(next.begin(), next.end(), Ref<Point>(this)) - next.begin());
            if (column == next.size()) return;
            float end = 0, start = 0;  // the longest
            for (const std::vector<Turn>& row : turns)
                if (column < row.size() && row[column]) end = std::max(end, row[column]->distP3);
            // No check for null: CheckTable has filled this row, so CheckDataValues must run
            // before FitTurns.
            for (const Turn& turn : table[i]) start = std::max(start, turn->distP0);
            // Both sides give way in proportion to their longest end: 15 and 15 on a leg of 20
            // make 30 against 19.8, so each is cut to 9.9. Shorter ends stay as they are.
            if (end + start <= leg) return;
            for (const std::vector<Turn>& row : turns)
                if (column < row.size() && row[column])
                    Shorten(row[column]->distP3, row[column]->distP2, leg * end / (end + start));
            for (const Turn& turn : table[i]) Shorten(turn->distP0, turn->distP1, leg * start / (end + start));
        };
        // An AttackPoint can follow through either list of the point before; a list without this
        // point changes nothing.
        fit(before.nextPoints, before.turnDataArray);
        if (auto* walked = before.As<NavPoint>()) fit(walked->attackPoints, walked->attackTurnData);
    }
}

void Point::CheckDataValues() { CheckTable(turnDataArray, nextPoints); }
void Point::FitTurns() { FitTable(turnDataArray); }

void Point::UpdateDataValues() { UpdateTable(turnDataArray, nextPoints); }

void NavPoint::SetPoints() {
    Point::SetPoints();
    for (const Ref<Point>& attack : attackPoints)
        if (auto* point = attack->As<AttackPoint>()) AddOnce(point->navPoints, Ref<Point>(this));
}

void NavPoint::CheckDeathSide() {
    Point::CheckDeathSide();
    if (attackDeathSides.size() < attackPoints.size()) attackDeathSides.resize(attackPoints.size(), DeathSide::Both);
}

void NavPoint::CheckDataValues() {
    CheckTable(attackTurnData, attackPoints);
    Point::CheckDataValues();
}

void NavPoint::FitTurns() {
    Point::FitTurns();
    FitTable(attackTurnData);
}

void NavPoint::UpdateDataValues() {
    UpdateTable(attackTurnData, attackPoints);
    Point::UpdateDataValues();
}

std::vector<Ref<Point>> AttackPoint::Sources() const {
    // A point that leads here through both lists gets only one row.
    std::vector<Ref<Point>> sources = navPoints;
    for (const Ref<Point>& previous : previousPoints) AddOnce(sources, previous);
    return sources;
}

void ReadValue(Point::Turn& turn, const Value& value, Reader& reader) {
    // Null marks a turn that CheckTable will make.
    turn = value.kind == Value::None ? nullptr : std::make_shared<Point::TurnData>();
    if (turn) ReadValue(*turn, value, reader);
}
void WriteValue(Value& value, const Point::Turn& turn) {
    if (turn) value = ParseJson(Save(*turn));
}
void CopyValue(Point::Turn& to, const Point::Turn& from, const Copier& /*copier*/) {
    // A copy of its own, since fitting changes distances in place and would otherwise shorten
    // both.
    to = from ? std::make_shared<Point::TurnData>(*from) : nullptr;
}

// The curve isn't listed, so a turn that was read has none of its own until UpdateDataValues draws
// it.
DESCRIBE(Point::TurnData) { FIELDS(distP0, distP1, distP2, distP3, turnSpeedMuliplier); }
DESCRIBE(Point, Component) { FIELDS(nextPoints, deathSides, turnDataArray); }
DESCRIBE(NavPoint, Point) { FIELDS(attackPoints, attackDeathSides, idle, stoppable, attackTurnData); }
DESCRIBE(AttackPoint, Point) {}

}
