#include "game/audiovisual/ModelPictures.h"

#include "../../engine/draw/PictureTest.h"

namespace tests {

using namespace game;

class ModelPicturesTest : public PictureTest {};

TEST_F(ModelPicturesTest, TakesOneInEachFrame) {
    ModelPictures::Instance();
    Frames(1);
    const auto order = [] {
        const Ref<Object> place = NewObject("place"), eye = NewObject("Camera", &*place);
        const Ref<Camera> camera = eye->Add<Camera>();
        camera->clear = Camera::Clear::Colour;
        camera->colour = {1, 0, 0, 1};
        return ModelPictures::Instance()->Take(place, 8, 8);
    };
    const std::vector<Resource<Texture>> pictures{order(), order(), order()};
    const auto taken = [&] {
        return std::count_if(pictures.begin(), pictures.end(),
                             [](const Resource<Texture>& picture) { return HueAt(picture->Read(), 4, 4) == "r"; });
    };
    EXPECT_EQ(taken(), 1);
    Frames(1);
    EXPECT_EQ(taken(), 2);
    Frames(1);
    EXPECT_EQ(taken(), 3);
    EXPECT_FALSE(FindObject("place"));
}

}
