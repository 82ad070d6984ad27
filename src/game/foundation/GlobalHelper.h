// Small things that many areas need: seconds between dates, sums that can't run over, angles and places.
#pragma once

#include "engine/core/Date.h"
#include "engine/core/Object.h"

namespace game {

using namespace engine;

struct GlobalHelper {
    static int GetSecondsBetweenDates(Date from, Date to);  // whole ones; negative when `to` is earlier
    static int Sum(int a, int b);                           // stays at the highest or lowest number
    static int Multiply(int amount, float factor);          // rounded up

    static float AngleDir(const Object& from, Vec3 target);  // degrees: 0 ahead, positive to the right
    static float ClampAngle(float angle, float min, float max);
    static float GetDistanceXZ(Vec3 from, Vec3 to);
};

}
