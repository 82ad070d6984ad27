// The program's window and its graphics card. Tests and headless runs open none: whoever first needs the card gets an
// unseen one, with the same pictures.
#pragma once

#include "engine/core/Global.h"

#include <memory>
#include <string>
#include <utility>

struct SDL_Window;

namespace engine {

struct Window {
    void Open(const std::string& title, int width, int height);  // throws with the reason when it can't
    bool IsOpen() const;                                         // for a person to see
    bool IsDrawnByProcessor() const;                             // it is open, but there is no graphics card
    void SetSize(int width, int height);
    void FitScreen();  // wide, on a large screen larger, and with its frame beside the desktop's own bars
    void SetFullScreen(bool isFull);  // the next start remembers it
    bool IsFullScreen() const;
    std::pair<int, int> ScreenSize() const;  // of all that it stands on; of the picture while none is open

    // What is drawn for the window is shown once it is ready. Where the processor draws, that takes a while, in which
    // the next frame may begin.
    void HasDrawn();                  // it is complete
    bool ShowWithin(double seconds);  // whether it was ready by then, or there was nothing to show
    void Show();                      // waits until it is

    // Call it before the first use of the card. What is kept on the card goes with it: a holder keeps a weak pointer.
    const std::shared_ptr<void>& Card();
    SDL_Window* Handle() const;  // none before it is open or the card is needed

    struct Parts;
    std::shared_ptr<Parts> parts;
};

}
