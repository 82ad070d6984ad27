// Effects and helpers that only test scenes show: their timing and their limits.
#include "WholeEngine.h"
#include "engine/animation/Animator.h"
#include "engine/canvas/Label.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "engine/program/Device.h"
#include "engine/program/JourneyFields.h"
#include "game/Reach.h"
#include "game/content/TimesAndAmounts.h"
#include "game/enemies/EnemyProperties.h"
#include "game/foundation/Phase.h"
#include "game/hud/AbstractButton.h"
#include "game/meshcast/DRCMesh.h"
#include "game/samples/DRCSticker.h"
#include "game/samples/Projectile.h"

#include <cmath>

using namespace tests;

namespace {

// Each test writes its objects as text, lets a set number of frames of a set length go by, and
// then reads what an object shows. Components are mostly reached by their place in the text:
// GetAll<Component>().back() is the one named last, so the order of the lines in a template
// matters.
class SmallEffectsTest : public WholeEngine {
protected:
    // Writes a template file and hands back a copy of it. The running number keeps the names
    // apart, so a second call in the same test doesn't write over the first one's template, and a
    // test can reach an object's fields by its name. The components come as lines of their own,
    // the children as one more line.
    Ref<Object> Make(const std::string& components, const std::string& children = "") {
        const std::string name = "Thing" + std::to_string(++count);
        WriteFile("templates/" + name, "name: " + name + "\n" + components + "\n" + children);
        return Copy(global<Scenes>().FindTemplate(name));
    }
    // The four numbers are how often the picture repeats (x, y) and how far it is shifted (z, w).
    // They are read from the renderer's own material, so a change made for this object alone is
    // seen here.
    static Vec4 ShownPart(const Object& object) {
        return object.Get<Renderer>()->OwnMaterial().values.Get<Vec4>("_MainTex_ST");
    }
    int count = 0;
};

TEST_F(SmallEffectsTest, ATextureScrollsAndComesRound) {
    const Ref<Object> band = Make("SpriteRenderer: {}\nAnimatedTextureOffsets: {offsetSpeed: [0.3, 0], fps: 10}");
    // This frame goes by before anything is noted: the list below begins at 0.3, a single step, so
    // the first frame has not shifted the picture yet.
    Frames(1, 0.1);
    std::vector<float> offsets;
    for (int i = 0; i < 4; ++i) {
        Frames(1, 0.1);
        // Rounded to tenths, because repeated sums of 0.3 aren't exact in floats and the lists are
        // compared for equality. At 10 steps a second each frame of 0.1 shifts by the whole 0.3,
        // so the fourth value is 1.2, which comes round to 0.2.
        offsets.push_back(std::round(ShownPart(*band).z * 10) / 10);
    }
    EXPECT_EQ(offsets, (std::vector{0.3f, 0.6f, 0.9f, 0.2f}));

    WriteFile("materials/tiled", "shader: surface\n_MainTex_ST: [4, 2, 0.5, 0]");
    const Ref<Object> tiled =
        Make("SpriteRenderer: {materials: tiled}\nAnimatedTextureOffsets: {offsetSpeed: [0.25, 0]}");
    // Again the first frame shifts nothing and the second makes one step: 0.5 from the material
    // plus 0.25 gives 0.75. The repeats 4 and 2 must outlive the step, so the shift may not be
    // written together with repeats of 1.
    Frames(2, 0.1);
    EXPECT_EQ(ShownPart(*tiled), (Vec4{4, 2, 0.75f, 0}));
}

TEST_F(SmallEffectsTest, AnExchangedMaterialScrollsForItsRendererAlone) {
    WriteFile("materials/shared", "shader: surface\n_MainTex_ST: [1, 1, 0, 0]");
    const Ref<Object> other = Make("SpriteRenderer: {materials: shared}");
    const Ref<Object> band = Make("SpriteRenderer: {}\nAnimatedTextureOffsets: {offsetSpeed: [0.3, 0], fps: 10}\n"
                                  "SpriteRendererWrapper: {}");
    Frames(2, 0.1);
    // The material is exchanged while the scrolling runs. The next steps have to land in a copy
    // that belongs to this renderer; written into the shared material, they would shift the
    // picture of the other object too.
    band->GetAll<Component>().back()->Call("SetMaterial", {Value("shared")});
    Frames(2, 0.1);
    EXPECT_GT(ShownPart(*band).z, 0);
    EXPECT_EQ(ShownPart(*other).z, 0);
}

TEST_F(SmallEffectsTest, AFlipBookKeepsItsTimeAndGoesWhenItIsOver) {
    // Two columns, three rows: a cell is half as wide and a third as high as the sheet.
    const Ref<Object> book = Make("SpriteRenderer: {}\n"
                                  "AnimatedTextureUV: {colCount: 2, rowCount: 3, totalCells: 6, playOnAwake: yes}");
    // Turns the shift back into the number of the cell. The column is z times 2. The height w is
    // counted from the bottom but the rows from the top, hence 1 - y - w. For cell 2, w is 1/3, so
    // the row is (1 - 1/3 - 1/3) * 3 = 1 and the sum 0 + 2 * 1 = 2.
    const auto cellAfter = [&](int frames) {
        Frames(frames, 0.05);
        const Vec4 part = ShownPart(*book);
        EXPECT_FLOAT_EQ(part.x, 0.5f);
        EXPECT_FLOAT_EQ(part.y, 1 / 3.f);
        return int(std::round(part.z * 2)) + 2 * int(std::round((1 - part.y - part.w) * 3));
    };
    EXPECT_EQ(cellAfter(1), 0);
    Make("Camera: {}")->at = {0, 0, -5};
    // A picture is drawn in the middle of the run, so that the next check would show it if drawing
    // set the time back or the material anew.
    TakePicture();
    EXPECT_EQ(cellAfter(5), 2) << "also once it was drawn";
    EXPECT_TRUE(book->IsActive());
    // Another half second leads past the last of the six cells, and the object switches itself
    // off.
    Frames(10, 0.05);
    EXPECT_FALSE(book->IsActive());
    book->GetAll<Component>().back()->Call("Play");
    EXPECT_EQ(cellAfter(1), 0);
    // The first run is still under way here. If it went on beside the new one, the cells would
    // pass twice as fast and the check below would find a later cell than 2.
    book->GetAll<Component>().back()->Call("Play");  // anew, no faster
    EXPECT_EQ(cellAfter(5), 2);

    // No frame goes by before the check, so the size of a cell is set as soon as the object is
    // made. Taken as it stands, a column count of 0 would be a division by zero.
    const Ref<Object> strip = Make("SpriteRenderer: {}\nAnimatedTextureUV: {colCount: 0, rowCount: 2}");
    EXPECT_EQ(ShownPart(*strip), (Vec4{1, 0.5f, 0, 0})) << "one column is the least";
}

TEST_F(SmallEffectsTest, ALightThatIsSentAgainBeginsAnewAndComesBackOnce) {
    const Ref<Object> plate = Make("SpriteRenderer: {}\nShineSweep: {shineTime: 1}");
    const auto send = [&] { plate->GetAll<Component>().back()->Call("StartShining"); };
    int begun = 0;
    float before = -1;
    // Counts the frames in which the progress is higher than in the frame before. That equals the
    // number of sweeps as long as the value falls during a sweep and stands still during the rest.
    // The start at -1 makes the first frame count as a beginning.
    const auto watch = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            Frames(1, 0.1);
            const float now = plate->Get<Renderer>()->OwnMaterial().values.Get<float>("_Progress");
            begun += std::exchange(before, now) < now;
        }
    };
    send();
    watch(5);
    send();
    watch(60);  // seconds: 1 of light, 3 of rest, and again
    // One beginning from the first call, one from the second, and one four seconds after that; the
    // next would be due after eight, but only six are watched. Had the first call kept its own
    // rhythm, its repeat would have come as a fourth.
    EXPECT_EQ(begun, 3);
    for (const int frames : {5, 30}) {  // while it shines, and while it rests
        plate->SetActive(false);
        Frames(60, 0.1);
        // Only the count goes back to 0. The last value seen before the object was hidden stays in
        // place, so the first frame afterwards is compared with it. Even the longer watch of 3
        // seconds is shorter than a round of 4, so a single beginning is due.
        begun = 0;
        plate->SetActive(true);
        watch(frames);
        EXPECT_EQ(begun, 1) << "it goes on once it is back";
    }
}

