/*
 * Turns what SDL reports about the window, keys, mouse, touch and pads into reports for Input, and
 * keeps the Device's size and density up to date. Each Take first passes the game's wishes on to
 * the desktop, such as a captured mouse or text input, then empties SDL's queue, then measures the
 * window anew. Places are told in pixels counted from the bottom, while SDL counts from the top,
 * so the handlers rely on the height and pixelsPerPoint of the last measurement. Pausing and focus
 * go straight to the engine instead.
 */
#include "engine/program/WindowEvents.h"

#include "engine/audio/Voices.h"
#include "engine/core/Engine.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"
#include "engine/program/Window.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

using Report = Input::Report;

// TakePad looks buttons up here and drops those that aren't listed. The names share one space with
// those of keys and mouse buttons, as all three are told as KeyDown and KeyUp.
const std::map<int, const char*> padButtons = {
    {SDL_CONTROLLER_BUTTON_A, "pad a"},
    {SDL_CONTROLLER_BUTTON_B, "pad b"},
    {SDL_CONTROLLER_BUTTON_X, "pad x"},
    {SDL_CONTROLLER_BUTTON_Y, "pad y"},
    {SDL_CONTROLLER_BUTTON_BACK, "pad back"},
    {SDL_CONTROLLER_BUTTON_START, "pad start"},
    {SDL_CONTROLLER_BUTTON_LEFTSTICK, "pad left stick"},
    {SDL_CONTROLLER_BUTTON_RIGHTSTICK, "pad right stick"},
    {SDL_CONTROLLER_BUTTON_LEFTSHOULDER, "pad left shoulder"},
    {SDL_CONTROLLER_BUTTON_RIGHTSHOULDER, "pad right shoulder"},
    {SDL_CONTROLLER_BUTTON_DPAD_UP, "pad up"},
    {SDL_CONTROLLER_BUTTON_DPAD_DOWN, "pad down"},
    {SDL_CONTROLLER_BUTTON_DPAD_LEFT, "pad left"},
    {SDL_CONTROLLER_BUTTON_DPAD_RIGHT, "pad right"},
};
const std::map<int, const char*> padAxes = {
    {SDL_CONTROLLER_AXIS_LEFTX, "pad left x"},
    {SDL_CONTROLLER_AXIS_LEFTY, "pad left y"},
    {SDL_CONTROLLER_AXIS_RIGHTX, "pad right x"},
    {SDL_CONTROLLER_AXIS_RIGHTY, "pad right y"},
    {SDL_CONTROLLER_AXIS_TRIGGERLEFT, "pad left trigger"},
    {SDL_CONTROLLER_AXIS_TRIGGERRIGHT, "pad right trigger"},
};
const std::map<int, const char*> mouseButtons = {
    {SDL_BUTTON_LEFT, "mouse left"},
    {SDL_BUTTON_MIDDLE, "mouse middle"},
    {SDL_BUTTON_RIGHT, "mouse right"},
};

// A letter is the key that bears it, which isn't in the same place on all keyboards. Other keys go by their places, as
// do those of other scripts: they bear our letters too.
std::string NameOfKey(const SDL_Keysym& key) {
    // On a French keyboard the key that bears A lies where an American one has Q, and is still
    // "a". Its key for 1 bears "&", which is no letter, so it goes by its place and is "1".
    const bool isLetter = key.sym >= SDLK_a && key.sym <= SDLK_z;
    std::string name = isLetter ? SDL_GetKeyName(key.sym) : SDL_GetScancodeName(key.scancode);
    // TakeKey compares with names in small letters, such as "f11". The unsigned char matters
    // because tolower is undefined for negative values, which bytes outside ASCII could give.
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return name;
}

void Tell(Report report) { global<Input>().Tell(std::move(report)); }

}

