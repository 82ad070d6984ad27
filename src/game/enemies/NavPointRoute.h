// The points that the animals of one spawn walk. They are the objects below it, in their order, unless it names them.
//
//     name: Route1
//     NavPointRoute: {minSpeedMultiplier: 0.5}
//     children:
//     - {name: P1, at: [0, 0, 60], NavPoint: {nextPoints: [../P2, ../Exit1], attackPoints: ../A1, idle: yes}}
//     - {name: P2, at: [9, 0, 70], NavPoint: {nextPoints: ../P1, idle: yes, stoppable: yes}}
//     - {name: Exit1, at: [90, 0, 80], NavPoint: {}}           # a dead end, where prey escape
//     - {name: A1, at: [4, 0, 40], AttackPoint: {}}            # where hunters run at the player
#pragma once

#include "game/enemies/Point.h"

namespace game {

class NavPointRoute : public Component {
public:
    std::vector<Ref<NavPoint>> points;
    std::vector<Ref<AttackPoint>> attackPoints;

    // Of its turns, from a straight pass to a hairpin: distances of the curve's outer and inner points from the corner.
    float minP0 = 4, maxP0 = 15;
    float minP1 = 1, maxP1 = 5;
    float minSpeedMultiplier = 0.2f, maxSpeedMultiplier = 0.9f;  // at a hairpin, and straight on

    bool forceStartIndex = false;  // all start at the point of this number
    int statrtIndex = 0;

    virtual void PrepareRoute();   // for a mission; the turns only once
    Ref<NavPoint> GetIdlePoint();  // a free one, as long as there are any

    void CheckData();

protected:
    void Created() override;

private:
    std::vector<Ref<NavPoint>> spawnPoints;  // idle ones where nobody has started
    bool prepared = false;
    DESCRIBED(NavPointRoute)
};

}
