/*
 * Checks how Find sorts triangles: into seen, into cut, or into neither list when they can be left
 * out. Both lists receive the indices of a triangle's corners, so three entries stand for one
 * triangle. The tests go from facing and size, through a picture of which only a part counts, to a
 * triangle that reaches behind the eye.
 */
#include "engine/draw/SeenTriangles.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace engine {

// A picture of 8 x 4 pixels; the screen's places are the mesh's own.
TEST(SeenTriangles, AreThoseThatFillAPixel) {
    enum Answer { No, Whole, Cut };
    struct Case {
        const char* name;
        Vec3 corners[3];  // in pixels
        Answer isSeen, isSeenIfTwoSided;
    };
    // A pixel is filled only if its middle, which lies at a half, is inside. Rows 1.6 to 2.4 miss
    // both 1.5 and 2.5. The triangle beside a middle has 2.5, 2.5 within its bounds, but its long
    // side runs where x + y = 4.8, so the middle is outside. Turning the corners' order round
    // turns a triangle away from the eye.
    const std::vector<Case> cases = {
        {"towards the eye", {{1, 1, 0}, {1, 3, 0}, {3, 1, 0}}, Whole, Whole},
        {"away from it", {{1, 1, 0}, {3, 1, 0}, {1, 3, 0}}, No, Whole},
        {"between two rows", {{1, 1.6f, 0}, {1, 2.4f, 0}, {7, 1.6f, 0}}, No, No},
        {"small, on a pixel's middle", {{2.4f, 2.4f, 0}, {2.4f, 2.7f, 0}, {2.7f, 2.4f, 0}}, Whole, Whole},
        {"small, beside a pixel's middle", {{2.1f, 2.1f, 0}, {2.1f, 2.7f, 0}, {2.7f, 2.1f, 0}}, No, No},
        {"beside the picture", {{-3, 1, 0}, {-3, 3, 0}, {-1, 1, 0}}, No, No},
        {"larger than the picture", {{-20, -20, 0}, {-20, 40, 0}, {40, -20, 0}}, Cut, Cut},
    };
    std::vector<Vec3> positions;
    std::vector<unsigned> corners;
    for (const Case& one : cases)
        for (const Vec3 corner : one.corners) {
            // Corners aren't shared between cases, so entry i belongs to case i / 3 and can be
            // looked up in the lists by its own number.
            corners.push_back(unsigned(positions.size()));
            // From pixels to the screen's -1 to 1: the corner 1, 1 becomes -0.75, -0.5.
            positions.push_back({corner.x / 4 - 1, corner.y / 2 - 1, 0});
        }
    for (const bool isTwoSided : {false, true}) {
        std::vector<unsigned> seen, cut;
        SeenTriangles{.toScreen = {}, .size = {8, 4}, .isTwoSided = isTwoSided}.Find(positions, corners.data(),
                                                                                     int(corners.size()), seen, cut);
        for (std::size_t i = 0; i < corners.size(); ++i) {
            const Case& one = cases[i / 3];
            // Exactly once, so a corner that is listed twice fails as well.
            const auto isIn = [&](const auto& list) { return std::count(list.begin(), list.end(), corners[i]) == 1; };
            EXPECT_EQ(isIn(seen)  ? Whole
                      : isIn(cut) ? Cut
                                  : No,
                      isTwoSided ? one.isSeenIfTwoSided : one.isSeen)
                << one.name << (isTwoSided ? ", two-sided" : "");
        }
    }
}

// A picture that is drawn in two halves: what lies on their border belongs to both.
TEST(SeenTriangles, LieInThePartThatCounts) {
    // The corners go round as in the case "towards the eye" as long as from is less than to; the
    // other way round the triangle would be left out for its facing.
    const auto across = [](float from, float to) {
        return std::vector<Vec3>{{from, -1, 0}, {from, 1, 0}, {to, -1, 0}};
    };
    const auto isSeen = [](const std::vector<Vec3>& positions, PicturePart part) {
        const unsigned corners[] = {0, 1, 2};
        std::vector<unsigned> seen, cut;
        SeenTriangles{.toScreen = {}, .size = {8, 4}, .shown = part}.Find(positions, corners, 3, seen, cut);
        return seen.size() == 3;
    };
    // Each part sets only the bound at the middle, x = 0, and leaves the other at its default. The
    // triangle from -0.5 to 0.5 crosses that line and must be found in both.
    const PicturePart left{.high = {0, 1}}, right{.low = {0, -1}};
    EXPECT_TRUE(isSeen(across(-0.9f, -0.1f), left));
    EXPECT_FALSE(isSeen(across(-0.9f, -0.1f), right));
    EXPECT_FALSE(isSeen(across(0.1f, 0.9f), left));
    EXPECT_TRUE(isSeen(across(0.1f, 0.9f), right));
    EXPECT_TRUE(isSeen(across(-0.5f, 0.5f), left));
    EXPECT_TRUE(isSeen(across(-0.5f, 0.5f), right));
}

// It can't be placed on the screen, so the card cuts it.
TEST(SeenTriangles, KeepWhatReachesBehindTheEye) {
    Matrix toScreen;
    toScreen.m[11] = 1, toScreen.m[15] = 0;  // farther is smaller
    // With this matrix the divisor is the depth itself: -5 for the first corner, 5 for the others.
    // Dividing by a negative one would put the corner on the wrong side of the screen.
    const std::vector<Vec3> positions{{0, -1, -5}, {1, -1, 5}, {-1, -1, 5}};
    const unsigned corners[] = {0, 1, 2};
    std::vector<unsigned> seen, cut;
    SeenTriangles{.toScreen = toScreen, .size = {8, 4}}.Find(positions, corners, 3, seen, cut);
    EXPECT_EQ(cut.size(), 3u);
}

}
