/*
 * Tests the animals' models and clips in a running engine, once for each name and speed multiplier
 * in the list at the end. A fresh copy of the template is made for each test, and the Animator is
 * driven by its parameters while frames of 0.02 seconds pass. Its moved event tells how far the
 * clips would carry the body, and the tests add this up instead of moving the animal. The meshes
 * are checked triangle by triangle through their tags and positions.
 */
#include "WholeEngine.h"
#include "engine/animation/Animator.h"
#include "engine/draw/Renderer.h"
#include "engine/program/Journey.h"

#include <map>
#include <set>

using namespace tests;

namespace {

// What the animals' files must hold for the hunt, whoever made them.
class AnimalsTest : public WholeEngine, public testing::WithParamInterface<std::pair<const char*, float>> {
protected:
    AnimalsTest() {
        animal = Copy(global<Scenes>().FindTemplate(GetParam().first));
        animator = animal->GetBelow<Animator>();
        animator->moved.Add(nullptr, [this](Vec3 way) { gone += way.z; });
    }
    static std::set<int> TagsOf(const Mesh& mesh) { return {mesh.tags.begin(), mesh.tags.end()}; }

    // Whether skin lies between this place and whoever looks at it from its own side.
    static bool IsSkinBeside(SkinnedRenderer& skin, Vec3 at) {
        // The pose of this moment is used, since the skin moves with the bones. A line along x
        // through the place is tested against each triangle, with the corners taken relative to
        // the place.
        const std::vector<Vec3>& points = skin.CurrentPose().positions;
        const std::vector<unsigned>& corners = skin.mesh->indices;
        for (std::size_t i = 0; i < corners.size(); i += 3) {
            const Vec3 a = points[corners[i]] - at, b = points[corners[i + 1]] - at, c = points[corners[i + 2]] - at;
            // This is twice the signed area, seen along x, of the triangle between the place and
            // two corners. The line passes through the triangle when the three areas have the same
            // sign.
            const auto side = [](Vec3 p, Vec3 q) { return p.y * q.z - p.z * q.y; };
            const float ab = side(a, b), bc = side(b, c), ca = side(c, a), all = ab + bc + ca;
            // A total of 0 is a triangle seen edge-on, and would divide by zero below.
            if ((ab < 0) != (bc < 0) || (bc < 0) != (ca < 0) || all == 0) continue;
            // Each corner's x is weighted by the area opposite to it, which gives the distance
            // along x at which the line meets the skin. The sign of at.x turns it outwards: for a
            // place at -0.2, skin met at -0.1 further on counts as +0.1.
            if ((a.x * bc + b.x * ca + c.x * ab) / all * (at.x < 0 ? -1.0f : 1.0f) > 0) return true;
        }
        return false;
    }

