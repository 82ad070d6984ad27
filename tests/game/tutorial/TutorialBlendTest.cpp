/*
 * Checks, by reading pixels of the drawn picture, what the tutorial's shade darkens, keeps light
 * and blurs. Show is given the rectangles to keep light, the darkness and, as its last argument,
 * rectangles to keep dark; the picture is taken a few frames later. BeginAnew separates one step
 * from the next, so that the blurred background is taken afresh.
 */
#include "game/tutorial/TutorialBlend.h"

#include "engine/canvas/CanvasTest.h"
#include "engine/draw/Screen.h"

namespace tests {

class TutorialBlendTest : public CanvasTest {};

TEST_F(TutorialBlendTest, OnlyWhatAStepIsAboutStaysLight) {
    Show("  - {name: Ground, Rectangle: fill, Image: {}}\n"
         "  - {name: Card, Rectangle: {size: [400, 400]}, Image: {}}\n"
         "  - {name: Price, Rectangle: {size: [100, 100]}, Image: {}}\n"
         "  - {name: Shade, Rectangle: fill, TutorialBlend: {colour: '000000', ring: ../Ring}}\n"
         "  - {name: Ring, Rectangle: {}}\n");
    // Along the middle row, 0 falls on Price (50 to each side), 150 on Card beside Price (200 to
    // each side) and 300 on the ground alone.
    const auto lightAt = [](int fromCentre) {
        const Pixels picture = TakePicture();
        return picture.At(picture.width / 2 + fromCentre, picture.height / 2)[0] > 127;
    };
    game::TutorialBlend& shade = Get<game::TutorialBlend>("Shade");
    const Ref<Rectangle> card = At("Card").Get<Rectangle>(), price = At("Price").Get<Rectangle>();
    shade.Show({card}, 1);
    Frames(2);
    EXPECT_TRUE(lightAt(0) && lightAt(150) && !lightAt(300));
    // Price lies inside Card and is named in both lists' area, so this shows that dark wins over
    // light.
    shade.Show({card}, 1, 0, {price});
    Frames(2);
    EXPECT_TRUE(!lightAt(0) && lightAt(150) && !lightAt(300));
    shade.Show({}, 1, 0, {price});
    Frames(2);
    EXPECT_TRUE(!lightAt(0) && !lightAt(150)) << "what is to be dark shades the rest as well";
    // With nothing to keep light or dark there is no shade at all.
    shade.Show({});
    Frames(2);
    EXPECT_TRUE(lightAt(0) && lightAt(150));
}

TEST_F(TutorialBlendTest, WhatLiesInTheShadeMayBeOutOfFocus) {
    // The ground is black here and the card light, so light beyond the card's edge can only come
    // from the blur.
    Show("  - {name: Ground, Rectangle: fill, Image: {colour: '000000'}}\n"
         "  - {name: Card, Rectangle: {size: [400, 400]}, Image: {}}\n"
         "  - {name: Price, Rectangle: {size: [100, 100]}, Image: {}}\n"
         "  - name: Lesson\n"
         "    Rectangle: fill\n"
         "    Group: {}\n"
         "    children:\n"
         "    - {name: Shade, Rectangle: fill, TutorialBlend: {colour: '000000', lesson: .., ring: ../Ring}}\n"
         "    - {name: Ring, Rectangle: {}}\n"
         "    - {name: Cloud, active: false, Rectangle: {at: [120, 0], size: [20, 20]}, Image: {}}\n");
    global<Screen>().isWatched = true;
    game::TutorialBlend& shade = Get<game::TutorialBlend>("Lesson/Shade");
    for (const auto& [isSoft, darkness] : {std::pair{false, 0.5f}, {true, 0.5f}, {true, 0.f}}) {
        shade.enableBlur = isSoft;
        // Taking the shade away for a frame lets each round start without what the last one left.
        shade.Show({});
        Frames(1);
        shade.Show({At("Price").Get<Rectangle>()}, darkness);
        Frames(4);
        const Pixels picture = TakePicture();
        // Card ends 200 from the middle, so 203 is just outside it: black when sharp, lit by the
        // smeared edge when soft.
        const int besideCard = picture.At(picture.width / 2 + 203, picture.height / 2)[0];
        EXPECT_EQ(besideCard > 10, isSoft) << besideCard;
        EXPECT_GT(picture.At(picture.width / 2, picture.height / 2)[0], 250) << "what the step is about stays as it is";
        // 120 is on Card but outside Price. At darkness 0.5 about 127 of 255 remains, at 0 all of
        // it; the blur changes nothing here because the card is even all around.
        EXPECT_NEAR(picture.At(picture.width / 2 + 120, picture.height / 2)[0], 255 * (1 - darkness), 3);
    }
    // The blur is still on from the last round. Without Card, light at 120 could come only from an
    // old background or from Cloud, which covers 110 to 130 and belongs to the lesson itself.
    At("Card").SetActive(false);
    At("Lesson/Cloud").SetActive(true);
    shade.BeginAnew();
    shade.Show({At("Price").Get<Rectangle>()}, 0.5f);
    Frames(4);
    // Cloud goes before the picture is taken, so it could be seen only if it had got into the
    // blurred background.
    At("Lesson/Cloud").SetActive(false);
    Frames(1);
    const Pixels picture = TakePicture();
    EXPECT_LT(picture.At(picture.width / 2 + 120, picture.height / 2)[0], 10)
        << "the next step shows what stands now, without its own words";

    shade.BeginAnew();
    // Price slides from 140 to 0 in steps of 20 and covers 120 until its shift falls below 80. A
    // background taken on the way would leave a light spot there.
    for (int way = 7; way >= 0; --way) {
        At("Price").Get<Rectangle>()->Shift({float(way) * 20, 0});
        shade.Show({At("Price").Get<Rectangle>()}, 0.5f);
        Frames(1);
    }
    Frames(4);
    const Pixels after = TakePicture();
    EXPECT_LT(after.At(after.width / 2 + 120, after.height / 2)[0], 10) << "what slides in is seen once, at its place";
}

}
