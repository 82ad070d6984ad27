// Small movements of the interface. Components go on while the game stands still.
#include "game/ui/Motions.h"

#include "engine/core/Component.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"
#include "game/foundation/MenuInput.h"

#include <cmath>
#include <numbers>

namespace game {

// The shift is `from` times the time still left, as a part of the whole, to the power `slowing`.
// From 100 away with half the time gone, an even slide stands at 50 and one with power 2 at 25.
// The pane is asked for again each frame, since it may go during the wait.
static Sequence Slide(Ref<Rectangle> pane, Vec2 from, float seconds, float slowing) {
    for (float time = 0; time < seconds && pane; time += FrameTime()) {
        pane->Shift(from * std::pow(1 - time / seconds, slowing));
        co_await NextFrame();
    }
    // The loop stops short of a zero shift, and doesn't run at all when seconds is 0.
    if (pane) pane->Shift({});
}

Sequence SlideIn(Ref<Rectangle> pane, Vec2 from, float seconds) { return Slide(pane, from, seconds, 2); }
Sequence SlideEvenly(Ref<Rectangle> pane, Vec2 from, float seconds) { return Slide(pane, from, seconds, 1); }

Sequence SlideIn(Ref<Rectangle> pane, Side from, float seconds) {
    // A pane 300 wide starts 340 to the side.
    const float way = pane->Size().x + 40;
    co_await SlideIn(pane, Vec2{from == Side::Left ? -way : way, 0}, seconds);
}

class FadingGlow : public Component {  // for a second, each time it is switched on
protected:
    void Enabled() override { Start(Fade()); }
    void Disabled() override { Owner().SetActive(false); }  // else what hides it would show it anew

private:
    Sequence Fade() {
        const Ref<Group> group = Owner().Get<Group>();
        const double start = global<Clock>().realTime;
        for (double passed = 0; passed < 1; passed = global<Clock>().realTime - start) {
            // Slow at first, then faster: 0.75 is left after half a second.
            group->SetAlpha(float(1 - passed * passed));
            co_await NextFrame();
        }
        Owner().SetActive(false);
    }
    DESCRIBED(FadingGlow)
};
DESCRIBE(FadingGlow, Component) {}

// The pop waits for input to be enabled and for the page's Group, if there is one above it, to
// have begun to show.
class PoppingBadge : public Component {  // grows once when it comes, then rests
protected:
    void Enabled() override { Start(Pop()); }
    // Being switched off in the middle of a pop must not leave it enlarged.
    void Disabled() override { Owner().scale = {1, 1, 1}; }

private:
    Sequence Pop() {
        constexpr float time = 0.3f, pageFades = 0.4f;
        const Ref<Group> page = Owner().GetAbove<Group>();
        co_await Until([page] { return MenuInput::InputEnabled() && (!page || page->alpha > 0); });
        co_await Seconds(pageFades);
        for (float t = 0; t < 1; t += FrameTime() / time) {
            // Half a sine wave: size 1 at the start, 1.5 at the middle, and back towards 1.
            const float size = 1 + 0.5f * std::sin(t * std::numbers::pi_v<float>);
            Owner().scale = {size, size, 1};
            co_await NextFrame();
        }
        Owner().scale = {1, 1, 1};
    }
    DESCRIBED(PoppingBadge)
};
DESCRIBE(PoppingBadge, Component) {}

class LoadingAnimation : public Component {  // turns by steps
protected:
    void Frame() override {
        const double now = global<Clock>().realTime;
        // One step a frame at most, so a long stall isn't made up for by several steps.
        if (now - lastRealTime <= frequency) return;
        lastRealTime = now;
        angle += stepRotation;
        const Vec3 turned = Owner().turn.ToEuler();
        Owner().turn = Quat::FromEuler({turned.x, turned.y, angle});
    }

private:
    float frequency = 0.1f, stepRotation = -30;
    float angle = 0;
    double lastRealTime = 0;
    DESCRIBED(LoadingAnimation)
};
DESCRIBE(LoadingAnimation, Component) { FIELDS(frequency, stepRotation); }

}