TEST_F(SmallEffectsTest, AThingBurnsAwayTwiceAlike) {
    const Ref<Object> thing = Make("MeshRenderer: {mesh: \"Bullet:bullet\"}\nDissolve: {dissolveSpeed: 1}");
    // Counts the frames until the power has sunk below 0.2. A material without the value counts as
    // whole, which is 1, and the limit of 100 frames ends the loop if nothing burns at all.
    const auto burn = [&] {
        thing->GetAll<Component>().back()->Call("DissolveC");
        int frames = 0;
        float power = 1;
        for (; power >= 0.2f && frames < 100; ++frames) {
            Frames(1, 0.05);
            power = thing->Get<Renderer>()->OwnMaterial().values.Get<float>("_DissolvePower", 1.f);
        }
        return frames;
    };
    Frames(1, 0.05);
    const int first = burn();
    // More than five frames shows that the thing burns gradually. Without this, two burns that
    // both end at once would count as alike.
    EXPECT_GT(first, 5);
    Frames(5, 0.05);
    // Without the value the power reads as 1 again, as before the first burn. The equal count then
    // shows that the second burn neither starts halfway nor runs at another pace.
    thing->Get<Renderer>()->OwnMaterial().values.Remove("_DissolvePower");
    EXPECT_EQ(burn(), first);
}

TEST_F(SmallEffectsTest, AThingBurnsAwayWholeBeforeAnybodyHasSeenIt) {
    const Ref<Object> crate = Make("MeshRenderer: {mesh: \"CrateGold:body\"}\nDissolve: {}");
    // Not one frame goes by between making the crate and this call, so the burning can't rely on
    // anything that is set up by a later frame or by drawing. The mesh has more than one part, and
    // each of the two checked needs the new shader.
    crate->GetAll<Component>().back()->Call("DissolveC");
    for (const int part : {0, 1}) EXPECT_EQ(crate->Get<Renderer>()->OwnMaterial(part).shader, "dissolve");
}

TEST_F(SmallEffectsTest, WhatBeginsAnewUnderWayGoesNoFaster) {
    const Ref<Object> thing = Make("MeshRenderer: {mesh: \"Bullet:bullet\"}\nDissolve: {dissolveSpeed: 1}");
    const auto power = [&] { return thing->Get<Renderer>()->OwnMaterial().values.Get<float>("_DissolvePower", 1.f); };
    const Ref<Object> bullet = Make("BulletController: {maxSpeed: 1, speedCurve: [[0, 1], [1, 1]]}");
    // Starts both effects from the beginning and gives them 0.2 seconds. The bullet goes back to
    // the origin first, so that its place is the distance covered since this start. At a speed of
    // at most 1 it is still far from its goal at 9 when the second start comes.
    const auto begin = [&] {
        thing->GetAll<Component>().back()->Call("DissolveC");
        bullet->SetPosition({});
        bullet->Get<Component>()->Call("Move", {ParseYaml("[9, 0, 0]")});
        Frames(4, 0.05);
    };
    Frames(1, 0.05);
    begin();
    const float left = power(), covered = bullet->Position().x;
    // Both runs are unfinished here. If an old run went on beside the new one, each effect would
    // move on twice per frame and come out further than after the first start.
    begin();
    EXPECT_NEAR(power(), left, 0.01f);
    EXPECT_NEAR(bullet->Position().x, covered, 0.01f);
}

TEST_F(SmallEffectsTest, AThingThatBurnsDoesNotHearAnotherClick) {
    const Ref<Object> view = Make("Camera: {}", "children: [{name: Wall, at: [0, 0, 5], MeshRenderer: {mesh: "
                                                "\"Bullet:bullet\"}, DissolveOnClick: {dissolveSpeed: 0.3}}]");
    const auto powerAfterClick = [&] {
        Input& input = global<Input>();
        // The place of the wall is turned into screen coordinates through the main camera, so the
        // click meets the wall whatever the size of the screen.
        const Vec3 middle = Camera::Main()->ToScreen({0, 0, 5});
        input.Tell({.kind = Input::Report::MouseMove, .at = {middle.x, middle.y}});
        for (const auto kind : {Input::Report::KeyDown, Input::Report::KeyUp}) {
            input.Tell({.kind = kind, .name = "mouse left"});
            // A frame goes by after the press and another after the release, so that the two are
            // seen apart. A whole click therefore takes 0.2 seconds of burning time.
            Frames(1, 0.1);
        }
        return view->FindChild("Wall")->Get<Renderer>()->OwnMaterial().values.Get<float>("_DissolvePower", 1.f);
    };
    Frames(1, 0.1);
    const float first = powerAfterClick();
    EXPECT_LT(first, 0.65f);
    // Each click lasts equally long. If the second one began the burning anew, the power would
    // come back to about the first value instead of sinking below it.
    EXPECT_LT(powerAfterClick(), first);
}