// The window must be open by now, since its handle is used here. Text input is stopped because SDL
// may begin with it on; ServeInput starts it when the game wants it. The size is taken last, so
// that places can be reckoned from the first event on.
WindowEvents::WindowEvents(Engine& engine) : engine(engine) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is no mouse besides
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);  // without it there are no pads, and that is all
    SDL_StopTextInput();
    SDL_SetWindowMinimumSize(global<Window>().Handle(), 480, 270);
    TakeSize();
}

void WindowEvents::Take() {
    ServeInput();
    SDL_Event event;
    // While paused this sleeps until something comes, but for a second at most, so the caller gets
    // its turn even if nothing happens. The loop below then takes whatever else has gathered.
    if (isPaused && SDL_WaitEventTimeout(&event, 1000)) Take(event);
    while (SDL_PollEvent(&event)) Take(event);
    // Measured in every round, whatever the events were, so a changed size or another screen needs
    // no event of its own. Places in this round's events were still reckoned with the size before.
    TakeSize();
    global<Input>().DropPressesForOldScreen();
}

void WindowEvents::Take(const SDL_Event& event) {
    switch (event.type) {
    case SDL_QUIT: global<Device>().Quit(); break;
    case SDL_WINDOWEVENT: TakeWindow(event); break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: TakeFinger(event); break;
    case SDL_KEYDOWN:
    case SDL_KEYUP: TakeKey(event); break;
    case SDL_TEXTINPUT: Tell({.kind = Report::Text, .name = event.text.text}); break;
    case SDL_TEXTEDITING: Tell({.kind = Report::Composing, .name = event.edit.text}); break;
    case SDL_MOUSEMOTION:
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
    case SDL_MOUSEWHEEL: TakeMouse(event); break;
    default: TakePad(event);
    }
}

void WindowEvents::TakeFinger(const SDL_Event& event) {
    const Device& device = global<Device>();
    // SDL gives touches as shares of the window from 0 to 1, counted from the top. With a height
    // of 1000 pixels, 0.25 becomes 750 from the bottom.
    const Vec2 at{event.tfinger.x * float(device.width), (1 - event.tfinger.y) * float(device.height)};
    if (event.type == SDL_FINGERDOWN) {
        // SDL's finger ids can be any numbers, so each finger gets the smallest one that is free.
        // If 0 and 1 are down and 0 is lifted, the next finger is 0 again.
        int id = 0;
        const auto isTaken = [&](const auto& finger) { return finger.second == id; };
        while (std::any_of(fingers.begin(), fingers.end(), isTaken)) ++id;
        fingers[event.tfinger.fingerId] = id;
        Tell({.kind = Report::FingerDown, .at = at, .finger = id});
        return;
    }
    const auto finger = fingers.find(event.tfinger.fingerId);
    if (finger == fingers.end()) return;
    // A lift comes through here too: FingerUp carries no place, so the last place is told as a
    // move before it.
    Tell({.kind = Report::FingerMove, .at = at, .finger = finger->second});
    if (event.type != SDL_FINGERUP) return;
    Tell({.kind = Report::FingerUp, .finger = finger->second});
    fingers.erase(finger);
}

void WindowEvents::TakeKey(const SDL_Event& event) {
    // A key that is held down is told once, not again for each repetition by the desktop.
    if (event.key.repeat) return;
    const std::string name = NameOfKey(event.key.keysym);
    const bool isDown = event.type == SDL_KEYDOWN;
    // The press that switches to or from full screen is kept from the game. Keys for which SDL has
    // no name are left out as well.
    if (isDown && (name == "f11" || (name == "return" && event.key.keysym.mod & KMOD_ALT))) {
        global<Window>().SetFullScreen(!global<Window>().IsFullScreen());
    } else if (!name.empty()) {
        Tell({.kind = isDown ? Report::KeyDown : Report::KeyUp, .name = name});
    }
}

