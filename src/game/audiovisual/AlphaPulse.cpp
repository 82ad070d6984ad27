#include "game/audiovisual/AlphaPulse.h"

#include "engine/canvas/Rectangle.h"
#include "engine/core/Describe.h"
#include "engine/draw/Renderer.h"
#include "game/foundation/TimeManager.h"

#include <cmath>

namespace game {

DESCRIBE(AlphaPulse, Component) { FIELDS(periodTime, breakTime, minAlpha, maxAlpha); }

void AlphaPulse::Frame() {
    const float half = periodTime + breakTime;
    time = std::fmod(time + TimeManager::GetDeltaTime(Timelines::Global), 2 * half);
    SetRendererAlpha(time < half ? EaseBlend(maxAlpha, minAlpha, time / periodTime)
                                 : EaseBlend(minAlpha, maxAlpha, (time - half) / periodTime));
}

void AlphaPulse::SetRendererAlpha(float alpha) {
    if (const auto group = Owner().Get<Group>()) group->SetAlpha(alpha);
    if (const auto sprite = Owner().Get<SpriteRenderer>()) sprite->colour.a = alpha;
}

}
