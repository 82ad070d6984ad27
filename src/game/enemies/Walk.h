// The way of an animal, walking or swimming: the points ahead of it and the pose that it wants to have. Its controller
// moves that pose on, a step at a time; the animal follows it smoothly from frame to frame.
#pragma once

#include "game/enemies/Point.h"

namespace game {

class Walk {
public:
    enum class Move { None, Forward, Turning, ToPlayer, Death };

    explicit Walk(NavPointEnemyController& walker) : animal(walker) {}

    Move move = Move::None;
    bool IsMoving() const { return move == Move::Forward || IsTurning(); }
    bool IsTurning() const { return move == Move::Turning; }

    // The animal comes from one point and has drawn the next two.
    Ref<NavPointRoute> route;
    const Ref<Point>& From() const { return from; }
    const Ref<Point>& Next() const { return next; }
    const Ref<Point>& AfterNext() const { return afterNext; }
    const Point::Turn& NextTurn() const { return turn; }  // none: straight on, or the way ends there
    const std::vector<Ref<Point>>& AlarmWay() const { return alarmWay; }
    static Point::Turn FindTurn(const Ref<Point>& from, const Ref<Point>& at, const Ref<Point>& to);

    void Begin();    // stands at the start of its route
    void Advance();  // has reached the next point
    void Redraw();   // where it goes after the next point
    void TakeAlarmWay(const std::vector<Ref<Point>>& points);
    bool RunToCover();  // from the end of its way, once; false where nobody sees the animal, or there is no cover
    void Reset();       // for a new animal
    void Leave();       // all points

    // The pose that it wants.
    Vec3 place;
    Quat facing;
    float sidestep = 0;    // metres to the right of the place
    Vec3 goal, direction;  // of the straight part
    float covered = 0;     // metres, since this part of the way began
    BezierCurve3D approach;
    bool isOnApproach = false;  // swings about towards the player

    void Stop();
    void Present();  // straight on, without a route
    void PutAt(Vec3 newPlace, Quat newFacing);
    void PutBeforePlayer(Vec3 newPlace);  // turned to him
    void TurnToPlayer();                  // at once
    void StandOnGround();
    void TurnAlong(Vec3 way);  // over the ground
    void EnterTurn();
    void Approach();  // the player

    // With its animation, over the ground.
    float StepLength() const;
    void StepAlong(Vec3 way);
    bool StepOn(const BezierCurve3D& curve);  // true at its end
    void StepPresented();                     // after Present; else it stands
    void StepDead();
    void Tumble();  // shot in full run

    void MoveAnimal(float time);  // towards that pose

private:
    void SetPoints(const Ref<Point>& newFrom, const Ref<Point>& newNext, const Ref<Point>& newAfterNext);
    void FollowAlarmWay();
    void SetTurn();
    std::optional<Vec3> FindCover() const;

    NavPointEnemyController& animal;
    Ref<Point> from, next, afterNext;
    Point::Turn turn;
    std::vector<Ref<Point>> alarmWay;  // begins with the point that it comes from; empty: it draws its points
    bool isPresented = false;
    bool isLeaving = false;  // into cover
    Quat rotation;           // of the animal now
    Vec3 velocity;
};

}
