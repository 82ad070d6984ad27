/*
 * Bends a horizontal scroll into a curve. Each late frame sets the padding, then turns every
 * element's distance from the window's middle into a scale, a shift and a canvas order. The
 * distance leaves out the shift already applied, so one frame's result does not feed the next.
 */
#include "game/ui/CurvedScroll.h"

#include "engine/canvas/Layout.h"
#include "engine/canvas/ScrollView.h"
#include "engine/core/Describe.h"

#include <cmath>

namespace game {

DESCRIBE(CurvedScroll, Component) {
    FIELDS(scaleCurve, xOffset, yOffset, scaleFactor, xOffsetPower, xOffsetClampedPower, yOffsetPower, orderFactor);
}

float CurvedScroll::Aspect() const {
    const Vec2 pixels = Owner().GetAbove<Canvas>()->SizeInPixels();
    return pixels.x / std::max(pixels.y, 1.0f);
}

float CurvedScroll::DistanceOf(const Rectangle& element) const {
    const Rectangle& window = *Owner().Get<Rectangle>();
    // Without subtracting the shift, an element's own offset would change its distance and it
    // would wander from frame to frame.
    const float middle = window.ToLocal(element.ToScreen(element.Local().Centre())).x - element.Shifted().x;
    // On 16:9, an element a quarter of the window right of the middle is at 0.25 * 1.78 = 0.44.
    return (middle - window.Local().Centre().x) / std::max(window.Size().x, 1.0f) * Aspect();
}

float CurvedScroll::GetElementScale(const Rectangle& element) const {
    return scaleCurve.At(DistanceOf(element)) * scaleFactor;
}
Vec2 CurvedScroll::GetElementPosition(const Rectangle& element) const {
    // The curves see only -1 to 1; at 1.5 the remaining 0.5 is multiplied by xOffsetClampedPower.
    const float away = DistanceOf(element), near = Clamp(away, -1, 1);
    return {(xOffset.At(near) * xOffsetPower + (away - near) * xOffsetClampedPower) / Aspect(),
            yOffset.At(near) * yOffsetPower};
}
int CurvedScroll::GetElementOrder(const Rectangle& element) const {
    // With an orderFactor of 20, a distance of 0.44 gives 1000 - 8 = 992.
    return 1000 - int(std::abs(DistanceOf(element)) * float(orderFactor));
}

void CurvedScroll::UpdateElements() {
    RefreshPadding();
    for (const Ref<Object>& element : Owner().Get<ScrollView>()->content->Owner().Children()) {
        Rectangle& place = *element->Get<Rectangle>();
        const float size = GetElementScale(place);
        if (element->scale.x != size) element->scale = {size, size, 1};
        const Vec2 offset = GetElementPosition(place);
        if (!(place.Shifted() == offset)) place.Shift(offset);
        const Ref<Canvas> canvas = element->Get<Canvas>();
        const int order = GetElementOrder(place);
        // Changed is called only for a new order, not in every frame.
        if (!canvas || canvas->order == order) continue;
        canvas->order = order;
        canvas->Changed();
    }
}

void CurvedScroll::TakeTouches(bool takes) {
    if (const Ref<Image> surface = Owner().Get<Image>()) surface->takesTouches = takes;
    if (const Ref<ScrollView> scroll = Owner().Get<ScrollView>(); scroll && !takes) scroll->Stop();
}

void CurvedScroll::RefreshPadding() {
    const Object& content = Owner().Get<ScrollView>()->content->Owner();
    const Ref<Line> line = content.Get<Line>();
    if (!line || content.Children().empty()) return;
    const float window = Owner().Get<Rectangle>()->Size().x;
    const float card = content.Children().front()->Get<Rectangle>()->Size().x;
    // A window of 1000, a card of 301 and a gap of 20 give 369.5, cut to 369. The first card's
    // width stands for all.
    const float padding = std::trunc((window - card) / 2 + line->gap);
    if (line->left == padding && line->right == padding) return;
    line->left = line->right = padding;
    line->Changed();
}

}
