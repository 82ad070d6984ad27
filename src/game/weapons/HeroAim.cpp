/*
 * Turns an angle of sight into a time within an aim clip and samples body and gun at it. SpawnGun
 * makes the body once, replaces the gun in its hands when the ID changes and hangs the gameplay
 * gun on it; before that, Aim just stores the angle. A hidden body isn't posed, so ShowHero has to
 * catch up.
 */
#include "game/weapons/HeroAim.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Renderer.h"
#include "game/armory/GunPreview.h"
#include "game/content/AssetGPULoader.h"
#include "game/level/Level.h"
#include "game/weapons/FPSController.h"

#include <cmath>
#include <numbers>

namespace game {

DESCRIBE(HeroAim, Component) { FIELDS(normalBody, diverBody, fpsController, maxAngle, minAngle, aimCurve); }

Sequence HeroAim::SpawnGun(Ref<Object> gameplayGunHolder, WeaponStats equippedGun) {
    InitBody();
    if (!fakeGunPreview || fakeGunID != equippedGun.gunID) {
        const Ref<Object> original =
            global<Scenes>().FindTemplate("PostGameWeapon" + std::to_string(equippedGun.gunID));
        if (!original) co_return;
        const Ref<GunPreview> old = fakeGunPreview;
        const Ref<Object> gun = Copy(original, Owner());
        gun->at = {};
        gun->turn = {};
        fakeGunPreview = gun->Get<GunPreview>();
        fakeGunID = equippedGun.gunID;
        // weaponHolder and the gameplay gun move over to the new gun first; the old one is
        // destroyed once neither hangs on it.
        if (fpsController) fpsController->weaponHolder = fakeGunPreview->weaponHolder;
        if (gameplayGunHolder) gameplayGunHolder->SetParent(fakeGunPreview->weaponHolder, Transform::Keep::Local);
        if (old) old->Owner().Destroy();
        co_await NextFrame();
    }
    fakeGunPreview->SetScope(equippedGun.scopeID, equippedGun.scopeSlot);
    if (gameplayGunHolder) {
        // Moving to another parent kept the local offset; cleared, the gameplay gun sits exactly
        // on the new holder.
        gameplayGunHolder->at = {};
        gameplayGunHolder->turn = {};
    }
    canAim = true;
    Pose();
    AssetGPULoader::Instance()->PreLoadObject(Owner());  // so that a kill cam begins without a stop
    HideHero();
}

void HeroAim::InitBody() {
    const Ref<Object> body = diverBody && Level::IsUnderwater() ? diverBody : normalBody;
    // A body once made is kept for later guns.
    if (heroBody || !body) return;
    heroBody = Copy(body, Owner());
    heroBody->at = {};
    heroBody->turn = {};
    heroBody->scale = {1, 1, 1};
}

void HeroAim::Aim(float angle) {
    // An unchanged angle costs no sampling. Whoever changes the gun or shows the body must
    // therefore call Pose directly.
    if (angle == xAngle) return;
    xAngle = angle;
    Pose();
}

void HeroAim::Pose() {
    if (!canAim) return;
    // 0 at the highest angle, 1 at the lowest: with 24.5 and -28.5, looking level gives 24.5 / 53,
    // about 0.46.
    const float lowered = (maxAngle - xAngle) / (maxAngle - minAngle);
    const float part = aimCurve.keys.empty() ? lowered : aimCurve.At(lowered);
    const std::string own = "anim_All_" + std::to_string(fakeGunID);  // who has none is held as the second rifle
    const auto sample = [&](const Ref<ClipPlayer>& player) {
        if (!player) return;
        const std::string clip = player->Find(own) ? own : "anim_All_2";
        player->Sample(clip, part * player->Length(clip));
    };
    sample(fakeGunPreview->aimAnimation);
    // The gun is posed even while hidden, because the first-person gun follows it; the body can
    // wait until it is seen.
    if (isShown && heroBody) sample(heroBody->Get<ClipPlayer>());
}

// The gun borrows the body's clip, so both fall alike. Time stops at the clip's end and holds the
// last pose. Without a body or clip the answer is false, as if he lay already.
bool HeroAim::PoseFall(float seconds) {
    const auto body = heroBody ? heroBody->Get<ClipPlayer>() : nullptr;
    const Resource<Clip> fall = body ? body->Find("Fall") : nullptr;
    if (!fall) return false;
    body->Sample("Fall", std::min(seconds, fall->length));
    if (fakeGunPreview) {
        fakeGunPreview->aimAnimation->AddClip(fall, "Fall");
        fakeGunPreview->aimAnimation->Sample("Fall", std::min(seconds, fall->length));
    }
    return seconds < fall->length;
}

float HeroAim::CalculateAngle(Vec3 target) const {
    const Vec3 from = fakeGunPreview ? fakeGunPreview->weaponHolder->Position() : Owner().Position();
    const float distance = Distance(from, target);
    // A target 10 metres away and 5 higher gives 30 degrees. At no distance the answer is 0, which
    // avoids a division by zero.
    return distance > 0 ? std::asin((target.y - from.y) / distance) * 180 / std::numbers::pi_v<float> : 0;
}

void HeroAim::ShowHero() {
    // Comes before Pose, which skips the body until isShown is set.
    SetVisible(true);
    Pose();
    if (fakeGunPreview) fakeGunPreview->PrepareParticles();
}

void HeroAim::HideHero() { SetVisible(false); }

void HeroAim::SetVisible(bool isVisible) {
    isShown = isVisible;
    if (heroBody)
        for (const Ref<Renderer>& renderer : heroBody->GetAllBelow<Renderer>(true)) renderer->SetEnabled(isVisible);
    if (fakeGunPreview) fakeGunPreview->SetVisible(isVisible);
}

}
