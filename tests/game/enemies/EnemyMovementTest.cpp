/*
 * Kills an animal on ground tilted by 20 degrees, waits ten seconds and checks that its Tilt
 * object has taken the slope's angle to half a degree.
 */
#include "HuntTest.h"

using namespace tests;

namespace {

TEST_F(HuntTest, ABodySettlesOnTheSlopeWhereItHasFallen) {
    constexpr float steepness = 20;
    camera->SetPosition({50, 20, 0});
    AimAt({});
    const auto animal = Release(3, {});
    FindObject("Ground")->turn = Quat::FromEuler({steepness, 0, 0});
    animal->ApplyDamage(1e6f, HitBoxType::BodyShot, 0);
    Frames(500, 0.02);
    ASSERT_TRUE(animal->IsLying() && animal->body->IsVisible());
    EXPECT_NEAR(animal->Owner().FindChild("Movement/Tilt")->turn.ToEuler().x, steepness, 0.5f);
}

}
