/*
 * Builds small routes from scene text and checks the Bezier curves that lead an animal round a
 * corner. Each test loads its scene, runs two frames and calls PrepareRoute before it reads a
 * turn.
 */
#include "game/enemies/Point.h"

#include "game/SmallLevel.h"
#include "game/enemies/NavPointRoute.h"
#include "game/enemies/Walk.h"

using namespace tests;
using namespace game;

using PointTest = SmallLevel;

TEST_F(PointTest, ATurnThatTheSceneTellsStaysAndTheOthersAreMade) {
    WriteFile("scenes/Corner", R"(
- name: Route
  NavPointRoute: {minP0: 4, maxP0: 14}
  children:
  - {name: P1, NavPoint: {nextPoints: ../P2}}
  - {name: P2, at: [0, 0, 40], NavPoint: {nextPoints: [../P3, ../P4], turnDataArray: [[{distP0: 6, distP1: 5, distP3: 8}]]}}
  - {name: P3, at: [40, 0, 40], NavPoint: {}}
  - {name: P4, at: [-40, 0, 40], NavPoint: {}}
)");
    global<Scenes>().Load("Corner");
    Frames(2);
    FindObject("Route")->Get<NavPointRoute>()->PrepareRoute();
    // The outer index is the way in, here only from P1; the inner one is the way out, P3 before
    // P4.
    const auto& turns = FindObject("P2")->Get<Point>()->turnDataArray;
    ASSERT_EQ(turns.size(), 1u);
    ASSERT_EQ(turns[0].size(), 2u);
    EXPECT_NEAR(Distance(turns[0][0]->bezierCurve.GetPoint(0), {0, 0, 34}), 0, 0.01);
    // With inner control points at (0, 0, 35) and (2, 0, 40), the middle is x = (3*2 + 8) / 8 =
    // 1.75 and z = (34 + 3*35 + 3*40 + 40) / 8 = 37.375.
    EXPECT_NEAR(Distance(turns[0][0]->bezierCurve.GetPoint(0.5f), {1.75f, 0, 37.375f}), 0, 0.01);
    EXPECT_NEAR(Distance(turns[0][0]->bezierCurve.GetPoint(1), {8, 0, 40}), 0, 0.01);
    // The scene gives no turn towards P4, so this one is made from the route's limits: 9 is the
    // middle of 4 and 14.
    EXPECT_NEAR(turns[0][1]->distP0, 9, 0.01);
}

TEST_F(PointTest, AWayToThePlayerGoesOnFromWhereverItWasEntered) {
    WriteFile("scenes/TwoWaysIn", R"(
- name: Route
  NavPointRoute: {}
  children:
  - {name: P1, NavPoint: {attackPoints: [../A1, ../A2]}}
  - {name: A1, at: [0, 0, 40], AttackPoint: {nextPoints: ../A2}}
  - {name: A2, at: [40, 0, 40], AttackPoint: {nextPoints: ../A3}}
  - {name: A3, at: [40, 0, 0], AttackPoint: {}}
)");
    global<Scenes>().Load("TwoWaysIn");
    Frames(2);
    FindObject("Route")->Get<NavPointRoute>()->PrepareRoute();
    const auto point = [](const char* name) { return FindObject(name)->Get<Point>(); };
    for (const char* from : {"P1", "A1"}) {
        const Point::Turn turn = Walk::FindTurn(point(from), point("A2"), point("A3"));
        ASSERT_TRUE(turn) << from;
        // A2 is entered diagonally from P1 but along x from A1, so the start must lie back along
        // that very way.
        const Vec3 way = Normalized(point("A2")->Position() - point(from)->Position());
        EXPECT_NEAR(Distance(turn->bezierCurve.GetPoint(0), point("A2")->Position() - way * turn->distP0), 0, 0.01);
    }
}