    Ref<Object> animal;
    Ref<Animator> animator;
    float gone = 0;  // metres over the ground
};

TEST_P(AnimalsTest, GoesAsFastAsItsFeetAndStaysOnTheGround) {
    const float multiplier = GetParam().second;
    const std::vector<Ref<Object>> feet{FindTarget("toes1_left"), FindTarget("toes1_right")};
    // The height of the toes before the first frame is the zero for the heights measured below.
    const float ground = feet[0]->Position().y;
    for (const float speed : {22.0f, 36.0f, 75.0f, 100.0f}) {
        // The lowest and the highest speed count as one clip, the two between as a mix, which gets
        // wider limits and no check for slipping.
        const bool isOneClip = speed == 22 || speed == 100;
        animator->Set("Speed", speed);
        // These 1.2 seconds let the change of speed settle before anything is measured.
        Frames(60, 0.02);
        gone = 0;
        float slip = 0, deepest = 0;
        // A height of 9 keeps the first frame from counting as a foot that was already on the
        // ground.
        std::vector<Vec3> before(2, {0, 9, 0});
        for (int i = 0; i < 250; ++i) {
            Frames(1, 0.02);
            for (std::size_t k = 0; k < 2; ++k) {
                // The animal stays in place while its feet move back under it, so the way gone is
                // added. A foot that holds its ground then keeps the same z from frame to frame.
                const Vec3 foot = feet[k]->Position() + Vec3{0, -ground, gone};
                deepest = std::min(deepest, foot.y);
                if (foot.y < 0.002f && before[k].y < 0.002f) slip = std::max(slip, std::abs(foot.z - before[k].z));
                before[k] = foot;
            }
        }
        // 250 frames of 0.02 are the 5 seconds divided by here. Enemy2 at 22 should go 0.07 * 22 =
        // 1.54 metres a second, or 7.7 in all.
        EXPECT_NEAR(gone / 5 / (multiplier * speed), 1, isOneClip ? 0.03f : 0.1f) << speed;
        if (isOneClip) EXPECT_LT(slip, 0.01f) << speed;
        EXPECT_GT(deepest, -0.03f) << speed;
    }
}

TEST_P(AnimalsTest, EachTriangleTellsWhatItIs) {
    const Ref<SkinnedRenderer> skin = animal->GetBelow<SkinnedRenderer>();
    // There is one tag for each triangle, and a triangle takes three indices.
    EXPECT_EQ(skin->mesh->tags.size() * 3, skin->mesh->indices.size());
    EXPECT_EQ(TagsOf(*skin->mesh), (std::set<int>{2, 3}));
    for (const auto& [name, tag] : {std::pair{"Brain", 4}, {"Heart", 5}, {"Lung", 6}}) {
        const Ref<MeshRenderer> organ = FindTarget(name)->Get<MeshRenderer>();
        EXPECT_EQ(TagsOf(*organ->mesh), std::set{tag});
        EXPECT_EQ(organ->mesh->tags.size() * 3, organ->mesh->indices.size());
        for (const Vec3 point : organ->mesh->positions) {
            // An organ's points are in its own space and must be brought into the world before
            // they are held against the skin.
            const Vec3 at = organ->Owner().ToWorld(point);
            EXPECT_TRUE(IsSkinBeside(*skin, at)) << name << " shows at " << at.x << " " << at.y << " " << at.z;
        }
    }
}

TEST_P(AnimalsTest, FallsToTheSideThatIsAskedForAndStaysDown) {
    Frames(5, 0.02);
    const float stood = FindTarget("spine2")->Position().y;
    // Dead is set before the trigger, so it already holds when the fall begins.
    animator->Set("Dead", 1);
    animator->Trigger("DieLeft");
    // This makes 3.8 seconds, in which the fall must have ended in the lying state.
    Frames(190, 0.02);  // its body goes soon after
    EXPECT_TRUE(animator->Current().Is("Base.LieLeft")) << animator->Current().name;
    EXPECT_LT(FindTarget("spine2")->Position().y, stood * 0.6f);
    const bool hasSail = std::string_view(GetParam().first) == "Enemy9";  // and falls on its chest
    // The left is towards negative x, so the spine must end beyond -0.1; Enemy9 need only stay
    // below 0.1.
    EXPECT_LT(FindTarget("spine2")->Position().x, hasSail ? 0.1f : -0.1f);
    EXPECT_TRUE(Faults().empty());
}

// The name of the template also becomes the name of the test, so each must occur once and hold
// only letters, digits or underscores.
INSTANTIATE_TEST_SUITE_P(All, AnimalsTest,
                         testing::Values(std::pair{"Enemy2", 0.07f}, std::pair{"Enemy3", 0.08f},
                                         std::pair{"Enemy4", 0.06f}, std::pair{"Enemy5", 0.09f},
                                         std::pair{"Enemy1", 0.055f}, std::pair{"Enemy6", 0.055f},
                                         std::pair{"Enemy7", 0.075f}, std::pair{"Enemy8", 0.055f},
                                         std::pair{"Enemy9", 0.085f}, std::pair{"Enemy10", 0.058f},
                                         std::pair{"Enemy11", 0.07f}, std::pair{"Enemy12", 0.052f},
                                         std::pair{"Enemy13", 0.098f}),
                         [](const auto& tested) { return tested.param.first; });

}
