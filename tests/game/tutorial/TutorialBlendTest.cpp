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
    const auto lightAt = [](int fromCentre) {
        const Pixels picture = TakePicture();
        return picture.At(picture.width / 2 + fromCentre, picture.height / 2)[0] > 127;
    };
    game::TutorialBlend& shade = Get<game::TutorialBlend>("Shade");
    const Ref<Rectangle> card = At("Card").Get<Rectangle>(), price = At("Price").Get<Rectangle>();
    shade.Show({card}, 1);
    Frames(2);
    EXPECT_TRUE(lightAt(0) && lightAt(150) && !lightAt(300));
    shade.Show({card}, 1, 0, {price});
    Frames(2);
    EXPECT_TRUE(!lightAt(0) && lightAt(150) && !lightAt(300));
}

}
