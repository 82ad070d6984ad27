/*
 * Checks where rectangles end up on the screen, how much work a change costs, and how texts fit
 * their room. Most tests build a scene from text and compare edges with numbers worked out by
 * hand. Place divides by the canvas's scale, so that one table can hold screens of different
 * sizes. The test of the work done instead compares counters that Canvases keeps, taken before and
 * after a few frames. Changes written straight into an object take effect in the next frame, which
 * is why frames are run before most checks.
 */
#include "engine/canvas/CanvasTest.h"

#include <cmath>

namespace tests {

class LayoutTest : public CanvasTest {
protected:
    // Rounds to whole units, so that places which fall on fractions after scaling can be compared
    // as text.
    static std::string Place(const Ref<Object>& object) {  // left, bottom, width, height in units of the canvas
        const float unit = FindObject("Canvas")->Get<Canvas>()->Scale();
        const Area area = object->Get<Rectangle>()->OnScreen();
        std::string text;
        for (const float part : {area.low.x, area.low.y, area.Size().x, area.Size().y})
            text += (text.empty() ? "" : " ") + std::to_string(std::lround(part / unit));
        return text;
    }
};

TEST_F(LayoutTest, RectanglesFollowAnchorsScreensAndLayouts) {
    struct Case {
        const char* name;
        const char* object;  // P, in which the named children are measured
        // The first place is that of P itself, the others are those of the rectangles below it in
        // the order in which they are found. An object without a rectangle, such as G, has no
        // entry.
        std::vector<const char*> places;
        // The canvas is 1280 by 720 units at this size. Otherwise the smaller of the two ratios is
        // the scale and the other side gains room: 2400 by 1080 gives 1.5 and 1600 by 720 units,
        // 1024 by 768 gives 0.8 and 1280 by 960.
        int width = 1280, height = 720;
        // In pixels of the screen, unlike the edges of SafeArea, which are units. On 844 by 390
        // the scale is about 0.542, so 47 pixels are 86.8 units, and with the 48 of the edge the
        // content begins at 135.
        float notch = 0;
    };
    // The row that shares has 500 - 40 for its edges - 20 for its gaps = 440. Its children want
    // 210, and B takes the other 230 on top of its 50. In the narrow row the least sizes use 100
    // of 150, and the 50 left go by what each may lose, here 100 and 100, which gives 125 and 25.
    // In the flow A, a gap and B fill the 180 beside the left edge exactly, so C begins a line,
    // and the height is 30 + 6 + 20.
    const Case cases[] = {
        {"by its pivot, from a corner",
         "  - {name: P, Rectangle: {anchorMin: [1, 0], anchorMax: [1, 0], pivot: [1, 0], at: [-48, 28], size: [336, "
         "104]}}",
         {"896 28 336 104"}},
        {"stretched, less its edges",
         "  - {name: P, Rectangle: {anchorMin: [0, 0], anchorMax: [1, 1], at: [0, 10], size: [-96, -120]}}",
         {"48 70 1184 600"}},
        {"a wide screen adds room at the sides",
         "  - {name: P, Rectangle: {anchorMin: [1, 0], anchorMax: [1, 1], pivot: [1, 0.5], size: [376, 0]}}",
         {"1224 0 376 720"},
         2400,
         1080},
        {"a tall screen adds room above",
         "  - {name: P, Rectangle: {anchorMin: [0, 1], anchorMax: [1, 1], pivot: [0.5, 1], size: [0, 64]}}",
         {"0 896 1280 64"},
         1024,
         768},
        {"a turned and scaled parent takes its children along",
         "  - {name: P, scale: [2, 2, 1], turn: [0, 0, 90], Rectangle: {size: [100, 40]}, children: [{name: A, "
         "Rectangle: "
         "{at: [30, 0], size: [20, 10]}}]}",
         {"600 260 80 200", "630 400 20 40"}},
        {"a notch moves in what keeps away from it",
         "  - {name: P, Rectangle: {}, SafeArea: {left: 48, right: 48}}",
         {"135 0 1289 720"},
         844,
         390,
         47},
        {"an object without a rectangle covers its parent",
         "  - {name: P, Rectangle: {size: [200, 100]}, children: [{name: G, children: [{name: A, Rectangle: "
         "{anchorMin: "
         "[0, 0], anchorMax: [0, 0], pivot: [0, 0], size: [10, 10]}}]}]}",
         {"540 310 200 100", "540 310 10 10"}},
        {"a row shares what is left over",
         "  - {name: P, Rectangle: {size: [500, 80]}, Line: {gap: 10, left: 20, right: 20, fillsHeight: true}, "
         "children: "
         "[{name: A, Rectangle: {}, WantedSize: {wanted: [100, 20]}}, {name: B, Rectangle: {}, WantedSize: {wanted: "
         "[50, "
         "20], share: [1, 0]}}, {name: C, Rectangle: {}, WantedSize: {wanted: [60, 20]}}]}",
         {"390 320 500 80", "410 320 100 80", "520 320 280 80", "810 320 60 80"}},
        {"a row too narrow shrinks towards the least",
         "  - {name: P, Rectangle: {size: [150, 80]}, Line: {}, children: [{name: A, Rectangle: {}, WantedSize: "
         "{least: "
         "[100, 0], wanted: [200, 80]}}, {name: B, Rectangle: {}, WantedSize: {least: [0, 0], wanted: [100, 80]}}]}",
         {"565 320 150 80", "565 320 125 80", "690 320 25 80"}},
        {"a column that fits its content, ignoring one",
         "  - {name: P, Rectangle: {pivot: [0.5, 1], at: [0, 300], size: [200, 0]}, Line: {isColumn: true, gap: 8, "
         "top: "
         "4, bottom: 4}, FitSize: {height: true}, children: [{name: A, Rectangle: {}, WantedSize: {wanted: [200, "
         "72]}}, "
         "{name: X, Rectangle: {size: [10, 10]}, WantedSize: {isIgnored: true}}, {name: B, Rectangle: {}, WantedSize: "
         "{wanted: [100, 30]}}]}",
         {"540 542 200 118", "540 584 200 72", "635 596 10 10", "540 546 100 30"}},
        {"a grid breaks its rows",
         "  - {name: P, Rectangle: {size: [330, 0]}, Grid: {cell: [100, 50], gap: [10, 10]}, FitSize: {height: true}, "
         "children: [{name: A, Rectangle: {}}, {name: B, Rectangle: {}}, {name: C, Rectangle: {}}, {name: D, "
         "Rectangle: "
         "{}}]}",
         {"475 305 330 110", "475 365 100 50", "585 365 100 50", "695 365 100 50", "475 305 100 50"}},
        {"a flow begins a line when the next one has no room, each as high as its highest",
         "  - {name: P, Rectangle: {size: [200, 0]}, Flow: {gap: [10, 6], left: 20}, FitSize: {height: true}, "
         "children: [{name: A, Rectangle: {}, WantedSize: {wanted: [100, 20]}}, {name: B, Rectangle: {}, WantedSize: "
         "{wanted: [70, 30]}}, {name: C, Rectangle: {}, WantedSize: {wanted: [90, 20]}}]}",
         {"540 332 200 56", "560 368 100 20", "670 358 70 30", "560 332 90 20"}},
    };
    for (const Case& one : cases) {
        Restart();
        global<Device>().width = one.width;
        global<Device>().height = one.height;
        // Set in each round, also to 0, so that no case depends on the notch of another.
        global<Device>().safeLeft = global<Device>().safeRight = one.notch;
        Show(one.object);
        std::vector<Ref<Object>> measured = {&At("P")};
        // P is already first in the list, so it is skipped here should the search return it too.
        for (const auto& rectangle : At("P").GetAllBelow<Rectangle>())
            if (&rectangle->Owner() != &At("P")) measured.emplace_back(rectangle->Owner());
        // Has to stop the test, since the loop below uses one index for both lists.
        ASSERT_EQ(measured.size(), one.places.size()) << one.name;
        for (std::size_t i = 0; i < measured.size(); ++i)
            EXPECT_EQ(Place(measured[i]), one.places[i]) << one.name << ": " << measured[i]->name;
        EXPECT_EQ(Faults(), std::vector<std::string>()) << one.name;
    }
}

TEST_F(LayoutTest, OnlyWhatChangesIsWorkedOn) {
    std::string rows = "  - name: List\n    Rectangle: {size: [400, 900]}\n    Line: {isColumn: true}\n    children:\n";
    for (int i = 0; i < 20; ++i)
        rows += "    - {name: R" + std::to_string(i) + ", Rectangle: {}, Label: {text: one line}}\n";
    Show(rows + "  - {name: Alone, Rectangle: {}, Label: {text: a}}\n");
    // Lets the new scene settle, so that its first layout and drawing are not counted below.
    Frames(3);
    Canvases& canvases = global<Canvases>();
    // Each call returns the work done since the one before, because exchange stores the present
    // counts while handing back the old ones. The first call counts from the line where the lambda
    // is made.
    const auto since = [&, before = canvases.counts]() mutable {
        const auto from = std::exchange(before, canvases.counts);
        return std::pair(before.laidOut - from.laidOut, before.drawn - from.drawn);
    };
    // A const lambda that is mutable can't be called, so the calls go to this copy, which carries
    // its own counts.
    auto worked = since;
    Frames(3);
    EXPECT_EQ(worked(), std::pair(0, 0)) << "nothing changed";
    Get<Label>("Alone").SetText("b");
    Frames(1);
    EXPECT_EQ(worked(), std::pair(0, 1)) << "no layout depends on this text";
    // The second line makes R10 higher. It is drawn again itself, and so are R11 to R19, which
    // makes ten.
    Get<Label>("List/R10").SetText("one\ntwo");
    Frames(1);
    EXPECT_EQ(worked().second, 10) << "the rows below it move";
    // Written without telling anyone, so the canvas has to notice it by itself. Of the three
    // frames, one lays out and two draw.
    At("Alone").scale = {2, 2, 1};
    Frames(3);
    EXPECT_EQ(worked(), std::pair(1, 2)) << "transforms need no call; what has come to rest is drawn once more";
    // The last row is taken on purpose: no other row stands below it, so none moves up.
    At("List/R19").Destroy();
    Frames(1);
    EXPECT_EQ(worked().second, 0) << "the others look as before";
}

TEST_F(LayoutTest, MovingAnObjectMovesItsRectangle) {
    Show("  - {name: A, Rectangle: {at: [10, 20], size: [100, 50]}}\n"
         "  - {name: B, Rectangle: {anchorMin: [0, 0], anchorMax: [0, 0], size: [50, 50]}}\n"
         "  - {name: Row, Rectangle: {size: [300, 50]}, Line: {setsWidth: false}}\n");
    // The place is given on the screen, while at counts from the anchor in the middle: 740 - 640
    // and 460 - 360 give (100, 100).
    At("A").SetPosition({740, 460, 0});
    Frames(1);
    EXPECT_EQ(Get<Rectangle>("A").at, (Vec2{100, 100}));
    // Unlike SetPosition above, its result can be read without a frame in between.
    Get<Rectangle>("A").MoveTo({640, 360});
    EXPECT_EQ(Get<Rectangle>("A").OnScreen().Centre(), (Vec2{640, 360}));
    EXPECT_EQ(Get<Rectangle>("A").ToLocal({650, 355}), (Vec2{10, -5}));

    // B is anchored in a corner and has another size, so at has to be worked out anew for the
    // place on the screen to stay the same.
    At("A").SetParent(&At("B"));
    Frames(1);
    EXPECT_EQ(Get<Rectangle>("B/A").OnScreen().Centre(), (Vec2{640, 360})) << "it stays where it is";
    At("B/A").SetParent(&At("Row"));
    Frames(1);
    // The row is 300 wide around 640, so its first child begins at 490, wherever it was before.
    EXPECT_EQ(Get<Rectangle>("Row/A").OnScreen().low.x, 490) << "but for a place in a row";
}

TEST_F(LayoutTest, TextsWrapThenShrinkAndKeepTheirWordsWhole) {
    struct Case {
        const char *name, *fields;
        int lines;
        float height;  // of a letter, measured by the caret
    };
    // At size 20 a caret is 23.4 high, about 1.17 times the size, so the heights tell which size
    // was chosen. 18.75 is size 16, where the text with dots stops at its smallest. 11.7 is size
    // 10, below the smallest of 16, as the text without dots has to fit in some way.
    const Case cases[] = {
        {"it fits", "size: 20, smallest: 10, text: Hunt", 1, 23.4f},
        {"wrapping comes before shrinking", "size: 20, smallest: 10, text: Take the shot", 2, 23.4f},
        {"no word is cut while the text can shrink", "size: 20, smallest: 10, text: Ausrüstungswert", 1, 12.3f},
        {"one line shrinks to the width", "size: 20, smallest: 10, wraps: false, text: Take the shot", 1, 15.8f},
        {"without room it shrinks on", "size: 20, smallest: 16, wraps: false, text: Take the shot now", 1, 11.7f},
        {"or ends with dots", "size: 20, smallest: 16, wraps: false, overflow: Dots, text: Take the shot", 1, 18.75f},
    };
    for (const Case& one : cases) {
        Restart();
        Show(std::string("  - {name: T, Rectangle: {size: [72, 50]}, Label: {") + one.fields + "}}\n");
        const Label& label = Get<Label>("T");
        EXPECT_EQ(label.LineCount(), one.lines) << one.name;
        EXPECT_NEAR(label.CaretAt(0).Size().y, one.height, 0.35f) << one.name;
    }
}

}
