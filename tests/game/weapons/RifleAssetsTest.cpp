/*
 * Checks the rifle and hero models against numbers that the game's code counts on. The first test
 * poses body and rifle at the same moments of the aim clip and measures where hands, head and
 * barrel are; the second goes through the fifteen rifles and looks for scope mounts, muzzle and
 * clips.
 */
#include "WholeEngine.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/program/Journey.h"

#include <cmath>

using namespace tests;

namespace {

// What the game relies on in the files of rifle and hero, whoever made them.
class RifleAssetsTest : public WholeEngine {
protected:
    static Ref<Object> Make(const std::string& name) { return Copy(global<Scenes>().FindTemplate(name)); }
};

TEST_F(RifleAssetsTest, TheAimClipFallsEvenlyAndTheHandsStayOnTheRifle) {
    const Ref<Object> body = Make("HeroBody"), gun = Make("PostGameWeapon2");
    const Ref<Object> eye = FindTarget("eye");
    for (const float time : {0.0f, 0.25f, 0.5f, 1.0f}) {
        // Each is posed at the same share of its own clip's length. Both must be done before
        // anything is measured, since the distances below run from one to the other.
        for (const Ref<Object>& posed : {body, gun}) {
            const Ref<ClipPlayer> player = posed->Get<ClipPlayer>();
            player->Sample("anim_All_2", time * player->Length("anim_All_2"));
        }
        const Vec3 forward = FindTarget("PostGameWeapon2/rifle")->Rotation() * Vec3{0, 0, 1};
        // The height of the direction gives its angle in degrees, which has to fall in a straight
        // line: 24.5 at the start, -2 in the middle, -28.5 at the end.
        EXPECT_NEAR(std::asin(forward.y) * 180 / 3.14159265f, 24.5f - 53 * time, 0.3f);
        EXPECT_NEAR(forward.x, 0, 0.01f);
        EXPECT_LT(Distance(FindTarget("forearm_right/hand_right")->Position(), FindTarget("grip")->Position()), 0.12f)
            << time;
        EXPECT_LT(Distance(FindTarget("forearm_left/hand_left")->Position(), FindTarget("support_hand")->Position()),
                  0.12f)
            << time;
        EXPECT_LT(Distance(FindTarget("neck/head")->Position(), eye->Position()), 0.25f) << time;
    }
}

TEST_F(RifleAssetsTest, EveryRifleHasItsScopeWhereTheEyeFindsItAndEveryMove) {
    for (int id = 1; id <= 15; ++id) {
        const std::string number = std::to_string(id);
        const Ref<Object> gun = Make("PostGameWeapon" + number);
        for (const std::string slot : {"Scope0", "Scope1", "Scope2"}) {
            const Ref<Object> scope = gun->FindChild("rifle/Model/rifle/scope_mount/" + slot);
            ASSERT_TRUE(scope) << id;
            // The three scopes sit in the same spot, so that changing one doesn't move what the
            // eye has to meet.
            EXPECT_LT(Distance(scope->Position(), {0, 0.086f, 0.062f}), 0.002f) << id;
        }
        const Vec3 muzzle = gun->FindChild("rifle/Model/rifle/muzzle")->Position();
        EXPECT_NEAR(muzzle.y, 0.062f, 0.002f) << id;
        EXPECT_GT(muzzle.z, 0.6f) << id;
        EXPECT_LT(muzzle.z, 0.88f) << id << ": longer than its picture";

        // The prefab gets a player of its own here, and the clips are added by hand from the
        // rifle's file; a length above 0 shows that the move is really there.
        const Ref<ClipPlayer> moves = Make("Weapon" + number + "Prefab")->FindChild("Upright/Model")->Add<ClipPlayer>();
        for (const std::string clip : {"Idle", "Zoomed", "ZoomIn", "ZoomOut", "Shoot", "Bolt", "Reload", "Draw"}) {
            moves->AddClip(Resource<Clip>("Rifle" + number + ":" + clip), clip);
            EXPECT_GT(moves->Length(clip), 0) << id << clip;
        }
    }
}

}
