/*
 * Checks the signs that stand over animals or at the edge of the picture: health bars, clouds over
 * hits, arrows over targets and the edge signs for targets out of view. A typical test releases an
 * animal, raises its setting off, lets frames pass and then asks ArrowPointer::Of for its arrow
 * and the scene for "Edge1". How long arrows last comes from the mission, so targetArrowTime is
 * set before an arrow is called for. Loops that look for "Edge1" more than once destroy their
 * animal where the next round must find the sign of another.
 */
#include "../enemies/HuntTest.h"
#include "engine/canvas/Graphics.h"
#include "engine/core/NamedValues.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"
#include "game/hud/ArrowPointer.h"
#include "game/hud/HPBar.h"
#include "game/hud/HitInfoCloud.h"
#include "game/moments/QTEManager.h"

using namespace tests;

namespace {

using SignsTest = HuntTest;

// Raises the event itself, so that a test gets the arrow without waiting for the animal to walk.
void SetOff(NavPointEnemyController& animal) { global<NavPointEnemyController::Events>().setsOff.Raise(animal); }

TEST_F(SignsTest, ALivingAnimalsBarIsNeverEmpty) {
    const Ref<Object> object = Copy(global<Scenes>().FindTemplate("enemies/HealthBar"));
    object->SetActive(true);
    const auto bar = object->Get<HPBar>();
    const auto renderer = object->GetBelow<SpriteRenderer>();
    // A sliver of health, 0.01, is drawn as 0.04 so that it can be seen. Exactly zero is drawn
    // empty and the bar stays; only a value below zero, checked after the loop, puts the bar away.
    for (const auto& [health, shown] : {std::pair{1.0f, 1.0f}, {0.5f, 0.5f}, {0.01f, 0.04f}, {0.0f, 0.0f}}) {
        bar->SetHP(health);
        EXPECT_EQ(renderer->values.Get<float>("_Fill"), shown);
        EXPECT_TRUE(object->IsActive());
    }
    bar->SetHP(-0.2f);
    EXPECT_FALSE(object->IsActive()) << "killed with more than it had";
}

TEST_F(SignsTest, ABarKeepsItsSizeOnTheScreenFromSomeDistanceOn) {
    const Ref<Object> object = Copy(global<Scenes>().FindTemplate("enemies/HealthBar"));
    // Places the bar afresh in front of the camera at each call, so the order in which the calls
    // below are made does not matter. The frame is needed because the scale is read after the bar
    // has had a chance to follow the distance.
    const auto scaleAt = [&](float distance) {
        object->SetPosition(camera->Position() + Vec3{0, 0, distance});
        object->SetActive(true);
        object->Get<HPBar>()->SetHP(1);
        Frames(1);
        return object->scale.x;
    };
    EXPECT_FLOAT_EQ(scaleAt(10), scaleAt(20));
    // Twice the distance needs twice the scale to look equally large. Up to 20 the scale stays as
    // it is, so a bar close by does look larger.
    EXPECT_FLOAT_EQ(scaleAt(40), 2 * scaleAt(20));
}

TEST_F(SignsTest, WhatAHitPaysStaysBelowTheAnimalsNameInAnyScope) {
    const Vec3 organ = camera->Position() + Vec3{0, 0, 40};
    AimAt(organ);
    // The narrower the view, the more it magnifies, and the further a fixed height in the world
    // would reach up the picture. The upper edge of the cloud must stay under the lower edge of
    // the name panel at 3 degrees as well as at 60.
    for (const float fieldOfView : {60.0f, 20.0f, 3.0f}) {
        camera->Get<Camera>()->fieldOfView = fieldOfView;
        HitInfoCloud::Open(organ, HitBoxType::HeadShot, 10);
        Frames(20, 0.02);
        const Ref<Object> cloud = FindObject("HitCloud");
        ASSERT_TRUE(cloud && cloud->IsActiveInScene());
        EXPECT_LE(cloud->Get<Rectangle>()->OnScreen().high.y,
                  FindObject("EnemyInfo")->Get<Rectangle>()->OnScreen().low.y)
            << fieldOfView;
        // 3.2 s more let this cloud end before the next one is opened and looked for by the same
        // name.
        Frames(160, 0.02);
    }
}

TEST_F(SignsTest, ATargetBehindThePlayerIsPointedAtWhereItComesIntoView) {
    for (const float side : {5.0f, -5.0f}) {
        const auto target = Release(3, {side, 0, -60});
        // The animal is 60 behind and 5 to one side, and the player looks at a point 50 ahead and
        // this much higher. If he turns round with his gaze still raised, the animal comes into
        // view low in the picture, so the sign leans downwards; with the gaze lowered it leans
        // upwards.
        for (const auto& [height, down] : {std::pair{20.0f, 0.58f}, {0.0f, 0.07f}, {-20.0f, -0.5f}}) {
            AimAt(camera->Position() + Vec3{0, height, 50});
            Frames(15, 0.02);
            const Ref<Object> sign = FindObject("Edge1");
            ASSERT_TRUE(sign && sign->IsActive());
            // The sign's own x axis is its tip, so turning that axis gives the direction it points
            // in on the screen.
            const Vec3 way = sign->turn * Vec3{1, 0, 0};
            // With a side of 5 or -5 this asks for the right sign of x and for more than 0.2 of
            // it, so a sign pointing straight up or down would not pass.
            EXPECT_GT(way.x * side, 1);
            EXPECT_NEAR(-way.y, down, 0.06f) << "who looks up finds it further down";
        }
        target->Owner().Destroy();
        Frames(1);
    }
}

TEST_F(SignsTest, NothingAtTheEdgePointsAtWhoIsPartlySeen) {
    const auto target = Release(3, {0, 0, 12});
    const Vec3 centre = target->dinoCenter->Position();
    AimAt(centre);
    Frames(15, 0.02);
    // Lifts the aim by 2 cm at a time until the centre of the animal has just passed below the
    // lower edge. Its back is then still in the picture, which must be enough to keep the edge
    // sign away. Aiming 20 higher afterwards takes the whole animal out, and the sign appears.
    for (Vec3 higher = centre; camera->Get<Camera>()->ToScreen(centre).y >= 0; higher.y += 0.02f) AimAt(higher);
    Frames(15, 0.02);
    const Ref<Object> sign = FindObject("Edge1");
    EXPECT_FALSE(sign && sign->IsActive());
    AimAt(centre + Vec3{0, 20, 0});
    Frames(15, 0.02);
    EXPECT_TRUE(FindObject("Edge1")->IsActive());
}

TEST_F(SignsTest, WhoStandsJustBelowThePictureHasOneArrow) {
    Mission().targetArrowTime = 600;
    const auto target = Release(3, {0, 0, 40});
    SetOff(*target);
    Frames(2, 0.02);
    const float arrow = ArrowPointer::Of(*target)->Owner().Position().y;
    // Aimed 15 above the arrow, with 7 to the lower edge, the arrow itself is 8 below the picture
    // and the edge sign has to stand in for it. Aimed 5.5 above, the arrow is inside while its
    // animal is below; a second sign would then say the same thing twice.
    for (const auto& [above, hasEdgeArrow] : {std::pair{15.0f, true}, {5.5f, false}}) {  // half the picture: 7 m
        AimAt({0, arrow + above, 40});
        Frames(15, 0.02);
        EXPECT_TRUE(ArrowPointer::Of(*target)->IsShown());
        const Ref<Object> atEdge = FindObject("Edge1");
        EXPECT_EQ(atEdge && atEdge->IsActive(), hasEdgeArrow) << above;
    }
}

TEST_F(SignsTest, AnArrowBobsAsItsTemplateTells) {
    Mission().targetArrowTime = 9;
    const Ref<Object> target = NewObject("Target");
    target->SetPosition(camera->ToWorld({0, 0, 30}));
    // Follows one arrow over a still target for 20 frames and returns how far it moved up and
    // down.
    const auto moves = [&](const Ref<Object>& original) {
        const Ref<Object> object = Copy(original);
        object->Get<ArrowPointer>()->Show(target);
        float lowest = 1000, highest = -1000;
        for (int i = 0; i < 20; ++i) {
            Frames(1);
            lowest = std::min(lowest, object->Position().y);
            highest = std::max(highest, object->Position().y);
        }
        return highest - lowest;
    };
    EXPECT_GT(moves(global<Scenes>().FindTemplate("enemies/ArrowPointer")), 0.1f);
    // A curve with a single key has the same value at all times, so this arrow must stand still
    // although the rest of its template is unchanged.
    WriteFile("templates/Still", "from: enemies/ArrowPointer\nArrowPointer: {oscilateCurve: [[0, 1]]}\n");
    EXPECT_LT(moves(global<Scenes>().FindTemplate("Still")), 0.01f);
}

TEST_F(SignsTest, AnArrowShowsBlinksAndGoes) {
    Mission().targetArrowTime = 2;
    Mission().targetArrowBlinkTime = 0.8f;
    const Ref<Object> object = Copy(global<Scenes>().FindTemplate("enemies/ArrowPointer"));
    const auto arrow = object->Get<ArrowPointer>();
    const auto alpha = [&] { return object->Get<SpriteRenderer>()->colour.a; };
    const auto isShown = [&] { return object->IsActive() && object->Get<SpriteRenderer>()->IsEnabled(); };
    const Ref<Object> target = NewObject("Target");
    target->SetPosition(camera->ToWorld({0, 0, 30}));
    arrow->Show(target);
    Frames(19);
    EXPECT_EQ(alpha(), 1);
    // Showing an arrow that is up does not start its time over. 19 frames after the first Show it
    // was still opaque, yet 17 frames after this second one it is gone.
    arrow->Show(target);
    Frames(5);
    EXPECT_LT(alpha(), 0.9f) << "an animal that has rested sets off once more";
    Frames(5);
    EXPECT_TRUE(isShown()) << "it fades";
    Frames(7);
    EXPECT_FALSE(isShown());
    arrow->Show(target);
    Frames(2);
    // Hiding is a short fade and not a cut: one frame later the arrow is half transparent, four
    // more and its object is off.
    arrow->HideArrow();
    Frames(1);
    EXPECT_TRUE(isShown() && alpha() > 0 && alpha() < 1) << "its target fell";
    Frames(4);
    EXPECT_FALSE(object->IsActive());

    // With no time to show and none to blink, Show must leave the arrow off instead of flashing it
    // for a frame.
    Mission().targetArrowTime = Mission().targetArrowBlinkTime = 0;
    arrow->Show(camera);
    EXPECT_FALSE(object->IsActive()) << "this mission shows none";
}

TEST_F(SignsTest, NoFilmFightOrResultShowsWhatAnEarlierShotHit) {
    auto& level = global<Level::Events>();
    const auto isShown = [] {
        const Ref<Object> cloud = FindObject("HitCloud");
        return cloud && cloud->IsActiveInScene();
    };
    // Each of these takes the screen over from the hunt. No frame passes between the event and the
    // check, so the cloud has to go within the event itself.
    const std::function<void()> begins[] = {[&] { level.onKillCam.Raise(); }, [&] { level.PostGame.Raise(); },
                                            [] { global<QTEManager::Events>().onQTEStarted.Raise(); }};
    for (const auto& begin : begins) {
        HitInfoCloud::Open(camera->ToWorld({0, 0, 30}), HitBoxType::HeadShot, 10);
        EXPECT_TRUE(isShown());
        begin();
        EXPECT_FALSE(isShown());
    }
}

TEST_F(SignsTest, AFarArrowIsStillSeen) {
    Mission().targetArrowTime = 9;
    const Ref<Object> target = NewObject("Target"),
                      object = Copy(global<Scenes>().FindTemplate("enemies/ArrowPointer"));
    object->Get<ArrowPointer>()->Show(target);
    // Seen from 2000 an arrow of fixed size would shrink to nothing, so it has to grow with the
    // distance; more than 9 pixels between its foot and its top must remain. The target moves
    // after Show, which the arrow has to follow.
    for (const float distance : {10.0f, 2000.0f}) {
        target->SetPosition(camera->ToWorld({0, 0, distance}));
        Frames(1);
        const auto eye = camera->Get<Camera>();
        const Vec3 top = object->Position() + Vec3{0, object->Get<SpriteRenderer>()->size.y, 0};
        EXPECT_GT(eye->ToScreen(top).y - eye->ToScreen(object->Position()).y, 9) << distance;
    }
}

TEST_F(SignsTest, TheArrowStaysOverWhoComesForThePlayer) {
    Mission().targetArrowTime = 1;
    for (const bool isAlerted : {false, true}) {
        const auto enemy = Release(3, {0, 0, 60});
        SetOff(*enemy);
        enemy->SetAlerted(isAlerted);
        // 150 frames of a sixtieth make 2.5 s, well past the one second the mission grants. The
        // arrow of the calm animal is gone by then, that of the alerted one stays.
        Frames(150, 1.0 / 60);
        EXPECT_EQ(ArrowPointer::Of(*enemy)->Owner().Get<SpriteRenderer>()->IsEnabled(), isAlerted);
    }
}

TEST_F(SignsTest, WhoHasWadedKeepsItsArrow) {
    Mission().targetArrowTime = 9;
    const auto water = std::make_shared<Mesh>();  // knee-deep
    // One large triangle 0.3 above the ground; at a depth of 40 it is 60 wide, so the animal
    // stands well inside it.
    water->positions = {{-50, 0.3f, 0}, {0, 0.3f, 100}, {50, 0.3f, 0}};
    water->indices = {0, 1, 2};
    water->parts = {{0, 3, "water"}};
    const Ref<Object> ford = NewObject("Ford");
    ford->Add<MeshCollider>()->mesh = std::make_shared<TriangleTree>(water);
    const auto animal = Release(3, {0, 0, 40});
    Frames(10, 0.02);
    // Proves that the animal did touch the water; without this the checks below could pass for one
    // on dry ground.
    ASSERT_TRUE(FindObject("Ripple"));
    SetOff(*animal);
    Frames(2, 0.02);
    ASSERT_TRUE(ArrowPointer::Of(*animal));
    EXPECT_TRUE(ArrowPointer::Of(*animal)->IsShown());
}

TEST_F(SignsTest, RedPointsAtWhoComesForThePlayer) {
    Mission().targetArrowTime = 60;
    // Both the edge sign and the arrow over the animal take the colour, accent while it is calm
    // and alarm once it is alerted.
    for (const auto& [isAlerted, colour] : {std::pair{false, "accent"}, {true, "alarm"}}) {
        const auto enemy = Release(3, {5, 0, -60});
        SetOff(*enemy);
        enemy->SetAlerted(isAlerted);
        Frames(15, 0.02);
        EXPECT_EQ(FindObject("Edge1")->Get<Image>()->colour.g, NamedColour(colour).g);
        EXPECT_EQ(ArrowPointer::Of(*enemy)->Owner().Get<SpriteRenderer>()->colour.g, NamedColour(colour).g);
        enemy->Owner().Destroy();
        Frames(1);
    }
}

TEST_F(SignsTest, EachArrowLeadsToItsAttacker) {
    Mission().targetArrowTime = 60;
    const Vec2 half = camera->Get<Camera>()->Size() * 0.5f;
    // Half the height of the picture at that distance, for a view of 10 degrees to either side of
    // the middle: 60 * tan(10°) is about 10.6.
    const float distance = 60, high = distance * std::tan(10 * std::numbers::pi_v<float> / 180);
    struct Case {
        const char* where;
        Vec2 at;                   // of the screen, from -1 to 1
        std::optional<Vec2> sign;  // where it points; else his own mark stands over him
    };
    const Case cases[] = {
        {"in the open", {-0.2f, -0.2f}, {}},
        {"behind the rifle", {0.4f, -0.8f}, {}},
        {"beside the picture", {1.5f, 0}, Vec2{1, 0}},
        {"below it", {0, -1.4f}, Vec2{0, -1}},
    };
    for (const Case& attacker : cases) {
        SCOPED_TRACE(attacker.where);
        const auto enemy = Release(3, {});
        // Turns a place on the screen into one in the world, with 1.7 as the height of the middle.
        // "below it" gives 1.7 - 1.4 * 10.6, about -13.1; the width is stretched by the shape of
        // the picture.
        const Vec3 place{attacker.at.x * high * half.x / half.y, 1.7f + attacker.at.y * high, distance};
        // The animal was released at the origin, so its centre's position is the offset from its
        // feet. Taking that off puts the centre, not the feet, on the chosen place.
        enemy->Owner().SetPosition(place - enemy->dinoCenter->Position());
        SetOff(*enemy);
        enemy->SetAlerted(true);
        Frames(15, 0.02);
        const Ref<Object> sign = FindObject("Edge1");
        // Inside the picture there must be no sign at all, even low down where the rifle is drawn.
        ASSERT_EQ(bool(sign), bool(attacker.sign));
        if (sign) {
            const Vec3 way = sign->turn * Vec3{1, 0, 0};
            EXPECT_LT(Length(Vec2{way.x, way.y} - *attacker.sign), 0.1f);
            const Vec2 left = sign->Get<Rectangle>()->OnScreen().Centre() - half;  // it stands just inside the edge
            // Measured in halves of the picture, a sign at the very edge is 1 from the middle.
            // More than 0.9 along its own direction means that it stands at the edge it points to.
            EXPECT_GT(Dot(Vec3{left.x / half.x, left.y / half.y, 0}, way), 0.9f);
        }
        enemy->Owner().Destroy();
        Frames(1);
    }
}

TEST_F(SignsTest, EveryKindThatCountsHasAnArrow) {
    Mission().type = MissionModes::Extermination;
    Mission().targetArrowTime = 60;
    // Adds a second kind to the mission, so that the arrow cannot depend on the first kind alone.
    Mission().spawns.singleSpawn[0].enemies.push_back({.enemyID = 5});
    for (const int id : {3, 5}) {
        const auto enemy = Release(id, {0, 0, 60});
        SetOff(*enemy);
        EXPECT_TRUE(ArrowPointer::Of(*enemy) && ArrowPointer::Of(*enemy)->Owner().IsActive()) << id;
    }
}

TEST_F(SignsTest, OnALargeTouchScreenTheUpperButtonsStayWithinReach) {
    WriteFile("scenes/Reach", "name: Canvas\nRectangle: {}\nCanvas: {}\nchildren:\n- {name: Reach, UIVerticalLimiter: "
                              "{}, Rectangle: {}, children: [{name: High, Rectangle: {anchorMin: [0, 1], anchorMax: "
                              "[0, 1]}}, {name: Low, Rectangle: {anchorMin: [0, 0], anchorMax: [0, 0]}}]}\n");
    struct Case {
        Input::Device inUse;
        int width, height;
        float dots, high;
    };
    for (const auto& [inUse, width, height, dots, high] :
         {Case{Input::Desk, 2732, 2048, 264, 2048}, Case{Input::Fingers, 2340, 1080, 400, 1080},
          Case{Input::Fingers, 2048, 1536, 264, 1320}, Case{Input::Fingers, 2560, 1920, 100, 1440}}) {
        global<Input>().inUse = inUse;
        global<Device>().width = width;
        global<Device>().height = height;
        global<Device>().dotsPerInch = dots;
        global<Scenes>().Load("Reach");
        Frames(2);
        EXPECT_NEAR(FindObject("High")->Get<Rectangle>()->ToScreen({}).y, high, 0.5f) << height;
        EXPECT_NEAR(FindObject("Low")->Get<Rectangle>()->ToScreen({}).y, 0, 0.5f) << height;
    }
}

}
