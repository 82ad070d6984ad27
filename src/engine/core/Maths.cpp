/*
 * Works out turns, blends, placements and noise from the arguments alone: nothing is kept between
 * calls, and Smooth hands its speed back through `velocity`. Turns are unit quaternions; About
 * makes one from an axis, FromEuler multiplies three of those, and ToEuler takes such a product
 * apart. Blends of numbers, vectors and colours limit t and end in FreeBlend, while that of turns
 * follows the arc. Angles are radians only inside.
 */
#include "engine/core/Maths.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <numbers>

namespace engine {

namespace {

constexpr float radians = std::numbers::pi_v<float> / 180;

// fmod keeps the sign, so -90 stays -90 and becomes 270 here, while 450 becomes 90.
float PositiveAngle(float degrees) {
    const float turned = std::fmod(degrees, 360.0f);
    return turned < 0 ? turned + 360 : turned;
}

// A slope at a corner of the grid, in one of eight directions, seen from the point (x, y) away from it.
float Slope(int column, int row, float x, float y) {
    // Unsigned products wrap round, so negative columns and rows are mixed like the others.
    unsigned mixed = unsigned(column) * 0x9E3779B1u ^ unsigned(row) * 0x85EBCA77u;
    mixed = (mixed ^ (mixed >> 15)) * 0x2C1B3C6Du;
    mixed ^= mixed >> 13;
    const float a = mixed & 1 ? x : -x, b = mixed & 2 ? y : -y;
    // The two lowest bits choose the signs, the third a diagonal, the fourth which axis otherwise.
    // The root of two makes the axis slopes as long as the diagonal ones: low bits 1001 give x *
    // 1.414, 0111 give x + y.
    return mixed & 4 ? a + b : (mixed & 8 ? a : b) * std::numbers::sqrt2_v<float>;
}

float Dot(Quat a, Quat b) { return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w; }

Quat Normalized(Quat q) {
    const float length = std::sqrt(Dot(q, q));
    return length > 0 ? Quat{q.x / length, q.y / length, q.z / length, q.w / length} : Quat{};
}

Quat FromAxes(Vec3 right, Vec3 up, Vec3 forward) {
    const float trace = right.x + up.y + forward.z;
    // The axes are the columns of a rotation matrix, whose trace is 4w² - 1. A small w would be a
    // poor divisor, so the other branches start from the largest of x, y and z. A half turn about
    // y has right (-1, 0, 0), up (0, 1, 0) and forward (0, 0, -1): the trace is -1, s is 4 in the
    // `up.y` branch, and the result is (0, 1, 0, 0).
    if (trace > 0) {
        const float s = std::sqrt(trace + 1) * 2;
        return {(up.z - forward.y) / s, (forward.x - right.z) / s, (right.y - up.x) / s, s / 4};
    }
    if (right.x > up.y && right.x > forward.z) {
        const float s = std::sqrt(1 + right.x - up.y - forward.z) * 2;
        return {s / 4, (up.x + right.y) / s, (forward.x + right.z) / s, (up.z - forward.y) / s};
    }
    if (up.y > forward.z) {
        const float s = std::sqrt(1 + up.y - right.x - forward.z) * 2;
        return {(up.x + right.y) / s, s / 4, (forward.y + up.z) / s, (forward.x - right.z) / s};
    }
    const float s = std::sqrt(1 + forward.z - right.x - up.y) * 2;
    return {(forward.x + right.z) / s, (forward.y + up.z) / s, s / 4, (right.y - up.x) / s};
}

}

float Length(Vec3 v) { return std::sqrt(Dot(v, v)); }
float Distance(Vec3 a, Vec3 b) { return Length(a - b); }

Vec3 Normalized(Vec3 v) {
    const float length = Length(v);
    return length > 0 ? v * (1 / length) : Vec3{};
}

Quat Quat::About(Vec3 axis, float degrees) {
    const Vec3 part = Normalized(axis) * std::sin(degrees * radians / 2);
    return {part.x, part.y, part.z, std::cos(degrees * radians / 2)};
}

Quat Quat::FromEuler(Vec3 degrees) {
    return About({0, 1, 0}, degrees.y) * About({1, 0, 0}, degrees.x) * About({0, 0, 1}, degrees.z);
}

Quat Quat::Looking(Vec3 forward, Vec3 up) {
    const Vec3 front = Normalized(forward);
    if (front == Vec3{}) return {};
    Vec3 right = Normalized(Cross(up, front));
    // Looking along `up` leaves no sideways direction. Straight up takes backwards as its up and
    // straight down takes forwards, which makes right +x in both cases.
    if (right == Vec3{}) right = Normalized(Cross(front.y > 0 ? Vec3{0, 0, -1} : Vec3{0, 0, 1}, front));
    return FromAxes(right, Cross(front, right), front);
}

Quat Quat::Between(Vec3 from, Vec3 to) {
    const Vec3 a = Normalized(from), b = Normalized(to);
    const float cosine = engine::Dot(a, b);
    // For opposite directions the cross product and 1 + cosine both vanish, so a half turn about
    // some axis square to `a` is made instead. It is crossed with y when `a` lies near x, to keep
    // that axis from vanishing too.
    if (cosine < -0.99999f) return About(Cross(a, std::abs(a.x) < 0.9f ? Vec3{1, 0, 0} : Vec3{0, 1, 0}), 180);
    const Vec3 axis = Cross(a, b);
    // Adding 1 to the cosine halves the angle once normalized: for 90 degrees the axis has length
    // 1 and w is 1, which become 0.707 each.
    return Normalized(Quat{axis.x, axis.y, axis.z, 1 + cosine});
}

Vec3 Quat::ToEuler() const {
    // Rounding can carry this a little past 1, where asin gives no number.
    const float sine = Clamp(2 * (w * x - y * z), -1, 1);
    if (std::abs(sine) > 0.99999f)  // looking straight up or down: all turning counts as yaw
        return {PositiveAngle(sine * 90), PositiveAngle(2 * std::atan2(y, w) / radians), 0};
    // Pitch comes from asin and so lies within 90 degrees of level; steeper ones return as another
    // triple for the same turn. FromEuler of (100, 0, 0) comes back as about (80, 180, 180).
    return {PositiveAngle(std::asin(sine) / radians),
            PositiveAngle(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) / radians),
            PositiveAngle(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) / radians)};
}

