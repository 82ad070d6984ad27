/*
 * Works out which scroll position puts an element in the middle of the window, then jumps or
 * glides there. A new request or a touch ends a glide under way.
 */
#include "game/ui/ScrollRectEnsureVisible.h"

#include "engine/core/Describe.h"

namespace game {

DESCRIBE(ScrollRectEnsureVisible, Component) { FIELDS(animTime, curve); }

static Vec2 WithinContent(Vec2 position) { return {Clamp(position.x, 0, 1), Clamp(position.y, 0, 1)}; }

void ScrollRectEnsureVisible::CenterOnItem(const Ref<Rectangle>& target, bool instant) {
    StopAll();
    const Ref<ScrollView> scroll = Owner().Get<ScrollView>();
    const Rectangle& window = scroll->window ? *scroll->window : scroll->Rect();
    // Positions run from 0 to 1 over the hidden part: with content 1000 wide in a window of 400,
    // an element 150 off the middle moves it by 150 / 600 = 0.25.
    const Vec2 hidden = scroll->content->Size() - window.Size();
    const Vec2 away = window.ToLocal(target->ToScreen(target->Local().Centre())) - window.Local().Centre();
    Vec2 to = scroll->Position();
    if (scroll->isAcross && hidden.x > 0) to.x += away.x / hidden.x;
    if (scroll->isDown && hidden.y > 0) to.y += away.y / hidden.y;
    if (instant) scroll->SetPosition(WithinContent(to));
    else Start(Glide(to));
}

Sequence ScrollRectEnsureVisible::Glide(Vec2 to) {
    const Ref<ScrollView> scroll = Owner().Get<ScrollView>();
    const Vec2 from = scroll->Position();
    Vec2 reached = from;
    for (float t = 0; t < 1; t += FrameTime() / animTime) {
        if (!(scroll->Position() == reached)) co_return;  // the player drags the list
        scroll->SetPosition(WithinContent(from + (to - from) * curve.At(t)));
        // Read back, since the view may hold another value than the one computed.
        reached = scroll->Position();
        co_await NextFrame();
    }
    // The loop ends without showing t = 1.
    scroll->SetPosition(WithinContent(to));
}

}
