/*
 * Draws small meshes into a picture of 8 by 4 pixels and reads single pixels back. The drawing is
 * handed to the on-screen painters as a function that holds the test's locals by reference. It
 * runs when TakePicture draws, so those locals must outlive the last picture, and what changes
 * between two pictures shows in the second. The last test leaves drawing aside and sends a picture
 * through a file.
 */
#include "engine/draw/Paint.h"
#include "WholeEngine.h"
#include "engine/draw/Screen.h"
#include "engine/program/Device.h"

using namespace engine;

namespace {

class PaintTest : public tests::WholeEngine {
protected:
    PaintTest() {
        global<Device>().width = 8;
        global<Device>().height = 4;
        Pixels two(1, 2);  // red above blue
        // Four bytes a pixel, row 0 first.
        two.bytes = {255, 0, 0, 255, 0, 0, 255, 255};
        picture = Texture::Make(two);
        picture->isShrunk = false;
    }
    static std::string ColourAt(const Pixels& pixels, int x, int y) {
        const unsigned char* at = pixels.At(x, y);
        return std::to_string(at[0]) + " " + std::to_string(at[1]) + " " + std::to_string(at[2]);
    }
    static PaintMesh Square(float left, float low, float right, float high) {
        PaintMesh mesh;
        mesh.AddQuad({{{{left, low, 0}, {0, 0}},
                       {{right, low, 0}, {1, 0}},
                       {{right, high, 0}, {1, 1}},
                       {{left, high, 0}, {0, 1}}}});
        return mesh;
    }
    std::shared_ptr<Texture> picture;
};

TEST_F(PaintTest, PicturesStandUprightAndStayWithinTheirClip) {
    const PaintMesh mesh = Square(0, 0, 8, 4);
    global<Painters>().onScreen.Add(nullptr, [&] {
        Paint{.toScreen = PixelsToScreen({8, 4}), .picture = &*picture, .clip = Paint::Clip{0, 0, 4, 4}}.Draw(mesh);
    });
    const Pixels pixels = TakePicture();
    ASSERT_EQ(pixels.width, 8);
    EXPECT_EQ(ColourAt(pixels, 1, 0), "255 0 0");
    EXPECT_EQ(ColourAt(pixels, 1, 3), "0 0 255");
    // The mesh spans all 8 columns but the clip ends at 4, so column 5 stays black.
    EXPECT_EQ(ColourAt(pixels, 5, 0), "0 0 0");
}

TEST_F(PaintTest, ChangedMeshesAndTexturesAreDrawnAnew) {
    PaintMesh mesh = Square(0, 0, 2, 4);
    global<Painters>().onScreen.Add(
        nullptr, [&] { Paint{.toScreen = PixelsToScreen({8, 4}), .picture = &*picture}.Draw(mesh); });
    EXPECT_EQ(ColourAt(TakePicture(), 6, 0), "0 0 0");
    // The painter refers to this same mesh object, so it isn't added again. Whatever was kept for
    // the mesh from the first picture must give way to the new corners.
    mesh = Square(4, 0, 8, 4);
    Pixels green(1, 1);
    green.bytes = {0, 255, 0, 255};
    // Covers just the pixel at 0, 0. The other one stays blue, so row 0 turns green and row 3
    // doesn't.
    picture->ReplacePart(0, 0, green);
    const Pixels pixels = TakePicture();
    EXPECT_EQ(ColourAt(pixels, 1, 0), "0 0 0");
    EXPECT_EQ(ColourAt(pixels, 6, 0), "0 255 0");
    EXPECT_EQ(ColourAt(pixels, 6, 3), "0 0 255");
}

TEST_F(PaintTest, AFaultyShaderIsNamedWithItsLineAndTheRestGoesOn) {
    std::filesystem::create_directories(folder / "shaders");
    // The bad call stands on the fourth line of this file, after the include, an empty line and
    // the start of main. The lines that the include brings in must not shift that number.
    std::ofstream(folder / "shaders/broken.frag")
        << "#include \"paint.glsl\"\n\nvoid main() {\n    shown(nothing);\n}\n";
    std::ofstream(folder / "shaders/torn.frag") << "#include \"none.glsl\"\n";
    Material broken, torn;
    broken.shader = "broken";
    torn.shader = "torn";
    const PaintMesh mesh = Square(0, 0, 8, 4);
    global<Painters>().onScreen.Add(nullptr, [&] {
        const Matrix toScreen = PixelsToScreen({8, 4});
        // Each one is drawn twice, yet four failed draws must leave only two faults, in the order
        // of first use.
        for (const Material* faulty : {&broken, &torn, &broken, &torn})
            Paint{.toScreen = toScreen, .material = faulty}.Draw(mesh);
        // Comes after the faulty ones and must still be drawn: white in columns 0 and 1, where the
        // clip lets it through.
        Paint{.toScreen = toScreen, .clip = Paint::Clip{0, 0, 2, 4}}.Draw(mesh);
    });
    const Pixels pixels = TakePicture();
    EXPECT_EQ(ColourAt(pixels, 1, 1), "255 255 255");
    EXPECT_EQ(ColourAt(pixels, 4, 1), "0 0 0");
    ASSERT_EQ(Faults().size(), 2u);
    EXPECT_TRUE(Faults()[0].starts_with("shaders/broken.frag:4: ")) << Faults()[0];
    EXPECT_EQ(Faults()[1], "no shader shaders/none.glsl");
}

TEST_F(PaintTest, PicturesAreSavedAndReadAndDamagedOnesAreNamed) {
    Pixels pixels(3, 2);
    // 3 x 2 pixels make 24 bytes, from 0 to 230, so no two are alike and a swapped row or channel
    // would show.
    for (std::size_t i = 0; i < pixels.bytes.size(); ++i) pixels.bytes[i] = static_cast<unsigned char>(i * 10);
    SavePicture(pixels, folder / "textures/whole.png");
    EXPECT_EQ(Resource<Texture>("whole")->Read().bytes, pixels.bytes);
    std::filesystem::copy(folder / "textures/whole.png", folder / "textures/cut.png");
    // The signature and header of a PNG take 33 bytes, so 40 keep the picture's size but none of
    // its pixels.
    std::filesystem::resize_file(folder / "textures/cut.png", 40);
    EXPECT_FALSE(Resource<Texture>("cut"));
    ASSERT_EQ(Faults().size(), 1u);
    EXPECT_TRUE(Faults()[0].starts_with("textures/cut.png: no readable picture: ")) << Faults()[0];
}

}
