#include "game/hud/ArrowPointer.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/physics/Physics.h"
#include "game/audiovisual/AlphaPulse.h"
#include "game/foundation/Ground.h"
#include "game/foundation/TimeManager.h"
#include "game/level/MissionInitializer.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/QTEManager.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game {

DESCRIBE(ArrowPointer, Component) { FIELDS(oscilateCurve); }

namespace {

constexpr float pi = std::numbers::pi_v<float>;

struct ArrowTimer {  // all arrows bob in step
    float time = 0;  // of the curve, from 0 to 1
    unsigned lastUpdatedFrame = 0;

    float GetTime() {
        if (std::exchange(lastUpdatedFrame, global<Clock>().frame) != global<Clock>().frame)
            time = std::fmod(time + 0.5f * TimeManager::GetDeltaTime(Timelines::Global), 1.0f);
        return time;
    }
};

}

void ArrowPointer::Created() {
    arrow = Owner().Get<SpriteRenderer>();
    blinking = Owner().Get<AlphaPulse>();
}

void ArrowPointer::SetupArrow(const Ref<Object>& newTarget) {
    target = newTarget;
    const GameMissionData* mission = MissionInitializer::Mission();
    baseTime = mission ? mission->targetArrowTime : 0;
    blinkTime = mission ? mission->targetArrowBlinkTime : 0;
    timeElapsed = unseenTime = 0;
    isStaying = isLeaving = isHidden = false;
}

void ArrowPointer::StartTimer() { Owner().SetActive(baseTime + blinkTime > 0); }

void ArrowPointer::NoticeSight(const Camera& camera) {
    constexpr float interval = 0.25f;                       // seconds
    constexpr float patience = 3, patienceWhenCovered = 1;  // until it is shown again where he is
    nextLook -= TimeManager::GetDeltaTime(Timelines::Global);
    if (nextLook > 0) return;
    nextLook = interval;
    const Vec3 eye = camera.Owner().Position(), way = target->Position() - eye,
               seen = camera.ToScreen(target->Position());
    const Vec2 size = camera.Size();
    const bool isInPicture = seen.z > 0 && seen.x > 0 && seen.x < size.x && seen.y > 0 && seen.y < size.y;
    const float rail = 4;  // metres before the player, that hide nothing for long
    const Vec3 forward = Normalized(way);
    const bool isSeen = isInPicture && !CastRay({eye + forward * rail, forward}, Length(way) - rail - 1, sceneLayers);
    unseenTime = isSeen ? 0 : unseenTime + interval;
    if (unseenTime > (isInPicture ? patienceWhenCovered : patience)) timeElapsed = 0;
}

Colour ArrowPointer::GetColour() const { return arrow->colour; }

void ArrowPointer::Frame() {
    const Ref<CameraHolder> cameras = CameraHolder::Instance();
    if (!target || !cameras) return Owner().SetActive(false);
    const Camera& camera = *cameras->GetFPSCam();
    const float passed = TimeManager::GetDeltaTime(Timelines::Global);
    timeElapsed = isStaying || isLeaving ? 0 : timeElapsed + passed;
    NoticeSight(camera);
    const bool isShown = IsShown(), isBlinking = isShown && (isLeaving || timeElapsed > baseTime);
    blinking->SetEnabled(isBlinking);
    constexpr float fading = 0.3f;  // seconds
    if (!isShown) arrow->colour.a = std::max(arrow->colour.a - passed / fading, 0.0f);
    else if (!isBlinking) arrow->colour.a = 1;
    const bool isGone = arrow->colour.a == 0 && !isShown;
    const Colour colour = NamedColour(isStaying || isLeaving ? "alarm" : "accent");
    arrow->colour = {colour.r, colour.g, colour.b, arrow->colour.a};
    const bool isHunting = camera.IsEnabled() && !QTEManager::IsActive();  // no kill cam, no close fight
    arrow->SetEnabled(!isGone && isHunting && !isReplaced);
    if (isGone && isHidden) Owner().SetActive(false);
    if (isGone) return;

    const float distance = std::max(20.0f, Distance(camera.Owner().Position(), target->Position()));
    const float viewHeight = distance * 2 * std::tan(camera.fieldOfView / 2 * pi / 180);
    const float size = viewHeight * (isStaying ? 0.07f : 0.05f);
    const float bob = size * oscilateCurve.At(global<ArrowTimer>().GetTime());
    arrow->size = {size, size};
    Owner().SetPosition(target->Position() + Vec3{0, 1.1f * size + bob, 0});
}

}
