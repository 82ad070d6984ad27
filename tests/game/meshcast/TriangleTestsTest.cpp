/*
 * Pins down the geometric tests behind the mesh hits on one right triangle whose legs are 2 long:
 * rays, moving spheres, closest points and oriented boxes. Many cases come in pairs just inside
 * and just outside a limit, so they show which borders count as a hit.
 */
#include "game/meshcast/TriangleTests.h"
#include "game/meshcast/DRCRay.h"

#include <gtest/gtest.h>

using namespace game;

namespace {

// Lies on the ground; its front looks up.
constexpr Vec3 a{0, 0, 0}, b{0, 0, 2}, c{2, 0, 0};

TEST(TriangleTests, ARayMeetsOnlyTheFront) {
    const Vec3 down{0, -1, 0}, up{0, 1, 0};
    const auto met = MeetFront({{0.5f, 3, 0.5f}, down}, a, b, c);
    ASSERT_TRUE(met);
    EXPECT_EQ(met->distance, 3);
    EXPECT_EQ(met->normal, up);
    EXPECT_FALSE(MeetFront({{0.5f, -3, 0.5f}, up}, a, b, c)) << "from behind";
    EXPECT_FALSE(MeetFront({{0.5f, 0, 0.5f}, down}, a, b, c)) << "from its own plane";
    EXPECT_FALSE(MeetFront({{0.5f, 3, 0.5f}, up}, a, b, c)) << "away from it";
    // The long edge runs where x + z = 2. The point (1, 1) lies on it and counts; 1 + 1.001 is
    // past it and doesn't.
    EXPECT_TRUE(MeetFront({{1, 3, 1}, down}, a, b, c)) << "its edge";
    EXPECT_FALSE(MeetFront({{1, 3, 1.001f}, down}, a, b, c)) << "beside it";
    // Two equal corners leave no normal, and the result must be empty.
    EXPECT_FALSE(MeetFront({{0, 3, 0}, down}, a, a, c)) << "no surface";
}

TEST(TriangleTests, RaysAreTheSameWithinAHairsBreadth) {
    const DRCRay ray({0, 0, 0}, {0, 0, 1});
    // The tolerance lies between 0.000009 and 0.00002.
    EXPECT_TRUE(ray.Equals({{0.000009f, 0, 0}, {0, 0, 1}}));
    EXPECT_FALSE(ray.Equals({{0.00002f, 0, 0}, {0, 0, 1}}));
    EXPECT_FALSE(ray.Equals({{0, 0, 0}, {0, 0, -1}}));
}

TEST(TriangleTests, AMovingSphereTouchesAtOnceOrOnItsWay) {
    const auto way = [](Vec3 from, Vec3 to) {
        const auto met = MeetSphere(0.5f, from, to, a, b, c);
        // -1 marks no contact, since 0 is a real answer: touching at the start.
        return met ? met->distance : -1;
    };
    EXPECT_EQ(way({0.5f, 0.4f, 0.5f}, {0.5f, 5, 0.5f}), 0) << "it rests on it";
    // The centre is 3 above the plane and the radius 0.5, so contact comes after 2.5.
    EXPECT_FLOAT_EQ(way({0.5f, 3, 0.5f}, {0.5f, -3, 0.5f}), 2.5f);
    EXPECT_EQ(way({0.5f, 3, 0.5f}, {0.5f, 1, 0.5f}), -1) << "it stops before";
    EXPECT_EQ(way({0.5f, -3, 0.5f}, {0.5f, 3, 0.5f}), -1) << "from behind";
    EXPECT_EQ(way({4, 3, 4}, {4, -3, 4}), -1) << "beside it";
    // The path passes 1 away from the line that is left of the triangle, twice the radius.
    EXPECT_FALSE(MeetSphere(0.5f, {1, 3, 1}, {1, -3, 1}, a, a, c)) << "no surface, and far from it";
}

TEST(TriangleTests, TheClosestPointLiesOnACornerAnEdgeOrInside) {
    struct Case {
        Vec3 from, closest;
    };
    // One case for the inside, each corner and each edge. In the last, (2, 2) falls square onto
    // the long edge at (1, 1), and the height is dropped.
    for (const Case& expected : {Case{{0.5f, 7, 0.5f}, {0.5f, 0, 0.5f}},
                                 {{-1, 1, -1}, a},
                                 {{0, 1, 9}, b},
                                 {{9, 1, 0}, c},
                                 {{-3, 0, 1}, {0, 0, 1}},
                                 {{1, 0, -3}, {1, 0, 0}},
                                 {{2, 1, 2}, {1, 0, 1}}}) {
        const Vec3 found = ClosestPointToTriangle(expected.from, a, b, c);
        EXPECT_LT(Distance(found, expected.closest), 1e-5f) << found.x << " " << found.y << " " << found.z;
    }
}

TEST(TriangleTests, BoxesOverlapWhenTheyTouch) {
    const OBB still{.c = {0, 0, 0}, .e = {1, 1, 1}};
    // e holds half sizes: 1 + 1 = 2 is the distance at which the faces touch.
    EXPECT_TRUE(OverlapOBBOBB(still, {.c = {2, 0, 0}, .e = {1, 1, 1}}));
    EXPECT_FALSE(OverlapOBBOBB(still, {.c = {2.001f, 0, 0}, .e = {1, 1, 1}}));
    const Quat turn = Quat::FromEuler({0, 45, 0});
    const std::array<Vec3, 3> turned{turn * Vec3{1, 0, 0}, turn * Vec3{0, 1, 0}, turn * Vec3{0, 0, 1}};
    // Turned by 45 degrees, the box reaches about 1.41 along x, and 1 + 1.41 is more than 2.3.
    EXPECT_TRUE(OverlapOBBOBB(still, {{2.3f, 0, 0}, turned, {1, 1, 1}})) << "a corner reaches in";
    // Along x and z the two still overlap, as 2.1 is less than 2.41. Only the turned box's own
    // axis parts them: its face is about 1.97 out on the diagonal, the other's corner 1.41.
    EXPECT_FALSE(OverlapOBBOBB(still, {{2.1f, 0, 2.1f}, turned, {1, 1, 1}}));

    EXPECT_TRUE(OverlapOBBTriangle({.c = {0.5f, 0, 0.5f}, .e = {0.1f, 5, 0.1f}}, a, b, c)) << "through its middle";
    // The box lies within the triangle's bounds, but its nearest corner (1.1, 1.1) sums to 2.2,
    // past the long edge at 2.
    EXPECT_FALSE(OverlapOBBTriangle({.c = {1.5f, 0, 1.5f}, .e = {0.4f, 5, 0.4f}}, a, b, c));
}

}
