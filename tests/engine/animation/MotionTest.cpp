/*
 * Checks how an animator moves things: root motion handed over in steps, blending by a parameter,
 * layers, interrupted blends, controllers built on others, and calls that change the animator
 * while it is at work. Most tests use the animal from the fixture, whose Strider adds up the
 * motion it is given. The clips are straight lines with round numbers, so that positions can be
 * worked out from the time that has passed.
 */
#include "EngineTest.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/animation/StateBehaviour.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "engine/program/Areas.h"

namespace tests {

namespace {

// Moves itself by what its animator hands over, as the game's animals do.
class Strider : public Component {
public:
    Vec3 way;
    int steps = 0;
    void Footstep() { Note("step"); }
    void Remove() { Owner().Destroy(); }

private:
    // Started relies on an animator on the same object; it does not check for one.
    void Started() override { Owner().Get<Animator>()->moved.Add(this, &Strider::Moved); }
    // The sum of all motion and the number of times it came, so a test can tell both the way and
    // the size of a step.
    void Moved(Vec3 motion) {
        way += motion;
        ++steps;
    }
    DESCRIBED(Strider)
};
DESCRIBE(Strider, Component) { OPERATIONS(Footstep, Remove); }

// Does something rash to its animator, in a call of a clip, a state's report or a hook that a clip sets off.
class Rash : public Component {
public:
    // Can come back into itself: switching the object or the animator off may run Disabled, which
    // acts again. It also runs when there is no animator yet, because the test adds this component
    // before the animator.
    void Act() {
        const Ref<Animator> animator = Owner().GetAbove<Animator>();
        if (!animator) return;
        switch (RandomWhole(0, 8)) {
        case 0: animator->Rebind(); break;
        case 1: animator->Play("B", RandomReal(0, 1)); break;
        case 2: animator->Blend("A", 0.1f); break;
        // Both controllers have the same states, so A and B can be played whichever one is in use.
        case 3: animator->controller = Resource<Controller>(RandomWhole(0, 2) ? "RashOne" : "RashTwo"); break;
        case 4: animator->Owner().SetActive(false); break;
        case 5: animator->Update(0.05f); break;
        case 6: animator->SetEnabled(false); break;
        case 7:
            // Destroying needs a second draw, so it is much rarer than the other acts.
            if (RandomWhole(0, 20) == 0) animator->Owner().Destroy();
            break;
        }
    }

private:
    void Enabled() override { Act(); }
    void Disabled() override { Act(); }
    DESCRIBED(Rash)
};
DESCRIBE(Rash, Component) { OPERATIONS(Act); }

// A film's clip tells it when another player is to do something.
class Director : public Component {
public:
    Ref<Animator> actor;
    // Plays the death at its end, where the clip has lowered the root by 1.
    void Cut() { actor->Play("Die", 1); }
    DESCRIBED(Director)
};
DESCRIBE(Director, Component) { OPERATIONS(Cut); }

class TellsStrider : public StateBehaviour {
    // Asks for the operation through CallLater instead of calling it on the spot, as Remove
    // destroys the object whose animator is just entering the state.
    void Entered(const Animator::State&) override { Owner().Get<Strider>()->CallLater(operation, 0); }
    std::string operation;
    DESCRIBED(TellsStrider)
};
DESCRIBE(TellsStrider, StateBehaviour) { FIELDS(operation); }

}

class MotionTest : public EngineTest {
protected:
    MotionTest() : EngineTest({}, &StartAnimation) {
        // Straight lines: a slope of way / time before and after each key.
        WriteFile("clips/Stand", "length: 1\nloops: yes\ntracks: {root: {at: [[0, [0, 0, 0]]]}}");
        // Walk covers 1 m in 1 s along z. The clip gives no length, so its last key sets it. The
        // height rises as well, to show that it stays in the pose.
        WriteFile("clips/Walk", "loops: yes\ncalls: [[0.25, Footstep], [0.75, Footstep]]\ntracks:\n  root:\n"
                                "    at: [[0, [0, 0, 0], [0, 0, 1], [0, 1, 1]], [1, [0, 1, 1], [0, 1, 1], [0, 0, 1]]]\n"
                                "  root/head: {at.x: [[0, 0, 0, 1], [1, 1, 1, 0]]}");
        // Run covers 4 m in 0.5 s, eight times as fast as Walk.
        WriteFile("clips/Run",
                  "loops: yes\ntracks:\n  root:\n"
                  "    at: [[0, [0, 0, 0], [0, 0, 0], [0, 0, 8]], [0.5, [0, 0, 4], [0, 0, 8], [0, 0, 0]]]");
        WriteFile("clips/Die", "length: 0.5\ntracks: {root: {at.y: [[0, 0], [0.5, -1]]}}");
        // Speed picks the clips of Move: 20 is Walk alone, 60 is half Walk and half Run. Die goes
        // on to Gone at its end, and entering Gone has the Strider remove the animal.
        WriteFile("controllers/Animal", R"(
parameters: {Speed: 0, TimeScale: 1, Dead: no, Hit: trigger}
root: root
layers:
  Base:
    any: [{to: Die, when: Dead, blend: 0.1}]
    states:
      Move: {clips: {0: Stand, 20: Walk, 100: Run}, by: Speed, speedBy: TimeScale}
      Die: {clip: Die, next: [{to: Gone}]}
      Gone: {clip: Die, TellsStrider: {operation: Remove}}
)");
        animal = NewObject("Animal");
        head = NewObject("head", NewObject("root", animal));
        animator = animal->Add<Animator>();
        strider = animal->Add<Strider>();
        animator->controller = Resource<Controller>("Animal");
        // Motion then comes in steps of a fixed length, whatever the length of the frames.
        animator->movesInSteps = true;
    }