TEST_F(SmallEffectsTest, ADollyZoomKeepsItsTargetsSize) {
    const Ref<Object> view =
        Make("Camera: {fieldOfView: 40}\nCameraFovCalc: {target: Target, mode: ForceDistance, forceFov: 20}",
             "children: [{name: Target, at: [0, 0, 10]}]");
    // Half the height that the view covers at the target's distance; 0.0174533 turns degrees into
    // radians. As long as this stays equal, the target fills the same share of the picture. At
    // first it is 10 * tan(20°) = 3.64. With the angle forced to 20 degrees the distance has to
    // become 3.64 / tan(10°), about 20.6.
    const auto height = [&] {
        const Vec3 at = view->FindChild("Target")->Position();
        return Distance(at, view->Position()) * std::tan(view->Get<Camera>()->fieldOfView / 2 * 0.0174533f);
    };
    const float before = height();
    Frames(2);
    EXPECT_EQ(view->Get<Camera>()->fieldOfView, 20);
    EXPECT_NEAR(height(), before, 0.01f);
}

TEST_F(SmallEffectsTest, SmallHelpersDoWhatTheySay) {
    const Ref<Object> roller = Make("QucikRoller: {kick: -1}");
    Frames(20);
    // Exactly -4: the roll ends at its limit and doesn't run on through the remaining frames.
    EXPECT_EQ(roller->at.x, -4);
    // With tr set, the lid is what moves, and the object that carries the component stays at 0.
    // The lid begins at -4 and the positive kick brings it back from there.
    const Ref<Object> closing =
        Make("QucikRoller: {tr: Lid, actualPosition: -4, kick: 1}", "children: [{name: Lid, at: [-4, 0, 0]}]");
    Frames(2);
    EXPECT_GT(closing->FindChild("Lid")->at.x, -4);
    EXPECT_EQ(closing->at.x, 0);

    const Ref<Object> follower =
        Make("RotationFollow: {target: Target, y: yes}", "children: [{name: Target, turn: [10, 50, 20]}]");
    // Only y is switched on, so the 50 degrees are taken over while the target's 10 about x are
    // left alone.
    Frames(1);
    EXPECT_NEAR(follower->Euler().y, 50, 0.01f);
    EXPECT_NEAR(follower->Euler().x, 0, 0.01f);

    const Ref<Object> late =
        Make("MoveAtStart: {targetObject: Place, height: 2}", "children: [{name: Place, at: [0, 0, 5]}]");
    // The place is taken out from below the object that will move to it; as a child it would be
    // carried along by that move.
    late->FindChild("Place")->SetParent(nullptr);
    Frames(2);
    EXPECT_EQ(late->Position(), Vec3());
    // Until this phase the object stays where it was made, however many frames go by. Then it goes
    // to the place, raised by the height: 0 + 2 and 5.
    Reach(game::LevelPhase::Hunt);
    Frames(2);
    EXPECT_EQ(late->Position(), (Vec3{0, 2, 5}));

    const Ref<Object> changed = Make("MeshRenderer: {}\nSceneObject: {}");
    changed->GetAll<Component>().back()->Call("ChangeMesh", {"Bullet:bullet"});
    EXPECT_TRUE(changed->Get<MeshRenderer>()->mesh);

    const Ref<Object> sign = Make("SpriteRenderer: {enabled: no}\nSpriteRendererWrapper: {}");
    sign->GetAll<Component>().back()->Call("SetSprite", {"debug/cells"});
    // The renderer was switched off in its template, so setting a picture also has to switch it
    // on.
    EXPECT_TRUE(sign->Get<SpriteRenderer>()->IsEnabled());
    sign->GetAll<Component>().back()->Call("SetSprite", {""});
    ASSERT_TRUE(sign->Get<SpriteRenderer>()->picture) << "without one it is a white plate";
    // The fourth channel is the alpha: 0 means that nothing of the picture shows at this pixel.
    EXPECT_EQ(sign->Get<SpriteRenderer>()->picture->Read().At(0, 0)[3], 0);
    // The wrapper's own object has no renderer here. The field names the one to work on, and Hide
    // has to reach it there.
    const Ref<Object> remote =
        Make("SpriteRendererWrapper: {_renderer: Picture}", "children: [{name: Picture, SpriteRenderer: {}}]");
    remote->Get<Component>()->Call("Hide");
    EXPECT_FALSE(remote->FindChild("Picture")->Get<SpriteRenderer>()->IsEnabled());
    Make("SpriteRendererWrapper: {}")->Get<Component>()->Call("SetSprite", {"debug/cells"});  // none to change

    // Covers all the calls above, also the one on a wrapper without a renderer. The message is put
    // together only when the check fails, so front() isn't asked of an empty list.
    EXPECT_TRUE(Faults().empty()) << Faults().front();
}

