// Pictures are looked at where a fault shows: at single pixels.
#include "engine/canvas/CanvasTest.h"
#include "engine/draw/Screen.h"
#include "engine/program/JourneyWords.h"

namespace tests {

// The picture is 1280 by 720 with the canvas's zero at its middle, so an object at [-500, 0] is
// looked for at pixel 140, 360.
class GraphicsTest : public CanvasTest {
protected:
    // The colour at a place counted from the lower left corner, as hexadecimal digits.
    static std::string Colour(const Pixels& picture, int x, int y) {
        // `Pixels` counts its rows from the top, so y is turned over here.
        const unsigned char* pixel = picture.At(x, picture.height - 1 - y);
        char text[7];
        std::snprintf(text, sizeof text, "%02X%02X%02X", pixel[0], pixel[1], pixel[2]);
        return text;
    }
    // Looks at red alone, enough for white on black. The low edges belong to the area, the high
    // ones don't.
    static int CountLight(const Pixels& picture, Area area) {
        int count = 0;
        for (int y = int(area.low.y); y < int(area.high.y); ++y)
            for (int x = int(area.low.x); x < int(area.high.x); ++x)
                count += picture.At(x, picture.height - 1 - y)[0] > 127;
        return count;
    }
};

TEST_F(GraphicsTest, ColoursBordersFillsAndMasks) {
    Show("  - {name: Plain, Rectangle: {at: [-500, 0], size: [100, 100]}, Image: {colour: FF8000}}\n"
         "  - {name: Faded, Rectangle: {at: [-300, 0], size: [100, 100]}, Group: {alpha: 0.5}, children: [{name: A, "
         "Rectangle: {}, Image: {colour: FFFFFF}}]}\n"
         "  - {name: Filled, Rectangle: {at: [-100, 0], size: [100, 100]}, Image: {kind: Filled, fill: Clockwise, "
         "fillAmount: 0.25}}\n"
         "  - {name: Sliced, Rectangle: {at: [100, 0], size: [160, 100]}, Image: {sprite: parts/plate, kind: Sliced}}\n"
         "  - {name: Masked, Rectangle: {at: [300, 0], size: [40, 40]}, Mask: {}, children: [{name: A, turn: [0, 0, "
         "45], "
         "Rectangle: {}, Image: {}}]}\n"
         "  - {name: Grey, Rectangle: {at: [500, 0], size: [100, 100]}, Image: {colour: FF0000, effect: [1, 0]}}\n"
         "  - {name: Thin, Rectangle: {at: [0, 200], size: [0.3, 50]}, Image: {}}\n");
    const Pixels picture = TakePicture();
    EXPECT_EQ(Colour(picture, 140, 360), "FF8000");
    // White at half alpha over black: half of 255, rounded up, is 128, or 80.
    EXPECT_EQ(Colour(picture, 340, 360), "808080");
    // The square's middle is 540, 360. A quarter clockwise from the top fills the upper right
    // alone; the lower right and upper left stay black.
    EXPECT_EQ(Colour(picture, 560, 380) + Colour(picture, 560, 340) + Colour(picture, 520, 380), "FFFFFF000000000000");
    // The plate covers 660 to 820 and 310 to 410. Two pixels in from its corner is cut away,
    // fifteen pixels in is filled.
    EXPECT_EQ(Colour(picture, 662, 408) + Colour(picture, 675, 408) + Colour(picture, 817, 312), "000000FFFFFF000000")
        << "its cut corners keep their size";
    // The mask ends at 960, so 965 must be black although the turned child reaches past it.
    EXPECT_EQ(Colour(picture, 940, 360) + Colour(picture, 965, 360), "FFFFFF000000");
    // 4C is 76, which is 0.299 of 255, the usual weight of red in brightness.
    EXPECT_EQ(Colour(picture, 1140, 360), "4C4C4C");
    // The area holds 40 rows of the line, and one light pixel in each makes 40.
    EXPECT_EQ(CountLight(picture, {{630, 540}, {650, 580}}), 40) << "the thinnest line is one pixel wide";
}

TEST_F(GraphicsTest, TextIsSharpAtEveryScaleAndFollowsItsLanguage) {
    Show("  - {name: T, Rectangle: {size: [600, 100]}, Label: {text: Hi, size: 60, isBold: true}}\n");
    const auto light = [] { return CountLight(TakePicture(), {{340, 310}, {940, 410}}); };
    const int before = light();
    EXPECT_GT(before, 500);
    At("T").scale = {2, 2, 1};
    Frames(2);
    const Pixels large = TakePicture();
    int grey = 0;  // a row through both stems
    // H has two upright strokes and i has one, which makes six edges with at most one grey pixel
    // each. Letters merely stretched from the smaller size would have wider ones.
    for (int x = 500; x < 780; ++x) grey += large.At(x, 380)[0] > 20 && large.At(x, 380)[0] < 235;
    EXPECT_LE(grey, 6) << "edges are one pixel wide, not stretched";
    At("T").scale = {1, 1, 1};
    Get<Label>("T").SetText("<size=1>.</size>");
    Get<Label>("T").isUpperCase = true;
    Get<Label>("T").SetText("ıi");
    Frames(1);
    const std::string english = Get<Label>("T").PlainText();
    global<TextLanguage>().code = "tr";
    Frames(1);
    EXPECT_EQ(english + Get<Label>("T").PlainText(), "IIIİ");
    global<TextLanguage>().englishNames = {"Magpie"};
    Get<Label>("T").SetText("Magpie için");
    Frames(1);
    EXPECT_EQ(Get<Label>("T").PlainText(), "MAGPIE İÇİN");
}

// A hidden label misses two things here: its letters are pushed out by others, and the language
// changes. Both must be made good when it is shown again.
TEST_F(GraphicsTest, WhatWasHiddenIsNotOutOfDate) {
    Show("  - {name: T, Rectangle: {at: [0, 200], size: [600, 100]}, Label: {text: Wait it, size: 60, isUpperCase: "
         "true}}\n"
         "  - {name: Many, Rectangle: {at: [0, -100], size: [1200, 400]}, Label: {text: "
         "}}\n");
    const auto light = [] { return CountLight(TakePicture(), {{340, 510}, {940, 610}}); };
    const int before = light();
    At("T").SetActive(false);
    // Each size needs letters of its own, so 300 sizes ask for ever more room while the first
    // label isn't drawn.
    for (int size = 100; size < 400; ++size) {  // more large letters than there is room for
        Get<Label>("Many").size = float(size);
        Get<Label>("Many").SetText("@M" + std::to_string(size));
        Frames(1);
    }
    Get<Label>("Many").SetText("");
    At("T").SetActive(true);
    Frames(1);
    EXPECT_EQ(light(), before) << "its letters had to make room";
    At("T").SetActive(false);
    global<TextLanguage>().code = "tr";
    Frames(1);
    At("T").SetActive(true);
    Frames(1);
    // Turkish capitals give "Wait it" two dotted letters, hence more light pixels than before.
    EXPECT_GT(light(), before + 20) << "the dots on the capital i";
}

TEST_F(GraphicsTest, FaultyPicturesAreNamedAndLeftOut) {
    std::filesystem::create_directories(folder / "textures");
    std::ofstream(folder / "textures/Bad.png") << "no picture";
    // Loaded without `Show`, which would fail on the faults wanted here.
    WriteFile("scenes/Shown", "- name: Canvas\n  Rectangle: {}\n  Canvas: {}\n  children:\n"
                              "  - {name: A, Rectangle: {}, Image: {sprite: Bad}}\n"
                              "  - {name: B, Rectangle: {at: [200, 0]}, Image: {sprite: icons/none}}\n"
                              "  - {name: C, Rectangle: {at: [400, 0]}, RawImage: {texture: Bad}}\n"
                              "  - {name: D, Rectangle: {at: [-200, 0]}, Image: {colour: 00FF00}}\n");
    global<Scenes>().Load("Shown");
    Frames(1);
    const Pixels picture = TakePicture();
    EXPECT_EQ(Colour(picture, 440, 360), "00FF00") << "the others are drawn";
    EXPECT_EQ(Colour(picture, 640, 360) + Colour(picture, 840, 360) + Colour(picture, 1040, 360), "000000000000000000");
    ASSERT_FALSE(Faults().empty());
    for (const std::string& fault : Faults())
        EXPECT_TRUE(fault.starts_with("scenes/Shown.yaml:5: 'Canvas/A': Image.sprite: textures/Bad.png: ")) << fault;
}

// Drawing and touching must agree about a canvas that is turned and seen in perspective. At a
// scale of 0.01 its 300 by 200 units are 3 by 2 in the world.
TEST_F(GraphicsTest, ACanvasInTheWorldIsTouchedWhereItIsSeen) {
    WriteFile("scenes/Shown", "- {name: MainCamera, at: [0, 1, -5], turn: [5, 0, 0], Camera: {clear: Colour}}\n"
                              "- name: Canvas\n  at: [1, 1, 0]\n  turn: [0, 40, 0]\n  scale: [0.01, 0.01, 0.01]\n"
                              "  Rectangle: {size: [300, 200]}\n  Canvas: {place: World}\n  children:\n"
                              "  - {name: A, Rectangle: {at: [100, 50], size: [40, 40]}, Image: {colour: 00FF00}}\n");
    global<Scenes>().Load("Shown");
    Frames(1);
    const Vec2 middle = Get<Rectangle>("A").OnScreen().Centre();
    EXPECT_EQ(Colour(TakePicture(), int(middle.x), int(middle.y)), "00FF00");
    EXPECT_EQ(ObjectUnder(middle), &At("A"));
    // Sixty pixels to the left is past the edge of A, where nothing takes the touch.
    EXPECT_FALSE(ObjectUnder(middle - Vec2{60, 0}));
}

TEST_F(GraphicsTest, APartComesInFrontOnceItsCanvasHasAnOrderOfItsOwn) {
    Show("  - {name: Below, Rectangle: {}, Canvas: {order: 1}, Image: {colour: FF0000}}\n"
         "  - {name: Above, Rectangle: {}, Image: {colour: 00FF00}}\n");
    const Vec2 middle = Get<Rectangle>("Below").OnScreen().Centre();
    // `order: 1` counts only while `hasOwnOrder` is set; otherwise the later sibling covers the
    // earlier. Going back to false checks that the old order returns.
    for (const bool isInFront : {false, true, false}) {
        Get<Canvas>("Below").hasOwnOrder = isInFront;
        // The field is set directly, so the canvas has to be told.
        Get<Canvas>("Below").Changed();
        Frames(1);
        EXPECT_EQ(Colour(TakePicture(), int(middle.x), int(middle.y)), isInFront ? "FF0000" : "00FF00");
    }
}

TEST_F(GraphicsTest, ACameraSeesTheMasksAmongAMenuAlone) {
    Show("  - name: Button\n    Rectangle: {at: [-320, 180]}\n    Image: {colour: FF0000}\n    children:\n"
         "    - {name: Mask, Rectangle: {at: [100, 0]}, Canvas: {place: Camera, hasOwnOrder: true, takesTouches: "
         "false}, Image: {colour: 00FF00}}\n");
    const Ref<Camera> camera = NewObject("MaskCamera")->Add<Camera>();
    camera->clear = Camera::Clear::Colour;
    camera->colour = {0, 0, 0, 0};
    // A quarter of the screen each way: screen pixel 320, 540 is 80, 135 here, and 420 becomes
    // 105.
    camera->target = Texture::MakeTarget(320, 180);
    Get<Canvas>("Button/Mask").camera = camera;
    Frames(1);
    const Pixels screen = TakePicture(), masks = camera->target->Read();
    // Each part shows in one picture only: the button on the screen, the mask in the camera's
    // target.
    EXPECT_EQ(Colour(screen, 320, 540) + Colour(screen, 420, 540), "FF0000000000");
    EXPECT_EQ(Colour(masks, 80, 135) + Colour(masks, 105, 135), "00000000FF00");
    // The same pixel as 80, 135 above, with its row counted from the top: 180 - 1 - 135 = 44. Its
    // alpha stays at the clear colour's zero.
    EXPECT_EQ(masks.At(80, 44)[3], 0) << "what is open lets through";
}

TEST_F(GraphicsTest, AJourneysPictureHoldsWhatAppearsInItsOwnFrame) {
    Show("  - {name: Old, Rectangle: {at: [-300, 0]}, Image: {colour: FF0000}}\n"
         "  - {name: New, active: false, Rectangle: {at: [300, 0]}, Image: {colour: 00FF00}}\n");
    At("New").SetActive(true);
    // Lays out early, with no frame between showing the object and saving. The picture must still
    // hold it.
    Get<Rectangle>("New").OnScreen();  // as a step does that waits for it
    global<JourneyState>().picturesFolder = folder;
    SaveJourneyPicture("now");
    std::ostringstream bytes;
    bytes << std::ifstream(folder / "now.png", std::ios::binary).rdbuf();
    const Pixels picture = ReadPicture(bytes.str());
    EXPECT_EQ(Colour(picture, 340, 360) + Colour(picture, 940, 360), "FF000000FF00");
}

}
