/*
 * Checks that an animator follows a controller written as text: triggers, conditions, blends, clip
 * ends and the reports of its states. A state's Report calls an operation by name on the Receiver
 * of the same object, which leaves a note, and the test compares the notes after counted frames of
 * 0.05 s. The clips last 0.5 or 1 s, so each change of state falls on a known frame.
 */
#include "EngineTest.h"
#include "engine/animation/StateBehaviour.h"
#include "engine/core/Describe.h"
#include "engine/program/Areas.h"

namespace tests {

namespace {

// As a game would write them: states report to a receiver on the same object by the names in the controller.
class Receiver : public Component {
public:
    void IdleState() { Note("idle"); }
    void ZoomInState() { Note("zoom-in"); }
    void ZoomedState() { Note("zoomed"); }
    void ZoomOutState() { Note("zoom-out"); }
    void ShootState() { Note("shoot"); }
    void BoltState() { Note("bolt"); }
    void ReloadState() { Note("reload"); }
    void ReloadStateExit() { Note("reloaded"); }
    void ReceiverReloaded() { Note("magazine"); }
    DESCRIBED(Receiver)
};
DESCRIBE(Receiver, Component) {
    OPERATIONS(IdleState, ZoomInState, ZoomedState, ZoomOutState, ShootState, BoltState, ReloadState, ReloadStateExit,
               ReceiverReloaded);
}

// Filled from the controller's text: enter and leave name operations of the Receiver. Either may
// be left out, and an empty name calls nothing.
class Report : public StateBehaviour {
public:
    void Entered(const Animator::State&) override { Call(enter); }
    void Updated(const Animator::State& state) override { progress = state.time; }
    void Left(const Animator::State&) override { Call(leave); }
    float progress = 0;

private:
    void Call(const std::string& operation) {
        // The Receiver is not checked for, so an object whose controller uses Report must have
        // one; Make adds it before the animator.
        if (!operation.empty()) Owner().Get<Receiver>()->Component::Call(operation);
    }
    std::string enter, leave;
    DESCRIBED(Report)
};
DESCRIBE(Report, StateBehaviour) { FIELDS(enter, leave); }

// A way without "when" is taken at the end of the clip, and "after: 1" makes a condition wait for
// that end too. Among several ways the order counts: Shoot goes to Bolt while AmmoLeft is above 0
// and falls through to Reload otherwise.
constexpr const char* rifle = R"(
parameters: {ZoomIn: trigger, ZoomOut: trigger, Shoot: trigger, Reload: trigger, ForceIdle: trigger, AmmoLeft: 2,
             BoltSpeed: 1}
layers:
  WeaponBase:
    any: [{to: Idle, when: ForceIdle}]
    states:
      Idle:
        clip: Still
        Report: {enter: IdleState}
        next:
        - {to: ZoomIn, when: ZoomIn, blend: 0.1}
        - {to: Shoot, when: Shoot}
        - {to: Reload, when: Reload, blend: 0.1}
      ZoomIn: {clip: Half, Report: {enter: ZoomInState}, next: [{to: Zoomed}]}
      Zoomed: {clip: Still, Report: {enter: ZoomedState}, next: [{to: ZoomOut, when: ZoomOut}]}
      ZoomOut:
        clip: Half
        Report: {enter: ZoomOutState}
        next:
        - {to: Shoot, when: Shoot, after: 1}
        - {to: Reload, when: Reload, after: 1}
        - {to: Idle}
      Shoot:
        clip: Half
        Report: {enter: ShootState}
        next:
        - {to: Bolt, when: AmmoLeft > 0, after: 1}
        - {to: Reload, after: 1}
      Bolt: {clip: Half, speedBy: BoltSpeed, Report: {enter: BoltState}, next: [{to: Idle, blend: 0.1}]}
      Reload: {clip: Refill, Report: {enter: ReloadState, leave: ReloadStateExit}, next: [{to: Idle}]}
)";

}

class AnimatorTest : public EngineTest {
protected:
    AnimatorTest() : EngineTest({}, &StartAnimation) {}