TEST_F(SmallEffectsTest, ThingsDrawnAsOneAreDrawnOnceAndLeaveOutWhatIsOff) {
    // The brace is left open on purpose: each use below adds further fields or closes it.
    const std::string bullet = "MeshRenderer: {mesh: \"Bullet:bullet\"";
    const Ref<Object> heap = Make("MeshCombiner: {combinedMesh: [{child: [A, B, Off]}]}",
                                  "children: [{name: A, " + bullet + "}}, {name: B, " + bullet + "}}, {name: Off, " +
                                      bullet + ", enabled: no}}]");
    const std::size_t one = heap->FindChild("A")->Get<MeshRenderer>()->mesh->indices.size();
    // Adds up the indices of every renderer that is switched on, joined or single. Two bullets
    // count 2 * one whether they are drawn singly or as one mesh; parts left on beside the joined
    // mesh would give 4 * one, and the bullet that is off would add a third.
    const auto drawn = [&] {
        std::size_t indices = 0;
        for (const Ref<MeshRenderer>& renderer : heap->GetAllBelow<MeshRenderer>())
            if (renderer->IsEnabled()) indices += renderer->mesh->indices.size();
        return indices;
    };
    Frames(1);
    EXPECT_EQ(drawn(), 2 * one);
    // Joining what is joined already must neither take the parts in twice nor lose them.
    heap->GetAll<Component>().front()->Call("Combine");
    EXPECT_EQ(drawn(), 2 * one);
    heap->SetActive(false);
    heap->SetActive(true);
    Frames(1);
    EXPECT_FALSE(heap->FindChild("A")->Get<Renderer>()->IsEnabled()) << "hidden for a while, they are one again";
    EXPECT_EQ(drawn(), 2 * one);
    // The triangles of B are part of the joined mesh by now, so switching off its object isn't
    // enough by itself: they have to leave what is drawn, and A has to stay visible.
    heap->FindChild("B")->SetActive(false);
    Frames(1);
    EXPECT_EQ(drawn(), one) << "hidden later";

    const Ref<Object> away = Make("MeshCombiner: {combinedMesh: [{child: [A]}]}",
                                  "children: [{name: A, " + bullet + "}}]"),
                      part = away->FindChild("A");
    // The part leaves its parent but stays in the joined mesh, so its own renderer remains off.
    // When the combiner goes, the joined mesh goes with it, and the part would be invisible for
    // good if it were looked for only among the children.
    part->SetParent(nullptr);
    Frames(1);
    EXPECT_FALSE(part->Get<Renderer>()->IsEnabled());
    away->Destroy();
    Frames(1);
    EXPECT_TRUE(part->Get<Renderer>()->IsEnabled()) << "it isn't below what has gone";

    // Three things that keep a part out of the joined mesh: a light map of its own, another layer,
    // and a component that works on it. The first string goes on inside the renderer's braces, the
    // others close them and add to the child.
    for (const std::string own : {", lightMap: 1}", "}, layer: 16", "}, AlphaPulse: {}"}) {
        const Ref<Object> alone =
            Make("MeshCombiner: {combinedMesh: [{child: [A]}]}", "children: [{name: A, " + bullet + own + "}]");
        Frames(1);
        EXPECT_TRUE(alone->FindChild("A")->Get<Renderer>()->IsEnabled()) << own;
    }

    const Ref<Object> plant =
        Make("MeshCombiner: {combinedMesh: [{child: [A]}]}", "children: [{name: A, from: \"model:Kelp\"}]");
    Frames(1);
    for (const Ref<MeshRenderer>& leaves : plant->FindChild("A")->GetAllBelow<MeshRenderer>())
        EXPECT_TRUE(leaves->IsEnabled()) << "it sways about its own foot";
}

TEST_F(SmallEffectsTest, WhoLooksAfterSomethingTurnsTheShorterWay) {
    const Ref<Object> eye = Make("SimpleLookAt: {target: Target, rotationRange: [90, 360], followSpeed: 0.2}",
                                 "children: [{name: Target}]");
    const Ref<Object> thing = eye->FindChild("Target");
    thing->SetParent(nullptr);
    // Gives the lowest agreement between the view and straight back during three seconds. The
    // shorter way from one side of straight back to the other stays near 1, as 5 / sqrt(26) is
    // 0.98 at both ends. The longer way leads through the front, where it is -1.
    const auto lowestDot = [&](Vec3 place) {
        thing->SetPosition(place);
        float lowest = 1;
        for (int i = 0; i < 60; ++i) {
            Frames(1, 0.05);
            lowest = std::min(lowest, Dot(eye->Forward(), {0, 0, -1}));
        }
        return lowest;
    };
    // Only brings the eye to its starting direction; the result doesn't matter, since this first
    // turn begins at the front.
    lowestDot({1, 0, -5});
    EXPECT_GT(lowestDot({-1, 0, -5}), 0.9f);
}

TEST_F(SmallEffectsTest, ASignIsAsLargeOnTheScreenFromFarAway) {
    const Ref<Object> view = Make("Camera: {fieldOfView: 40}"),
                      sign = Make("LookAtPlayerCamera: {}", "scale: [2, 2, 2]");
    const auto sizeAt = [&](float distance) {
        sign->SetPosition({0, 0, distance});
        Frames(1);
        EXPECT_LT(Distance(sign->Forward(), {0, 0, -1}), 0.001f);
        return sign->scale.x;
    };
    const float size = sizeAt(20);
    // The scale of 2 from the template times the height of the view at this distance, 2 * 20 *
    // tan(20°): about 29.1. It grows in step with the distance, so the sign covers the same share
    // of the screen at 60 as at 20. At 5 it keeps the size it has at 20.
    EXPECT_NEAR(size, 2 * 2 * 20 * std::tan(20 * 0.0174533f), 0.01f);
    EXPECT_NEAR(sizeAt(60), 3 * size, 0.01f);
    EXPECT_NEAR(sizeAt(5), size, 0.01f) << "nearby it grows";
}

TEST_F(SmallEffectsTest, ASceneTellsAllSurfacesWhatTheyLackAndTakesItBack) {
    const auto& all = global<GlobalShaderValues>();
    // DinoSkinRim holds the name under which the shaders know the value, and value7 holds the
    // number. Both checks below come without a frame in between, so the values are set as soon as
    // the object is made.
    const Ref<Object> looks = Make("ShaderGlobalVariableSetterRadian: {DinoSkinRim: rim, value7: 0.4, "
                                   "setKeywordsOnStart: yes, keywords: [{enable: yes, name: OWN_LOOK}]}");
    EXPECT_EQ(all.Get<float>("rim"), 0.4f);
    EXPECT_TRUE(all.IsOn("OWN_LOOK"));
    SetFieldAt(looks->name + ".ShaderGlobalVariableSetterRadian.value7", "0.6");  // by a tool
    EXPECT_EQ(all.Get<float>("rim"), 0.6f);
    // A second object sets the same name. Switching off the first must not take the value away
    // from the second, and once the second is gone the first one's number has to be back. Each
    // object may take back only what is its own.
    const Ref<Object> night = Make("ShaderGlobalVariableSetterRadian: {DinoSkinRim: rim, value7: 0.1}");
    looks->SetActive(false);
    EXPECT_EQ(all.Get<float>("rim"), 0.1f) << "they took the place of the others";
    looks->SetActive(true);
    night->Destroy();
    Frames(1);
    EXPECT_EQ(all.Get<float>("rim"), 0.6f);
    looks->Destroy();
    Frames(1);
    // With the last object that set them, both the value and the keyword are gone, so nothing is
    // left over for the next scene.
    EXPECT_FALSE(all.Find("rim") || all.IsOn("OWN_LOOK"));
}

class Plate : public Component {  // hears what meets it
    void ApplyDamage(const game::DRCHitInfo& hit) { Note(hit.drcTag + " " + std::to_string(hit.triangleIndex)); }
    DESCRIBED(Plate)
};
// Makes the private method callable by its name, which is how a hit reaches a component that the
// game's own code doesn't know.
DESCRIBE(Plate, Component) { OPERATIONS(ApplyDamage); }

