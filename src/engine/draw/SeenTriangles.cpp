/*
 * Sorts out triangles of a mesh that can't fill a pixel, four at a time in the lanes of vectors.
 * Find brings corners to the screen, drops triangles that lie beyond the shown part, look away or
 * hold no pixel's middle, and appends the rest to one of two lists, depending on whether they
 * reach beyond the picture. Comparisons give -1 or 0 in each lane, so they are joined by & and |.
 * Doubtful cases are kept.
 */
#include "engine/draw/SeenTriangles.h"

#include <algorithm>
#include <cstddef>

namespace engine {

namespace {

// Four triangles at once.
using Four = float __attribute__((vector_size(16)));
using FourAnswers = int __attribute__((vector_size(16)));  // -1: yes

Four Least(Four a, Four b) { return a < b ? a : b; }
Four Most(Four a, Four b) { return a > b ? a : b; }
Four Least(const Four (&all)[3]) { return Least(Least(all[0], all[1]), all[2]); }
Four Most(const Four (&all)[3]) { return Most(Most(all[0], all[1]), all[2]); }

// To the next whole number, for what is smaller than a million.
Four Rounded(Four number) {
    // Between 2^23 and 2^24 floats are 1 apart, so the sum drops all parts: 7.3 becomes 12582919,
    // then 7. Starting in the middle of that range leaves room for numbers below 0. The two steps
    // mustn't be simplified away.
    constexpr float wholeOnly = 3 << 22;  // so large that no digits are left for parts
    return (number + wholeOnly) - wholeOnly;
}

constexpr float roundedOff = 1 / 64.0f;  // pixels

// Corners from 3.2 to 5.8 give 3 to 5, whose middles lie between them; 3.6 to 4.4 give 4 to 3,
// which is none. The limits also keep far corners within what Rounded can take.
struct Pixels {  // whose middles lie between the corners, along a side of the picture
    Four first, last;
    Pixels(const Four (&corners)[3], float size)  // none beyond the picture
        : first(Rounded(Most(Least(corners), Four{} - 1) - roundedOff)),
          last(Rounded(Least(Most(corners), Four{} + size + 1) + roundedOff) - 1) {}
};

FourAnswers FillPixels(const Four (&x)[3], const Four (&y)[3], Four turn, Vec2 size) {
    const Pixels across(x, size.x), upwards(y, size.y);
    // Where several pixels are in reach, the triangle is kept without a closer look; only a single
    // one is tested against the three edges.
    const FourAnswers areMany = (across.first < across.last) | (upwards.first < upwards.last);  // most likely one fits
    FourAnswers holdsMiddle{-1, -1, -1, -1};
    const Four middleX = across.first + 0.5f, middleY = upwards.first + 0.5f;
    for (int i = 0; i < 3; ++i) {
        const int next = (i + 1) % 3;
        const Four alongX = x[next] - x[i], alongY = y[next] - y[i];
        const Four beside = alongX * (middleY - y[i]) - alongY * (middleX - x[i]);
        // `beside` is the distance from the edge times its length, so the margin must grow with
        // the length too.
        const Four margin = roundedOff * (Most(alongX, -alongX) + Most(alongY, -alongY));
        holdsMiddle &= (turn > 0 ? beside : -beside) >= -margin;
    }
    return (across.first <= across.last) & (upwards.first <= upwards.last) & (areMany | holdsMiddle);
}

}

void SeenTriangles::Find(const std::vector<Vec3>& positions, const unsigned* corners, int count,
                         std::vector<unsigned>& seen, std::vector<unsigned>& cut) const {
    const float* m = toScreen.m;
    for (const unsigned* const end = corners + count; corners < end; corners += 12) {
        const int triangles = std::min(int(end - corners) / 3, 4);
        Four x[3], y[3], z[3], w[3];
        for (int i = 0; i < 3; ++i) {
            // A last group of fewer than four repeats its last triangle to fill the lanes, and the
            // loop at the end leaves the copies out.
            const auto corner = [&](int k) { return positions[corners[3 * std::min(k, triangles - 1) + i]]; };
            const Vec3 a = corner(0), b = corner(1), c = corner(2), d = corner(3);
            const Four atX{a.x, b.x, c.x, d.x}, atY{a.y, b.y, c.y, d.y}, atZ{a.z, b.z, c.z, d.z}, high = atY * atY;
            x[i] = m[0] * atX + m[4] * atY + m[8] * atZ + m[12] + sway.x * high;
            y[i] = m[1] * atX + m[5] * atY + m[9] * atZ + m[13] + sway.y * high;
            z[i] = m[2] * atX + m[6] * atY + m[10] * atZ + m[14] + sway.z * high;
            w[i] = m[3] * atX + m[7] * atY + m[11] * atZ + m[15] + sway.w * high;
        }
        FourAnswers isRight{-1, -1, -1, -1}, isLeft = isRight, isAbove = isRight, isBelow = isRight, isWhole = isRight;
        for (int i = 0; i < 3; ++i) {
            // Compared with w instead of divided by it, which also holds for corners behind the
            // eye. All three corners must be beyond the same edge.
            isRight &= x[i] > w[i] * shown.high.x;
            isLeft &= x[i] < w[i] * shown.low.x;
            isAbove &= y[i] > w[i] * shown.high.y;
            isBelow &= y[i] < w[i] * shown.low.y;
            isWhole &= (Most(x[i], -x[i]) <= w[i]) & (Most(y[i], -y[i]) <= w[i]) & (z[i] >= -w[i]);
        }
        // Dividing by such a w gives no useful place, so these triangles are kept without the
        // tests by pixel.
        const FourAnswers isBehind = Least(w) <= 0.01f;  // a part of it is
        for (int i = 0; i < 3; ++i) {
            const Four part = 1 / Most(w[i], Four{} + 0.01f);
            x[i] = (x[i] * part + 1) * (size.x / 2);
            y[i] = (y[i] * part + 1) * (size.y / 2);
        }
        const Four turn = (x[1] - x[0]) * (y[2] - y[0]) - (x[2] - x[0]) * (y[1] - y[0]);
        const FourAnswers looksHere = isTwoSided ? turn == turn : turn <= 0;
        const FourAnswers isSeen =
            ~(isRight | isLeft | isAbove | isBelow) & (isBehind | (looksHere & FillPixels(x, y, turn, size)));
        for (int k = 0; k < triangles; ++k)
            if (isSeen[k]) {
                std::vector<unsigned>& list = isWhole[k] ? seen : cut;
                for (int i = 0; i < 3; ++i) list.push_back(corners[3 * k + i]);
            }
    }
}

}
