// Vectors, rotations and colours. x right, y up, z forward (left-handed); metres; angles in degrees.
#pragma once

#include <optional>
#include <string_view>

namespace engine {

struct Vec2 {
    float x = 0, y = 0;
    bool operator==(const Vec2&) const = default;
};

inline Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
inline Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
inline Vec2 operator*(Vec2 a, float k) { return {a.x * k, a.y * k}; }
float Length(Vec2 v);
float Distance(Vec2 a, Vec2 b);

struct Vec3 {
    float x = 0, y = 0, z = 0;

    bool operator==(const Vec3&) const = default;
    Vec3 operator-() const { return {-x, -y, -z}; }
    Vec3& operator+=(Vec3 b) { return *this = {x + b.x, y + b.y, z + b.z}; }
    Vec3& operator-=(Vec3 b) { return *this = {x - b.x, y - b.y, z - b.z}; }
};

inline Vec3 operator+(Vec3 a, Vec3 b) { return a += b; }
inline Vec3 operator-(Vec3 a, Vec3 b) { return a -= b; }
inline Vec3 operator*(Vec3 a, float k) { return {a.x * k, a.y * k, a.z * k}; }
inline Vec3 operator*(Vec3 a, Vec3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }

inline float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
inline Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
float Length(Vec3 v);
float Distance(Vec3 a, Vec3 b);
Vec3 Normalized(Vec3 v);  // zero stays zero

struct Vec4 {
    float x = 0, y = 0, z = 0, w = 0;
    bool operator==(const Vec4&) const = default;
};

struct Colour {
    float r = 1, g = 1, b = 1, a = 1;
    bool operator==(const Colour&) const = default;
    static std::optional<Colour> Parse(std::string_view hex);  // "F2A83B" or "F2A83B80", also after a #
};

struct Quat {
    float x = 0, y = 0, z = 0, w = 1;

    static Quat FromEuler(Vec3 degrees);  // turns about z, then x, then y
    static Quat About(Vec3 axis, float degrees);
    static Quat Looking(Vec3 forward, Vec3 up = {0, 1, 0});
    static Quat Between(Vec3 from, Vec3 to);  // the shortest turn from one direction to the other

    Vec3 ToEuler() const;  // each 0 to 360
    Quat Inverse() const { return {-x, -y, -z, w}; }
    bool operator==(const Quat&) const = default;
};

struct Matrix {  // column after column
    float m[16] = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    bool operator==(const Matrix&) const = default;
    static Matrix Placed(Vec3 at, Quat turn, Vec3 scale);
    Matrix Inverse() const;
    Vec3 Point(Vec3 point) const { return Direction(point) + Vec3{m[12], m[13], m[14]}; }
    Vec3 Direction(Vec3 d) const {
        return {m[0] * d.x + m[4] * d.y + m[8] * d.z, m[1] * d.x + m[5] * d.y + m[9] * d.z,
                m[2] * d.x + m[6] * d.y + m[10] * d.z};
    }
};
Matrix operator*(const Matrix& outer, const Matrix& inner);

struct Box {  // along the axes
    Vec3 low, high;
    Vec3 Centre() const { return (low + high) * 0.5f; }
    Vec3 Size() const { return high - low; }
    void Include(Vec3 point);
    bool Holds(Vec3 point) const;
    bool operator==(const Box&) const = default;
};

Quat operator*(Quat first, Quat inner);  // turns by inner, then by first
inline Vec3 operator*(Quat turn, Vec3 v) {
    const Vec3 axis{turn.x, turn.y, turn.z};
    const Vec3 twice = Cross(axis, v) * 2;
    return v + twice * turn.w + Cross(axis, twice);
}
float AngleBetween(Quat a, Quat b);

// Blends hold t within 0 to 1; the free ones do not.
float Clamp(float value, float low, float high);
float Blend(float a, float b, float t);
Vec3 Blend(Vec3 a, Vec3 b, float t);
Colour Blend(Colour a, Colour b, float t);
Quat Blend(Quat a, Quat b, float t);         // along the shorter arc
float EaseBlend(float a, float b, float t);  // slow at both ends
float FreeBlend(float a, float b, float t);
Vec3 FreeBlend(Vec3 a, Vec3 b, float t);

float MoveTowards(float from, float to, float distance);
Vec3 MoveTowards(Vec3 from, Vec3 to, float distance);
Quat TurnTowards(Quat from, Quat to, float degrees);
float AngleFromTo(float from, float to);  // the shorter way, -180 to 180 degrees

// Critically damped: reaches the target in about `time` seconds and keeps its speed in `velocity`.
float Smooth(float from, float to, float& velocity, float time, float frameTime);
Vec3 Smooth(Vec3 from, Vec3 to, Vec3& velocity, float time, float frameTime);

// Halves go to the even neighbour: 0.5 is 0, 1.5 is 2.
double Round(double value);
int RoundToInt(double value);  // the nearest int when it is out of range

// Smooth and random over the plane, around 0.5 and within 0 to 1; 0.5 at whole numbers, the same in every run.
float Noise(float x, float y);

}
