#include "WholeEngine.h"
#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"

#include <cmath>

using namespace tests;

namespace {

// What the game relies on in the files of rifle and hero, whoever made them.
class RifleAssetsTest : public WholeEngine {
protected:
    static Ref<Object> Make(const std::string& name) { return Copy(global<Scenes>().FindTemplate(name)); }
    static Ref<Object> Find(const Ref<Object>& top, const std::string& name) {
        if (top->name == name) return top;
        for (const Ref<Object>& child : top->Children())
            if (const Ref<Object> found = Find(child, name)) return found;
        return {};
    }
};

TEST_F(RifleAssetsTest, TheAimClipFallsEvenlyAndTheHandsStayOnTheRifle) {
    const Ref<Object> body = Make("HeroBody"), gun = Make("PostGameWeapon2");
    const Ref<Object> barrel = Find(gun, "muzzle"), eye = Find(gun, "eye");
    for (const float time : {0.0f, 0.25f, 0.5f, 1.0f}) {
        for (const Ref<Object>& posed : {body, gun}) {
            const Ref<ClipPlayer> player = posed->Get<ClipPlayer>();
            player->Sample("anim_All_2", time * player->Length("anim_All_2"));
        }
        const Vec3 forward = Find(gun, "rifle")->Rotation() * Vec3{0, 0, 1};
        EXPECT_NEAR(std::asin(forward.y) * 180 / 3.14159265f, 24.5f - 53 * time, 0.3f);
        EXPECT_NEAR(forward.x, 0, 0.01f);
        EXPECT_LT(Distance(Find(body, "hand_right")->Position(), Find(gun, "grip")->Position()), 0.12f) << time;
        EXPECT_LT(Distance(Find(body, "hand_left")->Position(), Find(gun, "support_hand")->Position()), 0.12f) << time;
        EXPECT_LT(Distance(Find(body, "head")->Position(), eye->Position()), 0.25f) << time;
    }
}

TEST_F(RifleAssetsTest, AnEmptyRifleIsReloadedAfterTheShotAnotherIsBolted) {
    const Ref<Animator> animator = Make("Weapon2Prefab")->GetBelow<Animator>();
    for (const auto& [rounds, wanted] : {std::pair{1.0f, "Shoot Bolt Idle"}, {0.0f, "Shoot ReloadUnzoomed Idle"}}) {
        animator->Set("AmmoLeft", rounds);
        animator->Trigger("Shoot");
        Trace seen;
        std::string last = "Idle";
        for (int i = 0; i < 400; ++i) {
            Frames(1, 0.02);
            const std::string now = animator->Current().name.substr(std::string("WeaponBase.").size());
            if (now != last) seen.Add(last = now);
        }
        EXPECT_EQ(seen.text, wanted);
    }
}

}
