/*
 * Switches a Group on or off at once, or moves its alpha in steps through a single coroutine kept
 * in `fading`. Showing, hiding and fading stop that coroutine first, so an older fade can't write
 * over a newer state.
 */
#include "game/ui/HideableCanvas.h"

#include "engine/core/Describe.h"
#include "game/foundation/CoroutineManager.h"

namespace game {

DESCRIBE(HideableCanvas, Component) {
    FIELDS(canvasGroup, fadeTime, fadeCurve);
    OPERATIONS(ShowCanvasGroup, HideCanvasGroup, FadeIn, FadeOut);
}

Group& HideableCanvas::TakeGroup() {
    if (!canvasGroup) canvasGroup = Owner().Get<Group>();
    return *canvasGroup;
}

void HideableCanvas::Created() { TakeGroup(); }
void HideableCanvas::Destroyed() { CoroutineManager::StopC(fading); }

void HideableCanvas::ShowCanvasGroup() {
    CoroutineManager::StopC(fading);
    TakeGroup().Show(true);
    canvasGroup->Owner().SetActive(true);
}

void HideableCanvas::HideCanvasGroup() {
    CoroutineManager::StopC(fading);
    TakeGroup().Show(false);
}

void HideableCanvas::FadeIn(float alpha) {
    CoroutineManager::StopC(fading);
    fading = Fade(alpha);
    CoroutineManager::LaunchCoroutine(fading);
}

Sequence HideableCanvas::Fade(float alpha) {
    const float start = TakeGroup().alpha;
    const auto show = [&](float t) {
        // The Group may be gone when a later frame comes. From 0.2 to 1 with the curve at 0.5
        // gives 0.6.
        if (canvasGroup) canvasGroup->SetAlpha(start + (alpha - start) * fadeCurve.At(t));
    };
    for (float t = 0; t < 1; t += TimeManager::GetDeltaTime(Timelines::Global) / fadeTime) {
        show(t);
        co_await NextFrame();
    }
    // The loop ends before t = 1 is shown.
    show(1);
}

}
