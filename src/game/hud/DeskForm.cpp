#include "game/hud/DeskForm.h"

#include "engine/canvas/Rectangle.h"
#include "engine/core/Describe.h"

namespace game {

DESCRIBE(DeskForm, Component) { FIELDS(corner, at, scale, readable); }

void DeskForm::Enabled() {
    shownFor = global<Input>().inUse;
    Show(shownFor == Input::Fingers ? 0 : 1);
}

void DeskForm::Frame() {
    constexpr float seconds = 0.25f;
    if (shownFor == global<Input>().inUse) return;
    const float wanted = global<Input>().inUse == Input::Fingers ? 0 : 1;
    Show(MoveTowards(smallness, wanted, FrameTime() / seconds));
    if (smallness == wanted) shownFor = global<Input>().inUse;
}

DeskForm::Place DeskForm::ForFingers() const {
    const auto place = Owner().Get<Rectangle>();
    return smallness > 0 ? large : Place{place->anchorMin, place->at};
}

void DeskForm::ShowForFingers(Place changed) {
    large = changed;
    smallness = 1;
    Show(0);
}

void DeskForm::Show(float newSmallness) {
    large = ForFingers();
    smallness = newSmallness;
    const float way = EaseBlend(0, 1, smallness), size = Blend(1.0f, scale, way);
    const auto place = Owner().Get<Rectangle>();
    place->anchorMin = place->anchorMax = place->pivot = large.corner + (corner - large.corner) * way;
    place->at = large.at + (at - large.at) * way;
    place->Changed();
    Owner().scale = {size, size, 1};
    for (const Ref<Object>& part : readable) part->scale = {1 / size, 1 / size, 1};
}

}
