// Raises an animal's head when a shot alarms the level: whatever it was doing, its neck comes up and it looks for the
// shooter until it runs. Who stands nearest hears it first. Of a dead one, neck, head and tail lie on the ground,
// however that rises or falls. It stands on the animator's object.
#include "engine/animation/Animator.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "game/enemies/AlertManager.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyMovement.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/GlobalHelper.h"
#include "game/foundation/Ground.h"
#include "game/weapons/PlayerMoveController.h"

namespace game {

class EnemyNeck : public Component {
    void Created() override {
        animal = Owner().GetAbove<NavPointEnemyController>();
        const std::string spine = "root/hips/spine1/spine2/spine3";
        for (Ref<Object> bone = Owner().FindChild(spine + "/neck1"); bone;) {
            bones.push_back(bone);
            const Ref<Object> next = bone->FindChild("neck" + std::to_string(bones.size() + 1));
            bone = next ? next : bone->FindChild("head");
        }
        for (Ref<Object> bone = Owner().FindChild("root/hips/tail1"); bone;) {
            tail.push_back(bone);
            bone = bone->FindChild("tail" + std::to_string(tail.size() + 1));
        }
        Owner().Get<Animator>()->posed.Add(this, &EnemyNeck::Raise);
        Owner().Get<Animator>()->posed.Add(this, &EnemyNeck::Rest);
        global<AlertManager::Events>().alarmed.Add(this, &EnemyNeck::Hear);
    }

    void Enabled() override {  // perhaps for its next life: what it heard before is long ago
        isStartled = false;
        share = 0;
    }

    void Hear() {
        const float metresASecond = 1200;  // slower would look deaf, at once would look like one animal
        delay = Clamp(animal->GetDistanceToPlayer() / metresASecond, 0.03f, 0.15f) + RandomReal(0, 0.05f);
        isStartled = true;
    }

    void Raise() {
        const float time = FrameTime() * animal->GetTimeScale();
        if (isStartled && (animal->IsDead() || !animal->Owner().IsActiveInScene())) isStartled = false;
        if (isStartled && delay > 0) {
            delay -= time;
            return;
        }
        const bool runs = animal->enemyAnimator->Speed() > 30 && animal->IsAlerted();
        if (runs) isStartled = false;
        share = isStartled ? MoveTowards(share, 1, time / 0.13f) : MoveTowards(share, 0, time / 0.4f);

        constexpr float most = 70, turned = 240;  // degrees that it looks aside, and in a second
        const float there =
            Clamp(GlobalHelper::AngleDir(animal->Owner(), PlayerMoveController::PlayerPosition()), -most, most);
        // As it turns, the shooter may pass behind it: its head swings over to the other side.
        aside = share == 0 ? there : MoveTowards(aside, there, turned * time);
        if (share == 0 || !animal->body->IsVisible()) return;

        const float eased = share * share * (3 - 2 * share), count = float(bones.size());
        const Quat body = Owner().Rotation();
        for (std::size_t i = 0; i < bones.size(); ++i) {
            const bool isHead = i + 1 == bones.size();
            const float yaw = aside * float(i + 1) / count;
            const Quat up = body * Quat::FromEuler({isHead ? -2.f : -18.f, yaw, 0});
            bones[i]->SetRotation(Blend(bones[i]->Rotation(), up, eased));
        }
    }

    void Rest() {
        if (!animal->IsDead() || animal->isUnderwater || !animal->body->IsVisible()) return;
        LayDown(bones, 0.01f, 0.08f);
        LayDown(tail, 0.02f, 0);
    }

    // From bone to bone, each raised as far as the ground asks for, or lowered: its clip knows only flat ground. In
    // lengths of the animal: how thick the chain is, and how far it reaches beyond the last one.
    void LayDown(const std::vector<Ref<Object>>& chain, float thickness, float beyond) const {
        const float thick = thickness * animal->length, low = 0.16f * animal->length;
        std::vector<Vec3> ends;
        for (std::size_t i = 1; i < chain.size(); ++i) ends.push_back(chain[i]->Position());
        if (beyond > 0) ends.push_back(chain.back()->Position() + chain.back()->Forward() * (beyond * animal->length));
        std::vector<float> heights;  // over flat ground
        for (const Vec3 end : ends) heights.push_back(Owner().ToLocal(end).y * Owner().Scale().y);

        for (std::size_t i = 0; i < ends.size(); ++i) {
            Object& bone = *chain[i];
            const Vec3 from = bone.Position();
            const Vec3 end =
                i + 1 < chain.size() ? chain[i + 1]->Position() : from + bone.Forward() * (beyond * animal->length);
            const Vec3 above = end + Vec3{0, 2, 0};
            const auto ground = HeightOfGround(above, 4);
            if (!ground) continue;
            const float lowest = *ground + EnemyMovement::LowThing(above, *ground) + thick,
                        highest = lowest + std::max(heights[i] - thick, 0.f);
            const float isDown = Clamp(2 - heights[i] / low, 0, 1);  // while it falls, less and less is missing
            const float steepest = 0.5f * Distance(from, end);
            Vec3 wanted = end;
            if (end.y < lowest) wanted.y = lowest;
            else if (end.y > highest) wanted.y -= std::min(end.y - highest, steepest) * isDown;
            bone.SetRotation(Quat::Between(end - from, wanted - from) * bone.Rotation());
        }
    }

    Ref<NavPointEnemyController> animal;
    std::vector<Ref<Object>> bones;  // from the shoulders to the head
    std::vector<Ref<Object>> tail;
    bool isStartled = false;
    float delay = 0;  // until it has heard the shot
    float share = 0;  // of all this
    float aside = 0;  // where it looks, in degrees from its way
    DESCRIBED(EnemyNeck)
};
DESCRIBE(EnemyNeck, Component) {}

}