    Ref<Animator> Make(const std::string& controller, const char* text) {
        WriteFile("controllers/" + controller, text);
        const Ref<Object> object = NewObject("Rifle");
        object->Add<Receiver>();
        const Ref<Animator> animator = object->Add<Animator>();
        animator->controller = Resource<Controller>(controller);
        return animator;
    }
};

TEST_F(AnimatorTest, ARifleFollowsItsTriggersAndReportsItsStates) {
    WriteFile("clips/Still", "length: 1\nloops: yes");
    WriteFile("clips/Half", "length: 0.5");
    WriteFile("clips/Refill", "length: 1\ncalls: [[0.8, ReceiverReloaded]]");
    const Ref<Animator> animator = Make("Rifle", rifle);
    // Taking the notes also empties them, so each expectation sees only what its own frames
    // reported.
    const auto play = [&](int frames) {
        Frames(frames, 0.05);
        return TakeNotes();
    };
    EXPECT_EQ(play(1), "idle");

    animator->Trigger("ZoomIn");
    EXPECT_EQ(animator->Get("ZoomIn"), 1);
    EXPECT_EQ(play(1), "zoom-in");
    // Reading 1 before the frame and 0 after it shows that the change of state uses the trigger
    // up.
    EXPECT_EQ(animator->Get("ZoomIn"), 0);
    EXPECT_TRUE(animator->IsInTransition());
    EXPECT_TRUE(animator->Current().Is("WeaponBase.Idle"));
    EXPECT_TRUE(animator->Next().Is("WeaponBase.ZoomIn"));
    // Half takes ten frames of 0.05 s, so twelve are enough to reach its end and enter Zoomed.
    EXPECT_EQ(play(12), "zoomed");
    EXPECT_FALSE(animator->IsInTransition());

    // A zoomed shot: both triggers wait for their turn, the bolt is worked at half speed.
    animator->Set("BoltSpeed", 0.5f);
    animator->Trigger("Shoot");
    // Zoomed has no way that asks for Shoot, so the trigger stays set until ZoomOut, which has
    // one, reaches the end of its clip.
    EXPECT_EQ(play(5), "");
    animator->Trigger("ZoomOut");
    EXPECT_EQ(play(1), "zoom-out");
    EXPECT_EQ(play(10), "shoot");
    EXPECT_EQ(play(10), "bolt");
    // At half speed the clip of 0.5 s takes 1 s: nineteen silent frames, then the twentieth enters
    // Idle.
    EXPECT_EQ(play(19), "");
    EXPECT_EQ(play(1), "idle");
    EXPECT_TRUE(animator->IsInTransition());
    // The blend into Idle lasts 0.1 s, which is two frames.
    Frames(2, 0.05);
    EXPECT_FALSE(animator->IsInTransition());

    // The last round: no bolt, a reload.
    animator->Set("AmmoLeft", 0);
    animator->Trigger("Shoot");
    // One frame to enter Shoot and ten for its clip; with no ammunition left it goes straight to
    // Reload.
    EXPECT_EQ(play(11), "shoot reload");
    EXPECT_EQ(play(15), "");
    // The clip's call stands at 0.8 s, the sixteenth frame of the reload. Four more reach its end
    // at 1 s, where the state being left reports before the one being entered.
    EXPECT_EQ(play(1), "magazine");
    EXPECT_EQ(play(4), "reloaded idle");

    // From anywhere back to idle, and a state set by hand at its end.
    animator->Trigger("ZoomIn");
    play(3);
    animator->Trigger("ForceIdle");
    EXPECT_EQ(play(1), "idle");
    animator->Rebind();
    // Rebinding puts parameters back to the controller's own values: the 0 set above is 2 again.
    EXPECT_EQ(animator->Get("AmmoLeft"), 2);
    animator->Play("WeaponBase.Idle", 1);
    EXPECT_TRUE(animator->Current().Is("WeaponBase.Idle"));
    // Play changes the current state at once, but the report of entering comes with the next
    // frame.
    EXPECT_EQ(play(1), "idle");
    EXPECT_TRUE(Faults().empty());
}

}
