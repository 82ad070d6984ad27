/*
 * Works out a cloud's width, its place beside the thing and its arrow, anew on each Follow. The
 * width comes first, as Place needs the final size to keep the cloud inside its parent's
 * rectangle. A side is named by where the arrow points, so Down means a cloud above its thing.
 */
#include "game/tutorial/TutorialElement.h"

#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"
#include "game/hud/KeyHint.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/TutorialPlaces.h"
#include "game/ui/UIButton.h"

#include <cmath>

namespace game {

DESCRIBE(TutorialElement, Component) {
    FIELDS(direction, thing, along, arrow, text, widest, edge, edgeAbove, gap, least, key, button, label);
}

void TutorialElement::Follow() {
    side = direction;
    if (text) {
        float width = FindWidth(FindRoomBeside());
        // Without a thing, or with an upright side, FindRoomBeside gives a million, so thing is
        // there to be used here. Once side is Up or Down, the second FindWidth may go to the full
        // widest.
        if (width > FindRoomBeside()) {  // a thing at the edge has it above or below
            const bool isLow = thing->OnScreen().Centre().y < Owner().Parent()->Get<Rectangle>()->OnScreen().Centre().y;
            side = isLow ? Direction::Down : Direction::Up;
            width = FindWidth(FindRoomBeside());
        }
        Owner().Get<Rectangle>()->SetSize(Axis::Across, width);
    }
    arrow->Owner().SetActive(thing && side != Direction::None);
    if (!thing || !thing->IsSeen()) return;  // it may have gone in this very frame
    key->SetKeys(thing->Owner().GetBelow<KeyHint>() ? std::vector<std::string>() : keys);
    Place();
}

// Beside a thing it has more lines rather than cover its own arrow.
float TutorialElement::FindWidth(float room) const {
    // With widest 480 the limit lies between 250 and 530: room 300 lets the text wrap at 250, and
    // a wanted 231.4 makes 232 + 50 = 282.
    constexpr float narrowest = 250, margins = 50;  // beside the text
    const float most = std::clamp(room, narrowest, widest + margins);
    return std::max(least, std::ceil(text->Owner().Get<Label>()->WantedSize(most - margins).x) + margins);
}

float TutorialElement::FindRoomBeside() const {
    if (!thing || (side != Direction::Left && side != Direction::Right)) return 1e6f;
    const Ref<Rectangle> ground = Owner().Parent()->Get<Rectangle>();
    const Area seen = WholeArea(*thing), room = ground->Local();
    // Left has the cloud on the right: ground ending at 960 and thing at 500 leave 460, less gap
    // 66 and edge 48, so 346.
    const float beside =
        side == Direction::Left ? room.high.x - ground->ToLocal(seen.high).x : ground->ToLocal(seen.low).x - room.low.x;
    return beside - gap - edge;
}

void TutorialElement::Place() {
    const Ref<Rectangle> own = Owner().Get<Rectangle>(), ground = Owner().Parent()->Get<Rectangle>();
    const Area seen = thing->OnScreen(), whole = WholeArea(*thing), room = ground->Local();
    const Area there{ground->ToLocal(seen.low), ground->ToLocal(seen.high)};
    const Vec2 half = own->Size() * 0.5f;
    const bool isUpright = side == Direction::Up || side == Direction::Down;
    Vec2 tip = there.low + there.Size() * (side == direction ? along : 0.5f);
    if (side == Direction::Down) tip.y = ground->ToLocal(whole.high).y;
    if (side == Direction::Up) tip.y = ground->ToLocal(whole.low).y;
    if (side == Direction::Left) tip.x = ground->ToLocal(whole.high).x;
    if (side == Direction::Right) tip.x = ground->ToLocal(whole.low).x;
    Vec2 middle = tip;
    if (side == Direction::None) middle = there.Centre();
    else if (isUpright) middle.y += (side == Direction::Down ? 1 : -1) * (gap + half.y);
    else {
        middle.x += (side == Direction::Left ? 1 : -1) * (gap + half.x);
        constexpr float oneLine = 72;  // further ones grow away from the thing's middle
        // A cloud 200 high with along 1 goes up by 100 - 36 = 64, which leaves its lower edge 36
        // below the tip.
        middle.y += (2 * along - 1) * std::max(0.f, half.y - oneLine / 2);
    }
    const Vec2 low = room.low + Vec2{edge, edgeAbove} + half, high = room.high - Vec2{edge, edgeAbove} - half;
    // The max keeps the bounds in order when the cloud is larger than the room; it then sticks to
    // the low edge.
    middle = {std::clamp(middle.x, low.x, std::max(low.x, high.x)),
              std::clamp(middle.y, low.y, std::max(low.y, high.y))};
    own->at = middle - room.Centre();
    own->Changed();

    // Goes by the order of Direction.
    const float turns[] = {-90, 180, 90, 0, 0};  // the drawing points down
    arrow->Owner().turn = Quat::FromEuler({0, 0, turns[int(side)]});
    constexpr float corner = 28;
    const float away = std::min(32.f, gap / 2);
    // Taken after the clamp, so the arrow keeps to the thing when the screen's edge has pushed the
    // cloud aside.
    const Vec2 foot = tip - middle;
    if (isUpright)
        arrow->at = {std::clamp(foot.x, corner - half.x, half.x - corner),
                     (side == Direction::Down ? -1 : 1) * (half.y + away)};
    else
        arrow->at = {(side == Direction::Left ? -1 : 1) * (half.x + away),
                     std::clamp(foot.y, std::min(0.f, corner - half.y), std::max(0.f, half.y - corner))};
    arrow->Changed();
}

}