Quat operator*(Quat a, Quat b) {
    return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
            a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

// A quaternion and its negative are the same turn, hence abs, which keeps the result within 0 to
// 180. min guards acos against rounding past 1.
float AngleBetween(Quat a, Quat b) { return 2 * std::acos(std::min(std::abs(Dot(a, b)), 1.0f)) / radians; }

float Clamp(float value, float low, float high) { return std::min(std::max(value, low), high); }
float FreeBlend(float a, float b, float t) { return a + (b - a) * t; }
Vec3 FreeBlend(Vec3 a, Vec3 b, float t) { return a + (b - a) * t; }
float Blend(float a, float b, float t) { return FreeBlend(a, b, Clamp(t, 0, 1)); }
Vec3 Blend(Vec3 a, Vec3 b, float t) { return FreeBlend(a, b, Clamp(t, 0, 1)); }

Colour Blend(Colour a, Colour b, float t) {
    return {Blend(a.r, b.r, t), Blend(a.g, b.g, t), Blend(a.b, b.b, t), Blend(a.a, b.a, t)};
}

Quat Blend(Quat a, Quat b, float t) {
    t = Clamp(t, 0, 1);
    const float cosine = Dot(a, b);
    // When the cosine is negative, the negated `b` is the same turn but nearer, so its part
    // changes sign.
    const float side = cosine < 0 ? -1.0f : 1.0f;
    const float angle = std::acos(std::min(std::abs(cosine), 1.0f));
    float partA = 1 - t, partB = t;
    // For nearly equal turns the sine is too close to 0 to divide by, and the straight parts serve
    // as well.
    if (angle > 0.001f) {
        partA = std::sin((1 - t) * angle) / std::sin(angle);
        partB = std::sin(t * angle) / std::sin(angle);
    }
    partB *= side;
    return Normalized(Quat{a.x * partA + b.x * partB, a.y * partA + b.y * partB, a.z * partA + b.z * partB,
                           a.w * partA + b.w * partB});
}

float EaseBlend(float a, float b, float t) {
    t = Clamp(t, 0, 1);
    return FreeBlend(a, b, t * t * (3 - 2 * t));
}

float MoveTowards(float from, float to, float distance) { return from + Clamp(to - from, -distance, distance); }
Vec3 MoveTowards(Vec3 from, Vec3 to, float distance) {
    const float gap = Distance(from, to);
    // Arriving gives `to` exactly, and a gap of 0 is not divided by.
    return gap <= distance ? to : from + (to - from) * (distance / gap);
}

// From 350 to 10 the difference is -340, and the remainder from the nearest full turn is 20.
float AngleFromTo(float from, float to) { return std::remainder(to - from, 360.0f); }

Quat TurnTowards(Quat from, Quat to, float degrees) {
    const float gap = AngleBetween(from, to);
    return gap <= degrees ? to : Blend(from, to, degrees / gap);
}

float Smooth(float from, float to, float& velocity, float time, float frameTime) {
    // The floor keeps a time of 0 from dividing by zero; the value then all but jumps to the
    // target.
    const float rate = 2 / std::max(time, 0.0001f);
    const float decay = std::exp(-rate * frameTime);
    const float gap = from - to;
    // The exact solution of a damped spring, not a step towards it, so two short frames land where
    // one long one does, but for rounding. `push` needs the old velocity and must come before it
    // is changed. From rest, 3/e² or 0.41 of the gap is left after `time` seconds, and 0.09 after
    // twice that.
    const float push = (velocity + rate * gap) * frameTime;
    velocity = (velocity - rate * push) * decay;
    return to + (gap + push) * decay;
}

Vec3 Smooth(Vec3 from, Vec3 to, Vec3& velocity, float time, float frameTime) {
    return {Smooth(from.x, to.x, velocity.x, time, frameTime), Smooth(from.y, to.y, velocity.y, time, frameTime),
            Smooth(from.z, to.z, velocity.z, time, frameTime)};
}

std::optional<Colour> Colour::Parse(std::string_view hex) {
    if (hex.starts_with('#')) hex.remove_prefix(1);
    unsigned bits = 0;
    const char* end = hex.data() + hex.size();
    // from_chars stops at the first character that is no hex digit, so "12G456" ends early and is
    // refused. Eight digits just fill the 32 bits.
    if ((hex.size() != 6 && hex.size() != 8) || std::from_chars(hex.data(), end, bits, 16).ptr != end) return {};
    // Six digits get full opacity: F2A83B becomes F2A83BFF.
    if (hex.size() == 6) bits = bits << 8 | 0xFF;
    const auto part = [&](int shift) { return float(bits >> shift & 0xFF) / 255; };
    return Colour{part(24), part(16), part(8), part(0)};
}

float Length(Vec2 v) { return std::sqrt(v.x * v.x + v.y * v.y); }
float Distance(Vec2 a, Vec2 b) { return Length(a - b); }

Matrix Matrix::Placed(Vec3 at, Quat turn, Vec3 scale) {
    const Vec3 x = turn * Vec3{scale.x, 0, 0}, y = turn * Vec3{0, scale.y, 0}, z = turn * Vec3{0, 0, scale.z};
    return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, at.x, at.y, at.z, 1}};
}