void WindowEvents::TakeMouse(const SDL_Event& event) {
    // From points below the top edge to pixels above the bottom edge. With 2 pixels per point and
    // a height of 1440, the point (100, 200) becomes (200, 1040).
    const auto place = [this](int x, int y) {
        return Vec2{float(x) * pixelsPerPoint, float(global<Device>().height) - float(y) * pixelsPerPoint};
    };
    if (event.type == SDL_MOUSEMOTION) {
        // A distance, not a place, so y only changes its sign and the height plays no part: 3
        // points upwards, a yrel of -3, become 6 at 2 pixels per point.
        const Vec2 push{float(event.motion.xrel) * pixelsPerPoint, -float(event.motion.yrel) * pixelsPerPoint};
        if (global<Input>().IsMouseCaptured()) Tell({.kind = Report::MousePush, .at = push});
        else Tell({.kind = Report::MouseMove, .at = place(event.motion.x, event.motion.y)});
    } else if (event.type == SDL_MOUSEWHEEL) {
        Tell({.kind = Report::Wheel, .at = {event.wheel.preciseX, event.wheel.preciseY}});
    } else if (const auto button = mouseButtons.find(event.button.button); button != mouseButtons.end()) {
        const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
        // The place goes before the press, so that the press counts where the pointer is now, even
        // if no motion was reported. A captured mouse has no place to tell.
        if (!global<Input>().IsMouseCaptured())
            Tell({.kind = Report::MouseMove, .at = place(event.button.x, event.button.y)});
        Tell({.kind = isDown ? Report::KeyDown : Report::KeyUp, .name = button->second});
    }
}

void WindowEvents::TakePad(const SDL_Event& event) {
    switch (event.type) {
    case SDL_CONTROLLERDEVICEADDED:
        // Here "which" is the pad's position in SDL's list, while in the event of its removal it
        // is an instance id. The map therefore uses the instance id as its key. A pad that can't
        // be opened isn't told.
        if (SDL_GameController* pad = SDL_GameControllerOpen(event.cdevice.which)) {
            pads[SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(pad))] = {pad, &SDL_GameControllerClose};
            Tell({.kind = Report::PadAdded});
        }
        break;
    case SDL_CONTROLLERDEVICEREMOVED:
        // Erasing the entry lets go of the pad, which closes it. The removal of a pad that was
        // never opened isn't told.
        if (pads.erase(event.cdevice.which)) Tell({.kind = Report::PadRemoved});
        break;
    case SDL_CONTROLLERAXISMOTION:
        if (const auto axis = padAxes.find(event.caxis.axis); axis != padAxes.end()) {
            // SDL counts a stick's downward way as positive. Here up is positive, as with all
            // other places. Triggers aren't turned.
            const bool isUpsideDown =
                event.caxis.axis == SDL_CONTROLLER_AXIS_LEFTY || event.caxis.axis == SDL_CONTROLLER_AXIS_RIGHTY;
            // The values reach from -32768 to 32767, so the lowest would come out slightly below
            // -1 without the limit.
            const float value = std::max(float(event.caxis.value) / 32767, -1.0f);
            Tell({.kind = Report::AxisMove, .name = axis->second, .value = isUpsideDown ? -value : value});
        }
        break;
    case SDL_CONTROLLERBUTTONDOWN:
    case SDL_CONTROLLERBUTTONUP:
        if (const auto button = padButtons.find(event.cbutton.button); button != padButtons.end()) {
            const bool isDown = event.type == SDL_CONTROLLERBUTTONDOWN;
            Tell({.kind = isDown ? Report::KeyDown : Report::KeyUp, .name = button->second});
        }
        break;
    default: break;
    }
}

void WindowEvents::TakeWindow(const SDL_Event& event) {
    switch (event.window.event) {
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN: Pause(true); break;
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_SHOWN: Pause(false); break;
    // Losing the focus doesn't pause by itself; only a window that can't be seen does.
    case SDL_WINDOWEVENT_FOCUS_LOST:
        Tell({.kind = Report::FocusLost});
        engine.TellFocus(false);
        break;
    case SDL_WINDOWEVENT_FOCUS_GAINED: engine.TellFocus(true); break;
    default: break;
    }
}

