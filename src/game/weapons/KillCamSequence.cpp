#include "game/weapons/KillCamSequence.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"
#include "game/armory/GunPreview.h"
#include "game/foundation/TimeManager.h"
#include "game/level/PlayerMoveController.h"

namespace game {

DESCRIBE(KillCamSequence, Component) {
    FIELDS(killCamCamera, bullet, killCamAnimation, speed, hitDistance, bulletRotateSpeed, dinoCamera, dinoView,
           part2CamAngle, part2raycastDistance, rotateSpeed);
    OPERATIONS(ShowBullet, ShowMuzzle);
}

void KillCamSequence::Film(const Ref<Object>& bulletTarget, float animalLength, const Ref<GunPreview>& fakeGun,
                           const Ref<Object>& bulletModel, Callback<> onHit) {
    target = bulletTarget;
    gun = fakeGun;
    modelHolder = bulletModel;
    modelHolder->SetActive(false);  // until it leaves the barrel
    const Vec3 barrel = gun->barrelEnd->Position();
    bullet->SetPosition(barrel + Normalized(target->Position() - barrel) * 0.1f);
    bullet->LookAt(target->Position());
    dinoView->Owner().at = Vec3{0, 0.2f, 1} * Clamp(animalLength * 1.5f, 4.5f, 14);
    dinoCamera->SetActive(false);
    killCamCamera->SetEnabled(true);
    killCamAnimation->Play();
    Start(MoveBullet(onHit));
}

Sequence KillCamSequence::MoveBullet(Callback<> onHit) {
    for (float time = 0; Distance(bullet->Position(), target->Position()) > hitDistance; time += FrameTime()) {
        bullet->SetPosition(MoveTowards(bullet->Position(), target->Position(), speed.At(time) * FrameTime()));
        co_await NextFrame();
    }
    ShowDinoCamera();
    if (onHit) onHit();
}

void KillCamSequence::ShowDinoCamera() {
    killCamCamera->SetEnabled(false);
    if (modelHolder) modelHolder->SetActive(false);
    gun->StopKillCamParticles();

    // It stands aside of the bullet's way, on the side where nothing hides the animal.
    const Vec3 place = target->Position();
    Vec3 toPlayer = PlayerMoveController::PlayerPosition() - place;
    toPlayer.y = 0;
    const auto aside = [&](float degrees) { return Quat::About({0, 1, 0}, degrees) * Normalized(toPlayer); };
    const bool isHidden = CastRay({place, aside(part2CamAngle)}, part2raycastDistance, 1).has_value();
    turnDirection = isHidden ? -1 : 1;
    dinoCamera->SetActive(true);
    dinoCamera->SetPosition(place);
    dinoCamera->SetRotation(Quat::Looking(aside(part2CamAngle * turnDirection)));
    dinoView->SetEnabled(true);
}

void KillCamSequence::ShowBullet() {
    if (modelHolder) modelHolder->SetActive(true);
}
void KillCamSequence::ShowMuzzle() { gun->PlayKillCamMuzzle(); }

void KillCamSequence::LateFrame() {
    if (modelHolder) modelHolder->turn = modelHolder->turn * Quat::FromEuler({0, 0, bulletRotateSpeed * FrameTime()});
    Object& view = killCamCamera->Owner();
    const float behind = std::max(0.f, -view.at.z);  // from there it also looks where the bullet goes
    if (killCamCamera->IsEnabled()) view.LookAt(bullet->ToWorld({0, 0, behind * 6}));
    if (!dinoCamera->IsActive()) return;
    dinoCamera->turn = dinoCamera->turn * Quat::FromEuler({0, rotateSpeed * turnDirection * FrameTime(), 0});
    dinoView->Owner().LookAt(dinoCamera->Position());
}

void KillCamSequence::End() {
    StopAll();
    killCamCamera->SetEnabled(false);
    dinoCamera->SetActive(false);
    if (modelHolder) modelHolder->Destroy();
    if (target) target->Destroy();
}

}