TEST_F(SmallEffectsTest, WhoIsMetByABulletHearsWhereItHit) {
    const Ref<Object> animal = Copy(global<Scenes>().FindTemplate("model:PackRunner"));
    // The mesh that can be hit and the plate that hears of it sit on the same object as the skin,
    // which lies below the animal.
    animal->GetBelow<SkinnedRenderer>()->Owner().Add<game::DRCMesh>()->Owner().Add<Plate>();
    Frames(1);
    const Vec3 target = animal->GetBelow<SkinnedRenderer>()->WorldBounds().Centre();
    // Fires from 10 units beside the target, straight at it, and lets a second go by. The
    // reference that comes back is empty if the projectile has been destroyed in the meantime,
    // which is what the checks for false rely on.
    const auto send = [&](const std::string& fields, bool isThrown, bool useGravity) {
        const Ref<Object> bullet = Make("Projectile: {" + fields + "}");
        bullet->SetPosition(target + Vec3{10, 0, 0});
        bullet->LookAt(target);
        bullet->Get<game::Projectile>()->Init(0.1f, 30, isThrown, useGravity, game::ProjectileType::bullet);
        Frames(20, 0.05);
        return bullet;
    };
    EXPECT_FALSE(send("destroyProjectile: yes", false, false));
    EXPECT_TRUE(TakeNotes().starts_with("BodyShot "));
    // The thrown one travels from 10 before the target to more than 5 behind it, and the note
    // after it shows that it still reported the hit on its way.
    EXPECT_LT(send("", true, false)->Position().x, target.x - 5) << "it flies on";
    EXPECT_TRUE(TakeNotes().starts_with("BodyShot "));
    const Ref<Object> wall = NewObject("Wall");
    // The wall is 0.1 thick, while the flight above covered more than 15 units in 20 frames, so
    // over 0.75 a frame on average. Looking only at where the bullet stands in each frame could
    // miss the wall; the way between has to be tested.
    wall->Add<BoxCollider>()->size = {0.1f, 20, 20};
    wall->SetPosition(target + Vec3{2, 0, 0});
    EXPECT_FALSE(send("destroyProjectile: yes", false, false));
    EXPECT_LT(send("", true, true)->Position().y, target.y - 1) << "it drops from the wall";
    EXPECT_EQ(TakeNotes(), "") << "it stands behind a wall";
}

// Destroys its object inside the call that reports the hit. Whoever goes on working after that
// call, to show the name or to leave a mark, can no longer count on the object. There are two
// operations because projectiles call ApplyDamage and the weapon below is set to call Kill.
class Glass : public Component {  // breaks at any hit
    void ApplyDamage(const game::DRCHitInfo&) { Owner().Destroy(); }
    void Kill() { Owner().Destroy(); }
    DESCRIBED(Glass)
};
DESCRIBE(Glass, Component) { OPERATIONS(ApplyDamage, Kill); }

TEST_F(SmallEffectsTest, WhatBreaksAtAHitIsStillNamedAndMarked) {
    Make("Camera: {}");
    const Ref<Object> console = Make("UIManager: {}"), dart = Make("DRCSticker: {}");
    const auto hitWith = [&](const std::string& name, const std::function<void()>& hit) {
        const Ref<Object> animal = Copy(global<Scenes>().FindTemplate("model:PackRunner"));
        animal->name = name;
        animal->Add<Glass>();
        const Ref<Object> skin = animal->GetBelow<SkinnedRenderer>()->Owner();
        // The mesh lies on a part below the animal, while the glass and the expected name belong
        // to the animal itself; rootTransform ties the two together.
        skin->Add<game::DRCMesh>()->rootTransform = animal;
        // Brings the middle of the skin to 8 units before the origin, from where the shots start.
        // Subtracting the centre is right as long as the animal stands at the origin when it is
        // measured.
        animal->SetPosition(Vec3{0, 0, 8} - skin->Get<Renderer>()->WorldBounds().Centre());
        Frames(1);
        hit();
        Frames(20, 0.05);
        EXPECT_FALSE(animal) << name;
        // The whole text is compared, so the name of the animal hit before must have gone from the
        // console by now.
        EXPECT_EQ(ReadFieldAt(console->name + ".UIManager.multiHitsConsole").text, "You hit: " + name + "\n");
    };
    const auto send = [&](game::ProjectileType type) {
        Make("Projectile: {destroyProjectile: yes}")->Get<game::Projectile>()->Init(0.1f, 30, false, false, type);
    };
    hitWith("Vase", [&] { send(game::ProjectileType::bullet); });
    hitWith("Window", [&] { send(game::ProjectileType::grenade); });
    // The third way to hit: a ray that strikes within the call itself, with no projectile in
    // flight. The mark is a template, so the weapon also has something to leave on an animal that
    // breaks at that moment.
    const Ref<Object> weapon = Make(
        "SimpleWeapon: {lockCursor: no, enemyDamageFunction: Kill, damageValue: 5, mark: \"template:" + dart->name +
        "\"}");
    hitWith("Bottle", [&] { weapon->GetAll<Component>().front()->Call("RaycastFire"); });
}

TEST_F(SmallEffectsTest, ABulletStaysBeforeAWallThatOneStandsAt) {
    Make("Camera: {}");
    const Ref<Object> bullet = Make("Projectile: {}");
    const Ref<Object> weapon = Make("SimpleWeapon: {lockCursor: no, bullet: \"template:" + bullet->name + "\"}");
    // The template stays on file, and only this copy goes. Find below would otherwise be able to
    // pick it instead of the bullet that the weapon has shot.
    bullet->Destroy();
    const Ref<Object> wall = NewObject("Wall");
    wall->Add<BoxCollider>()->size = {20, 20, 0.1f};
    // The near face of the wall is at 0.45, less than half a unit from the weapon, so a bullet
    // that appears a little ahead of it could already be on the far side.
    wall->SetPosition({0, 0, 0.5f});
    Frames(1);
    weapon->GetAll<Component>().front()->Call("Shoot");
    Frames(5, 0.05);
    EXPECT_LT(Find<game::Projectile>()->Owner().Position().z, 0.5f);
}

TEST_F(SmallEffectsTest, AViewFollowsItsTargetWithinItsRange) {
    const Ref<Object> eye =
        Make("SimpleLookAt: {target: Target, rotationRange: [60, 90]}", "children: [{name: Target, at: [0, 0, 10]}]");
    const Ref<Object> target = eye->FindChild("Target");
    target->SetParent(nullptr);
    // Looks from a straight start each time, so that one check doesn't depend on the one before.
    // No frame goes by, so what comes back is the work of InstantLookAt alone.
    const auto turnTo = [&](Vec3 place) {
        target->SetPosition(place);
        eye->turn = {};
        eye->Get<Component>()->Call("InstantLookAt");
        return eye->Forward();
    };
    EXPECT_LT(Distance(turnTo({3, 2, 8}), Normalized({3, 2, 8})), 0.01f);
    // The target lies about 87 degrees up, but the range of 60 allows 30 to each side, and
    // sin(30°) is 0.5. In the next check it lies 84 degrees aside, and half of 90 holds the view
    // at 45, the direction (1, 0, 1).
    EXPECT_LT(turnTo({0, 20, 1}).y, 0.51f);
    EXPECT_LT(Distance(turnTo({9, 0, 1}), Normalized({1, 0, 1})), 0.01f) << "to each side by half of it";
    // The first frames of this test. They find the eye turned 45 degrees aside and take that as
    // the middle, so it may now turn up to 90 and reach the target at 84.
    Frames(60, 0.1);
    EXPECT_LT(Distance(eye->Forward(), Normalized({9, 0, 1})), 0.01f) << "its range lies around where it looked then";
}

