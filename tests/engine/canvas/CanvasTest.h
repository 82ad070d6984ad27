// Starts the whole engine with one canvas, made from the text of a scene.
#pragma once

#include "WholeEngine.h"
#include "engine/canvas/Canvases.h"
#include "engine/canvas/Label.h"
#include "engine/canvas/Widgets.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"

namespace tests {

// Each gesture is told to `Input` and followed by a frame, so its effect can be checked as soon as
// the helper returns. Tests that expect faults load their scene themselves, since `Show` demands
// that there be none.
class CanvasTest : public WholeEngine {
protected:
    // Its objects, indented by two.
    void Show(const std::string& objects) {
        WriteFile("scenes/Shown", "- name: Canvas\n  Rectangle: {}\n  Canvas: {}\n  children:\n" + objects);
        global<Scenes>().Load("Shown");
        Frames(1);
        // A failed ASSERT leaves only this helper; the test that called it goes on.
        ASSERT_EQ(Faults(), std::vector<std::string>());
    }
    static Object& At(std::string_view path) {
        const Ref<Object> found = FindObject("Canvas")->FindChild(path);
        // Thrown so that a misspelt path fails its test by name instead of following an empty
        // reference.
        if (!found) throw std::runtime_error("no object '" + std::string(path) + "'");
        return *found;
    }
    template<class T> static T& Get(std::string_view path) { return *At(path).Get<T>(); }

    static void Tell(Input::Report report) { global<Input>().Tell(std::move(report)); }
    void Press(Vec2 at, int finger = 0) {
        Tell({.kind = Input::Report::FingerDown, .at = at, .finger = finger});
        Frames(1);
    }
    void Move(Vec2 to, int finger = 0) {
        Tell({.kind = Input::Report::FingerMove, .at = to, .finger = finger});
        Frames(1);
    }
    void Lift(int finger = 0) {
        Tell({.kind = Input::Report::FingerUp, .finger = finger});
        Frames(1);
    }
    // Press and lift fall in separate frames, so the finger is seen down before it goes up.
    void Tap(Vec2 at) {
        Press(at);
        Lift();
    }
    void Type(const std::string& text) {
        Tell({.kind = Input::Report::Text, .name = text});
        Frames(1);
    }
    // The key named by `with` goes down first and up last, so it is held the whole time the other
    // key is.
    void Key(const std::string& name, const std::string& with = "") {
        if (!with.empty()) Tell({.kind = Input::Report::KeyDown, .name = with});
        Tell({.kind = Input::Report::KeyDown, .name = name});
        Frames(1, 0.02);
        Tell({.kind = Input::Report::KeyUp, .name = name});
        if (!with.empty()) Tell({.kind = Input::Report::KeyUp, .name = with});
        Frames(1, 0.02);
    }
};

}
