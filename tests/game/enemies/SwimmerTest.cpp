#include "HuntTest.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/GunController.h"
#include "game/weapons/Weapon.h"

using namespace tests;

namespace {

class SwimmerTest : public HuntTest {
protected:
    SwimmerTest() {
        Mission().spawns.targetsID = {14};
        Mission().spawns.singleSpawn = {{.routeID = 1, .enemies = {{.enemyID = 14}}}};
        longjaw = Release(14, {0, 12, 60});
        longjaw->Reset();  // it swims from there
    }

    Ref<NavPointEnemyController> longjaw;
};

TEST_F(SwimmerTest, TheFirstShotFrightensItForAWhile) {
    const Ref<Object> rig = NewObject("Rig");
    const auto player = rig->Add<Fighter>();
    player->rifle = rig->Add<GunController>();
    player->rifle->CurrentGun = rig->Add<Weapon>();
    const float calm = longjaw->GetSpeed();
    EXPECT_GT(calm, 0);
    EXPECT_FALSE(longjaw->IsAlerted());
    EXPECT_LE(longjaw->TimeToQTE(), 20);

    player->rifle->CurrentGun->lastTimeShoot = float(global<Clock>().time);
    Frames(2, 0.02);
    EXPECT_TRUE(longjaw->IsAlerted()) << "though nobody raised the alarm";
    float fastest = 0;
    for (int second = 0; second < 40; ++second) {
        Frames(50, 0.02);
        fastest = std::max(fastest, longjaw->GetSpeed());
    }
    EXPECT_GT(fastest, calm * 1.3f);
    EXPECT_LT(longjaw->GetSpeed(), fastest * 0.95f);
}

TEST_F(SwimmerTest, DeadItDriftsOnSinksAndStaysAboveTheFloor) {
    const Vec3 was = longjaw->Owner().Position(), ahead = longjaw->Owner().Forward();
    longjaw->ApplyDamage(10000, HitBoxType::BodyShot, 0);
    EXPECT_EQ(longjaw->TimeToQTE(), -1);
    Frames(50, 0.02);
    EXPECT_GT(Dot(longjaw->Owner().Position() - was, ahead), 0.3f);
    Frames(1000, 0.02);
    const float height = longjaw->dinoCenter->Position().y;
    EXPECT_GT(height, 0.3f);
    EXPECT_LT(height, 1);
    Frames(50, 0.02);
    EXPECT_NEAR(longjaw->dinoCenter->Position().y, height, 0.02f);
    EXPECT_TRUE(Faults().empty());
}

}
