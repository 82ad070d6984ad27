/*
 * Feeds SDL events into the queue and checks what the engine's Input makes of them: key names,
 * fingers, a pad and the wish to quit. The fixture opens a window without a screen and builds
 * WindowEvents on the running engine. A test pushes events, calls Take and then reads the input of
 * that one frame.
 */
#include "engine/program/WindowEvents.h"

#include "WholeEngine.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"
#include "engine/program/Window.h"

#include <SDL2/SDL.h>

namespace tests {

namespace {

// What the desktop tells, on a screen that nobody sees.
class WindowEventsTest : public WholeEngine {
protected:
    WindowEventsTest() {
        // Must be set before the window opens, because SDL chooses its video driver when it
        // starts.
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");  // such a window never has the focus
        global<Window>().Open("Test", 640, 360);
        events.emplace(*running);
        // Clears away what opening the window brought, so the first test step starts with an empty
        // queue.
        Take();
    }
    // Goes before the base class ends the engine that it was made with.
    ~WindowEventsTest() override { events.reset(); }

    // Begins a new frame with the events taken, so WentDown and WentUp speak of the events pushed
    // since the last call.
    void Take() {
        events->Take();
        input.StartFrame();
    }
    void TellKey(SDL_Scancode key, SDL_Keycode bears, bool isDown) {
        SDL_Event event{};
        event.type = isDown ? SDL_KEYDOWN : SDL_KEYUP;
        event.key.keysym.scancode = key;
        event.key.keysym.sym = bears;
        SDL_PushEvent(&event);
    }
    // SDL gives a finger's place as parts of the window, from 0 to 1, with y pointing down.
    void TellFinger(Uint32 type, SDL_FingerID finger, float x, float y) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = finger;
        event.tfinger.x = x;
        event.tfinger.y = y;
        SDL_PushEvent(&event);
    }

    Input& input = global<Input>();
    std::optional<WindowEvents> events;
};

TEST_F(WindowEventsTest, KeysHaveTheirNames) {
    // The Cyrillic letter on the key where Q is on a Latin keyboard. It has no Latin name of its
    // own, so the place of the key decides.
    constexpr SDL_Keycode russianQ = 0x439;
    const std::tuple<SDL_Scancode, SDL_Keycode, const char*> keys[] = {
        {SDL_SCANCODE_A, SDLK_a, "a"},
        {SDL_SCANCODE_A, SDLK_q, "q"},  // on a French keyboard
        {SDL_SCANCODE_1, SDLK_AMPERSAND, "1"},
        {SDL_SCANCODE_Q, russianQ, "q"},
        {SDL_SCANCODE_SPACE, SDLK_SPACE, "space"},
        {SDL_SCANCODE_ESCAPE, SDLK_ESCAPE, "escape"},
        {SDL_SCANCODE_RETURN, SDLK_RETURN, "return"},
        {SDL_SCANCODE_LSHIFT, SDLK_LSHIFT, "left shift"},
        {SDL_SCANCODE_UP, SDLK_UP, "up"},
        {SDL_SCANCODE_BACKSPACE, SDLK_BACKSPACE, "backspace"},
        {SDL_SCANCODE_LCTRL, SDLK_LCTRL, "left ctrl"},
    };
    // A key that bears a Latin letter is named by it, wherever it is; the ampersand on the key of
    // the 1 still gives "1".
    for (const auto& [key, bears, name] : keys) {
        TellKey(key, bears, true);
        Take();
        EXPECT_EQ(input.KeysThatWentDown(), std::vector<std::string>{name});
        TellKey(key, bears, false);
        Take();
        EXPECT_TRUE(input.WentUp(name)) << name;
    }
}

TEST_F(WindowEventsTest, FingersAreCountedFromTheLowestFreeOne) {
    TellFinger(SDL_FINGERDOWN, 777, 0.5f, 0.25f);
    TellFinger(SDL_FINGERDOWN, 888, 0, 1);
    Take();
    ASSERT_EQ(input.fingers.size(), 2u);
    // Half of 640 is 320. The height is turned over, as y points up here: (1 - 0.25) × 360 = 270.
    EXPECT_EQ(input.fingers[0].at, Vec2(320, 270));
    EXPECT_EQ(input.fingers[1].id, 1);
    TellFinger(SDL_FINGERUP, 777, 0.5f, 0.25f);
    Take();
    TellFinger(SDL_FINGERDOWN, 999, 1, 0);
    Take();
    ASSERT_EQ(input.fingers.size(), 2u);
    // Number 0 became free when the first finger was lifted, so the new one gets it, though it
    // stands behind finger 1 in the list.
    EXPECT_EQ(input.fingers[1].id, 0);
    EXPECT_EQ(input.fingers[1].at, Vec2(640, 360));
}

TEST_F(WindowEventsTest, APadMayComeAndGo) {
    EXPECT_FALSE(input.HasPad());
    const int device = SDL_JoystickAttachVirtual(SDL_JOYSTICK_TYPE_GAMECONTROLLER, SDL_CONTROLLER_AXIS_MAX,
                                                 SDL_CONTROLLER_BUTTON_MAX, 0);
    ASSERT_GE(device, 0) << SDL_GetError();
    // The test opens the pad for itself too, since the virtual button and axis are set through a
    // handle.
    SDL_Joystick* pad = SDL_JoystickOpen(device);
    Take();
    EXPECT_TRUE(input.HasPad());
    SDL_JoystickSetVirtualButton(pad, SDL_CONTROLLER_BUTTON_A, 1);
    SDL_JoystickSetVirtualAxis(pad, SDL_CONTROLLER_AXIS_LEFTY, -32768);  // the library's y points down
    Take();
    EXPECT_TRUE(input.WentDown("pad a"));
    EXPECT_FLOAT_EQ(input.Axis("pad left y"), 1);
    SDL_JoystickClose(pad);
    SDL_JoystickDetachVirtual(device);
    Take();
    EXPECT_FALSE(input.HasPad());
    // The button was still held when the pad went. It must count as released and the axis return
    // to 0, or a game would go on acting on them.
    EXPECT_TRUE(input.WentUp("pad a"));
    EXPECT_EQ(input.Axis("pad left y"), 0);
}

TEST_F(WindowEventsTest, ClosingTheWindowEndsTheProgram) {
    EXPECT_FALSE(global<Device>().quitStatus);
    SDL_Event event{};
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
    Take();
    // Closing the window is a normal end, hence 0; before the event there was no status at all.
    EXPECT_EQ(global<Device>().quitStatus, 0);
}

}

}
