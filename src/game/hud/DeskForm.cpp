/*
 * Blends a part of the display between its form for fingers and its form at a desk. FollowDevice
 * sets the wanted form, Frame moves smallness towards it, and Show writes the mixture into the
 * Rectangle.
 */
#include "game/hud/DeskForm.h"

#include "engine/canvas/Rectangle.h"
#include "engine/core/Describe.h"

namespace game {

DESCRIBE(DeskForm, Component) { FIELDS(corner, at, scale, readable); }

void DeskForm::Enabled() {
    FollowDevice();
    Show(wanted);
}

void DeskForm::Frame() {
    constexpr float seconds = 0.25f;
    FollowDevice();
    if (smallness != wanted) Show(MoveTowards(smallness, wanted, FrameTime() / seconds));
}

void DeskForm::FollowDevice() {
    const Input::Device device = global<Input>().inUse;
    if (std::exchange(shownFor, device) != device) wanted = device == Input::Fingers ? 0 : 1;
}

DeskForm::Place DeskForm::ForFingers() const {
    const auto place = Owner().Get<Rectangle>();
    // At 0 the Rectangle itself holds the form for fingers; above that it holds a mixture, and the
    // copy in large counts.
    return smallness > 0 ? large : Place{place->anchorMin, place->at};
}

void DeskForm::ShowForFingers(Place changed) {
    large = changed;
    // Makes ForFingers return the new place when Show asks for it; at 0 it would read the old one
    // from the Rectangle.
    smallness = 1;
    wanted = 0;
    Show(wanted);
}

void DeskForm::Show(float newSmallness) {
    // Has to come before smallness changes, since the old value tells whether the Rectangle still
    // holds the form for fingers.
    large = ForFingers();
    smallness = newSmallness;
    const float way = EaseBlend(0, 1, smallness), size = Blend(1.0f, scale, way);
    const auto place = Owner().Get<Rectangle>();
    place->anchorMin = place->anchorMax = place->pivot = large.corner + (corner - large.corner) * way;
    place->at = large.at + (at - large.at) * way;
    place->Changed();
    Owner().scale = {size, size, 1};
    // Cancels the scale from above: at a size of 0.5 these get 2. The scale therefore must not be
    // 0.
    for (const Ref<Object>& part : readable) part->scale = {1 / size, 1 / size, 1};
}

}
