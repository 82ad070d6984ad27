/*
 * Flies a bullet to its target with one camera riding on it, then cuts to a second one that
 * circles slowly around the animal. Film sets the scene and starts MoveBullet, which chooses the
 * second camera's place through ShowDinoCamera before it reports the hit. LateFrame steers
 * whichever camera is on. Whether the bullet's model is active tells FollowAnimal if the hit has
 * come. Film takes over the target and the bullet's model, and End destroys them.
 */
#include "game/moments/KillCamSequence.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "engine/draw/Light.h"
#include "engine/draw/Particles.h"
#include "game/armory/GunPreview.h"
#include "game/audiovisual/SceneLUT.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/TimeManager.h"
#include "game/weapons/PlayerMoveController.h"

#include <algorithm>
#include <cmath>

namespace game {

DESCRIBE(KillCamSequence, Component) {
    FIELDS(killCamCamera, bullet, killCamAnimation, wake, flight, maxSpeed, hitDistance, bulletRotateSpeed, dinoCamera,
           dinoView, rotateSpeed, slowDownSpeed);
    OPERATIONS(ShowBullet, ShowMuzzle, StopKillCamParticles, OnCollissionDetected);
}

namespace {

// Parts of the picture for the animal.
constexpr FilmedBody::Frame standing{{-0.1f, 0}, {0.68f, 0.62f}}, lying{{-0.42f, 0.08f}, {0.5f, 0.55f}};

// Without colours or a sun the light falls straight down, so the sums that use it still work.
Vec3 LightDirection() {  // of the map, whose part the colours are
    const auto colours = SceneLUT::Instance();
    const auto sun = colours ? colours->Owner().Parent()->GetBelow<Sun>() : nullptr;
    return sun ? sun->Owner().Forward() : Vec3{0, -1, 0};
}

}

void KillCamSequence::Film(const Ref<Object>& bulletTarget, const Ref<NavPointEnemyController>& itsAnimal,
                           const Ref<GunPreview>& fakeGun, const Ref<Object>& bulletModel, Callback<> onHit) {
    target = bulletTarget;
    animal = itsAnimal;
    gun = fakeGun;
    modelHolder = bulletModel;
    modelHolder->SetActive(false);  // until it leaves the barrel
    const Vec3 barrel = gun->barrelEnd->Position();
    bullet->SetPosition(barrel + Normalized(target->Position() - barrel) * 0.1f);
    bullet->LookAt(target->Position());
    // The light's direction leads away from the sun: if it points to the bullet's right, the left
    // side is lit. At exactly 0 the camera takes the right.
    side = Dot(LightDirection(), bullet->Right()) > 0 ? -1 : 1;  // where the sun lights the hero
    dinoCamera->SetActive(false);
    killCamCamera->SetEnabled(true);
    const Vec2 window = killCamCamera->Size();
    // Kept once, because the next line overwrites it; a second film would otherwise widen what is
    // already widened. A window of 1024 x 768 gives 16 / 9 * 0.75 = 1.33 times the usual angle,
    // one of 16:9 or wider leaves it.
    if (usualView == 0) usualView = killCamCamera->fieldOfView;
    killCamCamera->fieldOfView =
        usualView * std::max(1.f, 16 / 9.f * window.y / window.x);  // he has room in narrow ones
    killCamAnimation->Play();
    Start(MoveBullet(onHit));
}

Sequence KillCamSequence::MoveBullet(Callback<> onHit) {
    constexpr float fast = 147;  // who comes more slowly is seen from nearer
    for (float time = 0;; time += FrameTime()) {
        const float speed = flight.At(time), left = Distance(bullet->Position(), target->Position());
        // The curve's value counts here without maxSpeed. With a hitDistance of 5, a value of 73.5
        // cuts at 2.5 metres, and below 58.8 it stays at 2. The target's place is read anew in
        // each frame since it moves.
        if (left < hitDistance * Clamp(speed / fast, 0.4f, 1)) break;
        bullet->SetPosition(MoveTowards(bullet->Position(), target->Position(), speed * maxSpeed * FrameTime()));
        co_await NextFrame();
    }
    // The second camera stands before onHit lets the animal die, so the fall is seen from its
    // start. Hiding the model afterwards is what lets FollowAnimal change to the frame for a lying
    // animal.
    ShowDinoCamera();
    co_await Seconds(0.01f);
    modelHolder->SetActive(false);
    wake->Stop();
    wake->Clear();
    if (onHit) onHit();
}

// It stands where nothing hides the animal, on the bullet's side; best where it sees the flank, in the light.
void KillCamSequence::ShowDinoCamera() {
    if (const auto colours = SceneLUT::Instance()) colours->SetNormalLut();
    killCamCamera->SetEnabled(false);
    StopKillCamParticles();

    const FilmedBody body(*animal);
    const Vec3 along = Normalized(animal->Owner().Forward());
    Vec3 toPlayer = PlayerMoveController::PlayerPosition() - body.Middle();
    toPlayer.y = 0;
    constexpr float sinks = 4;  // metres, until the result
    FilmedBody later = body;
    if (animal->isUnderwater) later.Sink(sinks);
    Vec3 fallen = later.Middle();
    // On land the fallen middle lies at 0.3 of its standing height: with the feet at 0 and the
    // middle at 2, it is 0.6.
    if (!animal->isUnderwater) fallen.y = Blend(animal->Owner().Position().y, fallen.y, 0.3f);
    // Far below what any place can score, so a way is found even where all are poor.
    float best = -100;
    for (const float height : {0.12f, 0.3f, 0.6f, 0.9f})  // over what stands or lies around it, if need be
        for (const float angle : {-110.f, -90.f, -70.f, -50.f, -30.f, 30.f, 50.f, 70.f, 90.f, 110.f}) {
            const Vec3 found = Normalized(Quat::About({0, 1, 0}, angle) * Normalized(toPlayer) + Vec3{0, height, 0});
            // Straight from the side the first two terms give 0, from the front 0.4 - 1.8 = -1.4,
            // from behind -2.2. Height costs as much as it is, and standing on the sun's side
            // gains up to 0.5.
            float value = 0.4f * Dot(found, along) - 1.8f * std::abs(Dot(found, along)) - height -
                          0.5f * Dot(found, LightDirection());
            // What follows only takes away from the value, so a place that is no better now can't
            // win any more.
            if (value <= best) continue;
            const float direction = angle > 0 ? 1 : -1;
            // Both poses take from the same value: a place must suit the standing animal and the
            // fallen one.
            for (const bool isLying : {false, true}) {
                if (value <= best) break;
                // For the fallen one the camera is tried 12 degrees farther on, in the direction
                // in which it will turn.
                const Vec3 from = isLying ? Raised(Quat::About({0, 1, 0}, 12 * direction) * found) : found;
                const FilmedBody& shown = isLying ? later : body;
                FilmedBody::View view = shown.Fit(*dinoView, from, isLying ? lying : standing);
                const Vec3 middle = isLying ? fallen : body.Middle();
                const float wanted = Distance(view.at, shown.Middle()), free = FreeWay(middle, from, wanted);
                view.at = middle + from * free;
                if (!StandsClear(view.at)) value -= 2;
                // If only 6 of 8 wanted metres are free, that costs 2 * (1 - 0.75) = 0.5.
                value -=
                    2 * (1 - free / wanted) + 2.5f * shown.FilledByAnother(view.at) + 2 * shown.HiddenPart(view.at);
                // Asked last, and only of a place that still leads.
                if (value > best) value -= 6 * shown.CoveredPart(*dinoView, view);
            }
            if (value <= best) continue;
            best = value;
            way = found;
            turnDirection = direction;
        }
    frame = standing;
    turnSpeed = rotateSpeed;
    isStopping = false;
    dinoCamera->SetActive(true);
    dinoView->SetEnabled(true);
    // A share of 1 puts the camera right at its place; where it stood in an earlier film has no
    // effect.
    FollowAnimal(1);
}

// Who lies is seen from above.
Vec3 KillCamSequence::Raised(Vec3 from) const {
    // A level view gets 0.45 upwards and is normalized again, which makes about 24 degrees.
    return animal->isUnderwater ? from : Normalized(Vec3{from.x, std::max(from.y, 0.45f), from.z});
}

// All of it has room, however it falls. There the camera rises, and leaves room for the reward beside it.
void KillCamSequence::FollowAnimal(float share) {
    const FilmedBody body(*animal);
    if (!modelHolder->IsActive()) {
        frame.middle = frame.middle + (lying.middle - frame.middle) * (share / 2);
        frame.half = frame.half + (lying.half - frame.half) * (share / 2);
        // Half the share makes the change of frame and height slower than the camera itself. The
        // way rises only where the higher place is free.
        const Vec3 higher = Normalized(Blend(way, Raised(way), share / 2));
        if (IsFree(body, higher)) way = higher;
    }
    const auto turned = [&](float degrees) { return Quat::About({0, 1, 0}, degrees * turnDirection) * way; };
    if (isStopping) turnSpeed = std::max(0.f, turnSpeed - slowDownSpeed * FrameTime());
    float speed = turnSpeed;
    const auto covered = [&](Vec3 from) { return body.CoveredPart(*dinoView, body.Fit(*dinoView, from, frame)); };
    if (const float now = covered(way); now > 0) {  // as it falls, or runs on, a pillar may come before it
        constexpr float ahead = 10;                 // degrees
        constexpr float fastest = 30, hurry = 300;  // degrees a second, the latter if all of it were covered
        const float onwards = covered(turned(ahead)), back = covered(turned(-ahead));
        if (back < onwards) turnDirection = -turnDirection;
        // Covered by 0.05 it turns at 15 degrees a second, from 0.1 on at 30, but it hurries only
        // if one of the two sides is less covered than here.
        if (std::min(onwards, back) < now) speed = std::max(speed, std::min(hurry * now, fastest));
    }
    // Looks 6 degrees ahead, farther than a usual frame's step. If something is there, the camera
    // only changes direction now and moves on in the next frame.
    if (IsFree(body, turned(6))) way = turned(speed * FrameTime());
    else turnDirection = -turnDirection;

    const FilmedBody::View view = body.Fit(*dinoView, way, frame);
    const float distance = FreeWay(body.Middle(), way, Distance(view.at, body.Middle()));
    const Vec3 moved = body.Middle() - filmedPlace;
    filmedPlace = body.Middle();
    // The animal's way over the ground is added in full, and only the rest is eased, so the camera
    // doesn't fall behind a running one. Its height is eased alone.
    const Vec3 at = dinoCamera->Position() + Vec3{moved.x, 0, moved.z};  // it runs on
    dinoCamera->SetPosition(Blend(at, body.Middle() + way * distance, share));
    dinoCamera->SetRotation(Blend(dinoCamera->Rotation(), view.turn, share));
    LeaveOutNearThings(*dinoView, distance);
}

bool KillCamSequence::IsFree(const FilmedBody& body, Vec3 from) const {
    const float wanted = Distance(body.Fit(*dinoView, from, frame).at, body.Middle());
    // Any shortening counts as not free: the animal would no longer fit the frame from there.
    return FreeWay(body.Middle(), from, wanted) >= wanted;
}

void KillCamSequence::ShowBullet() {
    if (!modelHolder) return;
    modelHolder->SetActive(true);
    wake->Play();
}
void KillCamSequence::ShowMuzzle() {
    if (gun) gun->PlayKillCamMuzzle();
}
void KillCamSequence::StopKillCamParticles() {
    if (gun) gun->StopKillCamParticles();
}

void KillCamSequence::LateFrame() {
    if (modelHolder) modelHolder->turn = modelHolder->turn * Quat::FromEuler({0, 0, bulletRotateSpeed * FrameTime()});
    if (killCamCamera->IsEnabled()) {
        Object& view = killCamCamera->Owner();
        // Taking the absolute value first makes this the same however often it runs, also on a
        // place that was already mirrored.
        view.at.x = side * std::abs(view.at.x);
        // From 3 metres behind the bullet it looks at a point 6 metres before it.
        view.LookAt(bullet->ToWorld({0, 0, -view.at.z * 2}));  // it also looks where the bullet goes
    }
    // The share depends on the time passed: two frames of 1/60 second leave as much of the way as
    // one of 1/30.
    if (dinoCamera->IsActive()) FollowAnimal(1 - std::exp(-4 * FrameTime()));
}

void KillCamSequence::End() {
    // MoveBullet must stop before its target is destroyed, and onHit must not come after the end.
    StopAll();
    killCamCamera->SetEnabled(false);
    dinoCamera->SetActive(false);
    wake->Stop();
    wake->Clear();
    if (modelHolder) modelHolder->Destroy();
    if (target) target->Destroy();
}

}
