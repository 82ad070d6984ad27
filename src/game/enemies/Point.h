// A point of the routes that animals walk: they go straight from point to point and round each corner on a curve.
// A NavPoint is a place to walk, to stand and to turn; AttackPoints lead from there to the player.
//
//     name: P1
//     at: [12, 0, 40]
//     NavPoint: {nextPoints: [../P2, ../P5], attackPoints: ../A1, idle: yes, stoppable: yes}
//
// A turn can be told too, as in `turnDataArray: [[{distP0: 6, distP3: 9}]]`: a row for each point that leads here, in
// their order on the route, and in it one for each next point.
#pragma once

#include "game/foundation/BezierCurve3D.h"

#include "engine/core/Object.h"

namespace game {

class AttackPoint;
class NavPointEnemyController;
class NavPointRoute;

class Point : public Component {
public:
    enum class PointType { Move, Attack };
    enum class DeathSide { Right, Left, Both };  // to which an animal falls that is shot on its way to the next point

    // How to round the corner at a point, from the leg that comes in to the one that goes out.
    struct TurnData {
        BezierCurve3D bezierCurve;
        float turnSpeedMuliplier = 1;  // at the tightest place
        float distP0 = 4, distP1 = 2;  // of the curve's points, before the corner
        float distP2 = 2, distP3 = 4;  // and after it
        float DistFirstHalf() const;   // of the curve, before the corner
        float DistSecondHalf() const;
        DESCRIBED(TurnData)
    };
    using Turn = std::shared_ptr<TurnData>;            // none: straight on
    using TurnTable = std::vector<std::vector<Turn>>;  // by where it comes from, then by where it goes

    std::vector<Ref<Point>> nextPoints;
    std::vector<DeathSide> deathSides;  // for each next point; Both where not told

    TurnTable turnDataArray;  // those left out are made when the route is prepared

    // Made when the route is prepared.
    std::vector<Ref<Point>> previousPoints;
    Ref<NavPointRoute> navPointRoute;
    std::vector<Ref<NavPointEnemyController>> enemyList;  // on their way to it or from it

    virtual PointType Type() const { return PointType::Move; }
    virtual bool IsIdlePoint() const { return false; }
    Vec3 Position() const { return Owner().Position(); }
    virtual std::vector<Ref<Point>> Sources() const { return previousPoints; }  // of the rows of its turns

    Turn CreateTurnData(Vec3 posIn, Vec3 posOut) const;
    void CreateBezier(TurnData& turnData, Vec3 posIn, Vec3 posOut) const;  // anew from its distances

    virtual void SetPoints();         // tells the next points that they follow on this one
    virtual void CheckDeathSide();    // fills up the list
    virtual void CheckDataValues();   // makes the turns that are missing
    virtual void FitTurns();          // two that share a short leg leave each other room
    virtual void UpdateDataValues();  // all curves anew

protected:
    void Created() override { CheckDeathSide(); }
    void CheckTable(TurnTable& table, const std::vector<Ref<Point>>& next) const;
    void UpdateTable(TurnTable& table, const std::vector<Ref<Point>>& next) const;
    void FitTable(TurnTable& table);
    DESCRIBED(Point)
};
ENUM_NAMES(Point::DeathSide, Right, Left, Both)

class NavPoint : public Point {
public:
    std::vector<Ref<Point>> attackPoints;  // hunters turn off to them once alarmed
    std::vector<DeathSide> attackDeathSides;
    bool idle = false;       // animals start here
    bool stoppable = false;  // and stand here for a while
    TurnTable attackTurnData;

    bool IsIdlePoint() const override { return idle; }
    void SetPoints() override;
    void CheckDeathSide() override;
    void CheckDataValues() override;
    void FitTurns() override;
    void UpdateDataValues() override;
    DESCRIBED(NavPoint)
};

class AttackPoint : public Point {
public:
    std::vector<Ref<Point>> navPoints;  // from which it is reached; made when the route is prepared

    PointType Type() const override { return PointType::Attack; }
    std::vector<Ref<Point>> Sources() const override;  // the NavPoints first
    DESCRIBED(AttackPoint)
};

}
