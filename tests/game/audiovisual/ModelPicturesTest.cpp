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
    for (int count = 1; count <= 3; ++count) {
        EXPECT_EQ(taken(), count);
        Frames(1);
    }
    EXPECT_FALSE(FindObject("place"));
}

}