TEST_F(SmallEffectsTest, ABarIsFilledByTapsAndEmptiesItself) {
    const Ref<Object> bar = Make("Rectangle: {}\nImage: {}\nQTEBar: {bar: ., mark: .}");
    const Ref<Component> part = bar->GetAll<Component>().back();
    const auto filled = [&] { return bar->Get<Image>()->fillAmount; };
    part->Call("StartMultiTap", {0.7f});
    // One tap each frame fills the bar faster than it empties. The 2 seconds without taps
    // afterwards let it run down nearly to nothing.
    for (int i = 0; i < 20; ++i) {
        part->Call("MoveTowards");
        Frames(1, 0.05);
    }
    EXPECT_GT(filled(), 0.7f);
    Frames(40, 0.05);
    EXPECT_LT(filled(), 0.05f);
    // Here the bar moves by itself between the two marks given, and End holds it where it is. What
    // counts is that it stops within 0.6 to 0.8, which is 0.7 give or take 0.1.
    part->Call("StartSingleTap", {0.6f, 0.8f});
    Frames(30, 0.05);
    part->Call("End");
    const float stopped = filled();
    Frames(10, 0.05);
    EXPECT_EQ(filled(), stopped);
    EXPECT_NEAR(stopped, 0.7f, 0.1f);

    part->Call("Hide");
    EXPECT_FALSE(bar->IsActive());
    // Starting also shows the bar again and empties it; the filling left from the last round must
    // not count for the new one.
    part->Call("StartMultiTap", {0.7f});
    EXPECT_TRUE(bar->IsActive());
    EXPECT_EQ(filled(), 0);
}

TEST_F(SmallEffectsTest, ACircleIsToBeShotAtWhenItFitsItsMark) {
    const Ref<Object> circle = Make("Rectangle: {}\nQTECircle: {circle: Closing, mark: Mark, shootButton: Shoot}",
                                    "children: [{name: Closing, Rectangle: {}, RawImage: {material: fight-ring}}, "
                                    "{name: Mark, Rectangle: {}, RawImage: {material: fight-ring}}, {name: Shoot}]");
    const Ref<Component> part = circle->GetAll<Component>().back();
    // After 1 second the circle is still too wide, after 2 it fits. More green than red in its
    // colour stands for a good shot. Both rounds use the same object, so the second also shows
    // that a new start isn't disturbed by the first.
    for (const auto& [frames, isGood] : {std::pair(20, false), {40, true}}) {
        part->Call("ShowPart2Circle", {0.2f});
        EXPECT_TRUE(circle->FindChild("Shoot")->IsActive());
        Frames(frames, 0.05);
        part->Call("Shoot");
        const Colour shown = circle->FindChild("Closing")->Get<RawImage>()->colour;
        EXPECT_EQ(shown.g > shown.r, isGood) << frames;
        EXPECT_FALSE(circle->FindChild("Shoot")->IsActive());
    }
}

TEST_F(SmallEffectsTest, APictureTakesAnotherColourAndIsOffWhenItCantBeSeen) {
    const Ref<Object> picture = Make("Rectangle: {}\nImage: {colour: \"FF0000\"}\n"
                                     "UIColorBlend: {animCurve: [[0, 0, 1, 1], [1, 1, 1, 1]], animTime: 0.5}");
    const Ref<Image> image = picture->Get<Image>();
    const auto blend = [&](const char* colour, int frames) {
        picture->GetAll<Component>().back()->Call("StartAnim", {colour});
        Frames(frames, 0.05);
        return image->colour;
    };
    // The slopes of 1 at both ends make the curve a straight line. After 0.3 of 0.5 seconds a
    // little over half of the way to blue is due, less if the first frame only begins it, hence
    // the wide margin.
    EXPECT_NEAR(blend("0000FF", 6).b, 0.5f, 0.15f);
    picture->SetActive(false);
    Frames(12, 0.05);
    EXPECT_EQ(image->colour, (Colour{0, 0, 1, 1})) << "hidden meanwhile";
    picture->SetActive(true);
    EXPECT_TRUE(image->IsEnabled());
    // The last two digits are the alpha. Once the blend has ended at 0 the image switches itself
    // off, while the opaque blue before left it on.
    blend("0000FF00", 12);
    EXPECT_FALSE(image->IsEnabled());
}

TEST_F(SmallEffectsTest, APictureTakesAsMuchOfAColourAsTheCurveEndsWith) {
    const Ref<Object> picture =
        Make("Rectangle: {}\nImage: {colour: \"000000\"}\nUIColorBlend: {animCurve: [[0, 0], [1, 0.5]]}");
    picture->GetAll<Component>().back()->Call("StartAnim", {"FFFFFF"});
    Frames(15);
    // The curve ends at 0.5, so black stays halfway to white. The end must not jump to the full
    // colour that was asked for.
    EXPECT_FLOAT_EQ(picture->Get<Image>()->colour.r, 0.5f);
}

