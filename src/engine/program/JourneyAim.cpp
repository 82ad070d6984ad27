// Aims by moving the mouse, as a player does: how far a movement turns the view is found out on the way.
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"
#include "engine/program/Journey.h"

#include <cmath>

namespace engine {

namespace {

class Hand {  // along one axis
public:
    float Move(float gap) {
        const bool isBeyond = gap * last<0, isFurther = std::abs(gap)> std::abs(last) + 0.5f;
        if (isBeyond) strength *= 0.5f;
        else if (isFurther && ++furtherFrames > 4) strength *= -0.5f, furtherFrames = 0;  // the wrong way
        else if (std::abs(gap) > std::abs(last) * 0.8f) strength *= 1.15f;
        if (!isFurther) furtherFrames = 0;
        last = gap;
        constexpr float longest = 200;
        return Clamp(strength * gap, -longest, longest);
    }

private:
    float strength = 0.1f, last = 0;
    int furtherFrames = 0;
};

}

Sequence AimAt(Ref<Object> target, float seconds, std::function<bool()> isOver) {
    constexpr float near = 3;  // pixels
    constexpr double patience = 15;
    const double end = global<Clock>().time + patience;
    Hand across, up;
    float aimed = 0;
    for (int steadyFrames = 0; (steadyFrames < 5 || aimed < seconds) && !isOver();) {
        const Device& device = global<Device>();
        const Vec2 gap = PlaceOnScreen(*target) - Vec2{float(device.width) / 2, float(device.height) / 2};
        const bool isNear = Length(gap) < near;
        steadyFrames = isNear ? steadyFrames + 1 : 0;
        if (isNear || aimed > 0) aimed += FrameTime();
        if (aimed == 0 && global<Clock>().time > end)
            throw std::runtime_error("'" + target->name + "' is still " + std::to_string(int(Length(gap))) +
                                     " pixels away");
        global<Input>().Tell({.kind = Input::Report::MousePush, .at = {across.Move(gap.x), up.Move(gap.y)}});
        co_await NextFrame();
    }
}

}
