// Fingers, mouse, keys and pad, as they stand in this frame. Points are pixels from the lower left corner.
#pragma once

#include "engine/core/Global.h"
#include "engine/core/Maths.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Finger {
    static constexpr int Mouse = -1;  // the left button, unless the mouse is captured
    enum Phase { Began, Moved, Still, Ended, Cancelled };
    int id = 0;  // the lowest that is free when it comes down
    Vec2 at, moved;
    Phase phase = Began;
    int taps = 1;  // when it began: how often it came down since the last frame
};

struct Input {
    std::vector<Finger> fingers;

    // Keys and buttons by name: "a", "escape", "space", "left shift", "mouse left", "pad a", "pad right trigger".
    // Letters name the place that they have on an English keyboard.
    bool IsDown(std::string_view key) const;
    bool WentDown(std::string_view key) const;  // in this frame
    int TimesDown(std::string_view key) const;  // since the last frame; a slow one can hold several taps
    bool WentUp(std::string_view key) const;
    std::vector<std::string> KeysThatWentDown() const;

    float Axis(std::string_view axis) const;  // "pad left x", "pad right y", "pad right trigger": -1 to 1, y upwards
    bool HasPad() const;

    enum Device { Desk, Pad, Fingers };
    Device inUse = Desk;  // what the player has touched last

    Vec2 mouse, mouseMoved;
    Vec2 wheel;                        // notches; y away from the player
    void CaptureMouse(bool isWanted);  // hidden and held; mouseMoved goes on
    bool IsMouseCaptured() const;

    bool wantsText = false;  // set it while a field has the focus
    std::string typed;       // text of this frame
    std::string composing;   // what an input method has not finished yet
    Vec2 textPlace;          // where its list of choices may open

    // What a window, a journey or a test reports. It stands in the next frame. What goes down and up between two
    // frames goes up a frame later; further taps in that time count with the first.
    struct Report {
        enum Kind {
            FingerDown,
            FingerMove,
            FingerUp,
            KeyDown,
            KeyUp,
            MouseMove,  // to a place
            MousePush,  // by a distance, also while it is captured
            Wheel,
            AxisMove,
            Text,
            Composing,
            PadAdded,
            PadRemoved,
            FocusLost  // lets go of everything
        };
        Kind kind;
        std::string name = "";  // of the key or axis; the text
        Vec2 at = {};
        int finger = 0;
        float value = 0;  // of the axis
    };
    void Tell(Report report);

    // A press belongs to the screen that was there when it was made: what no frame has seen yet is dropped.
    void ScreenChanged();
    void DropPressesForOldScreen();  // for the window, when it has told all that happened during the last frame

    Input();
    void StartFrame();

private:
    struct Parts;
    const std::shared_ptr<Parts> parts;
};
extern template Input& global<Input>();

}