Matrix Matrix::Inverse() const {  // of a placement: its last row is 0 0 0 1
    const Vec3 x{m[0], m[1], m[2]}, y{m[4], m[5], m[6]}, z{m[8], m[9], m[10]}, at{m[12], m[13], m[14]};
    const Vec3 yz = Cross(y, z), zx = Cross(z, x), xy = Cross(x, y);
    // The determinant. When it is 0, as with a scale of 0 on one axis, k is 0 and the result sends
    // each point to the origin instead of dividing by zero.
    const float size = Dot(x, yz);
    const float k = size == 0 ? 0 : 1 / size;
    return {{yz.x * k, zx.x * k, xy.x * k, 0, yz.y * k, zx.y * k, xy.y * k, 0, yz.z * k, zx.z * k, xy.z * k, 0,
             -Dot(yz, at) * k, -Dot(zx, at) * k, -Dot(xy, at) * k, 1}};
}

Matrix operator*(const Matrix& outer, const Matrix& inner) {
    Matrix product;
    const float* const o = outer.m;
    for (int column = 0; column < 16; column += 4) {
        const float* const in = inner.m + column;
        float* const out = product.m + column;
        for (int row = 0; row < 4; ++row)
            out[row] = o[row] * in[0] + o[row + 4] * in[1] + o[row + 8] * in[2] + o[row + 12] * in[3];
    }
    return product;
}

// A default Box is the single point 0, 0, 0 and would keep the origin inside; start from a box
// whose low and high are both the first point.
void Box::Include(Vec3 point) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y), std::min(low.z, point.z)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y), std::max(high.z, point.z)};
}
bool Box::Holds(Vec3 point) const {
    return point.x >= low.x && point.y >= low.y && point.z >= low.z && point.x <= high.x && point.y <= high.y &&
           point.z <= high.z;
}

double Round(double value) { return std::nearbyint(value); }

int RoundToInt(double value) {
    constexpr double lowest = std::numeric_limits<int>::min(), highest = std::numeric_limits<int>::max();
    // Converting NaN or a number beyond int is undefined, so both are dealt with before the cast:
    // 3e9 gives 2147483647.
    return std::isnan(value) ? 0 : int(std::clamp(Round(value), lowest, highest));
}

float Noise(float x, float y) {
    // floor, not a cast, so that -0.25 falls in column -1 with u at 0.75.
    const float left = std::floor(x), below = std::floor(y);
    const int column = int(left), row = int(below);
    const float u = x - left, v = y - below;
    // Runs from 0 to 1 with no slope or bend at either end, so neighbouring cells join without a
    // crease.
    const auto ease = [](float t) { return t * t * t * (t * (t * 6 - 15) + 10); };
    const float low = FreeBlend(Slope(column, row, u, v), Slope(column + 1, row, u - 1, v), ease(u));
    const float high = FreeBlend(Slope(column, row + 1, u, v - 1), Slope(column + 1, row + 1, u - 1, v - 1), ease(u));
    // At a corner its own slope is 0 and the others have no weight, which gives 0.5. In the middle
    // of a cell each slope lies within -1 to 1, so halving fits the result into 0 to 1.
    return Clamp(0.5f + FreeBlend(low, high, ease(v)) / 2, 0, 1);
}

}
