// Puts an animal's feet on the ground: a foot that its clip sets down stays where it stands while the body turns or
// slows down over it, and each stands as high as the ground below it. It stands on the animator's object.
#include "engine/animation/Animator.h"
#include "engine/animation/Reach.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "game/enemies/EnemyMovement.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/Ground.h"
#include "game/weapons/GroundHit.h"

#include <cmath>

namespace game {

class EnemyFeet : public Component {
    struct Leg {
        Ref<Object> upper, lower, foot, toes;
        float restHeight = 0;  // of the toes' joint, in the model
        bool stands = false;
        Vec3 place;    // where it stands
        Vec3 aside;    // from where the clip has it, over the ground
        float up = 0;  // the same in height
        Ref<Object> ripple;
    };

    void Created() override {
        animal = Owner().GetAbove<NavPointEnemyController>();
        hips = Owner().FindChild("root/hips");
        for (const std::string side : {"_left", "_right"}) {
            AddLeg("thigh" + side + "/shin" + side + "/foot" + side + "/toes1" + side);
            AddLeg("spine1/spine2/spine3/arm" + side + "/forearm" + side + "/hand" + side + "/fingers" + side);
        }
        Owner().Get<Animator>()->posed.Add(this, &EnemyFeet::Plant);
    }

    void AddLeg(const std::string& path) {
        const Ref<Object> toes = hips->FindChild(path);
        if (!toes) return;  // an arm
        Leg& leg = legs.emplace_back();
        leg.toes = toes;
        leg.foot = toes->Parent();
        leg.lower = leg.foot->Parent();
        leg.upper = leg.lower->Parent();
        leg.restHeight = Owner().ToLocal(toes->Position()).y;
    }

    void Plant() {
        const float time = FrameTime();
        share = MoveTowards(share, animal->IsDead() ? 0.f : 1.f, time * 5);
        if (share == 0 || !animal->body->IsVisible()) return HideRipples();

        const float size = Owner().Scale().y;
        float lowest = 0;
        for (Leg& leg : legs) {
            Follow(leg, size, time);
            lowest = std::min(lowest, leg.up);
        }
        std::vector<std::pair<Vec3, Quat>> feet;
        for (const Leg& leg : legs)
            feet.emplace_back(leg.foot->Position() + (leg.aside + Vec3{0, leg.up, 0}) * share, leg.foot->Rotation());
        hips->SetPosition(hips->Position() + Vec3{0, lowest * share, 0});  // so that all reach the ground
        for (std::size_t i = 0; i < legs.size(); ++i) {
            Reach(*legs[i].upper, *legs[i].lower, *legs[i].foot, feet[i].first);
            legs[i].foot->SetRotation(feet[i].second);
            ShowRipple(legs[i]);
        }
    }

    // Where it wades, foam and a ring show how deep each leg stands.
    void ShowRipple(Leg& leg) {
        constexpr float above = 0.04f;  // low waves don't cover it
        const Vec3 foot = leg.toes->Position();
        const auto surface = CastRay({foot + Vec3{0, 2, 0}, {0, -1, 0}}, 2, 1 << 0);
        const bool wades = surface && GroundHit::IsWater(*surface);
        if (wades && !leg.ripple) {
            leg.ripple = Copy(global<Scenes>().FindTemplate("effects/Ripple"), animal->Owner());
            leg.ripple->scale = leg.ripple->scale * (0.3f + 0.06f * animal->length);
        }
        if (!leg.ripple) return;
        leg.ripple->SetActive(wades);
        if (!wades) return;
        leg.ripple->SetPosition(surface->point + Vec3{0, above, 0});
        leg.ripple->SetRotation(Quat::FromEuler({90, 0, 0}));
    }
    void HideRipples() {
        for (const Leg& leg : legs)
            if (leg.ripple) leg.ripple->SetActive(false);
    }

    // Where the leg wants its foot, seen from where the clip has it. Without ground the clip alone counts.
    void Follow(Leg& leg, float size, float time) const {
        const Vec3 shown = leg.toes->Position();
        const float lift = Owner().ToLocal(shown).y - leg.restHeight;
        const float farthest = 0.35f * size, touching = 0.03f;
        if (leg.stands) {
            leg.aside = leg.place - shown;
            leg.aside.y = 0;
            if (Length(leg.aside) > 3 * farthest) leg.aside = {};  // it has been put elsewhere
            leg.stands = lift < touching * 2 && Length(leg.aside) < farthest;
        } else {
            leg.aside = leg.aside * std::exp(-10 * time);
            leg.stands = lift < touching && Length(leg.aside) < touching;
            leg.place = shown + leg.aside;
        }

        const Vec3 at = shown + leg.aside;
        const auto ground = HeightOfGround(at + Vec3{0, 1.5f, 0}, 4);
        if (!ground) {
            leg.stands = false;
            leg.aside = {};
            leg.up = 0;
            return;
        }
        const float behind = Clamp(Length(leg.aside) / farthest, 0, 1);
        const float step = leg.stands ? 0 : behind * (1 - behind) * farthest;  // lifted to catch up
        const float wanted = *ground + (leg.restHeight + std::max(lift, 0.f)) * size + step - at.y;
        leg.up = Blend(leg.up, Clamp(wanted, -0.5f * size, 0.5f * size), 1 - std::exp(-40 * time));
    }

    Ref<NavPointEnemyController> animal;
    Ref<Object> hips;
    std::vector<Leg> legs;
    float share = 1;  // of all this; none for the dead
    DESCRIBED(EnemyFeet)
};
DESCRIBE(EnemyFeet, Component) {}

}
