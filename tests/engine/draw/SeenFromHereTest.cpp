/*
 * Stands a small wall before a larger one, in front of a camera that rests, and checks which
 * triangles SeenFromHere still lists for that eye. Look follows the camera and runs a frame, ten
 * times over, before Find is asked. The second test shows when Find must give nothing: for another
 * eye, for another last argument, and after something has moved.
 */
#include "engine/draw/SeenFromHere.h"

#include "PictureTest.h"
#include "engine/core/Clock.h"

namespace tests {

namespace {

// Of many triangles, since small things don't count.
Ref<MeshRenderer> Wall(Vec3 at, float size) {
    // Makes 25 x 25 points, 1152 triangles and 3456 indices.
    constexpr int squares = 24;
    const auto mesh = std::make_shared<Mesh>();
    for (int y = 0; y <= squares; ++y)
        for (int x = 0; x <= squares; ++x)
            mesh->positions.push_back({size * (float(x) / squares - 0.5f), size * (float(y) / squares - 0.5f), 0});
    for (unsigned y = 0; y < squares; ++y)
        for (unsigned x = 0; x < squares; ++x) {
            // A row holds 25 points. For x = 1, y = 0 the corners are 1 and 26, which gives the
            // triangles 1, 26, 27 and 1, 27, 2.
            const unsigned first = y * (squares + 1) + x, above = first + squares + 1;
            for (const unsigned corner : {first, above, above + 1, first, above + 1, first + 1})
                mesh->indices.push_back(corner);
        }
    mesh->parts = {{0, int(mesh->indices.size()), "plain"}};
    mesh->Changed();
    const Ref<Object> object = NewObject("wall");
    object->at = at;
    const auto renderer = object->Add<MeshRenderer>();
    renderer->mesh = mesh;
    return renderer;
}

}

struct SeenFromHereTest : PictureTest {
    void Look() {
        for (int i = 0; i < 10; ++i) {
            seen.Follow(*camera);
            Frames(1);
        }
    }

    SeenFromHere seen;
    const Ref<Camera> camera = MakeCamera({0, 0, -2});
};

TEST_F(SeenFromHereTest, LeavesOutWhatAWallHides) {
    const auto wall = Wall({0, 0, 0}, 2), land = Wall({0, 0, 2}, 7.8f);
    Look();
    const auto* ofWall = seen.Find(*wall, 0, camera->Owner().Position(), 600);
    const auto* ofLand = seen.Find(*land, 0, camera->Owner().Position(), 600);
    ASSERT_TRUE(ofWall && ofLand);
    EXPECT_EQ(ofWall->order.size(), wall->mesh->indices.size());
    // The eye is 2 before the wall and 4 before the land, so the wall's half width of 1 hides
    // twice as much there.
    constexpr float hidden = 2;  // metres to each side of its middle
    std::size_t open = 0;
    for (std::size_t i = 0; i < land->mesh->indices.size(); i += 3) {
        const auto isBeside = [&](std::size_t corner) {
            const Vec3 at = land->mesh->positions[land->mesh->indices[i + corner]];
            return std::max(std::abs(at.x), std::abs(at.y)) > hidden + 0.01f;
        };
        // One corner outside is enough to keep a triangle. The land's points are 0.325 apart, so
        // the border falls between 1.95 and 2.275. That hides 12 x 12 squares and leaves 864 of
        // the 1152 triangles open.
        open += isBeside(0) || isBeside(1) || isBeside(2);
    }
    EXPECT_EQ(ofLand->order.size(), open * 3);
    EXPECT_LT(open * 3, land->mesh->indices.size());
}

TEST_F(SeenFromHereTest, KnowsNothingElsewhereOrOnceSomethingHasMoved) {
    const auto wall = Wall({0, 0, 0}, 2), land = Wall({0, 0, 2}, 7.8f);
    Look();
    const Vec3 eye = camera->Owner().Position();
    // An answer must be there first, or the refusals below would prove nothing.
    ASSERT_TRUE(seen.Find(*land, 0, eye, 600));
    EXPECT_FALSE(seen.Find(*land, 0, eye + Vec3{0.1f, 0, 0}, 600));
    EXPECT_FALSE(seen.Find(*land, 0, eye, 6000)) << "through a scope";
    // The wall moves, not the land that is asked about: what it used to hide may now be open.
    wall->Owner().SetPosition({1, 0, 0});
    seen.Follow(*camera);
    EXPECT_FALSE(seen.Find(*land, 0, eye, 600));
}

}
