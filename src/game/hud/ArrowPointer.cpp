#include "game/hud/ArrowPointer.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "game/audiovisual/AlphaPulse.h"
#include "game/foundation/TimeManager.h"
#include "game/level/MissionInitializer.h"
#include "game/weapons/CameraHolder.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game {

DESCRIBE(ArrowPointer, Component) {}

namespace {

constexpr float pi = std::numbers::pi_v<float>;

struct ArrowTimer {  // all arrows bob in step
    float time = 0;
    unsigned lastUpdatedFrame = 0;

    float GetTime() {
        if (std::exchange(lastUpdatedFrame, global<Clock>().frame) != global<Clock>().frame)
            time += 0.5f * TimeManager::GetDeltaTime(Timelines::Global);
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
    timeElapsed = 0;
}

void ArrowPointer::StartTimer() { Owner().SetActive(baseTime + blinkTime > 0); }

void ArrowPointer::HideArrow() { Owner().SetActive(false); }

void ArrowPointer::Frame() {
    const Ref<CameraHolder> cameras = CameraHolder::Instance();
    timeElapsed += TimeManager::GetDeltaTime(Timelines::Global);
    if (!target || !cameras || timeElapsed > baseTime + blinkTime) return HideArrow();
    const bool isBlinking = timeElapsed > baseTime;
    blinking->SetEnabled(isBlinking);
    if (!isBlinking) arrow->colour.a = 1;

    const Camera& camera = *cameras->GetFPSCam();
    arrow->SetEnabled(camera.IsEnabled());  // not in a kill cam
    const float distance = std::max(20.0f, Distance(camera.Owner().Position(), target->Position()));
    const float viewHeight = distance * 2 * std::tan(camera.fieldOfView / 2 * pi / 180);
    const float size = viewHeight * 0.05f;
    const float bob = 0.25f * size * (1 + std::sin(2 * pi * global<ArrowTimer>().GetTime()));
    arrow->size = {size, size};
    Owner().SetPosition(target->Position() + Vec3{0, 1.1f * size + bob, 0});
}

}
