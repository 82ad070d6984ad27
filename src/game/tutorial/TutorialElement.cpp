#include "game/tutorial/TutorialElement.h"

#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"
#include "game/hud/KeyHint.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include <cmath>

namespace game {

DESCRIBE(TutorialElement, Component) {
    FIELDS(direction, thing, along, arrow, text, widest, edge, edgeAbove, gap, key, button, label);
}

constexpr float margins = 50;  // beside the text

void TutorialElement::Follow() {
    if (text)
        Owner().Get<Rectangle>()->SetSize(
            Axis::Across, std::ceil(text->Owner().Get<Label>()->WantedSize(FindRoom() - margins).x) + margins);
    arrow->Owner().SetActive(thing && direction != Direction::None);
    if (!thing || !thing->IsSeen()) return;  // it may have gone in this very frame
    key->SetKeys(thing->Owner().GetBelow<KeyHint>() ? std::vector<std::string>() : keys);
    Place();
}

// Beside a thing it has more lines rather than cover its own arrow.
float TutorialElement::FindRoom() const {
    constexpr float narrowest = 250;
    const float most = widest + margins;
    if (!thing || (direction != Direction::Left && direction != Direction::Right)) return most;
    const Ref<Rectangle> ground = Owner().Parent()->Get<Rectangle>();
    const Area seen = thing->OnScreen(), room = ground->Local();
    const float beside = direction == Direction::Left ? room.high.x - ground->ToLocal(seen.high).x
                                                      : ground->ToLocal(seen.low).x - room.low.x;
    return std::clamp(beside - gap - edge, narrowest, most);
}

void TutorialElement::Place() {
    const Ref<Rectangle> own = Owner().Get<Rectangle>(), ground = Owner().Parent()->Get<Rectangle>();
    const Area seen = thing->OnScreen(), room = ground->Local();
    const Area there{ground->ToLocal(seen.low), ground->ToLocal(seen.high)};
    const Vec2 half = own->Size() * 0.5f;
    const bool isUpright = direction == Direction::Up || direction == Direction::Down;
    Vec2 tip{there.low.x + there.Size().x * (isUpright ? along : 0),
             there.low.y + there.Size().y * (isUpright ? 0 : along)};
    if (direction == Direction::Down) tip.y = there.high.y;
    if (direction == Direction::Left) tip.x = there.high.x;
    Vec2 middle = tip;
    if (direction == Direction::None) middle = there.Centre();
    else if (isUpright) middle.y += (direction == Direction::Down ? 1 : -1) * (gap + half.y);
    else middle.x += (direction == Direction::Left ? 1 : -1) * (gap + half.x);
    const Vec2 low = room.low + Vec2{edge, edgeAbove} + half, high = room.high - Vec2{edge, edgeAbove} - half;
    middle = {std::clamp(middle.x, low.x, std::max(low.x, high.x)),
              std::clamp(middle.y, low.y, std::max(low.y, high.y))};
    own->at = middle - room.Centre();
    own->Changed();

    const float turns[] = {-90, 180, 90, 0, 0};  // the drawing points down
    arrow->Owner().turn = Quat::FromEuler({0, 0, turns[int(direction)]});
    constexpr float away = 32, corner = 28;
    const Vec2 foot = tip - middle;
    if (isUpright)
        arrow->at = {std::clamp(foot.x, corner - half.x, half.x - corner),
                     (direction == Direction::Down ? -1 : 1) * (half.y + away)};
    else
        arrow->at = {(direction == Direction::Left ? -1 : 1) * (half.x + away),
                     std::clamp(foot.y, std::min(0.f, corner - half.y), std::max(0.f, half.y - corner))};
    arrow->Changed();
}

}
