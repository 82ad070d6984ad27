#include "engine/draw/SeenTriangles.h"

#include <gtest/gtest.h>

namespace engine {

// A picture of 8 x 4 pixels; the screen's places are the mesh's own.
TEST(SeenTriangles, AreThoseThatFillAPixel) {
    struct Case {
        const char* name;
        Vec3 corners[3];  // in pixels
        bool isSeen, isSeenIfTwoSided;
    };
    const Case cases[] = {
        {"towards the eye", {{1, 1, 0}, {1, 3, 0}, {3, 1, 0}}, true, true},
        {"away from it", {{1, 1, 0}, {3, 1, 0}, {1, 3, 0}}, false, true},
        {"between two rows", {{1, 1.6f, 0}, {1, 2.4f, 0}, {7, 1.6f, 0}}, false, false},
        {"small, on a pixel's middle", {{2.4f, 2.4f, 0}, {2.4f, 2.7f, 0}, {2.7f, 2.4f, 0}}, true, true},
        {"small, beside a pixel's middle", {{2.1f, 2.1f, 0}, {2.1f, 2.7f, 0}, {2.7f, 2.1f, 0}}, false, false},
        {"beside the picture", {{-3, 1, 0}, {-3, 3, 0}, {-1, 1, 0}}, false, false},
        {"larger than the picture", {{-20, -20, 0}, {-20, 40, 0}, {40, -20, 0}}, true, true},
    };
    for (const Case& one : cases)
        for (const bool isTwoSided : {false, true}) {
            std::vector<Vec3> positions;
            for (const Vec3 corner : one.corners) positions.push_back({corner.x / 4 - 1, corner.y / 2 - 1, 0});
            const unsigned corners[] = {0, 1, 2};
            std::vector<unsigned> seen;
            SeenTriangles{.toScreen = {}, .size = {8, 4}, .isTwoSided = isTwoSided}.Find(positions, corners, 3, seen);
            EXPECT_EQ(seen.size(), (isTwoSided ? one.isSeenIfTwoSided : one.isSeen) ? 3u : 0u)
                << one.name << (isTwoSided ? ", two-sided" : "");
        }
}

// It can't be placed on the screen, so the card cuts it.
TEST(SeenTriangles, KeepWhatReachesBehindTheEye) {
    Matrix toScreen;
    toScreen.m[11] = 1, toScreen.m[15] = 0;  // farther is smaller
    const std::vector<Vec3> positions{{0, -1, -5}, {1, -1, 5}, {-1, -1, 5}};
    const unsigned corners[] = {0, 1, 2};
    std::vector<unsigned> seen;
    SeenTriangles{.toScreen = toScreen, .size = {8, 4}}.Find(positions, corners, 3, seen);
    EXPECT_EQ(seen.size(), 3u);
}

}
