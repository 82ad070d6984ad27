// What a journey through the yard can't see: that hits, pictures and sounds agree with the scene.
#include "WholeEngine.h"

#include "engine/audio/SoundSource.h"
#include "engine/canvas/Rectangle.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"

namespace tests {

// The yard's own folder goes in front of the other assets, and Restart() makes the engine start
// with it before the scene is loaded.
class YardTest : public WholeEngine {
protected:
    YardTest() {
        setup.assets.insert(setup.assets.begin(), "tests/yard");
        Restart();
        global<Scenes>().Load("Yard");
        Frames(1);
    }
    static void Show(const char* name, bool isShown) { FindObject("World")->FindChild(name)->SetActive(isShown); }
};

TEST_F(YardTest, TheDrawnAnimalStandsWhereItsPosedVerticesAre) {
    // Five seconds of play take the animal well into its movement, so a picture of its resting
    // pose wouldn't match.
    Frames(300, 1 / 60.0);
    FindObject("Menu")->SetActive(false);
    Show("Ground", false);
    const Ref<Object> animal = FindObject("Animal");
    // Turned inside out, so the first point included sets all four sides.
    Area posed{{1e9f, 1e9f}, {-1e9f, -1e9f}};
    int vertices = 0;
    for (const Ref<SkinnedRenderer>& skin : animal->GetAllBelow<SkinnedRenderer>()) {
        for (const Vec3 vertex : skin->CurrentPose().positions) {
            const Vec3 place = Camera::Main()->ToScreen(vertex);
            posed.Include({place.x, place.y});
            ++vertices;
        }
    }
    EXPECT_GT(vertices, 1000);

    // The two pictures may differ only by the animal, which is why the menu and the ground are
    // hidden. No frames may run after the pose was measured, or the animal would move on.
    const Pixels with = TakePicture();
    animal->SetActive(false);
    const Pixels without = TakePicture();
    Area drawn{{1e9f, 1e9f}, {-1e9f, -1e9f}};
    for (int y = 0; y < with.height; ++y)
        for (int x = 0; x < with.width; ++x)
            if (!std::equal(with.At(x, y), with.At(x, y) + 3, without.At(x, y))) {
                // Rows count from the top but screen places from the bottom, and a pixel covers a
                // whole square: in a height of 100, row 0 reaches from 99 to 100.
                drawn.Include({float(x), float(with.height - 1 - y)});
                drawn.Include({float(x + 1), float(with.height - y)});
            }
    EXPECT_LT(Distance(drawn.low, posed.low), 3) << drawn.low.x << " " << drawn.low.y;
    EXPECT_LT(Distance(drawn.high, posed.high), 3) << drawn.high.x << " " << drawn.high.y;
}

TEST_F(YardTest, TheBellSoundsFromItsPlace) {
    const Ref<SoundSource> bell = Find<SoundSource>();
    const auto ring = [&](float x) {
        bell->Owner().SetPosition({x, 1, 2});
        Frames(30, 0.02);
        // Throws away what was heard so far, so that only this ring is measured.
        TakeHeardSamples();
        bell->Play();
        Frames(10, 0.02);
        float left = 0, right = 0;
        const std::vector<float> heard = TakeHeardSamples();
        // Samples alternate between left and right; their squares add up to the loudness of each
        // side.
        for (std::size_t i = 0; i + 1 < heard.size(); i += 2) {
            left += heard[i] * heard[i];
            right += heard[i + 1] * heard[i + 1];
        }
        return std::pair(left, right);
    };
    const auto [left, right] = ring(6);
    EXPECT_GT(right, 0);
    EXPECT_GT(right, 1.5f * left);
    // The mirrored place rules out that one side is simply louder.
    const auto [otherLeft, otherRight] = ring(-6);
    EXPECT_GT(otherLeft, 1.5f * otherRight);
}

}
