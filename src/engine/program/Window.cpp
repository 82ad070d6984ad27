#include "engine/program/Window.h"

#include "engine/core/Background.h"
#include "engine/core/Settings.h"
#include "engine/program/Device.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <cstdint>
#include <cstdlib>
#include <stdexcept>
#include <string_view>
#include <thread>
#include <utility>

namespace engine {

struct Window::Parts {
    bool isSeen = false, isDrawnByProcessor = false;
    SDL_Window* window = nullptr;
    std::shared_ptr<void> card;
    GLsync drawn = nullptr;               // once it is ready; none when it has been shown
    int drawnWidth = 0, drawnHeight = 0;  // pixels

    // A picture for the size before would stand in a corner.
    bool FitsDrawn() const {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(window, &width, &height);
        return width == drawnWidth && height == drawnHeight;
    }

    ~Parts() {
        card.reset();
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
};

namespace {

constexpr std::string_view processorNames[] = {"llvmpipe", "softpipe", "SwiftShader", "Software", "Basic Render"};
constexpr const char* fullScreenKey = "FullScreen";  // of the settings

[[noreturn]] void Fail(const std::string& what) { throw std::runtime_error(what + ": " + SDL_GetError()); }

std::shared_ptr<Window::Parts> OpenWindow(const std::string& title, int width, int height, bool isSeen) {
    if (!isSeen) {
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // nobody would ask it whether Ctrl+C was pressed
    }
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail(isSeen ? "no screen" : "no graphics");
    auto parts = std::make_shared<Window::Parts>();
    // Without a desktop the library would draw where nobody sees it.
    if (isSeen && !std::getenv("SDL_VIDEODRIVER") && SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
        throw std::runtime_error("no screen here; --headless needs none");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);  // everything is drawn into textures first
    Uint32 look = isSeen ? SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI : SDL_WINDOW_HIDDEN;
    if (isSeen && global<Window>().IsFullScreen()) look |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    parts->window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                     look | SDL_WINDOW_OPENGL);
    if (!parts->window) Fail("no window");
    parts->isSeen = isSeen;
    return parts;
}

// The names that drawing by the processor goes by.
bool HasNoCard() {
    const auto* text = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    const std::string_view name = text ? text : "";
    return std::any_of(std::begin(processorNames), std::end(processorNames),
                       [&](std::string_view one) { return name.find(one) != std::string_view::npos; });
}

// Drawing by the processor takes and leaves many megabytes in each frame. Given back to the system each time, they
// would have to be emptied again for the next. In large pages, since a frame that needs more than any before it would
// stop for thousands of small ones. The system empties a page when it is first used, which takes a millisecond: for as
// many as a hunt needs, another thread has it done before.
void KeepLargeMemory() {
    constexpr int megabyte = 1 << 20, room = 512 * megabyte, used = 256 * megabyte, usualMappings = 65536;
    mallopt(M_MMAP_THRESHOLD, 32 * megabyte);
    mallopt(M_TRIM_THRESHOLD, 2 * room - 1);
    mallopt(M_MMAP_MAX, 0);  // so that it lies where all small things will
    void* const start = std::malloc(room);
    mallopt(M_MMAP_MAX, usualMappings);
    if (!start) return;
    const std::uintptr_t page = std::uintptr_t(sysconf(_SC_PAGESIZE)), first = std::uintptr_t(start) / page * page;
    madvise(reinterpret_cast<void*>(first), room, MADV_HUGEPAGE);
    std::free(start);
    RunInBackground([first] {
        constexpr int step = 2 * megabyte;  // others must not wait for long
        for (std::uintptr_t at = first; at < first + used; at += step) {
            madvise(reinterpret_cast<void*>(at), step, MADV_POPULATE_WRITE);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
    });
}

}

void Window::Open(const std::string& title, int width, int height) {
    if (parts) throw std::logic_error("the window is already open");
    parts = OpenWindow(title, width, height, true);
}

bool Window::IsOpen() const { return parts && parts->isSeen; }
bool Window::IsDrawnByProcessor() const { return IsOpen() && parts->isDrawnByProcessor; }
SDL_Window* Window::Handle() const { return parts ? parts->window : nullptr; }

void Window::SetSize(int width, int height) {
    if (parts) SDL_SetWindowSize(parts->window, width, height);
}

void Window::FitScreen() {
    SDL_Rect free;
    if (!IsOpen() || SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(parts->window), &free) != 0) return;
    SDL_PumpEvents();  // brings the frame, where there is one
    int top = 0, left = 0, bottom = 0, right = 0;
    SDL_GetWindowBordersSize(parts->window, &top, &left, &bottom, &right);
    const int widest = std::min(free.w - left - right, (free.h - top - bottom) * 16 / 9);
    const int width = std::min(std::max(1280, widest * 2 / 3), widest), height = width * 9 / 16;
    SDL_SetWindowSize(parts->window, width, height);
    SDL_SetWindowPosition(parts->window, free.x + (free.w - width + left - right) / 2,
                          free.y + (free.h - height + top - bottom) / 2);
}

void Window::SetFullScreen(bool isFull) {
    global<Settings>().SetInt(fullScreenKey, isFull);
    if (IsOpen()) SDL_SetWindowFullscreen(parts->window, isFull ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

bool Window::IsFullScreen() const { return global<Settings>().GetInt(fullScreenKey); }

std::pair<int, int> Window::ScreenSize() const {
    SDL_DisplayMode screen;
    if (IsOpen() && SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(parts->window), &screen) == 0)
        return {screen.w, screen.h};
    return {global<Device>().width, global<Device>().height};
}

void Window::HasDrawn() {
    parts->drawn = glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0);
    parts->drawnWidth = global<Device>().width;
    parts->drawnHeight = global<Device>().height;
}

bool Window::ShowWithin(double seconds) {
    if (!parts || !parts->drawn) return true;
    const auto nanoseconds = GLuint64(std::max(seconds, 0.0) * 1e9);
    if (glClientWaitSync(parts->drawn, GL_SYNC_FLUSH_COMMANDS_BIT, nanoseconds) == GL_TIMEOUT_EXPIRED) return false;
    glDeleteSync(std::exchange(parts->drawn, nullptr));
    if (parts->FitsDrawn()) SDL_GL_SwapWindow(parts->window);
    return true;
}

void Window::Show() {
    while (!ShowWithin(1)) {}
}

const std::shared_ptr<void>& Window::Card() {
    if (!parts) parts = OpenWindow("", 64, 64, false);
    if (!parts->card) {
        const SDL_GLContext context = SDL_GL_CreateContext(parts->window);
        if (!context) Fail("no OpenGL 3.3");
        parts->card = std::shared_ptr<void>(context, &SDL_GL_DeleteContext);
        SDL_GL_SetSwapInterval(1);
        parts->isDrawnByProcessor = HasNoCard();
        if (parts->isDrawnByProcessor) KeepLargeMemory();
    }
    return parts->card;
}

}
