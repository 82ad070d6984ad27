/*
 * Solves a limb of two bones by the law of cosines: bends the middle joint, swings the limb to the
 * place, then blends both turns by the share.
 */
#include "engine/animation/Reach.h"

#include <cmath>
#include <numbers>

namespace engine {

void Reach(Object& upper, Object& lower, Object& end, Vec3 place, float share) {
    const Quat upperTurn = upper.turn, lowerTurn = lower.turn;
    const Vec3 hip = upper.Position(), knee = lower.Position(), foot = end.Position();
    const float thigh = Distance(hip, knee), shin = Distance(knee, foot);
    if (thigh <= 0 || shin <= 0) return;

    // First the knee opens until the foot is as far from the hip as the place, then the whole limb turns to it.
    const float way = Clamp(Distance(hip, place), std::abs(thigh - shin) + 0.0001f, thigh + shin - 0.0001f);
    // With thigh, shin and way all 1 the cosine is 0.5, so the knee wants 60 degrees.
    const float wanted = std::acos(Clamp((thigh * thigh + shin * shin - way * way) / (2 * thigh * shin), -1, 1));
    const float present = std::acos(Clamp(Dot(Normalized(hip - knee), Normalized(foot - knee)), -1, 1));
    Vec3 axis = Cross(hip - knee, foot - knee);
    // A nearly straight limb gives no usable axis, hence the knee's own.
    if (Length(axis) < 0.0001f * thigh * shin) axis = lower.Right();
    lower.SetRotation(Quat::About(axis, (wanted - present) * 180 / std::numbers::pi_v<float>) * lower.Rotation());
    // The end's position is read anew, as the knee's turn has moved it.
    upper.SetRotation(Quat::Between(end.Position() - hip, place - hip) * upper.Rotation());

    upper.turn = Blend(upperTurn, upper.turn, share);
    lower.turn = Blend(lowerTurn, lower.turn, share);
}

}
