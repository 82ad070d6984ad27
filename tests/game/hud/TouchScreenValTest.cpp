/*
 * Checks which finger presses a button and which one turns the aim. Finger reports go into the
 * global Input; after each one a frame runs, the buttons note what reached them, and the turn
 * handed out by OnDragDirection is added up in turned. Since a movement is paid out over several
 * frames, the tests let frames pass before they compare the sum.
 */
#include "game/hud/TouchScreenVal.h"

#include "WholeEngine.h"
#include "engine/program/Device.h"
#include "game/hud/AbstractButton.h"

namespace tests {

using namespace game;

// Counts what reaches the button and adds up its drags. It is described so that the scene text can
// create it by name.
class Recorder : public AbstractButton {
public:
    void OnClick(Vec2) override { ++clicks; }
    void OnTouchDrag(Vec2 pos) override { dragged = dragged + pos; }
    void OnRelease(Vec2) override { ++releases; }
    int clicks = 0, releases = 0;
    Vec2 dragged;
    DESCRIBED(Recorder)
};
DESCRIBE(Recorder, AbstractButton) {}

// A tap button in the lower left corner, a held one in the lower right; above them the world lies open.
class TouchScreenValTest : public WholeEngine {
protected:
    TouchScreenValTest() {
        WriteFile("scenes/Buttons", R"(
name: Display
Rectangle:
Canvas:
children:
- {name: Tap, Rectangle: {anchorMin: [0, 0], anchorMax: [0, 0], pivot: [0, 0]}, Image: , Recorder: }
- {name: Held, Rectangle: {anchorMin: [1, 0], anchorMax: [1, 0], pivot: [1, 0]}, Image: , Recorder: {holding: Movement}}
)");
        global<Scenes>().Load("Buttons");
        Frames(2);
        // Fixes the scale of the aim: at 100 dots per inch a way of 100 pixels turns it by 0.1 in
        // all.
        global<Device>().dotsPerInch = 100;
    }
    void Touch(Input::Report::Kind kind, int finger, Vec2 at) {
        global<Input>().Tell({.kind = kind, .at = at, .finger = finger});
        Frames(1);
        // Read once after each frame; a frame left out here would lose its share of the turn.
        turned = turned + touches.OnDragDirection();
    }
    void Down(int finger, Vec2 at) { Touch(Input::Report::FingerDown, finger, at); }
    void Move(int finger, Vec2 at) { Touch(Input::Report::FingerMove, finger, at); }
    void Up(int finger, Vec2 at) { Touch(Input::Report::FingerUp, finger, at); }
    void Rest(int frames) {
        for (int i = 0; i < frames; ++i) {
            Frames(1);
            turned = turned + touches.OnDragDirection();
        }
    }
    Ref<Recorder> Button(const char* name) const { return FindObject(name)->Get<Recorder>(); }

    TouchScreenVal touches;
    Vec2 turned;
};

TEST_F(TouchScreenValTest, OneFingerAimsAndItsWholeWayArrives) {
    Down(0, {600, 400});
    Down(1, {700, 400});
    Move(1, {900, 400});
    EXPECT_EQ(turned.x, 0) << "the second finger does nothing";
    Move(0, {700, 400});
    // Of the 0.1 for these 100 pixels, the first frame gives 0.05 and the frames of Rest bring the
    // remainder.
    EXPECT_NEAR(turned.x, 0.05f, 1e-4f) << "half of the way at once";
    Rest(20);
    EXPECT_NEAR(turned.x, 0.1f, 1e-4f);
    Up(0, {700, 400});
    Move(1, {1000, 400});
    Rest(3);
    EXPECT_NEAR(turned.x, 0.1f, 1e-4f) << "nor when the first has gone";
}

TEST_F(TouchScreenValTest, AHeldButtonKeepsItsFinger) {
    Down(0, {1250, 50});
    Move(0, {700, 400});
    Rest(3);
    Up(0, {700, 400});
    const auto held = Button("Held");
    EXPECT_EQ(held->clicks, 1);
    EXPECT_EQ(held->releases, 1);
    // The drag goes on reaching the button after the finger has left it: 700 - 1250 is -550, and
    // none of it turns the aim.
    EXPECT_EQ(held->dragged.x, -550);
    EXPECT_EQ(turned.x, 0);
}

TEST_F(TouchScreenValTest, ATappedButtonLetsItsFingerAim) {
    Down(0, {50, 50});
    Move(0, {150, 50});
    Rest(20);
    EXPECT_EQ(Button("Tap")->clicks, 1);
    EXPECT_NEAR(turned.x, 0.1f, 1e-4f);
}

TEST_F(TouchScreenValTest, AThumbThatRestsOnItsButtonLeavesTheAimToTheOther) {
    Down(0, {50, 50});
    Down(1, {600, 400});
    // The thumb's ten pixels must not count: the sum after the other finger's 100 is 0.1 and not
    // 0.11.
    Move(0, {60, 50});
    Move(1, {700, 400});
    Rest(20);
    EXPECT_NEAR(turned.x, 0.1f, 1e-4f);
    Down(2, {50, 50});
    Move(1, {800, 400});
    Rest(20);
    EXPECT_NEAR(turned.x, 0.2f, 1e-4f) << "a shot in between takes nothing away";
}

}