TEST_F(SmallEffectsTest, ATextCountsAndTakesAColourUnlessItKeepsItsOwn) {
    const Ref<Object> board = Make("Rectangle: {}\nUIColorEffectManager: {}",
                                   "children: [{name: Gold, Rectangle: {}, Label: {text: Gold}, StringLabelTMP: {}, "
                                   "TextChangeEffect: {animCurve: [[0, 0], [1, 1]], useNumberFormat: yes}}, "
                                   "{name: Own, Rectangle: {}, Label: {}, StringLabelTMP: {canOverrideColor: no}}, "
                                   "{name: Ground, Rectangle: {}, Image: {}}]");
    const Ref<Label> gold = board->FindChild("Gold")->Get<Label>();
    board->FindChild("Gold")->GetAll<Component>().back()->Call("StartAnim", {0, 1500, " g"});
    Frames(5, 0.1);
    // atoi reads the digits in front and stops at the first other character, so the ending does no
    // harm. The upper bound keeps the number below a thousand, where no grouping of digits could
    // cut it short.
    EXPECT_GT(std::atoi(gold->text.c_str()), 300);
    EXPECT_LT(std::atoi(gold->text.c_str()), 900);
    // The counting is broken off halfway by hiding the board. When it is shown again the text has
    // to be the final one, not the number at which it was left.
    board->SetActive(false);
    Frames(8, 0.1);
    board->SetActive(true);
    EXPECT_EQ(gold->text, game::ToStringCurrency(1500) + " g");

    // The colour goes to labels that carry a StringLabelTMP and allow it. Own refuses by its
    // field, and Ground is an image without that component, so both keep the default colour.
    board->GetAll<Component>().back()->Call("SetColor", {"FF0000"});
    EXPECT_EQ(gold->colour, (Colour{1, 0, 0, 1}));
    EXPECT_EQ(board->FindChild("Own")->Get<Label>()->colour, Colour());
    EXPECT_EQ(board->FindChild("Ground")->Get<Image>()->colour, Colour());
}

TEST_F(SmallEffectsTest, PartsFollowTheShapeOfTheScreen) {
    global<Device>().width = 2340;
    global<Device>().height = 1080;
    const Ref<Object> wide = Make("Rectangle: {}\nAutoScaleResizer: {way: Horizontal}");
    const Ref<Object> pinned = Make("Rectangle: {}\nPinResolution: {positionScaleMin: Short, positionScaleMax: Long}",
                                    "children: [{name: Short, Rectangle: {at: [0, 0], size: [100, 100]}}, "
                                    "{name: Long, Rectangle: {at: [130, 0], size: [230, 100]}}]");
    Frames(1);
    // The screen is 2340 / 1080 = 2.1667 wide for its height. Divided by 16 / 9 this is 1.21875,
    // and with the way set to Horizontal only x is stretched.
    EXPECT_NEAR(wide->scale.x, 1.21875f, 0.0001f);
    EXPECT_EQ(wide->scale.y, 1);
    const Rectangle& place = *pinned->Get<Rectangle>();
    // An aspect of 0 stands for no call, so the first round shows what the screen's own shape has
    // given. At 16 / 9 the place is 80 / 130, about 0.615, of the way from Short to Long, and the
    // width goes the same share: 100 + 0.615 * 130 = 180.
    for (const auto& [aspect, at] : {std::pair(0.f, 130.f), {1.f, 0.f}, {16 / 9.f, 80.f}}) {
        if (aspect > 0) pinned->GetAll<Component>().back()->Call("SetPositionAndScale", {aspect});
        EXPECT_NEAR(place.at.x, at, 0.01f);
        EXPECT_NEAR(place.size.x, 100 + at, 0.01f);
    }
}

TEST_F(SmallEffectsTest, AFloatBobsUntilItIsLetGo) {
    const Ref<Object> bob = Make("at: [0, 9, 0]\nOscilateEffect: {direction: Vertical, "
                                 "animCurve: [[0, 0], [0.5, 1], [1.5, -1], [2, 0]]}");
    bob->at.y = 5;  // where it swings around is the place where it begins
    float lowest = 5, highest = 5;
    for (int i = 0; i < 100; ++i) {
        Frames(1, 0.05);
        lowest = std::min(lowest, bob->at.y);
        highest = std::max(highest, bob->at.y);
    }
    EXPECT_NEAR(highest - lowest, 2, 0.1f);
    Component& effect = *bob->Get<Component>();
    // Lets the swing run out instead of cutting it off: it comes back to the middle at 5 and then
    // stays there to the last digit.
    effect.Call("SetRunCondition", {"no"});
    Frames(50, 0.05);
    const float rest = bob->at.y;
    EXPECT_NEAR(rest, 5, 0.05f);
    Frames(10, 0.05);
    EXPECT_EQ(bob->at.y, rest);
    effect.Call("StartAnim");
    Frames(45, 0.05);  // past the middle
    const float moved = bob->at.y;
    EXPECT_GT(std::abs(moved - rest), 0.2f);
    bob->SetActive(false);
    bob->SetActive(true);
    Frames(5, 0.05);
    EXPECT_EQ(bob->at.y, moved) << "it waits to be started again";
    effect.Call("StartAnim");
    Frames(5, 0.05);
    const float stopped = bob->at.y;
    // Unlike the condition above, this stops at once, wherever the float is, and doesn't lead it
    // back to the middle.
    effect.Call("StopAnim");
    Frames(5, 0.05);
    EXPECT_EQ(bob->at.y, stopped) << "it stays where it was stopped";

    // With no direction given it moves along x. A curve with a single key has no length to run
    // through, and its 0.5 is simply added to the 2 where the object stands.
    const Ref<Object> aside = Make("at: [2, 0, 0]\nOscilateEffect: {animCurve: [[0, 0.5]]}");
    Frames(3, 0.05);
    EXPECT_EQ(aside->at.x, 2.5f) << "one value holds all the time";
}

TEST_F(SmallEffectsTest, AFlashGoesAtOnceAndABulletStopsAtItsPlace) {
    const Ref<Object> flash = Make("SpriteRenderer: {enabled: no}\nMuzzleFlashAnimate: {}");
    flash->GetAll<Component>().back()->Call("MuzzleShow");
    Frames(1, 0.01);
    EXPECT_TRUE(flash->Get<Renderer>()->IsEnabled());
    Frames(4, 0.01);
    EXPECT_FALSE(flash->Get<Renderer>()->IsEnabled());

    const Ref<Object> bullet = Make("BulletController: {maxSpeed: 10, curveTime: 1}");
    bullet->Get<Component>()->Call("Move", {ParseYaml("[0, 0, 20]")});
    Frames(20, 0.05);
    // From rest to 10 within a second makes half of that on average, so 5 units. The next half
    // second at full speed adds 5 more. The margin of 0.6 leaves room for about one frame, which
    // is 0.5 at that speed.
    EXPECT_NEAR(bullet->at.z, 5, 0.6f) << "it has gathered speed for a second";
    Frames(10, 0.05);
    EXPECT_NEAR(bullet->at.z, 10, 0.6f);
    Frames(40, 0.05);
    // Compared exactly: the last step has to end on the goal, not beyond it.
    EXPECT_EQ(bullet->at, (Vec3{0, 0, 20}));
}

