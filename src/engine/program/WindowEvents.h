// Brings what the desktop tells about the window to the input, the device and the game.
#pragma once

#include <map>
#include <memory>

union SDL_Event;
struct _SDL_GameController;

namespace engine {

class Engine;
struct Input;

class WindowEvents {
public:
    explicit WindowEvents(Engine& engine);
    void Take();  // all that have come since the last time; while paused, waits for some
    bool IsPaused() const { return isPaused; }

private:
    void Take(const SDL_Event& event);
    void TakeFinger(const SDL_Event& event);
    void TakeKey(const SDL_Event& event);
    void TakeMouse(const SDL_Event& event);
    void TakePad(const SDL_Event& event);
    void TakeWindow(const SDL_Event& event);
    void Pause(bool isWanted);
    void TakeSize();
    void ServeInput();
    void ServeMouse(const Input& input);  // captured mouse, text input, sleep, as the game wants them

    Engine& engine;
    bool isPaused = false;
    float pixelsPerPoint = 1;  // the desktop counts in points
    std::map<long long, int> fingers;
    std::map<int, std::shared_ptr<_SDL_GameController>> pads;
};

}
