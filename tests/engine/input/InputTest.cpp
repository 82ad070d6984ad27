/*
 * Tells Input a list of reports, runs one frame and compares what that frame saw, written as a
 * short text. The rule behind most cases is that a frame shows one change of a key or finger and
 * leaves the next to a later frame, so that a quick tap is never lost. Input keeps its state
 * throughout a test, so each expectation builds on those before it.
 */
#include "engine/input/Input.h"

#include "WholeEngine.h"

namespace tests {

namespace {

using Report = Input::Report;

class InputTest : public WholeEngine {
protected:
    // One frame after the reports: "+a" went down, "a" is down, "-a" went up; fingers with phase and place.
    std::string After(const std::vector<Report>& reports) {
        for (const Report& report : reports) input.Tell(report);
        Frames(1);
        std::string found;
        const auto add = [&found](const std::string& text) { found += (found.empty() ? "" : " ") + text; };
        // Only these four keys are looked at, in this order, whatever the order of the reports.
        for (const std::string key : {"a", "mouse left", "pad a", "pad right trigger"}) {
            if (input.WentDown(key)) add("+" + key);
            else if (input.IsDown(key)) add(key);
            if (input.WentUp(key)) add("-" + key);
        }
        // The phase picks its letter by number: b for a finger that came down, m moved, s at rest,
        // e lifted, c cancelled. "1b50" is finger 1, just down, at x = 50.
        for (const Finger& finger : input.fingers)
            add(std::to_string(finger.id) + "bmsec"[finger.phase] + std::to_string(int(finger.at.x)));
        return found;
    }
    Input& input = global<Input>();
};

TEST_F(InputTest, TapsBetweenTwoFramesAreSeenAtOnce) {
    const Report down{.kind = Report::KeyDown, .name = "a"}, up{.kind = Report::KeyUp, .name = "a"};
    const Report touch{.kind = Report::FingerDown}, lift{.kind = Report::FingerUp};
    std::vector<Report> taps;
    for (int i = 0; i < 100; ++i) taps.insert(taps.end(), {down, up, touch, lift});
    EXPECT_EQ(After(taps), "+a 0b0");
    // All hundred fall into the one frame that shows the press, so that no backlog builds up; the
    // last release follows in the next frame.
    EXPECT_EQ(input.TimesDown("a"), 100);
    EXPECT_EQ(input.fingers[0].taps, 100);
    EXPECT_EQ(After({}), "-a 0e0");
    EXPECT_EQ(After({down}), "+a");
    // The key is held when these arrive. This frame shows it going up, and the press that comes
    // last has to wait for the next one.
    EXPECT_EQ(After({up, down, up, down}), "-a");
    EXPECT_EQ(After({}), "+a");
    EXPECT_EQ(After({}), "a") << "the last one is still held";
}

TEST_F(InputTest, TwoPadsMayPressTheSameButtonInOneFrame) {
    const Report down{.kind = Report::KeyDown, .name = "pad a"}, up{.kind = Report::KeyUp, .name = "pad a"};
    // The fourth report finds the button already down and is no new press, hence 2 and not 3.
    // After the last report nothing may stay held.
    EXPECT_EQ(After({down, up, down, down, up, up}), "+pad a");
    EXPECT_EQ(input.TimesDown("pad a"), 2);
    EXPECT_EQ(After({}), "-pad a");
    EXPECT_EQ(After({}), "");
}

TEST_F(InputTest, APressForTheOldScreenDoesNotReachTheNewOne) {
    const Report down{.kind = Report::KeyDown, .name = "a"}, up{.kind = Report::KeyUp, .name = "a"};
    input.Tell(down);
    input.Tell(up);
    // Throws away what was told but not yet seen, the release as well as the press.
    input.ScreenChanged();
    EXPECT_EQ(After({}), "");
    input.ScreenChanged();
    input.Tell(down);  // while the picture of the old one was still there
    // Drops the press that came after the change of screen. Its release, told below, must then not
    // show up either.
    input.DropPressesForOldScreen();
    EXPECT_EQ(After({up}), "");
    input.Tell(down);
    // The screen hasn't changed since the last call, so this one drops nothing.
    input.DropPressesForOldScreen();
    EXPECT_EQ(After({}), "+a");
}

TEST_F(InputTest, TwoFingersAtOnce) {
    // Finger 0 comes down and moves before the frame. It is shown where it came down, at 10, and
    // the move to 30 follows one frame later.
    EXPECT_EQ(After({{.kind = Report::FingerDown, .at = {10, 0}, .finger = 0},
                     {.kind = Report::FingerMove, .at = {30, 0}, .finger = 0},
                     {.kind = Report::FingerDown, .at = {50, 0}, .finger = 1}}),
              "0b10 1b50");
    EXPECT_EQ(After({{.kind = Report::FingerUp, .finger = 1}}), "0m30 1e50");
    EXPECT_EQ(input.fingers[0].moved, Vec2(20, 0));
    EXPECT_EQ(After({}), "0s30");
    // Pushes the stick so that losing the focus has something to reset.
    After({{.kind = Report::AxisMove, .name = "pad left x", .value = 1}});
    EXPECT_EQ(After({{.kind = Report::FocusLost}}), "0c30");
    EXPECT_EQ(input.Axis("pad left x"), 0);
    EXPECT_EQ(After({}), "");
}

TEST_F(InputTest, TheMouseIsAFingerUntilItIsCaptured) {
    EXPECT_EQ(After({{.kind = Report::MouseMove, .at = {5, 5}}, {.kind = Report::KeyDown, .name = "mouse left"}}),
              "+mouse left -1b5");
    EXPECT_EQ(After({{.kind = Report::MouseMove, .at = {9, 5}}}), "mouse left -1m9");
    // Capturing ends the mouse's finger, which is cancelled where it last was, at 9. From then on
    // the button is still a key but makes no finger, and pushes add up in mouseMoved, 3 + 4 = 7,
    // while the mouse's place stays put.
    input.CaptureMouse(true);
    EXPECT_EQ(After({{.kind = Report::MousePush, .at = {3, 0}}, {.kind = Report::MousePush, .at = {4, 0}}}),
              "mouse left -1c9");
    EXPECT_EQ(input.mouseMoved, Vec2(7, 0));
    EXPECT_EQ(After({{.kind = Report::KeyUp, .name = "mouse left"}}), "-mouse left");
    EXPECT_EQ(After({{.kind = Report::KeyDown, .name = "mouse left"}}), "+mouse left");
    EXPECT_EQ(input.mouse, Vec2(9, 5));
}

TEST_F(InputTest, SticksRestInTheMiddleAndTriggersAreKeys) {
    const auto axis = [](const char* name, float value) {
        return Report{.kind = Report::AxisMove, .name = name, .value = value};
    };
    EXPECT_FALSE(input.HasPad());
    // Both axes together are about 0.14 from the middle, which still counts as rest.
    After({{.kind = Report::PadAdded}, axis("pad left x", 0.1f), axis("pad left y", 0.1f)});
    EXPECT_TRUE(input.HasPad());
    EXPECT_EQ(input.Axis("pad left x"), 0);
    // Only y is told anew. The 0.1 of x was kept from before and now counts, since rest is judged
    // for the stick as a whole.
    After({axis("pad left y", 1)});
    EXPECT_NEAR(input.Axis("pad left x"), 0.1f, 0.01f);  // no jump once the stick is out of its rest
    EXPECT_NEAR(input.Axis("pad left y"), 1, 0.01f);

    EXPECT_EQ(After({axis("pad right trigger", 0.6f), {.kind = Report::KeyDown, .name = "pad a"}}),
              "+pad a +pad right trigger");
    // Easing the trigger from 0.6 to 0.45 doesn't let go of it.
    EXPECT_EQ(After({axis("pad right trigger", 0.45f)}), "pad a pad right trigger");
    // A pad that goes away takes its held keys and its axes with it; otherwise they would stay
    // down for good.
    EXPECT_EQ(After({{.kind = Report::PadRemoved}}), "-pad a -pad right trigger");
    EXPECT_EQ(input.Axis("pad left y"), 0);
    EXPECT_FALSE(input.HasPad());
    EXPECT_EQ(After({axis("pad right trigger", 1), axis("pad right trigger", 0)}), "+pad right trigger");
    EXPECT_EQ(After({}), "-pad right trigger") << "also a pull that one frame saw whole";
}

}

}
