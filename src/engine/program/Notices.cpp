/*
 * Makes the desktop's service once a waiting notice is due, and from then on each call shows what
 * is due and passes on at most one press.
 */
#include "engine/program/Notices.h"

#include "engine/core/Log.h"
#include "engine/program/Window.h"

#include <SDL.h>

#include <algorithm>

namespace engine {

void Notices::Serve() {
    if (!service && std::ranges::any_of(waiting, &Notice::IsDue)) {
        service = std::make_shared<NoticeService>();
        if (!service->HasBus()) global<Log>().Write("this desktop shows no notices");
    }
    if (!service) return;
    service->ShowDue(waiting);
    const int notice = service->Hear();
    if (notice == 0) return;
    if (SDL_Window* const window = global<Window>().Handle()) {
        SDL_RestoreWindow(window);
        SDL_RaiseWindow(window);
    }
    // Comes after the window is called forward; without a window the press is still told.
    pressed.Raise(notice);
}

void Notices::Clear() {
    waiting.clear();
    if (service) service->CloseAll();
}

}
