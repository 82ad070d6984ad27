// Fingers, mouse, keys and pad, as they stand in this frame. Points are pixels from the lower left corner.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Global.h"
#include "engine/core/Maths.h"

#include <string>
#include <vector>

namespace engine {

struct Finger {
    enum Phase { Began, Moved, Still, Ended, Cancelled };
    int id = 0;
    Vec2 at, moved;
    Phase phase = Began;
};

struct Input {
    std::vector<Finger> fingers;  // the mouse's left button counts as one, unless captured

    // Keys and buttons by name: "a", "escape", "space", "left shift", "mouse left", "pad a", "pad right trigger".
    bool IsDown(std::string_view key) const;
    bool WentDown(std::string_view key) const;  // in this frame
    bool WentUp(std::string_view key) const;
    float Axis(std::string_view axis) const;  // "pad left x", "pad right trigger": -1 to 1
    bool HasPad() const;

    Vec2 mouse, mouseMoved;
    Vec2 wheel;
    void CaptureMouse(bool captured);  // hidden and held; mouseMoved goes on
    bool IsMouseCaptured() const;

    std::string typed;  // text of this frame

    // What a window, or a journey, reports.
    struct Report {
        enum Kind {
            FingerDown,
            FingerMove,
            FingerUp,
            KeyDown,
            KeyUp,
            MouseMove,
            Wheel,
            Axis,
            Text,
            PadAdded,
            PadRemoved
        };
        Kind kind;
        std::string name;
        int finger = 0;
        Vec2 at;
        float value = 0;
    };
    void Tell(Report report);
    void StartFrame();
    struct Parts;
    std::shared_ptr<Parts> parts;
};

}
