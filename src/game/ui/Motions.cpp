// Small movements of the interface. Components go on while the game stands still.
#include "game/ui/Motions.h"

#include "engine/core/Component.h"
#include "engine/core/Describe.h"
#include "engine/core/Object.h"

namespace game {

static Sequence Slide(Ref<Rectangle> pane, Vec2 from, float seconds, float slowing) {
    for (float time = 0; time < seconds && pane; time += FrameTime()) {
        pane->Shift(from * std::pow(1 - time / seconds, slowing));
        co_await NextFrame();
    }
    if (pane) pane->Shift({});
}

Sequence SlideIn(Ref<Rectangle> pane, Vec2 from, float seconds) { return Slide(pane, from, seconds, 2); }
Sequence SlideEvenly(Ref<Rectangle> pane, Vec2 from, float seconds) { return Slide(pane, from, seconds, 1); }

Sequence SlideIn(Ref<Rectangle> pane, Side from, float seconds) {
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
            group->SetAlpha(float(1 - passed * passed));
            co_await NextFrame();
        }
        Owner().SetActive(false);
    }
    DESCRIBED(FadingGlow)
};
DESCRIBE(FadingGlow, Component) {}

class LoadingAnimation : public Component {  // turns by steps
protected:
    void Frame() override {
        const double now = global<Clock>().realTime;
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
