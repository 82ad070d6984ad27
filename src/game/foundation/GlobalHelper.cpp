/*
 * Stateless arithmetic and geometry on the values passed in; the date difference and the sum are
 * clamped in a wider type before they become int.
 */
#include "game/foundation/GlobalHelper.h"

#include <cmath>
#include <limits>

namespace game {

int GlobalHelper::GetSecondsBetweenDates(Date from, Date to) {
    constexpr double lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
    return int(std::clamp(to - from, lowest, highest));
}

int GlobalHelper::Sum(int a, int b) {
    constexpr long long lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
    return int(std::clamp(static_cast<long long>(a) + b, lowest, highest));
}

int GlobalHelper::Multiply(int amount, float factor) {
    const double product = double(amount) * double(factor);
    // 100 times 1.2f is about 120.000005; taking off 0.000012 lets ceil give 120. The cap of 0.5
    // holds from a product of 5 million up.
    const double excess = std::min(product * 1e-7, 0.5);  // 1.2 is held as a little more, and 100 times that is no 121
    return RoundToInt(std::ceil(product - excess));
}

float GlobalHelper::AngleDir(const Object& from, Vec3 target) {
    const Vec3 local = from.ToLocal(target);
    return std::atan2(local.x, local.z) * 57.29578f;
}

float GlobalHelper::ClampAngle(float angle, float min, float max) {
    // Angles from -360 to 360 reach the clamp as they are; beyond that one turn is taken off, so
    // 400 becomes 40.
    if (angle < -360) angle += 360;
    if (angle > 360) angle -= 360;
    return Clamp(angle, min, max);
}

float GlobalHelper::GetDistanceXZ(Vec3 from, Vec3 to) { return Distance(Vec2{from.x, from.z}, Vec2{to.x, to.z}); }

}