    Ref<Object> animal, head;
    Ref<Animator> animator;
    Ref<Strider> strider;
};

TEST_F(MotionTest, HandsItsWayOverWithEachStepAndIsDrawnAtTheFramesOwnTime) {
    // Turned by 90 degrees, the clip's way along z becomes a way along x in the world.
    animal->SetRotation(Quat::FromEuler({0, 90, 0}));
    animator->Set("Speed", 20);
    Frames(7, 0.03);  // 0.21 s, of which steps have seen 0.2
    // Ten steps of 0.02 s make 0.2 s, and at 1 m/s a way of 0.2. The head is drawn at 0.21, the
    // time of the frames.
    EXPECT_EQ(strider->steps, 10);
    EXPECT_NEAR(strider->way.x, 0.2, 1e-4);
    EXPECT_NEAR(strider->way.z, 0, 1e-4);
    EXPECT_NEAR(head->at.x, 0.21, 1e-4);
    const Ref<Object> root = head->Parent();
    // The way along the ground has gone to the Strider, so the root must not show it a second
    // time.
    EXPECT_EQ(root->at.z, 0);
    EXPECT_GT(root->at.y, 0.01);  // only the way over the ground is taken out

    Frames(8, 0.1);
    EXPECT_EQ(TakeNotes(), "step step");
    // 1.01 s have passed, so the clip has begun a new round; the way must go on from 1 and not
    // jump back to 0.
    EXPECT_NEAR(strider->way.x, 1, 1e-4);  // on beyond the end of the round

    animator->Set("TimeScale", 0);
    Frames(5);
    EXPECT_NEAR(strider->way.x, 1, 1e-4);

    // Half way between walk and run: half the sum of the ways, in the mean of the times.
    animator->Set("TimeScale", 1);
    animator->Set("Speed", 60);
    strider->way = {};
    Frames(15);
    // Half the sum of 1 m and 4 m is 2.5 m, and the mean of 1 s and 0.5 s is 0.75 s. Fifteen
    // frames of 0.1 s are two such rounds, so 5 m.
    EXPECT_NEAR(strider->way.x, 2 * 2.5, 0.01);
}

TEST_F(MotionTest, DiesFromAnyStateAndIsRemovedByAState) {
    animator->Set("Speed", 100);
    Frames(3);
    animator->Set("Dead", 1);
    Frames(1);
    EXPECT_TRUE(animator->IsInTransition() || animator->Current().Is("Base.Die"));
    Frames(4);
    // Die lasts 0.5 s, so after five frames the animal is still there; two more let it enter Gone
    // and be removed.
    EXPECT_TRUE(animal);
    Frames(2);
    EXPECT_FALSE(animal);
    EXPECT_TRUE(Faults().empty());
}

TEST_F(MotionTest, WhatAFilmStartsIsSeenInTheSameFrame) {
    WriteFile("clips/Film", "length: 1\ncalls: [[0.1, Cut]]");
    const Ref<Object> film = NewObject("Film");
    film->Add<Director>()->actor = animator;
    const Ref<ClipPlayer> player = film->Add<ClipPlayer>();
    player->AddClip(Resource<Clip>("Film"), "Film");
    player->Play("Film");
    // The loop ends with the very frame in which the film made its call. No other frame runs
    // before the height is checked, so the pose must already be the new one.
    for (int i = 0; i < 10 && !animator->Current().Is("Base.Die"); ++i) Frames(1, 0.03);
    EXPECT_EQ(head->Parent()->at.y, -1);
}

TEST_F(MotionTest, BlendsAndTriggersFollowTheAnimatorsTime) {
    animator->Set("TimeScale", 0.1f);
    animator->Blend("Move", 0.1f);
    // At a tenth of the speed the blend of 0.1 s takes 1 s: still going after 0.9 s, over after
    // 1.1 s.
    Frames(9);
    EXPECT_TRUE(animator->IsInTransition());
    Frames(2);
    EXPECT_FALSE(animator->IsInTransition());

    animator->speed = 0;
    animator->Set("Dead", 1);
    // With a speed of 0 the animator does not act on Dead, but keeps it for when time goes on.
    Frames(5);
    EXPECT_TRUE(animator->Current().Is("Base.Move"));
    EXPECT_FALSE(animator->IsInTransition());
    animator->speed = 1;
    Frames(1);
    EXPECT_TRUE(animator->Next().Is("Base.Die") || animator->Current().Is("Base.Die"));
}

TEST_F(MotionTest, LayersAndInterruptedBlendsNeverJump) {
    // Low and High differ by 4 in place and 80 degrees in turn. With a blend of 1 s and frames of
    // 0.05 s, an even change is 0.2 and 4 degrees a frame.
    WriteFile("clips/Low", "length: 1\ntracks: {arm: {at: [[0, [0, 0, 0]]], turn.x: [[0, 0]]}, leg: {at.x: [[0, 0]]}}");
    WriteFile("clips/High",
              "length: 1\ntracks: {arm: {at: [[0, [4, 0, 0]]], turn.x: [[0, 80]]}, leg: {at.x: [[0, 4]]}}");
    // Names the leg too, though the layer's mask lets only the arm through.
    WriteFile("clips/Aim", "length: 1\ntracks: {arm: {at.y: [[0, 9]]}, leg: {at.y: [[0, 9]]}}");
    WriteFile("controllers/Arms", R"(
parameters: {Up: no}
layers:
  Base:
    states:
      Low: {clip: Low, next: [{to: High, when: Up, blend: 1}]}
      High: {clip: High, next: [{to: Low, when: not Up, blend: 1}]}
  Aim: {weight: 0, mask: [arm], states: {Aim: {clip: Aim}}}
)");
    const Ref<Object> body = NewObject("Body");
    const Ref<Object> arm = NewObject("arm", body), leg = NewObject("leg", body);
    arm->at.z = 3;
    leg->at.z = 3;
    const Ref<Animator> mover = body->Add<Animator>();
    mover->controller = Resource<Controller>("Arms");
    mover->Set("Up", 1);
    float last = 0, turned = 0;
    for (int frame = 0; frame < 60; ++frame) {
        // Up changes every 7 frames, or 0.35 s, long before a blend of 1 s is over, so each new
        // blend interrupts the last one. Frames 0 and 14 set it, frame 7 clears it.
        if (frame % 7 == 0) mover->Set("Up", frame % 2 ? 0 : 1);
        Frames(1, 0.05);
        // The 0.2 of an even blend with a little room for rounding; a blend that began again from
        // a whole pose would jump by much more.
        EXPECT_LE(std::abs(leg->at.x - last), 0.21) << frame;
        EXPECT_LE(std::abs(AngleBetween(arm->turn, {}) - turned), 8) << frame;
        last = leg->at.x;
        turned = AngleBetween(arm->turn, {});
    }
    EXPECT_EQ(leg->at.z, 3);

    mover->SetLayerWeight(1, 0.5f);
    Frames(1);
    // Half the weight of a height of 9 over a base of 0.
    EXPECT_NEAR(arm->at.y, 4.5, 1e-4);
    EXPECT_EQ(leg->at.y, 0);

    // Another controller begins with the objects as they were.
    mover->controller = nullptr;
    Frames(1);
    EXPECT_FALSE(mover->IsReady());
    // Without a controller a trigger has nothing to set, and must not count as a fault.
    mover->Trigger("Up");
    EXPECT_TRUE(Faults().empty());
}

TEST_F(MotionTest, SurvivesWhateverItsCallsDo) {
    // The calls reach Rash on the animator's object. Switching the child off and on also runs the
    // hooks of its own Rash, while the clip is being applied.
    WriteFile("clips/Blink", "length: 0.2\nloops: yes\ncalls: [[0, Act], [0.1, Act]]\n"
                             "tracks: {child: {active: [[0, yes], [0.1, no]], at.x: [[0, 0], [0.2, 1]]}}");
    for (const std::string name : {"RashOne", "RashTwo"})
        WriteFile("controllers/" + name, "layers: {Base: {states: {A: {clip: Blink, next: [{to: B, blend: 0.1}]}, "
                                         "B: {clip: Blink, next: [{to: A}]}}}}");
    std::vector<Ref<Object>> all;
    for (int frame = 0; frame < 2000; ++frame) {
        // A new object every 50 frames makes 40 in all, each with its own history of random acts.
        if (frame % 50 == 0) {
            const Ref<Object> object = NewObject("Rash");
            NewObject("child", object)->Add<Rash>();
            object->Add<Rash>();
            object->Add<Animator>()->controller = Resource<Controller>("RashOne");
            all.push_back(object);
        }
        for (const Ref<Object>& object : all)
            if (object && frame % 5 == 0) {
                // Acts switch objects and animators off, so every fifth frame brings back those
                // that still exist. Switching one on can run an act that destroys it, which is why
                // it is looked at again before the animator is touched.
                object->SetActive(true);
                if (object) object->Get<Animator>()->SetEnabled(true);
            }
        Frames(1, 0.03);
    }
    EXPECT_TRUE(Faults().empty()) << Faults()[0];
}

TEST_F(MotionTest, AControllerCanChangeAnother) {
    // Boar takes over Animal, replaces the clip at speed 20 and adds the state Sleep; all else
    // stays as it was.
    WriteFile("controllers/Boar",
              "from: Animal\nlayers: {Base: {states: {Move: {clips: {20: Die}}, Sleep: {clip: Stand}}}}");
    animator->controller = Resource<Controller>("Boar");
    animator->Set("Speed", 20);
    // No frame runs in between: the current clip follows the parameter at once.
    EXPECT_EQ(animator->Current().clip, "Die");
    animator->Play("Sleep", 0.5f);
    EXPECT_EQ(animator->Current().clip, "Stand");
    EXPECT_EQ(animator->Current().time, 0.5f);

    // Unknown names are reported and otherwise passed over, one fault for each call.
    animator->Set("Sped", 1);
    animator->Play("Slep");
    ASSERT_EQ(Faults().size(), 2u);
    EXPECT_EQ(Faults()[0], "Animator of 'Animal': its controller 'Boar' has no parameter 'Sped'");

    // Each controller has a single fault, and its message must contain the text beside it. The
    // last one builds on itself, which must end in a fault and not in endless loading.
    const std::pair<const char*, const char*> cases[] = {
        {"layers: {Base: {states: {A: {clip: Stand, next: [{to: B}]}}}}", "has no state 'B'"},
        {"layers:\n  Base:\n    states:\n      A: {next: [{to: A, when: Speed > 2}]}", ":4: no parameter 'Speed'"},
        {"parameters: {S: 0}\nlayers: {Base: {states: {A: {next: [{to: A, when: S = 2}]}}}}", "'Name > 2'"},
        {"layers: {Base: {states: {A: {Barks: {}}}}}", "a state has no 'Barks'"},
        {"layers: {Base: {states: {A: {TellsStrider: {loud: 1}}}}}", "TellsStrider has no field 'loud'"},
        {"from: Nobody", "no controller 'Nobody'"},
        {"from: Faulty", "no controller 'Faulty'"},
    };
    for (const auto& [text, problem] : cases) {
        WriteFile("controllers/Faulty", text);
        Restart();
        EXPECT_FALSE(Resource<Controller>("Faulty"));
        ASSERT_EQ(Faults().size(), 1u) << text;
        EXPECT_TRUE(Faults()[0].starts_with("controllers/Faulty.yaml")) << Faults()[0];
        EXPECT_NE(Faults()[0].find(problem), std::string::npos) << Faults()[0];
    }
}

}
