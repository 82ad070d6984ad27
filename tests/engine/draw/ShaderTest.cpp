/*
 * Runs the shaders that are really shipped. The first test pairs each fragment shader with a
 * vertex shader and expects no faults; the others draw squares and ask for the hue at 32, 18, the
 * middle of the 64 by 36 picture. Most take a picture before and after a single change, so that
 * the change alone explains the new hue.
 */
#include "engine/draw/Shader.h"
#include "PictureTest.h"

using namespace engine;

namespace {

class ShaderTest : public tests::PictureTest {};

TEST_F(ShaderTest, AllThatAreShippedFitTogether) {
    int count = 0;
    // The path is relative, so the tests must run from the folder that holds assets.
    for (const auto& entry : std::filesystem::directory_iterator("assets/shaders")) {
        if (entry.path().extension() != ".frag") continue;
        const std::string name = entry.path().stem().string();
        std::ifstream stream(entry.path());
        const std::string text{std::istreambuf_iterator<char>(stream), {}};
        // The partner is guessed from the source text, and the flat kind goes first. A new shader
        // that has none of these words is tried with "screen".
        const bool isFlat = text.find("paint.glsl") != std::string::npos;
        const bool isMesh =
            text.find("worldNormal") != std::string::npos || text.find("surface.frag") != std::string::npos;
        // The switch can choose other code within a shader, so both ways have to fit.
        for (const bool isThermal : {false, true}) {
            global<GlobalShaderValues>().Switch("INFRA_ON", isThermal);
            EXPECT_TRUE(Shader::Find(name,
                                     isFlat                       ? "paint"
                                     : isMesh || name == "shadow" ? "surface"
                                                                  : "screen",
                                     {}))
                << name;
        }
        ++count;
    }
    // An empty folder would pass all the checks above.
    EXPECT_GT(count, 5);
    EXPECT_EQ(Faults(), std::vector<std::string>());
}

TEST_F(ShaderTest, TheScenesLookReplacesColours) {
    Pixels swapped(1024, 32);  // red for green
    for (int y = 0; y < 32; ++y)
        for (int x = 0; x < 1024; ++x) {
            // The table is 32 tiles side by side: red runs within a tile, green down the rows,
            // blue from tile to tile. Here red and green change places, so the entry for full red,
            // x = 31 and y = 0, holds 0, 255, 0.
            const int parts[] = {y, x % 32, x / 32, 31};
            for (int i = 0; i < 4; ++i) swapped.At(x, y)[i] = static_cast<unsigned char>(parts[i] * 255 / 31);
        }
    MakeCamera();
    Square({1, 0, 0, 1}, {}, 9);
    EXPECT_EQ(HueAt(TakePicture(), 32, 18), "r");
    global<GlobalShaderValues>().Set("_LutTex", Resource<Texture>(Texture::Make(swapped)));
    EXPECT_EQ(HueAt(TakePicture(), 32, 18), "g");
}

TEST_F(ShaderTest, LightMapsAddTheirLight) {
    MakeCamera();
    const auto wall = Square({1, 1, 1, 1}, {}, 9);
    // Replaces the material that glows, so that the wall shows only the light that falls on it.
    wall->materials[0] = Resource<Material>("plain");
    const auto mesh = std::make_shared<Mesh>(*wall->mesh);
    mesh->lightPlaces = mesh->places;
    mesh->Changed();
    wall->mesh = mesh;
    Pixels halves(2, 1);  // red, green
    halves.bytes = {255, 0, 0, 255, 0, 255, 0, 255};
    const auto air = NewObject("air")->Add<Air>();
    air->skyStrength = 0;
    air->lightMaps.emplace_back(Texture::Make(halves));
    EXPECT_EQ(HueAt(TakePicture(), 32, 18), "");
    wall->lightMap = 0;
    // The first two numbers scale the light places and the last two shift them. A scale of 0 puts
    // the whole wall at 0.9, 0.5, inside the green pixel.
    wall->lightPart = {0, 0, 0.9f, 0.5f};
    EXPECT_EQ(HueAt(TakePicture(), 32, 18), "g");
}

TEST_F(ShaderTest, ThermalVisionLooksIntoBodiesNearAndFar) {
    const auto camera = MakeCamera({});
    camera->nearPlane = 3;
    global<GlobalShaderValues>().Switch("INFRA_ON", true);
    const auto skin = Square({1, 1, 1, 1}, {}, 9), organ = Square({1, 1, 1, 1}, {}, 9);
    skin->materials[0] = Resource<Material>("skin");
    organ->materials[0] = Resource<Material>("organ");
    // The near plane is at 3, so the skin stands 0.5, 1.5 and 17 behind it, with the organ 0.3
    // farther.
    for (const float distance : {3.5f, 4.5f, 20.0f}) {
        skin->Owner().at = {0, 0, distance};
        organ->Owner().at = {0, 0, distance + 0.3f};
        // The skin alone comes first, so the white of the second picture can only be the organ
        // showing through.
        organ->SetEnabled(false);
        EXPECT_EQ(HueAt(TakePicture(), 32, 18), "r") << distance;
        organ->SetEnabled(true);
        EXPECT_EQ(HueAt(TakePicture(), 32, 18), "rgb") << distance;
    }
}

}
