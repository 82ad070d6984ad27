/*
 * Checks that ModelPictures::Take hands out a texture at once and fills it in a later frame, from
 * a place that the given function builds. Several orders are worked off one per frame, and the
 * places are gone afterwards. The level's global shader values must not tint a picture, nor be
 * lost through taking it.
 */
#include "game/audiovisual/ModelPictures.h"

#include "../../engine/draw/PictureTest.h"

namespace tests {

using namespace game;

class ModelPicturesTest : public PictureTest {};

TEST_F(ModelPicturesTest, TakesOneInEachFrameOnceTheirPageStands) {
    const auto order = [] {
        const auto makePlace = [] {
            const Ref<Object> place = NewObject("place"), eye = NewObject("Camera", &*place);
            const Ref<Camera> camera = eye->Add<Camera>();
            camera->clear = Camera::Clear::Colour;
            // The camera sees nothing but its own clear colour, so a red pixel proves that this
            // picture has been taken.
            camera->colour = {1, 0, 0, 1};
            return place;
        };
        return ModelPictures::Take(makePlace, 8, 8);
    };
    const std::vector<Resource<Texture>> pictures{order(), order(), order()};
    const auto taken = [&] {
        return std::count_if(pictures.begin(), pictures.end(),
                             [](const Resource<Texture>& picture) { return HueAt(picture->Read(), 4, 4) == "r"; });
    };
    Frames(2);
    EXPECT_EQ(taken(), 0);
    while (taken() == 0) Frames(1);
    // The first is there when the wait ends; one more frame gives two, and another three.
    for (int count = 1; count <= 3; ++count) {
        EXPECT_EQ(taken(), count);
        Frames(1);
    }
    EXPECT_FALSE(FindObject("place"));
}

TEST_F(ModelPicturesTest, ShowsTheModelsOwnColoursInALevelOfOtherColours) {
    const auto black = Texture::Make(Pixels(1024, 32));
    global<GlobalShaderValues>().Set("_LutTex", Resource<Texture>(black));
    // Both the level's colour table and heat vision are on while the picture is taken, and both
    // are checked again below.
    global<GlobalShaderValues>().Switch("INFRA_ON", true);
    const auto makePlace = [] {
        const Ref<Object> place = NewObject("place");
        Square({1, 0, 0, 1}, {0, 0, 2}, 9)->Owner().SetParent(place);
        NewObject("Camera", &*place)->Add<Camera>()->clear = Camera::Clear::Colour;
        return place;
    };
    const Resource<Texture> picture = ModelPictures::Take(makePlace, 8, 8);
    Frames(20);
    EXPECT_EQ(HueAt(picture->Read(), 4, 4), "r");
    EXPECT_EQ(global<GlobalShaderValues>().Get<Resource<Texture>>("_LutTex"), black) << "the level keeps its own";
    EXPECT_TRUE(global<GlobalShaderValues>().IsOn("INFRA_ON"));
}

}
