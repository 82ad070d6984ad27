// One way that an animal could run after the alarm, with the moments at which it would come through the places where
// others may run too. The alarm compares them and gives each animal one.
#pragma once

#include "game/enemies/CrossPointManager.h"

namespace game {

class GroundNavPointEnemyController;

class AlertRoute {
public:
    enum class AlertType { Normal, Zombie, Stun };  // it reacts first; runs at once; stands for a while, then runs

    AlertRoute(std::vector<Ref<Point>> pointList, GroundNavPointEnemyController& enemy);

    // For the reaction time (or that of the stun), and so much more of looking around than it would.
    void CalculateTimes(AlertType alertType, float reactionTime, float additionalAlertCooldown);
    float Time() const { return time; }  // when it is at the end
    GroundNavPointEnemyController& Enemy() const { return *enemy; }

    // Whether it meets nobody.
    using ReactionTimes = std::vector<std::pair<Ref<NavPointEnemyController>, float>>;
    bool IsValid() const;                                                          // who has got his way already
    bool IsValid(const ReactionTimes& assigned) const;                             // nor who has not left his place yet
    bool IsValid(const std::vector<Ref<NavPointEnemyController>>& waiting) const;  // who still stands there

    void SetRouteToEnemy(float reactionTime);
    void EnemyStun(float stunCooldown);

    static float GetTimeFromAcceleration(float distance, float speed, float acceleration);

private:
    enum class AlertState { Reaction, Deaccelerate, Accelerate, Run };
    enum class SegmentType { FirstTurn, Forward, SecondTurn };  // out of a corner, straight on, into the next

    struct Moment {
        AlertState alertState = AlertState::Reaction;
        float time = 0;  // since the alarm
        float v = 0;     // metres a second
    };
    struct Part {
        int segment = 0;
        SegmentType type = SegmentType::Forward;
        Point::Turn turn;
        float start = 0, length = 0;  // from the segment's first point, over the ground
        float path = 0;               // along its curve
        float passed = 0;             // of that, already
        Moment begin;
    };
    struct Passage {
        int segment = 0;
        float distance = 0;  // from the segment's first point
        std::shared_ptr<CrossPoint> crossPoint;
        float time = -1;  // negative: it has passed already
    };

    void FindParts();
    Moment After(const Part& part, float path, Moment from) const;
    Moment Brake(const Part& part, float path, Moment from) const;
    bool IsTaken(const Passage& passage) const;
    float Width() const;  // seconds that a place must be free before and after
    void RecordTimes();

    std::vector<Ref<Point>> pointList;
    Ref<GroundNavPointEnemyController> enemy;
    std::vector<Part> parts;
    std::vector<Passage> passages;
    float time = 0;
    float reaction = 0, lookAround = 0, additionalAlertCooldown = 0;
    float runSpeed = 0, walkSpeed = 0, acceleration = 0;
};

}
