// How fast an animal goes on the ground: the speed that it wants, slower round corners, and what others in its way leave
// it of that. Speeds are those of its animator.
#pragma once

#include "game/enemies/Point.h"

namespace game {

class GroundNavPointEnemyController;

class Pace {
public:
    explicit Pace(GroundNavPointEnemyController& walker) : animal(walker) {}

    float Speed() const { return speed; }
    bool IsChanging() const { return change != 0; }
    void Set(float newSpeed);                   // at once
    void ChangeTo(float newSpeed, float rate);  // by so much a second, below 0 to slow down
    void HoldSpeed() { change = 0; }
    float RunUp() const;  // for ChangeTo: to full speed, in a turn by its end
    float MetresPerSecond(float animatorSpeed) const;

    void Reset();
    void Step(float time);

    // It slows down until the middle of a turn and then speeds up again. Where it rests, it stands there for a while.
    void BeginTurn();
    void StepTurn();
    void RestNoMore();

private:
    enum class TurnState { None, Slower, Rests, Faster };
    struct Others {
        float share = 1;     // of its speed that they leave it
        float sidestep = 0;  // to get past them
    };
    Others LookAhead() const;
    void MindOthers(float time);
    float ChangeWithin(float metres, float newSpeed) const;
    void ChangeInTurn(float newSpeed, float rate);

    GroundNavPointEnemyController& animal;
    float speed = 0;
    float change = 0, goal = 0;  // under way
    float turnFactor = 0;        // of the animal's speed, when a turn asked for that change; 0: nothing did
    float share = 1;             // that others leave it
    float heldTime = 0;          // that others have held it up
    TurnState turnState = TurnState::None;
    bool rests = false;  // in this turn
    float restTime = 0;  // left
};

}