void WindowEvents::Pause(bool isWanted) {
    // Being hidden and being minimised may both be reported for one change. The engine and the
    // voices hear of it once.
    if (isPaused == isWanted) return;
    isPaused = isWanted;
    engine.TellPause(isPaused);
    global<Voices>().Silence(isPaused);
}

void WindowEvents::TakeSize() {
    Device& device = global<Device>();
    SDL_Window* window = global<Window>().Handle();
    int width = 0, height = 0, pixels = 0;
    SDL_GetWindowSize(window, &width, &height);
    // This overwrites the height in points with that in pixels. The width alone is enough to find
    // how many pixels a point has: 2560 pixels over 1280 points make 2.
    SDL_GL_GetDrawableSize(window, &pixels, &height);
    // The last good values stay, so pixelsPerPoint is never zero where others divide by it.
    if (width <= 0 || pixels <= 0 || height <= 0) return;  // while it is minimised
    device.width = pixels;
    device.height = height;
    pixelsPerPoint = float(pixels) / float(width);
    float across = 0, down = 0;
    const bool isKnown =
        SDL_GetDisplayDPI(std::max(SDL_GetWindowDisplayIndex(window), 0), nullptr, &across, &down) == 0;
    const float dots = std::trunc((across + down) / 2);
    // A density that is unknown, or 30 and less, isn't believed. 96 to the point stands in for it,
    // which makes 192 at 2 pixels per point.
    device.dotsPerInch = isKnown && dots > 30 ? dots : 96 * pixelsPerPoint;
}

// While another window has the focus, the mouse is its own. A captured one has wandered, perhaps out of the window: it
// comes back in the middle. Its arrow is seen only by whoever uses it.
void WindowEvents::ServeMouse(const Input& input) {
    SDL_Window* window = global<Window>().Handle();
    const bool isWanted = input.IsMouseCaptured(), isInUse = input.inUse == Input::Desk;
    const bool hasFocus = SDL_GetWindowFlags(window) & SDL_WINDOW_INPUT_FOCUS;
    // Without the focus nothing is changed here. As this runs in every round, the wish is caught
    // up with once the focus is back.
    if (hasFocus && bool(SDL_GetRelativeMouseMode()) != isWanted) {
        SDL_SetRelativeMouseMode(isWanted ? SDL_TRUE : SDL_FALSE);  // a screen without a mouse can't
        int width = 0, height = 0;
        SDL_GetWindowSize(window, &width, &height);
        // The middle is reckoned in points, which is what SDL expects here, and not with the
        // device's pixels.
        if (!isWanted && isInUse) SDL_WarpMouseInWindow(window, width / 2, height / 2);
    }
    if ((SDL_ShowCursor(SDL_QUERY) == SDL_ENABLE) != isInUse) SDL_ShowCursor(isInUse ? SDL_ENABLE : SDL_DISABLE);
}

void WindowEvents::ServeInput() {
    const Input& input = global<Input>();
    ServeMouse(input);
    // This runs in every round, so SDL is only called when its state differs from what is wanted.
    if (bool(SDL_IsTextInputActive()) != input.wantsText) input.wantsText ? SDL_StartTextInput() : SDL_StopTextInput();
    if (input.wantsText) {
        // The way back from that in TakeMouse: at 2 pixels per point and a height of 1440, (200,
        // 1040) becomes (100, 200) again. The desktop can then put its list of suggestions beside
        // the text.
        const int x = int(input.textPlace.x / pixelsPerPoint);
        const int y = int((float(global<Device>().height) - input.textPlace.y) / pixelsPerPoint);
        const SDL_Rect place{x, y, 1, 1};
        SDL_SetTextInputRect(&place);
    }
    if (bool(SDL_IsScreenSaverEnabled()) != global<Device>().maySleep)
        global<Device>().maySleep ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
}

}
