/*
 * Runs the arrow over an animal. Follow looks for it among the animal's children, and Show starts
 * its time with the lengths that the mission gives. Frame counts that time, decides between
 * steady, blinking and fading, and then sizes and places the arrow over its target. The sprite's
 * alpha carries the fade from frame to frame, and isHidden ends the arrow's time early.
 */
#include "game/hud/ArrowPointer.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "game/audiovisual/AlphaPulse.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/TimeManager.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/moments/QTEManager.h"
#include "game/weapons/CameraHolder.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game {

DESCRIBE(ArrowPointer, Component) { FIELDS(oscilateCurve); }

namespace {

struct ArrowTimer {  // all arrows bob in step
    float time = 0;
    unsigned lastUpdatedFrame = 0;

    float GetTime() {
        // The first call in a frame moves the time on and later ones get the same value. At half
        // speed, a curve that ends at 1 takes two seconds.
        if (std::exchange(lastUpdatedFrame, global<Clock>().frame) != global<Clock>().frame)
            time += 0.5f * TimeManager::GetDeltaTime(Timelines::Global);
        return time;
    }
};

float AtRepeated(const Curve& curve, float time) {
    const float period = curve.keys.empty() ? 0 : curve.keys.back().time;
    // With a period of 1, a time of 2.3 reads the curve at 0.3. An empty curve or one that ends at
    // 0 has no period to divide by, so it is read at its start.
    return curve.At(period > 0 ? std::fmod(time, period) : 0);
}

// In the world they have one size. But a far one has to be seen, too.
float SizeAt(float distance, const Camera& camera, float usual) {
    constexpr float leastShare = 1.0f / 40;  // of the picture's height
    // Height of the view at that distance. At 100 metres and 60 degrees it is about 115 metres,
    // which makes the least size about 2.9.
    const float viewHeight = distance * 2 * std::tan(camera.fieldOfView / 2 * std::numbers::pi_v<float> / 180);
    return std::max(usual, viewHeight * leastShare);
}

}

Ref<ArrowPointer> ArrowPointer::Of(const NavPointEnemyController& animal) {
    for (const Ref<Object>& child : animal.Owner().Children())
        if (const Ref<ArrowPointer> arrow = child->Get<ArrowPointer>()) return arrow;
    return nullptr;
}

void ArrowPointer::Follow(const NavPointEnemyController& animal) {
    const Ref<ArrowPointer> arrow = Of(animal);
    if (!arrow || !animal.stats.IsTargetEnemy()) return;
    arrow->animal = animal;
    // The target is the health bar, so the arrow's height is measured from there and not from the
    // animal itself.
    arrow->Show(animal.hpBar);
}

void ArrowPointer::Created() {
    arrow = Owner().Get<SpriteRenderer>();
    usualSize = arrow->size.y;
    blinking = Owner().Get<AlphaPulse>();
}

void ArrowPointer::Disabled() {  // its animal may come once more
    // With isHidden set and no alpha left, HasTime is false: the next Show starts a new time, and
    // without one Frame switches the arrow off again.
    HideArrow();
    arrow->colour.a = 0;
}

void ArrowPointer::Show(const Ref<Object>& newTarget) {
    target = newTarget;
    if (Owner().IsActiveInScene() && HasTime()) return;
    const GameMissionData* mission = Level::Mission();
    baseTime = mission ? mission->targetArrowTime : 0;
    blinkTime = mission ? mission->targetArrowBlinkTime : 0;
    timeElapsed = 0;
    isHidden = false;
    // Without a mission, or with both times at 0, the arrow stays off.
    Owner().SetActive(baseTime + blinkTime > 0);
}

bool ArrowPointer::IsShown() const { return Owner().IsActiveInScene() && arrow->IsEnabled() && arrow->colour.a > 0; }

void ArrowPointer::Frame() {
    const auto cameras = Level::Current()->cameras;
    if (!target) return Owner().SetActive(false);
    const Camera& camera = *cameras->GetFPSCam();
    const bool isStaying = animal && animal->IsComing();
    isHidden |= animal && animal->IsDead();
    const float passed = TimeManager::GetDeltaTime(Timelines::Global);
    // While the animal is coming the time is held at 0, so the arrow neither blinks nor runs out.
    // Once it stops coming, the full time begins.
    timeElapsed = isStaying ? 0 : timeElapsed + passed;
    const bool isShown = HasTime();
    const bool isBlinking = isShown && timeElapsed > baseTime;
    blinking->SetEnabled(isBlinking);
    constexpr float fading = 0.3f;  // seconds
    // Fades from whatever alpha the blinking left, in at most 0.3 seconds. While the arrow blinks,
    // neither branch touches alpha.
    if (!isShown) arrow->colour.a = std::max(arrow->colour.a - passed / fading, 0.0f);
    else if (!isBlinking) arrow->colour.a = 1;
    // Alpha alone would not do, as it might also be 0 in the middle of a blink. The exact
    // comparison works because the fade is cut off at 0.
    const bool isGone = arrow->colour.a == 0 && !isShown;
    const Colour colour = NamedColour(isStaying ? "alarm" : "accent");
    arrow->colour = {colour.r, colour.g, colour.b, arrow->colour.a};
    const bool isHunting = camera.IsEnabled() && !QTEManager::IsActive();  // no kill cam, no close fight
    arrow->SetEnabled(!isGone && isHunting);
    // An arrow that merely ran out of time stays active though unseen, because Frame still has to
    // notice when its animal comes and start the time again.
    if (isGone && isHidden) Owner().SetActive(false);

    constexpr float above = 0.85f;  // metres, from the bar of life to the arrow's tip
    const float distance = Distance(camera.Owner().Position(), target->Position());
    const float size = SizeAt(distance, camera, usualSize);
    arrow->size = {size, size};
    // The bobbing grows with distance so that it can be seen: once the curve's value up to 10
    // metres, 4 times at 40, and 20 times from 200 on.
    const float bob = Clamp(distance / 10, 1, 20) * AtRepeated(oscilateCurve, global<ArrowTimer>().GetTime());
    // Half the size is added because the position is that of the arrow's middle; its tip then
    // keeps its height when a far arrow grows.
    Owner().SetPosition(target->Position() + Vec3{0, above + arrow->size.y / 2 + bob, 0});
}

}
