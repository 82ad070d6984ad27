/*
 * Shows a panel with several kinds of controls on a screen of 1280 by 720, taps it through
 * reported fingers and reads the fields that the controls write to. Controls and pictures count y
 * from the top, fingers from the bottom: a tap at y = 640 lands on 80. Frames have to run after
 * each report before its effect can be read.
 */
#include "engine/gui/Gui.h"

#include "WholeEngine.h"
#include "engine/core/Describe.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"

namespace tests {

namespace {

struct Panel : Component {
    void Gui() override {
        if (isCovered) {
            // Lives to the end of this block, so this one button is put in front though it is
            // asked for first.
            const gui::Front front;
            if (gui::Button("Before all", {0, 0, 1280, 720})) ++pressed;
        }
        // The buttons share one count, so the test tells them apart by where it taps.
        if (gui::Button("Press", {100, 50, 200, 60}, {.size = 30})) ++pressed;
        gui::Box("A box\nof two lines", {400, 50, 300, 100});
        if (gui::Button("Over it", {420, 60, 80, 40})) ++pressed;
        gui::Slider("Size", size, 0, 10, {100, 150, 200, 0});
        gui::Box("", {0, 700, 1280, 20});
        gui::Line({{0, 600}, {1280, 600}}, {0, 1, 0, 1});
        gui::Text("Below", {}, {.colour = {1, 0.8f, 0.2f, 1}});
        gui::Text("", {}, {.size = 0});  // somebody is about to type another one
        // Lives to the end of Gui, so the toggle and the field lie inside it.
        const gui::Window window("Tools", place);
        gui::Toggle("On", isOn);
        gui::Field("Name", name);
    }
    int pressed = 0;
    float size = 5;
    bool isOn = false, isCovered = false;
    std::string name;
    gui::Place place{600, 300, 300, 200};
    DESCRIBED(Panel)
};
DESCRIBE(Panel, Component) {}

TEST_F(WholeEngine, GuiTakesTapsAndText) {
    const Ref<Panel> panel = NewObject("Panel")->Add<Panel>();
    const auto tap = [this](Vec2 at) {
        using Report = Input::Report;
        // Down and up are told without a frame between them. Input spreads them over two frames,
        // so one frame would not show the whole tap.
        global<Input>().Tell({.kind = Report::FingerDown, .at = at});
        global<Input>().Tell({.kind = Report::FingerUp});
        Frames(3);
    };
    panel->isCovered = true;
    Frames(2);
    // The toggle's place, at 337 from the top. The covering button must take this tap, and once it
    // is gone the same tap switches the toggle.
    tap({620, 383});
    EXPECT_FALSE(panel->isOn) << "what is in front takes the tap";
    EXPECT_EQ(std::exchange(panel->pressed, 0), 1);
    panel->isCovered = false;
    Frames(2);
    EXPECT_TRUE(gui::Covers({150, 640}));
    // That is 320 from the top, below the slider and left of the window.
    EXPECT_FALSE(gui::Covers({150, 400}));
    tap({150, 640});
    EXPECT_EQ(panel->pressed, 1);
    tap({150, 400});
    EXPECT_EQ(panel->pressed, 1);
    tap({450, 640});
    EXPECT_EQ(panel->pressed, 2);
    tap({620, 383});
    EXPECT_TRUE(panel->isOn);
    // Lands on the name field, which then asks for text; without that the report below would have
    // nowhere to go.
    tap({650, 357});
    EXPECT_TRUE(global<Input>().wantsText);
    global<Input>().Tell({.kind = Input::Report::Text, .name = "Ünal"});
    Frames(2);
    EXPECT_EQ(panel->name, "Ünal");
    EXPECT_EQ(Faults(), std::vector<std::string>());
    const Pixels picture = TakePicture();
    // The second of a pixel's four bytes.
    const auto green = [&](int x, int y) { return picture.bytes[std::size_t((y * picture.width + x) * 4 + 1)]; };
    // Ten pixels inside the left edge of "Press", then ten outside it.
    EXPECT_GT(green(110, 60), 40);
    EXPECT_EQ(green(90, 60), 0);
    EXPECT_GT(green(640, 600), 200) << "the line";
    EXPECT_GT(green(0, 719), 5) << "nothing is cut off at the edge";
}

TEST_F(WholeEngine, AWindowThatComesBackStandsWhereItIsWanted) {
    // Both panels name their window "Tools". The second must stand at 200 and not where the first
    // one was left, at 600.
    for (const float x : {600.f, 200.f}) {
        const Ref<Panel> panel = NewObject("Panel")->Add<Panel>();
        panel->place.x = x;
        Frames(3);
        EXPECT_EQ(panel->place.x, x);
        panel->Owner().Destroy();
        Frames(2);
    }
}

}

}
