/*
 * Film places the bullet and starts MoveBullet, which flies it close to the target, changes to the
 * camera beside the animal, brings the bullet in and then calls onHit. Meanwhile Frame takes key
 * presses and LateFrame guides whichever camera is on. Both read the stage from shared state:
 * killCamCamera enabled means flight, dinoCamera active means the side view, and an inactive
 * modelHolder there means the hit is over. End destroys the bullet model and the target it was
 * given.
 */
#include "game/weapons/KillCamSequence.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "engine/draw/Light.h"
#include "engine/draw/Particles.h"
#include "game/armory/GunPreview.h"
#include "game/audiovisual/FilmedBody.h"
#include "game/audiovisual/LookAt.h"
#include "game/audiovisual/SceneLUT.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/TimeManager.h"
#include "game/level/GameController.h"
#include "game/level/PlayerMoveController.h"
#include "game/ui/AnyPress.h"

#include <algorithm>
#include <cmath>

namespace game {

DESCRIBE(KillCamSequence, Component) {
    FIELDS(killCamCamera, bullet, killCamAnimation, wake, flight, shortestFlight, longestFlight, hitDistance, hitTime,
           bulletRotateSpeed, dinoCamera, arm, dinoView, rotateSpeed);
    OPERATIONS(ShowBullet, ShowMuzzle);
}

namespace {

// Straight down if no sun is found.
Vec3 LightDirection() {  // of the map, whose part the colours are
    const auto colours = SceneLUT::Instance();
    const auto sun = colours ? colours->Owner().Parent()->GetBelow<Sun>() : nullptr;
    return sun ? sun->Owner().Forward() : Vec3{0, -1, 0};
}

}

void KillCamSequence::Film(const Ref<Object>& bulletTarget, const Ref<Object>& itsAnimal, float itsLength,
                           const Ref<GunPreview>& fakeGun, const Ref<Object>& bulletModel, Callback<> onHit) {
    target = bulletTarget;
    animal = itsAnimal;
    animalLength = itsLength;
    gun = fakeGun;
    modelHolder = bulletModel;
    modelHolder->SetActive(false);  // until it leaves the barrel
    const Vec3 barrel = gun->barrelEnd->Position();
    bullet->SetPosition(barrel + Normalized(target->Position() - barrel) * 0.1f);
    bullet->LookAt(target->Position());
    bullet->scale = {1, 1, 1};
    // Needs the bullet already turned to the target, as it uses its right side. Light that travels
    // to the right puts the camera on the left.
    side = Dot(LightDirection(), bullet->Right()) > 0 ? -1 : 1;  // where the sun lights the hero
    dinoCamera->SetActive(false);
    killCamCamera->SetEnabled(true);
    killCamAnimation->Play();
    shotTime = global<Clock>().time;
    Start(MoveBullet(onHit));
}

Sequence KillCamSequence::MoveBullet(Callback<> onHit) {
    const Vec3 barrel = bullet->Position();
    const float metresASecond = 140;
    // With limits of 0.8 and 1.4 seconds, 70 metres take 0.8 instead of 0.5, 168 metres take 1.2,
    // and from 196 metres on it stays at 1.4.
    const float wholeTime = Clamp(Distance(barrel, target->Position()) / metresASecond, shortestFlight, longestFlight);
    // From the target back towards the barrel. The first loop ends at this offset, the second
    // shrinks it to nothing.
    const Vec3 back = Normalized(barrel - target->Position()) * hitDistance;
    isHurried = false;
    // A key press ends this loop early and the bullet jumps to the start of the last metres, which
    // always play in full.
    for (float time = 0; time < wholeTime && !isHurried; time += FrameTime()) {
        bullet->SetPosition(Blend(barrel, target->Position() + back, flight.At(time / wholeTime)));
        co_await NextFrame();
    }
    ShowDinoCamera();
    for (float time = 0; time < hitTime; time += FrameTime()) {
        // With 5 metres and 0.25 seconds, 3 metres are left after 0.1 seconds.
        bullet->SetPosition(target->Position() + back * (1 - time / hitTime));
        co_await NextFrame();
    }
    // From here on Frame accepts the key to the reward and LateFrame lets the side camera sink
    // towards the body.
    modelHolder->SetActive(false);
    wake->Stop();
    wake->Clear();
    if (onHit) onHit();
}

// It stands where nothing hides the animal, on the bullet's side; best where it sees the flank, in the light.
void KillCamSequence::ShowDinoCamera() {
    killCamCamera->SetEnabled(false);
    gun->StopKillCamParticles();
    bullet->scale = Vec3{1, 1, 1} * 7;  // to be seen from there

    const Vec3 body = target->Parent()->Position();  // all of it shall be seen, not only where it is hit
    const Vec3 place = Blend(target->Position(), body, 0.6f), along = Normalized(animal->Forward());
    const FilmedBody all(*animal->Get<NavPointEnemyController>());
    Vec3 toPlayer = PlayerMoveController::PlayerPosition() - place;
    // Flattened, so that the camera's height comes from the tried values alone.
    toPlayer.y = 0;
    // An animal of 2 metres gets the least distance, 4; one of 10 metres gets 13.5.
    const float reach = Clamp(animalLength * 1.35f, 4, 22);
    float best = -100, length = reach;
    Vec3 direction;
    // Sixteen tries, rising about 9 or 39 degrees. No angle is 0, so the camera never stands right
    // on the line to the player.
    for (const float height : {0.16f, 0.8f})  // over what stands or lies around it, if need be
        for (const float angle : {-90.f, -60.f, -45.f, -30.f, 30.f, 45.f, 60.f, 90.f}) {
            const Vec3 way = Normalized(Quat::About({0, 1, 0}, angle) * Normalized(toPlayer) + Vec3{0, height, 0});
            const float free = FreeWay(place, way, reach);
            // Open space weighs most: 4 if the whole reach is free, 2 for half. A view from the
            // flank costs nothing, from the front 0.7, from behind 1.3. The sunny side gains up to
            // 0.5; height, other bodies in the way and hidden parts cost. On a tie the earlier,
            // lower try stays.
            const float value = 4 * free / reach - height - std::abs(Dot(way, along)) + 0.3f * Dot(way, along) -
                                0.5f * Dot(way, LightDirection()) - 5 * all.FilledByAnother(place + way * free) -
                                4 * all.HiddenPart(place + way * free);
            if (value <= best) continue;
            best = value;
            length = free;
            direction = way;
            turnDirection = angle > 0 ? 1 : -1;
        }
    dinoCamera->SetActive(true);
    dinoCamera->SetPosition(place);
    // A turn left from an earlier film would swing the arm away from the chosen direction.
    dinoCamera->turn = {};
    arm->at = direction * length;
    arm->Get<LookAt>()->SetPoint(dinoCamera);
    dinoView->Owner().turn = Quat::FromEuler({0, 8, 0});  // so that the animal stands left of the middle
    dinoView->SetEnabled(true);
}

void KillCamSequence::ShowBullet() {
    if (!modelHolder) return;
    modelHolder->SetActive(true);
    wake->Play();
}
void KillCamSequence::ShowMuzzle() { gun->PlayKillCamMuzzle(); }

// The first key leads to the hit, the next one to the reward.
void KillCamSequence::Frame() {
    const bool isFlying = killCamCamera->IsEnabled();
    if ((!isFlying && !dinoCamera->IsActive()) || !IsAnythingPressed()) return;
    // Presses in the first 0.15 seconds don't shorten the flight. In the side view a press counts
    // once the bullet is gone and the end is pending.
    if (isFlying) isHurried = global<Clock>().time - shotTime > 0.15;
    else if (!modelHolder->IsActive() && GameController::IsEndPending()) GameController::Instance()->GoToPostGame();
}

void KillCamSequence::LateFrame() {
    if (modelHolder) modelHolder->turn = modelHolder->turn * Quat::FromEuler({0, 0, bulletRotateSpeed * FrameTime()});
    if (killCamCamera->IsEnabled()) {
        Object& view = killCamCamera->Owner();
        // Taking the size first keeps the camera on the chosen side whichever sign the offset has,
        // also when this runs again on its own result.
        view.at.x = side * std::abs(view.at.x);
        // A camera 2 behind the bullet looks at a point 4 ahead of it.
        view.LookAt(bullet->ToWorld({0, 0, -view.at.z * 2}));  // it also looks where the bullet goes
    }
    if (!dinoCamera->IsActive()) return;
    if (!modelHolder->IsActive()) {  // the animal falls: seen from above, it comes to lie beside the reward
        // A part of what is left, so the move slows down as it nears its end: a frame of 0.02
        // seconds covers 4 percent, and 2 percent for arm and view.
        const float share = 2 * FrameTime();
        dinoCamera->SetPosition(Blend(dinoCamera->Position(), target->Parent()->Position(), share));
        // Settles where the height is 0.45 of the arm's length, about 27 degrees up.
        arm->at.y = Blend(arm->at.y, 0.45f * Length(arm->at), share / 2);
        dinoView->Owner().turn = Blend(dinoView->Owner().turn, Quat::FromEuler({4, 13, 0}), share / 2);
    }
    const float length = Length(arm->at);
    // Looks 5 degrees ahead, a second's turn at the default speed. If something stands there
    // within the arm's length, the camera reverses and rests for this frame.
    const Vec3 ahead = Quat::About({0, 1, 0}, 5 * turnDirection) * (arm->Position() - dinoCamera->Position());
    if (FreeWay(dinoCamera->Position(), Normalized(ahead), length) < length) turnDirection = -turnDirection;
    else dinoCamera->turn = dinoCamera->turn * Quat::FromEuler({0, rotateSpeed * turnDirection * FrameTime(), 0});
}

void KillCamSequence::End() {
    // First of all, so that MoveBullet can't go on with a target destroyed below. If it is stopped
    // before the hit, onHit isn't called.
    StopAll();
    killCamCamera->SetEnabled(false);
    dinoCamera->SetActive(false);
    wake->Stop();
    wake->Clear();
    if (modelHolder) modelHolder->Destroy();
    if (target) target->Destroy();
}

}
