#include "game/audiovisual/AlphaPulse.h"

#include "engine/canvas/Rectangle.h"
#include "engine/core/Describe.h"
#include "engine/draw/Renderer.h"
#include "game/foundation/TimeManager.h"

namespace game {

DESCRIBE(AlphaPulse, Component) { FIELDS(periodTime, breakTime, minAlpha, maxAlpha); }

void AlphaPulse::Enabled() {
    SetRendererAlpha(maxAlpha);
    time = 0;
    ChangeState(AnimState::FadeOut);
}

void AlphaPulse::StartAnim() {
    if (Owner().IsActive() && state != AnimState::Disable) return;
    const float shown = Owner().IsActive() ? alpha : minAlpha;
    Owner().SetActive(true);
    SetRendererAlpha(shown);
    time = 0;
    ChangeState(AnimState::FadeIn);
}

void AlphaPulse::Disable() {
    if (!Owner().IsActive() || state == AnimState::Disable) return;
    if (!Owner().IsActiveInScene()) return Owner().SetActive(false);
    time = 0;
    ChangeState(AnimState::Disable);
}

void AlphaPulse::Frame() {
    time += TimeManager::GetDeltaTime(Timelines::Global);
    const bool rests = state == AnimState::FadeInBreak || state == AnimState::FadeOutBreak;
    const float length = rests ? breakTime : periodTime;
    if (!rests) {
        const float end = state == AnimState::FadeIn ? maxAlpha : state == AnimState::FadeOut ? minAlpha : 0;
        SetRendererAlpha(time < length ? EaseBlend(start, end, time / length) : end);
    }
    if (time < length) return;
    if (state == AnimState::Disable) return Owner().SetActive(false);
    time -= length;
    ChangeState(state == AnimState::FadeOutBreak ? AnimState::FadeIn : AnimState(int(state) + 1));
}

void AlphaPulse::ChangeState(AnimState next) {
    state = next;
    start = alpha;
}

void AlphaPulse::SetRendererAlpha(float changed) {
    alpha = changed;
    if (const auto group = Owner().Get<Group>()) group->SetAlpha(alpha);
    if (const auto sprite = Owner().Get<SpriteRenderer>()) sprite->colour.a = alpha;
}

}
