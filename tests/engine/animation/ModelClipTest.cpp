#include "WholeEngine.h"
#include "engine/animation/Animator.h"

namespace tests {

using ModelClipTest = WholeEngine;

// A foot on the ground stays where it is while root motion carries the animal on: the whole way from the file's
// bones to the place in the world is right.
TEST_F(ModelClipTest, AWalkingAnimalsFeetStandStill) {
    WriteFile("controllers/Runner", "root: root\nmodel: PackRunner\nlayers: {Base: {states: {Walk: {clip: Walk}}}}");
    const Ref<Object> animal = Copy(global<Scenes>().FindTemplate("model:PackRunner"));
    animal->SetEuler({0, 30, 0});
    const Ref<Animator> animator = animal->Add<Animator>();
    animator->controller = Resource<Controller>("Runner");
    animator->appliesRootMotion = true;
    const Ref<Object> foot = animal->FindChild("root/hips/thigh_left/shin_left/foot_left/toes1_left");
    ASSERT_TRUE(foot);

    Vec3 last;
    float standing = 0, slipped = 0;
    constexpr float frame = 0.01f;
    for (int i = 0; i < 150; ++i) {
        Frames(1, frame);
        const Vec3 at = foot->Position();
        if (i > 0 && at.y < 0.06f && last.y < 0.06f) {
            standing += frame;
            slipped += Length(Vec3{at.x - last.x, 0, at.z - last.z});
        }
        last = at;
    }
    EXPECT_GT(standing, 0.5);
    EXPECT_LT(slipped, 0.05) << "metres in " << standing << " s";
    const Vec3 way = animal->Position();
    EXPECT_GT(Length(way), 1.5);
    EXPECT_NEAR(way.x / way.z, 0.577, 0.01);
    EXPECT_TRUE(Faults().empty());
}

}
