/*
 * Sends fingers, a mouse, keys and a pad at scenes built from text and checks who hears of it,
 * what scrolls and where the focus goes. Hearer writes down the calls it gets, so the order of
 * press, drag, release and click can be compared as one line of text. The later tests follow
 * Selectable::Selected from key to key, among buttons, across canvases and in and out of lists.
 * Many of them spend one key first, because the first arrow may just bring the focus into use, and
 * only the next one is sure to move it.
 */
#include "engine/canvas/CanvasTest.h"

#include "engine/canvas/Focus.h"
#include "engine/canvas/ScrollView.h"
#include "engine/core/Describe.h"

namespace tests {

namespace {

// Notes each call under its owner's name, with the finger for presses and releases and the count
// for clicks. Scenes can name it and set drags because it is described below.
class Hearer : public Component, public PressListener, public ClickListener, public DragListener, public HoverListener {
public:
    bool drags = true;
    void PressedDown(const Touch& touch) override { Note(Owner().name + " down" + std::to_string(touch.finger)); }
    void Released(const Touch& touch) override { Note(Owner().name + " up" + std::to_string(touch.finger)); }
    void Clicked(const Touch& touch) override { Note(Owner().name + " click" + std::to_string(touch.clicks)); }
    // With false the drag is offered further up, which lets a row take the press while the list
    // around it takes the drag.
    bool WantsDrag(Vec2) const override { return drags; }
    void DragBegan(const Touch&) override { Note(Owner().name + " drag"); }
    // Notes the step since the last report, not the way from the start, and only across: a move
    // straight up gives 0.
    void Dragged(const Touch& touch) override { Note(std::to_string(int(touch.moved.x))); }
    void DragEnded(const Touch&) override { Note(Owner().name + " end"); }
    void HoverChanged(bool isInside) override { Note(Owner().name + (isInside ? " in" : " out")); }
    DESCRIBED(Hearer)
};
DESCRIBE(Hearer, Component) { FIELDS(drags); }

}

class TouchingTest : public CanvasTest {};

TEST_F(TouchingTest, TheFrontObjectIsFoundThroughMasksGroupsAndOrders) {
    struct Case {
        const char* name;
        const char* objects;
        Vec2 at;
        const char* found;
    };
    // A rectangle without a size is 100 by 100, so A reaches from 590 to 690 and a touch at 700
    // misses it. In the two masks, M is open from 350 to 370 in height and N from 630 to 650
    // across: (640, 375) is outside M, (645, 365) is inside both. The turned square has its sides
    // 50 from the middle, and (680, 400) lies 56.6 away straight towards one of them, so it
    // misses, though it would hit the square unturned.
    const Case cases[] = {
        {"the later one stands in front",
         "  - {name: A, Rectangle: {}, Image: {}}\n  - {name: B, Rectangle: {}, Image: {}}\n",
         {640, 360},
         "B"},
        {"beside it the world lies open", "  - {name: A, Rectangle: {}, Image: {}}\n", {700, 360}, ""},
        {"texts let touches through",
         "  - {name: A, Rectangle: {}, Image: {}, children: [{name: B, Rectangle: {}, Label: {text: B}}]}\n",
         {640, 360},
         "A"},
        {"what a mask hides can't be touched",
         "  - {name: M, Rectangle: {size: [40, 40]}, Mask: {}, children: [{name: A, Rectangle: {}, Image: {}}]}\n",
         {670, 360},
         ""},
        {"a mask within a mask",
         "  - {name: M, Rectangle: {size: [100, 20]}, Mask: {}, children: [{name: N, Rectangle: {size: [20, 100]}, "
         "Mask: "
         "{}, children: [{name: A, Rectangle: {}, Image: {}}]}]}\n",
         {640, 375},
         ""},
        {"and where both are open",
         "  - {name: M, Rectangle: {size: [100, 20]}, Mask: {}, children: [{name: N, Rectangle: {size: [20, 100]}, "
         "Mask: "
         "{}, children: [{name: A, Rectangle: {}, Image: {}}]}]}\n",
         {645, 365},
         "A"},
        {"a group may let touches through",
         "  - {name: A, Rectangle: {}, Image: {}}\n  - {name: G, Rectangle: {}, Group: {blocksTouches: false}, "
         "children: "
         "[{name: B, Rectangle: {}, Image: {}}, {name: C, Rectangle: {size: [10, 10]}, Image: {}, Group: "
         "{ignoresParents: "
         "true}}]}\n",
         {660, 360},
         "A"},
        {"but for who ignores it",
         "  - {name: A, Rectangle: {}, Image: {}}\n  - {name: G, Rectangle: {}, Group: {blocksTouches: false}, "
         "children: "
         "[{name: B, Rectangle: {}, Image: {}}, {name: C, Rectangle: {size: [10, 10]}, Image: {}, Group: "
         "{ignoresParents: "
         "true}}]}\n",
         {641, 361},
         "C"},
        {"an order of its own beats the place in the tree",
         "  - {name: A, Rectangle: {}, Canvas: {order: 1, hasOwnOrder: true}, children: [{name: B, Rectangle: {}, "
         "Image: "
         "{}}]}\n  - {name: C, Rectangle: {}, Image: {}}\n",
         {640, 360},
         "B"},
        {"a turned one, beside its corner",
         "  - {name: A, turn: [0, 0, 45], Rectangle: {}, Image: {}}\n",
         {680, 400},
         ""},
    };
    for (const Case& one : cases) {
        Restart();
        Show(one.objects);
        const Ref<Object> found = ObjectUnder(one.at);
        // Nothing found counts as an empty name, which is how the table writes it.
        EXPECT_EQ(found ? found->name : "", one.found) << one.name;
    }
}

TEST_F(TouchingTest, ADragTakesThePressAway) {
    Show("  - {name: List, Rectangle: {size: [400, 400]}, Image: {}, Hearer: {}, children: [{name: Row, Rectangle: {}, "
         "Image: {}, Hearer: {drags: false}}]}\n");
    Tap({640, 360});
    EXPECT_EQ(TakeNotes(), "Row down0 Row up0 Row click1");
    // This tap follows at once and counts as the second click. The ten frames further down are
    // long enough for the count to begin again at 1.
    Tap({640, 360});
    EXPECT_EQ(TakeNotes(), "Row down0 Row up0 Row click2");
    Frames(10);
    Press({640, 360});
    // Three units are too little for a drag, so the press still ends in a click.
    Move({643, 360});
    Lift();
    EXPECT_EQ(TakeNotes(), "Row down0 Row up0 Row click1") << "a finger is never quite still";
    Press({640, 360});
    Move({670, 360});
    Move({675, 360});
    Move({640, 360});
    Lift();
    // Row is released as soon as the drag begins, and List takes over. The numbers are the steps
    // across: 640 to 670, to 675 and back to 640.
    EXPECT_EQ(TakeNotes(), "Row down0 Row up0 List drag 30 5 -35 List end") << "no click, though it ends on the row";
    Press({640, 360});
    Move({640, 500});
    Lift();
    EXPECT_EQ(TakeNotes(), "Row down0 Row up0 List drag 0 List end");
}

TEST_F(TouchingTest, AFingerMayMissByALittle) {
    // How far a finger may miss depends on the screen's density, so it is fixed here for the
    // distances below to hold.
    global<Device>().dotsPerInch = 160;
    Show("  - {name: Ground, Rectangle: {size: [900, 600]}, Image: {}}\n"
         "  - {name: A, Rectangle: {size: [40, 20]}, Image: {}, Hearer: {}}\n"
         "  - {name: B, Rectangle: {at: [0, 24], size: [40, 20]}, Image: {}, Hearer: {}}\n");
    // A reaches from 350 to 370, so this is 8 below it. The finger does hit Ground, which hears
    // nothing and so doesn't keep the press from A.
    Tap({640, 342});
    EXPECT_EQ(TakeNotes(), "A down0 A up0 A click1");
    Frames(60);
    // One above A and three below B, whose lower edge is at 374.
    Tap({640, 371});
    EXPECT_EQ(TakeNotes(), "A down0 A up0 A click1") << "the nearer one";
    Tap({640, 335});
    EXPECT_EQ(TakeNotes(), "") << "too far";
    // The same place at which the finger hit A.
    Tell({.kind = Input::Report::MouseMove, .at = {640, 342}});
    Tell({.kind = Input::Report::KeyDown, .name = "mouse left"});
    Frames(1);
    EXPECT_EQ(TakeNotes(), "") << "a mouse points exactly";
}

TEST_F(TouchingTest, TwoFingersAtOnceAndVanishingObjects) {
    Show("  - {name: A, Rectangle: {at: [-200, 0]}, Image: {}, Hearer: {}}\n  - {name: B, Rectangle: {at: [200, 0]}, "
         "Image: {}, Hearer: {}}\n");
    Press({440, 360}, 0);
    Press({840, 360}, 1);
    Lift(0);
    Lift(1);
    // Each finger keeps its own press and click, so two that overlap in time don't disturb each
    // other.
    EXPECT_EQ(TakeNotes(), "A down0 B down1 A up0 A click1 B up1 B click1");
    Press({440, 360});
    At("A").Destroy();
    Move({840, 360});
    Lift();
    EXPECT_EQ(TakeNotes(), "A down0") << "who is gone hears no more, and B was not pressed";
    Tell({.kind = Input::Report::MouseMove, .at = {840, 360}});
    Frames(1);
    // The mouse doesn't move any more. That B vanishes from under it is enough for the hover to
    // end.
    At("B").SetActive(false);
    Frames(2);
    EXPECT_EQ(TakeNotes(), "B in B out");
    EXPECT_EQ(Faults(), std::vector<std::string>());
}

TEST_F(TouchingTest, ButtonsTogglesAndSlidersObeyTheirGroups) {
    Show("  - name: G\n    Rectangle: {size: [1000, 600]}\n    Group: {}\n    children:\n"
         "    - {name: Button, Rectangle: {at: [0, 200]}, Image: {}, Button: {clicks: '../Toggle:Press'}}\n"
         "    - {name: Toggle, Rectangle: {}, Image: {}, Toggle: {onMark: Mark}, children: [{name: Mark, Rectangle: "
         "{}}]}\n"
         "    - {name: Slider, Rectangle: {at: [0, -200], size: [200, 40]}, Image: {}, Slider: {highest: 10, isWhole: "
         "true, "
         "knob: Knob}, children: [{name: Knob, Rectangle: {}}]}\n");
    int clicks = 0;
    // A second listener beside the binding in the scene. It counts clicks, so that the check at
    // the end doesn't depend on the toggle.
    Get<Button>("G/Button").clicked.Add(&At("G"), [&] { ++clicks; });
    EXPECT_FALSE(At("G/Toggle/Mark").IsActive());
    Tap({640, 560});
    EXPECT_TRUE(At("G/Toggle/Mark").IsActive()) << "by the button's binding";
    // The slider reaches from 540 to 740, so 680 is at 0.7 of its way, which is 7 of 10.
    Tap({680, 160});
    EXPECT_EQ(Get<Slider>("G/Slider").value, 7);
    Press({680, 160});
    // Far beyond the slider and even the screen: the finger keeps hold of it, while value and knob
    // stop at the end.
    Move({2000, 160});
    EXPECT_EQ(Get<Slider>("G/Slider").value, 10);
    EXPECT_EQ(Get<Rectangle>("G/Slider/Knob").OnScreen().Centre().x, 740);
    Lift();
    Get<Group>("G").isInteractive = false;
    // The field was written directly, so the group is told of it here. The two taps after it would
    // otherwise add a click and set the slider to 1.
    Get<Group>("G").Changed();
    Tap({640, 560});
    Tap({560, 160});
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(Get<Slider>("G/Slider").value, 10);
}

TEST_F(TouchingTest, ASliderWithoutAValueBeginsWithinItsRange) {
    Show("  - {name: Slider, Rectangle: {}, Slider: {lowest: 1, highest: 5, knob: Knob}, children: [{name: Knob, "
         "Rectangle: {}}]}\n");
    EXPECT_EQ(Get<Slider>("Slider").value, 1);
    // The knob stands where the value lies in the range: (1 - 1) / (5 - 1) = 0, the left end.
    EXPECT_EQ(Get<Rectangle>("Slider/Knob").anchorMin.x, 0);
}

TEST_F(TouchingTest, AListIsDraggedGlidesAndSpringsBack) {
    std::string rows;
    for (int i = 0; i < 20; ++i)
        rows += "      - {name: R" + std::to_string(i) + ", Rectangle: {size: [0, 100]}, Image: {}, Button: {}}\n";
    Show("  - name: List\n    Rectangle: {size: [400, 500]}\n    Mask: {}\n    Image: {}\n    ScrollView: {content: "
         "Content}\n    children:\n    - name: Content\n      Rectangle: {anchorMin: [0, 1], anchorMax: [1, 1], pivot: "
         "[0.5, 1], size: [0, 0]}\n      Line: {isColumn: true, setsHeight: false, fillsWidth: true}\n      FitSize: "
         "{height: true}\n      children:\n" +
         rows);
    const ScrollView& list = Get<ScrollView>("List");
    // Heights count from below, so 1 is the beginning of the list and 0 its end.
    EXPECT_EQ(list.Position().y, 1);
    // Leaves the finger down, so that a test can look at the list before Lift. The frames have a
    // fixed length, which makes the speed at the release the same in each run.
    const auto drag = [&](float from, float to, int steps) {
        Press({640, from});
        for (int i = 1; i <= steps; ++i) {
            Tell({.kind = Input::Report::FingerMove, .at = {640, from + (to - from) * float(i) / float(steps)}});
            Frames(1, 0.016);
        }
    };
    const auto top = [&] { return Get<Rectangle>("List/Content").at.y; };
    drag(300, 500, 10);
    // The first step of 20 is spent on noticing the drag, so of the 200 the finger moves, 180
    // arrive.
    EXPECT_EQ(top(), 180) << "the content follows the finger from where the drag was noticed";
    Lift();
    EXPECT_GT(top(), 200) << "and glides on";
    Frames(60);
    const float rest = top();
    Frames(10);
    EXPECT_EQ(top(), rest);
    // Two long pulls the other way. The first brings the list back, the second goes past its
    // beginning, from where it has to spring to 0.
    drag(550, 150, 10);
    Lift();
    Frames(60);
    drag(550, 150, 10);
    EXPECT_LT(top(), -20) << "pulled beyond its beginning";
    Lift();
    Frames(60);
    EXPECT_EQ(top(), 0);
    // The mouse has to be over the list first: the place in a wheel report is how far it was
    // turned.
    Tell({.kind = Input::Report::MouseMove, .at = {640, 300}});
    Tell({.kind = Input::Report::Wheel, .at = {0, -100}});
    Frames(1);
    // Twenty rows of 100 in a list of 500 leave 1500 to scroll, and the wheel stops there.
    EXPECT_EQ(top(), 1500);
    EXPECT_EQ(list.Position().y, 0);
    Get<ScrollView>("List").ShowChild(&Get<Rectangle>("List/Content/R3"));
    // R3 lies from 300 to 400 below the top. Coming from the end, the list moves just far enough
    // to show it at its upper edge.
    EXPECT_EQ(top(), 300);

    Get<ScrollView>("List").SetPosition({0, 1});
    Key("pagedown");
    // A page is nine tenths of the list's height, 0.9 * 500, so a bit of the old page stays in
    // sight.
    EXPECT_NEAR(top(), 450, 1) << "keys and pad scroll the list in front";
    Tell({.kind = Input::Report::AxisMove, .name = "pad right y", .value = 1});
    Frames(1);
    EXPECT_LT(top(), 440);
}

TEST_F(TouchingTest, KeysAndPadMoveTheFocusToWhatCanBePressed) {
    Show("  - {name: A, Rectangle: {at: [-300, 200]}, Image: {}, Button: {}}\n"
         "  - {name: B, Rectangle: {at: [0, 200]}, Image: {}, Button: {}}\n"
         "  - {name: Off, Rectangle: {at: [150, 200]}, Image: {}, Button: {isInteractive: false}}\n"
         "  - {name: C, Rectangle: {at: [300, 180]}, Image: {}, Button: {}}\n"
         "  - {name: D, Rectangle: {at: [0, -200]}, Image: {}, Slider: {value: 0.5}}\n");
    // Gives an empty name when nothing is selected, so that the checks can ask without looking
    // first.
    const auto selected = [] { return Selectable::Selected() ? Selectable::Selected()->Owner().name : ""; };
    int clicks = 0;
    Get<Button>("C").clicked.Add(&At("C"), [&] { ++clicks; });
    std::string way;
    for (const char* key : {"down", "right", "right", "return", "left", "pad down", "right"}) {
        Key(key);
        way += selected();
    }
    // The first down merely chooses A. Right goes to B and then past Off, which can't be pressed,
    // to C. Return clicks there and stays, left and the pad lead to B and D, and on the slider D
    // right changes the value instead of the focus.
    EXPECT_EQ(way, "ABCCBDD");
    EXPECT_EQ(clicks, 1);
    EXPECT_NEAR(Get<Slider>("D").value, 0.6, 0.001) << "a slider uses the keys along it";
    EXPECT_TRUE(FindObject("Focus")) << "the focus can be seen";

    Get<Button>("B").Select();
    // From B it is 300 to A and about 300.7 to C, which stands 20 lower. Off is nearer than both,
    // but it is greyed too.
    Get<Button>("B").SetInteractive(false);
    Frames(1);
    EXPECT_EQ(selected(), "A") << "what gets greyed passes the focus to the nearest";
    // A canvas of its own with a single button. Once that is greyed, the buttons that could take
    // over are on the other canvas.
    const Ref<Object> popup = NewObject("Popup", &At(""));
    popup->Add<Rectangle>();
    popup->Add<Canvas>();
    const Ref<Object> claim = NewObject("Claim", popup);
    claim->Add<Rectangle>();
    claim->Add<Image>();
    const Ref<Button> claimButton = claim->Add<Button>();
    claimButton->Select();
    claimButton->SetInteractive(false);
    Frames(20);
    EXPECT_EQ(selected(), "Claim") << "and keeps it where only another canvas has one";
    claimButton->SetInteractive(true);
    // Off and on again with no frame between, so the focus must not have moved when the next frame
    // looks.
    popup->SetActive(false);
    popup->SetActive(true);
    Frames(2);
    EXPECT_EQ(selected(), "Claim") << "as does what was off only for a moment";
    popup->Destroy();
    Frames(20);

    Get<Button>("C").Select();
    // Larger than the screen and added last, so it stands in front of the buttons without being
    // one itself.
    const Ref<Object> cover = NewObject("Cover", &At(""));
    cover->Add<Rectangle>()->SetSize({2000, 2000});
    cover->Add<Image>();
    Key("return");
    Key("up");
    // The empty name and the 1 together say that return did not click C through the cover and up
    // found nothing to select.
    EXPECT_EQ(selected() + std::to_string(clicks), "1") << "nothing behind a cover is reached";
    const Ref<Object> close = NewObject("Close", cover);
    close->Add<Rectangle>();
    close->Add<Image>();
    close->Add<Button>();
    Key("up");
    EXPECT_EQ(selected(), "Close");
    cover->Destroy();
    Frames(20);
    EXPECT_EQ(selected(), "C") << "where it was before";
}

TEST_F(TouchingTest, KeysGoStraightAheadHoweverWideThingsAre) {
    Show("  - {name: Left, Rectangle: {at: [-140, 70], size: [90, 44]}, Image: {}, Button: {}}\n"
         "  - {name: Right, Rectangle: {at: [360, 70], size: [90, 44]}, Image: {}, Button: {}}\n"
         "  - {name: Wide, Rectangle: {at: [140, 0], size: [640, 52]}, Image: {}, Button: {}}\n"
         "  - {name: Below, Rectangle: {at: [-40, -70], size: [230, 56]}, Image: {}, Button: {}}\n"
         "  - {name: Last, Rectangle: {at: [140, -200], size: [230, 56]}, Image: {}, Button: {}}\n");
    Key("down");  // keys are in use
    // Wide reaches from -180 to 460 across, so it lies under both Left and Right, though its
    // middle is 280 and 220 aside. It must not catch the keys that go sideways, since it is a row
    // lower. From Wide, Below wins over Last, which is straight under its middle but further down.
    for (const auto& [from, key, to] : {std::tuple{"Left", "right", "Right"},
                                        {"Right", "left", "Left"},
                                        {"Left", "down", "Wide"},
                                        {"Right", "down", "Wide"},
                                        {"Wide", "down", "Below"}}) {
        Get<Button>(from).Select();
        Key(key);
        EXPECT_EQ(Selectable::Selected()->Owner().name, to) << key << " from " << from;
    }
}

TEST_F(TouchingTest, KeysGoAheadAmongPinsThatOverlap) {
    Show("  - {name: Middle, Rectangle: {size: [140, 180]}, Image: {}, Button: {}}\n"
         "  - {name: Higher, Rectangle: {at: [-50, 150], size: [140, 180]}, Image: {}, Button: {}}\n"
         "  - {name: Left, Rectangle: {at: [-180, -40], size: [140, 180]}, Image: {}, Button: {}}\n");
    Get<Button>("Middle").Select();
    Key("left");  // keys are in use
    // Higher overlaps Middle and its centre is 50 to the left, so it could be taken for a
    // neighbour on that side. Left, which lies wholly beside Middle, has to win.
    Key("left");
    EXPECT_EQ(Selectable::Selected()->Owner().name, "Left");
    Get<Button>("Middle").Select();
    // The same overlap must not keep Higher from being found above: its middle is 150 up and only
    // 50 aside.
    Key("up");
    EXPECT_EQ(Selectable::Selected()->Owner().name, "Higher");
}

TEST_F(TouchingTest, ToTheSidesKeysStayOnTheirPage) {
    // Bar and Corner have canvases of their own, so they are other pages than Row and Panel, which
    // share the one around them.
    Show("  - {name: Row, Rectangle: {at: [-400, 0]}, Image: {}, Button: {}}\n"
         "  - {name: Panel, Rectangle: {at: [400, -40]}, Image: {}, Button: {}}\n"
         "  - {name: Bar, Rectangle: {at: [0, 60]}, Canvas: {}, Image: {}, Button: {}}\n"
         "  - {name: Corner, Rectangle: {at: [580, 0]}, Canvas: {}, Image: {}, Button: {}}\n");
    Get<Button>("Row").Select();
    Key("right");  // keys are in use
    Key("right");
    // Bar is nearer to Row, but to the side the focus goes past it to Panel on the same canvas.
    EXPECT_EQ(Selectable::Selected()->Owner().name, "Panel");
    // Corner lies to the right of Panel, but on another canvas, so the focus stays.
    Key("right");
    EXPECT_EQ(Selectable::Selected()->Owner().name, "Panel") << "also where it ends";
    Key("up");
    EXPECT_EQ(Selectable::Selected()->Owner().name, "Panel") << "the bar lies too far aside";
    // Puts Panel 120 straight below Bar. Up and down may change the canvas, so now the key gets
    // there.
    Get<Button>("Panel").Rect().MoveTo({640, 300});
    Key("up");
    EXPECT_EQ(Selectable::Selected()->Owner().name, "Bar");
}

TEST_F(TouchingTest, KeysStayInTheirRowThoughItsNextIsWide) {
    Show("  - {name: Switch, Rectangle: {at: [-400, 0], size: [88, 44]}, Image: {}, Button: {}}\n"
         "  - {name: RowAbove, Rectangle: {at: [-77, 88], size: [210, 68]}, Image: {}, Button: {}}\n"
         "  - {name: Wide, Rectangle: {at: [160, 0], size: [504, 64]}, Image: {}, Button: {}}\n");
    Get<Button>("Switch").Select();
    Key("right");  // keys are in use
    Key("right");
    // RowAbove begins at -182 and Wide at -92, so RowAbove is nearer across. But it starts 54
    // above the middle of the row, while Switch ends at 22, so it isn't in the same row.
    EXPECT_EQ(Selectable::Selected()->Owner().name, "Wide");
}

TEST_F(TouchingTest, KeysEnterAListWhereItIsSeen) {
    // The list is open from -310 to -90 across. At its beginning Seen stands in the middle of
    // that, while Hidden stands from -30 to 70 and is cut off by the mask.
    Show("  - {name: Above, Rectangle: {at: [-200, 100]}, Image: {}, Button: {}}\n"
         "  - {name: Beside, Rectangle: {at: [400, 0]}, Image: {}, Button: {}}\n"
         "  - name: List\n    Rectangle: {at: [-200, 0], size: [220, 100]}\n    Mask: {}\n    Image: {}\n"
         "    ScrollView: {content: Row, isAcross: true, isDown: false}\n    children:\n"
         "    - name: Row\n      Rectangle: {size: [640, 100]}\n      children:\n"
         "      - {name: Seen, Rectangle: {anchorMin: [0, 0.5], anchorMax: [0, 0.5], at: [110, 0]}, Image: {}, Button: "
         "{}}\n"
         "      - {name: Hidden, Rectangle: {anchorMin: [0, 0.5], anchorMax: [0, 0.5], at: [330, 0]}, Image: {}, "
         "Button: "
         "{}}\n");
    // Puts the row at its left end, on which the places of Seen and Hidden depend.
    Get<ScrollView>("List").SetPosition({0, 0});
    const auto after = [&](const char* from, const char* key) {
        Get<Button>(from).Select();
        Key(key);
        return Selectable::Selected()->Owner().name;
    };
    Key("down");  // keys are in use
    // Hidden lies on the way to Beside, but from outside the list what the mask hides can't be
    // reached.
    EXPECT_EQ(after("Above", "right"), "Beside");
    EXPECT_EQ(after("Above", "down"), "Seen");
    Get<Button>("Beside").Select();
    // Hidden would be nearer to Beside than Seen is, 380 against 600 across, so this shows that
    // being in sight comes first.
    Get<Button>("Beside").SetInteractive(false);
    Frames(1);
    EXPECT_EQ(Selectable::Selected()->Owner().name, "Seen") << "of a greyed one it scrolls no list by itself";
    EXPECT_EQ(after("List/Row/Seen", "right"), "Hidden") << "within the list it goes on";
}

TEST_F(TouchingTest, ArrowsReadAListToItsEndBeforeTheyLeaveIt) {
    Show(
        "  - {name: Above, Rectangle: {at: [0, 200]}, Image: {}, Button: {}}\n"
        "  - {name: Below, Rectangle: {at: [0, -200]}, Image: {}, Button: {}}\n"
        "  - name: List\n    Rectangle: {size: [220, 200]}\n    Mask: {}\n    Image: {}\n"
        "    ScrollView: {content: Rows, wheelStep: 100}\n    children:\n"
        "    - name: Rows\n      Rectangle: {anchorMin: [0.5, 1], anchorMax: [0.5, 1], pivot: [0.5, 1], size: [200, "
        "400]}\n"
        "      children:\n"
        "      - {name: Claim, Rectangle: {anchorMin: [0.5, 1], anchorMax: [0.5, 1], at: [0, -50]}, Image: {}, Button: "
        "{}}\n");
    int claims = 0;
    Get<Button>("List/Rows/Claim").clicked.Add(&At("List/Rows/Claim"), [&] { ++claims; });
    Get<Button>("List/Rows/Claim").Select();
    Key("down");  // keys are in use
    // Gives the name of what is selected together with how far the list has scrolled, as in
    // "Claim100", so that one text shows which of the two a key has moved.
    const auto after = [&](const char* key) {
        Key(key);
        return Selectable::Selected()->Owner().name + std::to_string(int(Get<Rectangle>("List/Rows").at.y));
    };
    // Rows is 400 high in a list of 200 and a step is 100. Claim fills the first 100, so after one
    // step it is just out of sight, yet it keeps the focus.
    EXPECT_EQ(after("down"), "Claim100");
    EXPECT_FALSE(FindObject("Focus")->FindChild("Frame")->IsActive()) << "its frame goes with it";
    EXPECT_EQ(after("return"), "Claim0") << "what was out of sight is shown first";
    EXPECT_EQ(claims, 0);
    // Two steps reach the end at 200, and only then does down leave the list for Below.
    EXPECT_EQ(after("down") + after("down") + after("down"), "Claim100Claim200Below200");
    Get<Button>("List/Rows/Claim").Select();
    // Select leaves the list at 200, so two steps lead back to the beginning before the focus goes
    // up to Above.
    EXPECT_EQ(after("up") + after("up") + after("up"), "Claim100Claim0Above0");
}

TEST_F(TouchingTest, ArrowsReadAListBeforeTheyLeaveItsPageNotWhenTheyComeToIt) {
    Show("  - {name: Bar, Rectangle: {at: [0, 200]}, Canvas: {}, Image: {}, Button: {}}\n"
         "  - {name: Below, Rectangle: {at: [0, -200]}, Image: {}, Button: {}}\n"
         "  - name: Board\n    Rectangle: {size: [220, 200]}\n    Mask: {}\n    Image: {}\n"
         "    ScrollView: {content: Rows, wheelStep: 100}\n    children:\n"
         "    - {name: Rows, Rectangle: {anchorMin: [0.5, 1], anchorMax: [0.5, 1], pivot: [0.5, 1], size: [200, "
         "400]}}\n");
    Get<Button>("Bar").Select();
    Key("left");  // keys are in use
    const auto after = [&](const char* key) {
        Key(key);
        return Selectable::Selected()->Owner().name + std::to_string(int(Get<Rectangle>("Board/Rows").at.y));
    };
    // Coming from Bar on its own canvas, the first down goes to Below and leaves the board alone.
    // The second finds nothing further down, so it scrolls the board, though that lies above
    // Below.
    EXPECT_EQ(after("down") + after("down"), "Below0Below100");
    // On the way back the board has to be at its beginning before up may leave the canvas for Bar.
    EXPECT_EQ(after("up") + after("up"), "Below0Bar0");
}

TEST_F(TouchingTest, AListMovesWithItsBarWhichKeysPassBy) {
    Show("  - {name: Below, Rectangle: {at: [0, -200]}, Image: {}, Button: {}}\n"
         "  - name: List\n    Rectangle: {size: [220, 200]}\n    Mask: {}\n    Image: {}\n"
         "    ScrollView: {content: Rows, bar: Bar, wheelStep: 100}\n    children:\n"
         "    - {name: Rows, Rectangle: {anchorMin: [0.5, 1], anchorMax: [0.5, 1], pivot: [0.5, 1], size: [180, "
         "400]}}\n"
         "    - {name: Bar, Rectangle: {at: [100, 0], size: [20, 200]}, Image: {}, Slider: {isUpright: true}}\n");
    const Slider& bar = Get<Slider>("List/Bar");
    const auto top = [&] { return Get<Rectangle>("List/Rows").at.y; };
    EXPECT_EQ(bar.value, 1) << "the beginning is above";
    Get<Button>("Below").Select();
    Key("left");  // keys are in use
    Key("down");
    // One step of 100 out of the 200 that can be scrolled, so the bar stands in the middle.
    EXPECT_EQ(bar.value, 0.5f);
    Key("up");
    // The bar is a slider in sight right above, but the arrows scroll the list and never choose
    // it.
    EXPECT_TRUE(Selectable::Selected() == &Get<Button>("Below"));
    EXPECT_EQ(top(), 0);
    // The bar reaches from 260 to 460 in height, so 310 is a quarter from below. Three quarters of
    // 200 are then scrolled, which is 150.
    Press({740, 310});
    Lift();
    EXPECT_EQ(top(), 150) << "a quarter is left below";
}

TEST_F(TouchingTest, ArrowsReadARowInWhichNothingCanBePressed) {
    Show("  - {name: Video, Rectangle: {at: [-200, -200]}, Image: {}, Button: {}}\n"
         "  - {name: Claim, Rectangle: {at: [200, -200]}, Image: {}, Button: {}}\n"
         "  - name: List\n    Rectangle: {size: [400, 100]}\n    Mask: {}\n    Image: {}\n"
         "    ScrollView: {content: Row, isAcross: true, isDown: false, wheelStep: 100}\n    children:\n"
         "    - {name: Row, Rectangle: {anchorMin: [0, 0.5], anchorMax: [0, 0.5], pivot: [0, 0.5], size: [600, "
         "100]}}\n");
    Get<Button>("Claim").Select();
    Key("down");  // keys are in use
    const auto after = [&](const char* key) {
        Key(key);
        return Selectable::Selected()->Owner().name + std::to_string(int(Get<Rectangle>("List/Row").at.x));
    };
    // The row is 600 wide in a list of 400, so it ends after 200. It moves to the left, which
    // makes the numbers negative, and a third press changes nothing.
    EXPECT_EQ(after("right") + after("right") + after("right"), "Claim-100Claim-200Claim-200");
    // Left first goes to Video, as there is something to press on that side. The row moves back
    // only when there is nothing more.
    EXPECT_EQ(after("left") + after("left"), "Video-200Video-100");
}

TEST_F(TouchingTest, KeysReachNothingUnseen) {
    // With alpha 0 the button is there and interactive but can't be seen, which has to be enough
    // for the keys to pass it by.
    Show("  - {name: A, Rectangle: {}, Group: {alpha: 0, blocksTouches: false}, Image: {}, Button: {}}\n");
    Key("down");
    Key("return");
    EXPECT_FALSE(Selectable::Selected());
}

TEST_F(TouchingTest, WhatFillsTheScreenGetsNoFrame) {
    Show("  - {name: All, Rectangle: fill, Image: {}, Button: {}}\n");
    Key("down");
    // The button is selected all the same; it is just the object drawn around it that isn't made.
    EXPECT_TRUE(Selectable::Selected() == &Get<Button>("All"));
    EXPECT_FALSE(FindObject("Focus"));
}

TEST_F(TouchingTest, TheFocusLeavesACanvasThatIsSwitchedOff) {
    Show("  - {name: A, Rectangle: {}, Image: {}, Button: {}}\n");
    Key("down");
    ASSERT_TRUE(Selectable::Selected());
    // Switches off the component and not the object, so the button's object stays active while its
    // canvas no longer counts.
    At("").Get<Canvas>()->SetEnabled(false);
    Key("down");
    EXPECT_FALSE(Selectable::Selected());
}

TEST_F(TouchingTest, AShortListComesToRest) {
    // The content is shorter than the list, and neither height is a whole number, so a rounding
    // rest could keep it springing for ever.
    Show("  - {name: List, Rectangle: {size: [200, 200.7]}, ScrollView: {content: Content}, children:\n"
         "    [{name: Content, Rectangle: {size: [200, 100.3]}}]}\n");
    Frames(100);
    const float before = At("List/Content").at.y;
    int moves = 0;
    Get<ScrollView>("List").moved.Add(&At("List"), [&](Vec2) { ++moves; });
    Frames(100);
    EXPECT_EQ(moves, 0);
    // Compared exactly, as a list at rest must not creep by even the smallest step.
    EXPECT_EQ(At("List/Content").at.y, before);
}

TEST_F(TouchingTest, TheFirstKeyPressesWhatTheScreenChoseButNotWhatWasTouched) {
    Show("  - {name: A, Rectangle: {at: [0, 0]}, Image: {}, Button: {}}\n");
    int clicks = 0;
    Get<Button>("A").clicked.Add(&At("A"), [&] { ++clicks; });
    Key("return");
    EXPECT_FALSE(Selectable::Selected()) << "nothing is chosen yet";
    Get<Button>("A").Select();
    const Ref<Object> curtain = NewObject("Curtain", &At(""));
    curtain->Add<Rectangle>()->SetSize({2000, 2000});
    curtain->Add<Image>();
    // A is selected but lies behind the curtain, so the key must not reach it.
    Key("return");
    EXPECT_EQ(clicks, 0) << "it is still covered";
    curtain->Destroy();
    Frames(1);
    Key("return");
    EXPECT_EQ(clicks, 1);
    Press({640, 360});
    Lift();
    EXPECT_EQ(clicks, 2);
    // The touch before has put the keys out of use. This press brings the focus back into sight,
    // and the next one clicks again.
    Key("return");
    EXPECT_EQ(clicks, 2) << "it only shows where it stands";
    Key("return");
    EXPECT_EQ(clicks, 3);
}

TEST_F(TouchingTest, WhoHasPlayedWithThePadSeesAtOnceWhatAPopupChose) {
    Show("  - {name: Resume, Rectangle: {at: [0, 0]}, Image: {}, Button: {}}\n");
    // The third round shows that the pad is forgotten as soon as the keyboard is used, since what
    // the second round did carries over.
    for (const auto& [key, isSeen] : {std::pair{"escape", false}, {"pad start", true}, {"escape", false}}) {
        // Stands for playing: the key is pressed while the mouse is held, and the button is chosen
        // only after it is let go, as a popup would do.
        global<Input>().CaptureMouse(true);
        Key(key);
        global<Input>().CaptureMouse(false);
        Get<Button>("Resume").Select();
        Frames(1);
        EXPECT_EQ(global<Focus>().IsShown(), isSeen) << key;
    }
}

TEST_F(TouchingTest, AfterATouchBesideEverythingKeysGoOnWhereTheyWere) {
    Show("  - {name: Bar, Rectangle: {at: [-500, 300]}, Image: {}, Button: {}}\n"
         "  - {name: Answer, Rectangle: {at: [0, 0]}, Image: {}, Button: {}}\n");
    Get<Button>("Answer").Select();
    Press({300, 100});
    Lift();
    // The touch hits neither button and takes the focus away. Without that, the key below would
    // prove nothing.
    ASSERT_FALSE(Selectable::Selected());
    Key("down");
    // Bar comes first in the scene, so a fresh start could have led there. Answer shows that the
    // last place is remembered.
    EXPECT_EQ(Selectable::Selected()->Owner().name, "Answer");
}

}
