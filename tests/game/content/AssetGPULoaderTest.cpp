/*
 * Draws single objects and then a whole scene through the loader's own camera, and reads the
 * colour in its target to prove that they were really drawn.
 */
#include "game/content/AssetGPULoader.h"

#include "../../engine/draw/PictureTest.h"

namespace tests {

using namespace game;

class AssetGPULoaderTest : public PictureTest {};

TEST_F(AssetGPULoaderTest, DrawsWhatIsAskedForAndNothingOfItReachesTheScreen) {
    const auto loader = AssetGPULoader::Instance();
    const auto hue = [&] { return HueAt(loader->activeCamera->target->Read(), 16, 16); };
    const auto square = Square({1, 0, 0, 1}, {3, 4, 50}, 3, {0, 180, 0});  // its front towards +z
    // Tried with the switch on and off, because a preload must leave INFRA_ON as it found it.
    for (const bool isHeat : {true, false}) {
        global<GlobalShaderValues>().Switch("INFRA_ON", isHeat);
        loader->PreLoadObject(square->Owner());
        EXPECT_EQ(hue(), "r");
        EXPECT_EQ(global<GlobalShaderValues>().IsOn("INFRA_ON"), isHeat) << "an animal may come at any moment";
    }
    Square({0, 1, 0, 1}, {0, 0, 250}, 80);
    // The preload runs over several frames, and its camera must be off again afterwards.
    loader->Start(loader->PreLoadScene({0, 0, 0}, {0, 0, 0}));
    Frames(3);
    EXPECT_EQ(hue(), "g");
    EXPECT_FALSE(loader->activeCamera->IsEnabled());
    EXPECT_EQ(AssetGPULoader::Instance(), loader);
}

}
