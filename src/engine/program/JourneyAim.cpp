// Aims as a player does, with mouse, stick or finger: how far a movement turns the view is found out on the way.
#include "engine/core/Clock.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"
#include "engine/program/JourneyWords.h"

#include <cmath>

namespace engine {

namespace {

// Finds by trial how far a movement turns the view. strength is the movement for each pixel of gap
// and is corrected in every frame by how the last movement changed the gap. From the start, a gap
// of 100 raises 0.1 to 0.115 and moves 11.5; if 95 remain, more than 80, it rises again; if 70
// remain, it stays.
class Hand {  // along one axis
public:
    float Move(float gap) {
        const bool isBeyond = gap * last<0, isFurther = std::abs(gap)> std::abs(last) + 0.5f;
        // The sign of the gap changed, so the last movement went too far.
        if (isBeyond) strength *= 0.5f;
        else if (isFurther && ++furtherFrames > 4) strength *= -0.5f, furtherFrames = 0;  // the wrong way
        else if (std::abs(gap) > std::abs(last) * 0.8f) strength *= 1.15f;
        // Growing gaps count only without a break. The fifth turns the direction around at half
        // the strength, as on an inverted axis; a single one may come from a moving target.
        if (!isFurther) furtherFrames = 0;
        last = gap;
        constexpr float longest = 200;
        return Clamp(strength * gap, -longest, longest);
    }

private:
    float strength = 0.1f, last = 0;
    int furtherFrames = 0;
};

// What turns the view, from the first movement to the last.
class Grip {
public:
    // A finger has to be down before it can drag; it starts in the middle of the picture.
    Grip() {
        if (hand == Input::Fingers) Tell({.kind = Input::Report::FingerDown, .at = finger});
    }
    // Runs however AimAt ends, also when it throws, so no finger stays down and no stick stays
    // tilted.
    ~Grip() {
        if (hand == Input::Fingers) Tell({.kind = Input::Report::FingerUp, .at = finger});
        if (hand == Input::Pad) Push({});
    }
    void Move(Vec2 way) {
        if (hand == Input::Desk) return Tell({.kind = Input::Report::MousePush, .at = way});
        if (hand == Input::Pad) return Push(way);
        finger = finger + way;
        Tell({.kind = Input::Report::FingerMove, .at = finger});
    }

private:
    static void Tell(Input::Report report) { global<Input>().Tell(std::move(report)); }
    static void Push(Vec2 way) {
        constexpr float whole = 100;  // pixels a frame
        // The stick has a limited range: 50 pixels tilt it by half, 100 or more fully.
        Tell({.kind = Input::Report::AxisMove, .name = "pad right x", .value = Clamp(way.x / whole, -1, 1)});
        Tell({.kind = Input::Report::AxisMove, .name = "pad right y", .value = Clamp(way.y / whole, -1, 1)});
    }

    // Read once, so that the same device is released that was taken, even if the journey's hand
    // changes.
    const Input::Device hand = global<JourneyState>().hand;
    Vec2 finger = Vec2{float(global<Device>().width), float(global<Device>().height)} * 0.5f;
};

}

// Measures the gap to the middle of the picture anew in each frame, so a moving target is
// followed. It ends after five near frames in a row, which a view merely swinging past doesn't
// reach, and once aimed has reached the wanted seconds.
Sequence AimAt(Ref<Object> target, float seconds, std::function<bool()> isOver) {
    constexpr float near = 3;  // pixels
    constexpr double patience = 15;
    const double end = global<Clock>().time + patience;
    Hand across, up;
    Grip grip;
    float aimed = 0;
    for (int steadyFrames = 0; (steadyFrames < 5 || aimed < seconds) && !isOver();) {
        const Device& device = global<Device>();
        const Vec2 gap = PlaceOnScreen(*target) - Vec2{float(device.width) / 2, float(device.height) / 2};
        const bool isNear = Length(gap) < near;
        steadyFrames = isNear ? steadyFrames + 1 : 0;
        // Counts on from the first near frame, even if the target slips away again.
        if (isNear || aimed > 0) aimed += FrameTime();
        // The time of following comes on top of the patience: for 2 seconds it gives up after 17.
        if (global<Clock>().time > end + seconds)
            throw std::runtime_error("'" + target->name + "' is still " + std::to_string(int(Length(gap))) +
                                     " pixels away");
        grip.Move({across.Move(gap.x), up.Move(gap.y)});
        co_await NextFrame();
    }
}

}
