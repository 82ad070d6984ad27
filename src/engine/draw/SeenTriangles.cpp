#include "engine/draw/SeenTriangles.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace engine {

namespace {

using Four = float __attribute__((vector_size(16)));

constexpr float roundedOff = 1 / 64.0f;  // pixels

struct Middles {  // of pixels that lie between two places, along a side of the picture
    float first, last;
    Middles(float low, float high)
        : first(std::ceil(low - roundedOff - 0.5f)), last(std::floor(high + roundedOff - 0.5f)) {}
};

bool FillsPixel(const float* x, const float* y, float turn) {
    const Middles across(std::min({x[0], x[1], x[2]}), std::max({x[0], x[1], x[2]}));
    const Middles upwards(std::min({y[0], y[1], y[2]}), std::max({y[0], y[1], y[2]}));
    if (across.first > across.last || upwards.first > upwards.last) return false;
    if (across.first < across.last || upwards.first < upwards.last) return true;  // most likely one of them
    const float middleX = across.first + 0.5f, middleY = upwards.first + 0.5f;
    for (int i = 0; i < 3; ++i) {
        const int next = (i + 1) % 3;
        const float alongX = x[next] - x[i], alongY = y[next] - y[i];
        const float beside = alongX * (middleY - y[i]) - alongY * (middleX - x[i]);
        if ((turn > 0 ? beside : -beside) < -roundedOff * (std::abs(alongX) + std::abs(alongY))) return false;
    }
    return true;
}

}

void SeenTriangles::Find(const std::vector<Vec3>& positions, const unsigned* corners, int count,
                         std::vector<unsigned>& seen) const {
    Four columns[4];
    static_assert(sizeof columns == sizeof toScreen);
    std::memcpy(columns, &toScreen, sizeof columns);
    const Four swaying{sway.x, sway.y, sway.z, sway.w};
    const Vec2 half = size * 0.5f;
    for (const unsigned* end = corners + count; corners != end; corners += 3) {
        float x[3], y[3], w[3];
        for (int i = 0; i < 3; ++i) {
            const Vec3& at = positions[corners[i]];
            const Four place =
                columns[0] * at.x + columns[1] * at.y + columns[2] * at.z + columns[3] + swaying * (at.y * at.y);
            x[i] = place[0];
            y[i] = place[1];
            w[i] = place[3];
        }
        const auto areAll = [&](auto isBeside) { return isBeside(0) && isBeside(1) && isBeside(2); };
        if (areAll([&](int i) { return x[i] > w[i] * shown.x; }) ||
            areAll([&](int i) { return x[i] < -w[i] * shown.x; }) ||
            areAll([&](int i) { return y[i] > w[i] * shown.y; }) ||
            areAll([&](int i) { return y[i] < -w[i] * shown.y; }))
            continue;
        if (std::min({w[0], w[1], w[2]}) > 0.01f) {  // else it reaches behind the eye
            for (int i = 0; i < 3; ++i) {
                x[i] = (x[i] / w[i] + 1) * half.x;
                y[i] = (y[i] / w[i] + 1) * half.y;
            }
            const float turn = (x[1] - x[0]) * (y[2] - y[0]) - (x[2] - x[0]) * (y[1] - y[0]);
            if (turn > 0 && !isTwoSided) continue;
            if (!FillsPixel(x, y, turn)) continue;
        }
        seen.insert(seen.end(), corners, corners + 3);
    }
}

}
