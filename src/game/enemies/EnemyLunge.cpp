/*
 * Brings an attacker's mouth to a goal while its clips play on. Begin sets goal and prey, and
 * Close, called each frame after that, moves the whole body over the ground. Bend is hooked to the
 * animator's posed event and works on top of the clip's pose: it bends the spine, turns head and
 * jaw, and shifts the hips by what is still missing in height. The share eases all this in; End
 * only clears the goal, and then the spine straightens as the share falls.
 */
#include "game/enemies/EnemyLunge.h"

#include "engine/animation/Animator.h"
#include "engine/core/Describe.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/Renderer.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/NavPointEnemyController.h"

namespace game {

DESCRIBE(EnemyLunge, Component) {}

Ref<EnemyLunge> EnemyLunge::Of(const NavPointEnemyController& animal) {
    Object& model = animal.enemyAnimator->Owner();
    const auto present = model.Get<EnemyLunge>();
    return present ? present : model.Add<EnemyLunge>();
}

void EnemyLunge::Created() {
    animal = Owner().GetAbove<NavPointEnemyController>();
    skull = animal->body->GetHitBoxTransform(HitBoxType::HeadShot);
    head = skull->Parent();
    jaw = head->FindChild("jaw");
    hips = Owner().FindChild("root/hips");
    // From the head's parent down to the hips, without either of them. Bend divides its angle by
    // the number of these bones.
    for (Ref<Object> bone = head->Parent(); bone && bone != hips; bone = bone->Parent()) spine.push_back(bone);
    const Vec3 back = head->Position() - hips->Position();
    // Upright if the head is more than twice as far above the hips as before them: 1.2 m up and
    // 0.3 m forward is (1.2 > 0.6), 0.8 m up and 1 m forward isn't.
    isUpright = back.y > 2 * std::abs(Dot(back, Owner().Forward()));
    Owner().Get<Animator>()->posed.Add(this, &EnemyLunge::Bend);
    MeasureHead();
}

void EnemyLunge::MeasureHead() {
    for (const auto& skin : Owner().GetAllBelow<SkinnedRenderer>(true)) {
        if (!skin->mesh) continue;
        const auto& bones = skin->mesh->bones;
        // If a skin has no such bone, this is the number of its bones, which no valid index
        // equals, so that skin adds nothing.
        const auto place = std::size_t(std::ranges::find(bones, head->name) - bones.begin());
        const std::vector<Vec3>& points = skin->CurrentPose().positions;
        for (std::size_t i = 0; i < skin->mesh->weights.size(); ++i)
            if (skin->mesh->weights[i].bones[0] == place)
                headLength = std::max(headLength, Dot(points[i] - head->Position(), head->Forward()));
    }
}

void EnemyLunge::Disabled() {  // the next one from the pool knows nothing of it
    End();
    share = 0;
}

void EnemyLunge::Begin(const Ref<Object>& itsGoal, const Ref<Object>& itsPrey) {
    goal = itsGoal;
    prey = itsPrey;
}

Vec3 EnemyLunge::HeadPlace() const { return skull->Position(); }
Vec3 EnemyLunge::MouthPlace() const { return head->Position() + head->Forward() * HeadLength(); }

void EnemyLunge::Close(float timeLeft) {
    const float time = TimeManager::GetDeltaTime(Timelines::Global);
    // An even pace: with 0.1 s left and a frame of 0.02 s it goes a fifth of the way. In the last
    // frame it goes all of it, which also avoids a division by zero.
    Vec3 way = (goal->Position() - MouthPlace()) * (timeLeft > time ? time / timeLeft : 1);
    if (!animal->isUnderwater) way.y = 0;
    animal->walk.PutBeforePlayer(animal->Owner().Position() + way);
}

// A tall one bends its whole spine, so far that the mouth is low enough; what is missing, it leaps or crouches.
void EnemyLunge::Bend() {
    const float pace = animal->IsDead() ? 1.5f : 5;  // it falls slowly
    constexpr float quickness = 200;                 // degrees for a metre and a second
    const float farthest = isUpright ? 70.f : 130;   // degrees: a man's face looks down before his neck does
    const float lowest = isUpright ? -0.9f : -0.6f;  // metres
    const float time = TimeManager::GetDeltaTime(Timelines::Global);
    share = MoveTowards(share, goal && !animal->IsDead() ? 1.f : 0.f, pace * time);
    if (share == 0) {
        bend = 0;
        return;
    }
    // The angle comes from the frame before, since the mouth is measured further down. A bend of
    // 60 degrees over four bones gives each 15.
    for (const Ref<Object>& bone : spine)
        bone->turn = bone->turn * Quat::FromEuler({bend * share / float(spine.size()), 0, 0});
    if (!goal || !prey) return;
    const Vec3 mouth = goal->turn.ToEuler();
    knock = std::max(0.f, knock - 7 * time);
    Vec3 towards = Normalized(prey->Position() - head->Position());
    const bool raisesHead = prey->Position().y > goal->Position().y + 1;
    if (!raisesHead) towards.y = std::min(towards.y, 0.1f);                                   // from below it leaps
    const Quat look = isUpright ? Quat::Between(head->Forward(), towards) * head->Rotation()  // or his neck breaks
                                : Quat::Looking(towards);
    // The head tips up by a sixth of the jaw's angle, so 36 degrees of opening give 6.
    const Quat bite = look * Quat::FromEuler(Vec3{-mouth.x / 6, 0, mouth.z} + Vec3{-7, 9, 8} * knock);
    head->SetRotation(Blend(head->Rotation(), bite, share));
    if (jaw) jaw->turn = Blend(jaw->turn, Quat::FromEuler({mouth.x * (1 - 0.25f * knock), 0, 0}), share);

    const float up = goal->Position().y - MouthPlace().y;
    // Corrected frame by frame: a mouth 0.5 m too high adds 2 degrees in 0.02 s at full share, one
    // too low takes some away.
    bend = Clamp(bend - up * quickness * share * time, 0, farthest);
    Vec3 way = goal->Position() - MouthPlace();
    way.y = 0;
    // 0.6 m at a distance of 4 m, 2.8 m at 2 m, 5 m right at the goal.
    const float highest = Blend(5, 0.6f, Length(way) / 4);  // it leaps once it is near
    hips->SetPosition(hips->Position() + Vec3{0, Clamp(up, lowest, highest) * share, 0});
}

}
