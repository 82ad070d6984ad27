/*
 * Fades an object's alpha in and out as a small state machine. Frame moves the present state on by
 * the game's time and, once its length is used up, passes through NextState to ChangeState, which
 * notes the alpha the next fade starts from. With pulses the states go round through both rests;
 * without them they end in Visible or Invisible, where Frame has nothing to do. Reaching Invisible
 * also switches the object off.
 */
#include "game/audiovisual/AlphaPulse.h"

#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"
#include "engine/draw/Renderer.h"
#include "game/foundation/TimeManager.h"

namespace game {

DESCRIBE(AlphaPulse, Component) {
    FIELDS(periodTime, breakTime, minAlpha, maxAlpha, pulseEnabled, returnsToStartValue, startOnEnable, fadeInCurve,
           fadeOutCurve);
    OPERATIONS(StartAnim, Disable, ForceFadeIn, ForceFadeOut);
}

void AlphaPulse::Enabled() {
    if (state == AnimState::Disable) return;  // what it stands on was hidden meanwhile: it still has to go
    if (startOnEnable) ChangeState(AnimState::FadeIn);
    else state = AnimState::Visible;
}

void AlphaPulse::Disabled() {
    // If the object itself was switched off, it counts as gone and can start afresh. If only
    // something above it was hidden, the state stays and the fade goes on later.
    if (state == AnimState::Disable && !Owner().IsActive()) state = AnimState::Invisible;
}

void AlphaPulse::SetParams(bool pulses, bool returns, float period, float rest, float lowest, float highest) {
    pulseEnabled = pulses;
    returnsToStartValue = returns;
    periodTime = period;
    breakTime = rest;
    if (lowest != -1) minAlpha = lowest;
    if (highest != -1) maxAlpha = highest;
}

void AlphaPulse::StartAnim() {
    Owner().SetActive(true);
    ChangeState(AnimState::FadeIn);
}

void AlphaPulse::Disable() {
    if (!Owner().IsActive() || state == AnimState::Disable) return;
    // Under a hidden parent no frames would carry the fade, so otherwise it jumps to its end,
    // onInvisible included.
    if (Owner().IsActiveInScene()) return ChangeState(AnimState::Disable);
    SetRendererAlpha(0);
    ChangeState(AnimState::Invisible);
}

void AlphaPulse::Frame() {
    if (state == AnimState::Visible || state == AnimState::Invisible) return;
    const float frame = TimeManager::GetDeltaTime(Timelines::Global);
    time += frame;
    const bool rests = state == AnimState::FadeInBreak || state == AnimState::FadeOutBreak;
    const float end = state == AnimState::FadeIn ? maxAlpha : state == AnimState::FadeOut ? minAlpha : 0;
    const float alpha = GetRendererAlpha();
    const bool isThere = state == AnimState::FadeIn ? alpha >= end : alpha <= end;  // its curve may lead there early
    const float length = rests ? breakTime : isThere ? 0 : periodTime;
    if (!rests) {
        const Curve& curve = state == AnimState::FadeIn ? fadeInCurve : fadeOutCurve;
        const float part = time < length ? time / length : 1;
        // The last step sets the end itself, so a curve that doesn't finish at 1 still lands
        // there. Before that, going from 0.2 to 1 with the curve at 0.5 gives 0.6.
        SetRendererAlpha(part == 1            ? end
                         : curve.keys.empty() ? EaseBlend(start, end, part)
                                              : start + (end - start) * curve.At(part));
    }
    if (time < length) return;
    // Time beyond the end counts for the next state: 0.58 in a fade of 0.5 passes on 0.08. A fade
    // that arrived early has length 0, and the cap of one frame keeps its whole running time from
    // being passed on.
    const float over = std::min(time - length, frame);
    ChangeState(NextState());
    time = over;
}

AlphaPulse::AnimState AlphaPulse::NextState() const {
    switch (state) {
    case AnimState::FadeIn:
        if (pulseEnabled) return AnimState::FadeInBreak;
        return returnsToStartValue ? AnimState::FadeOut : AnimState::Visible;
    case AnimState::FadeInBreak: return AnimState::FadeOut;
    case AnimState::FadeOut: return pulseEnabled ? AnimState::FadeOutBreak : AnimState::Invisible;
    case AnimState::FadeOutBreak: return AnimState::FadeIn;
    default: return AnimState::Invisible;
    }
}

void AlphaPulse::ChangeState(AnimState next) {
    state = next;
    start = GetRendererAlpha();
    time = 0;
    // Switched off before the callback runs, so onInvisible may call StartAnim and have it on
    // again.
    if (state == AnimState::Invisible) Owner().SetActive(false);
    const Callback<>& told = state == AnimState::Visible ? onVisible : onInvisible;
    if ((state == AnimState::Visible || state == AnimState::Invisible) && told) told();
}

float AlphaPulse::GetRendererAlpha() const {
    const Object& object = Owner();
    if (const auto group = object.Get<Group>()) return group->alpha;
    if (const auto sprite = object.Get<SpriteRenderer>()) return sprite->colour.a;
    if (const auto renderer = object.Get<Renderer>()) return renderer->values.Get("_Alpha", 1.0f);
    const auto label = object.Get<Label>();
    return label ? label->colour.a : 1;
}

void AlphaPulse::SetRendererAlpha(float alpha) {
    const Object& object = Owner();
    if (const auto group = object.Get<Group>()) group->SetAlpha(alpha);
    if (const auto sprite = object.Get<SpriteRenderer>()) sprite->colour.a = alpha;
    else if (const auto renderer = object.Get<Renderer>()) renderer->values.Set("_Alpha", alpha);
    // A group on the same object fades the label already, so its own colour is left alone.
    if (const auto label = object.Get<Label>(); label && !object.Get<Group>()) {
        label->colour.a = alpha;
        label->Changed();
    }
}

}
