/*
 * Checks movement on the real PackRunner model instead of made-up bones. One test walks it with
 * root motion and measures how far a foot slides while it is on the ground; the other bends a leg
 * towards random places and compares where the foot ends up.
 */
#include "WholeEngine.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Reach.h"
#include "engine/core/Random.h"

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
        // Both this frame and the last must have the foot below 0.06, so lifting and landing do
        // not count as slipping. Only the way along the ground is added up.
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
    // The animal was turned by 30 degrees, and the tangent of 30 degrees is 0.577.
    EXPECT_NEAR(way.x / way.z, 0.577, 0.01);
    EXPECT_TRUE(Faults().empty());
}

// In any pose of its clip, and without turning the knee to the other side.
TEST_F(ModelClipTest, ALegReachesForAnyPlaceWithinItsLength) {
    const Ref<Object> animal = Copy(global<Scenes>().FindTemplate("model:PackRunner"));
    const Ref<Object> thigh = animal->FindChild("root/hips/thigh_left"), shin = thigh->FindChild("shin_left"),
                      foot = shin->FindChild("foot_left");
    const Vec3 hip = thigh->Position();
    const float length = Distance(hip, shin->Position()) + Distance(shin->Position(), foot->Position());
    // Each round starts from the pose that the last one left, so the leg is tried from many poses.
    for (int i = 0; i < 200; ++i) {
        const Vec3 way = Normalized({RandomReal(-1, 1), RandomReal(-1, 0.2f), RandomReal(-1, 1)});
        const float distance = RandomReal(0.3f, 1.2f) * length;
        Reach(*thigh, *shin, *foot, hip + way * distance);
        // Places beyond the leg's length cannot be reached: asked for 1.2 lengths, the foot must
        // stop at 1 length in the same direction.
        const Vec3 nearest = hip + way * std::min(distance, length);
        EXPECT_LT(Distance(foot->Position(), nearest), 0.002f) << i;
    }
    const Vec3 before = foot->Position();
    // With a last argument of 0 the leg must stay as it is, though the place is another one.
    Reach(*thigh, *shin, *foot, hip + Vec3{0, -0.5f, 0}, 0);
    EXPECT_LT(Distance(foot->Position(), before), 0.0001f);
}

}
