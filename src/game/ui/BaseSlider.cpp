/*
 * Fills a bar by moving its right anchor, and places the end mark at the same spot.
 */
#include "game/ui/BaseSlider.h"

#include "engine/core/Describe.h"

namespace game {

DESCRIBE(BaseSlider, Component) { FIELDS(fillBars, endTransform, start, end, deadZone); }

void BaseSlider::SetBarProgress(int no, float progress) {
    // From 0.1 to 0.9, a progress of 0.25 covers 0.1 + 0.8 * 0.25 = 0.3.
    const float covered = start + (end - start) * progress;
    if (no >= 0 && no < int(fillBars.size())) {
        Rectangle& bar = *fillBars[std::size_t(no)];
        bar.anchorMax.x = Clamp(covered, 0, 1);
        bar.Changed();
    }
    if (!endTransform) return;
    // Compares the progress, not the covered width.
    endTransform->Owner().SetActive(progress >= deadZone && progress <= 1 - deadZone);
    endTransform->anchorMin.x = endTransform->anchorMax.x = covered;
    endTransform->Changed();
}

}