TEST_F(SmallEffectsTest, WhatWasPushedAwayComesBackNoFasterThanItMay) {
    const Ref<Object> thing = Make("AimHelper: {maxSpeed: 2}");
    thing->SetPosition({10, 0, 0});
    Frames(30, 0.05);
    EXPECT_EQ(thing->at.x, 10) << "nobody has called it back";
    thing->Get<Component>()->Call("StartAim");
    float fastest = 0;
    // 8 seconds at a speed of 2 would be enough for 16 units, so the 10 can be covered with time
    // left to slow down. The speed is taken from the change of place in each frame.
    for (int i = 0; i < 160; ++i) {
        const float before = thing->at.x;
        Frames(1, 0.05);
        fastest = std::max(fastest, (before - thing->at.x) / 0.05f);
    }
    EXPECT_NEAR(fastest, 2, 0.01f);
    EXPECT_NEAR(thing->at.x, 0, 0.01f);
}

TEST_F(SmallEffectsTest, AButtonBelongsToTheFingerThatHoldsIt) {
    const Ref<Object> button = Make("AimHelper: {}\nSingleFingerButton: {onClick: \".:AddBuffor(0.25)\"}");
    const Ref<game::AbstractButton> held = button->Get<game::AbstractButton>();
    // Puts the button aside and counts the frames until it starts to come back. Each click that
    // counts adds 0.25 seconds of waiting, so the result tells how many were heard.
    const auto waits = [&] {  // how long it has been told to wait
        button->SetPosition({1, 0, 0});
        int frames = 0;
        for (; button->Position() == Vec3{1, 0, 0} && frames < 100; ++frames) Frames(1, 0.05);
        return frames;
    };
    // Without this the button wouldn't move back at all, and the counting would run to its limit
    // of 100.
    button->Get<Component>()->Call("StartAim");
    held->Clicked({}, 0);
    held->Clicked({}, 1);
    const int once = waits();
    EXPECT_GE(once, 3);
    EXPECT_LE(once, 4) << "the second finger counts for nothing";
    // Finger 1 doesn't hold the button, so lifting it must not make the button free while finger 0
    // is still down. Its second press therefore adds no waiting either.
    held->Released({}, 1);
    held->Clicked({}, 1);
    EXPECT_LT(waits(), once) << "nor does it free the button";
    held->Released({}, 0);
    held->Clicked({}, 2);
    EXPECT_NEAR(waits(), once, 1) << "though another one still rests on it";
}

TEST_F(SmallEffectsTest, ADartRidesOnTheSkinThatItHasMet) {
    WriteFile("controllers/Runner", "model: PackRunner\nlayers: {Base: {states: {Run: {clip: Run}}}}");
    const Ref<Object> animal = Copy(global<Scenes>().FindTemplate("model:PackRunner"));
    animal->Add<Animator>()->controller = Resource<Controller>("Runner");
    const Ref<game::DRCMesh> body = animal->GetBelow<SkinnedRenderer>()->Owner().Add<game::DRCMesh>();
    const Ref<game::DRCSticker> dart = NewObject("Dart")->Add<game::DRCSticker>();
    constexpr int triangle = 100;
    // The shares of the three corners of the triangle add up to 1, so the point lies on its
    // surface.
    const Vec3 shares{0.2f, 0.3f, 0.5f};
    dart->Load(body, triangle, shares);
    for (int i = 1; i < 10; ++i) {
        // The animal moves a whole unit each frame while its clip bends the skin. A dart that took
        // its place before the skin had moved would lag by about that unit, far more than the
        // 0.001 allowed.
        animal->SetPosition({0, 3, float(i)});
        Frames(1, 0.05);
        EXPECT_LT(Distance(dart->Owner().Position(), body->GetPointOnSkinnedMesh(triangle, shares)->point), 0.001f);
    }
}

TEST_F(SmallEffectsTest, ASignStaysOverTheOrganThatItIsSetTo) {
    const Ref<Object> animal = Copy(global<Scenes>().FindTemplate("Enemy2")), sign = Make("ProjectorPos: {}");
    sign->SetParent(animal);
    for (const auto& [setup, organ] :
         {std::pair("Setup", game::HitBoxType::HeartShot), std::pair("SetupEnemy1", game::HitBoxType::BrainShot)}) {
        sign->Get<Component>()->Call(setup);
        Frames(1);
        Vec3 at = animal->Get<game::EnemyProperties>()->GetHitBoxTransform(organ)->Position();
        // The sign keeps a height of its own, so only x and z are compared.
        at.y = sign->Position().y;
        EXPECT_LT(Distance(sign->Position(), at), 0.01f) << setup;
    }
}

TEST_F(SmallEffectsTest, AClipCallsWhatLiesElsewhere) {
    WriteFile("clips/Falls", "{length: 1, calls: [[0.2, Raise(Fall)], [0.5, Raise(DestroyAfterTime)]]}");
    // The clip plays on the holder, and the receiver passes its calls on to the object named in
    // script. The waiting time of 100 is far longer than the test, so the roof goes because of the
    // call and not by itself.
    const Ref<Object> holder = Make("ClipPlayer: {clips: Falls}\nAnimationEventReceiver: {script: Roof}",
                                    "children: [{name: Roof, DestroyAfter: {waitTIme: 100}}]");
    Frames(3);
    EXPECT_TRUE(holder->FindChild("Roof"));
    Frames(10);
    EXPECT_FALSE(holder->FindChild("Roof"));
    // The call that the roof doesn't know is reported once and doesn't keep the later one from
    // being carried out. ASSERT stops the test here if the list is empty, before its first entry
    // is read.
    ASSERT_EQ(Faults().size(), 1u);
    EXPECT_NE(Faults()[0].find("'Roof' has no operation 'Fall'"), std::string::npos) << Faults()[0];
}

TEST_F(SmallEffectsTest, ADetectorCallsOnceAndThingsGoInTime) {
    const Ref<Object> trap = Make("BoxCollider: {isTrigger: yes}\n"
                                  "CollisionDetector: {script: Roof, methodName: DestroyAfterTime}",
                                  "children: [{name: Roof, DestroyAfter: {waitTIme: 100}}]");
    const Ref<Object> visitor = Make("SphereCollider: {radius: 0.1}\nDestroyAfter: {waitTIme: 1}");
    visitor->SetPosition({5, 0, 0});
    Frames(3);
    EXPECT_TRUE(trap->IsActive());
    // Now the visitor reaches into the trigger. The roof's own time of 100 is far off, so it goes
    // because the detector has called it, and the trap switches itself off so that it can't call
    // again. The visitor goes later, when its own time of 1 is over.
    visitor->SetPosition({0.4f, 0, 0});
    Frames(2);
    EXPECT_FALSE(trap->IsActive());
    EXPECT_FALSE(trap->FindChild("Roof"));
    EXPECT_TRUE(visitor);
    Frames(10);
    EXPECT_FALSE(visitor);
}

}
