#include "engine/draw/Screen.h"

#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/draw/Drawn.h"
#include "engine/draw/FillScreen.h"
#include "engine/draw/ModelFile.h"
#include "engine/draw/Paint.h"
#include "engine/draw/TextureCard.h"
#include "engine/draw/Visibility.h"
#include "engine/program/Areas.h"
#include "engine/program/Device.h"
#include "engine/program/Window.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>

namespace engine {

const Resource<Texture>& Screen::Picture() {
    const Device& device = global<Device>();
    if (!picture || picture->Width() != device.width || picture->Height() != device.height)
        picture = Texture::MakeTarget(device.width, device.height);
    return picture;
}

int Screen::Samples() const { return global<Window>().IsDrawnByProcessor() || detail < 1 ? 1 : 4; }

const Resource<Texture>& Screen::View() {
    const Resource<Texture>& whole = Picture();
    if (Samples() > 1) return whole;
    const auto smaller = [this](int size) { return std::max(int(std::lround(float(size) * detail)), 1); };
    const int width = smaller(whole->Width()), height = smaller(whole->Height());
    if (!view || view->Width() != width || view->Height() != height) view = Texture::MakeTarget(width, height, true, 1);
    return view;
}

static std::vector<Camera*> CamerasInOrder() {
    std::vector<Camera*> cameras = global<Drawn>().cameras;
    std::stable_sort(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->order < b->order; });
    return cameras;
}

// Nothing shows of what was drawn before it.
static bool CoversScreen(const Camera* camera) {
    const bool isFilled = camera->clear == Camera::Clear::Colour && camera->colour.a >= 1;
    return !camera->target && (camera->clear == Camera::Clear::Sky || isFilled);
}

void Screen::Draw() {
    drawCalls = triangles = 0;
    const std::vector<Camera*> cameras = CamerasInOrder();
    const bool isSeen = std::any_of(cameras.begin(), cameras.end(), [](const Camera* one) { return !one->target; });
    const Resource<Texture> whole = Picture(), seen = View();
    if (isSeen) seen->card->DrawInto();
    else whole->card->DrawOver();
    glClearColor(0, 0, 0, 1);
    glDepthMask(GL_TRUE);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    const auto last = std::find_if(cameras.rbegin(), cameras.rend(), &CoversScreen);
    for (std::size_t i = 0; i < cameras.size(); ++i)
        if (cameras[i]->target || last == cameras.rend() || i >= std::size_t(cameras.rend() - last) - 1)
            cameras[i]->Draw();
        else Visibility::FindSeen(*cameras[i]);  // the game must not notice what is left out
    whole->card->DrawOver();
    if (isSeen && &*seen != &*whole) {
        ShaderValues values;
        values.Set("picture", seen);
        FillScreen(Where::InFront, "smooth", values);
    }
    global<Painters>().onScreen.Raise();
}

Pixels TakePicture() {
    Screen& screen = global<Screen>();
    screen.Draw();
    return screen.Picture()->Read();
}

namespace {

void ShowInWindow(const Texture& picture) {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(global<Window>().Handle(), &width, &height);
    picture.card->Use(0, picture);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, picture.card->frame.Id());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, picture.Width(), picture.Height(), 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
    global<Window>().Show();
}

void DrawFrame() {
    const std::vector<Camera*> cameras = CamerasInOrder();
    if (global<Window>().IsOpen()) {
        Screen& screen = global<Screen>();
        screen.isWatched = true;
        screen.Draw();
        ShowInWindow(*screen.Picture());
    } else {
        for (const Camera* camera : cameras) Visibility::FindSeen(*camera);
    }
    for (const Camera* camera : cameras)
        if (camera->IsAlive()) camera->TellRendered();
    Visibility::TellChanges();
}

}

void StartDrawing(Engine& engine) {
    global<TemplateMakers>().byPrefix["model"] = &ModelFile::MakeTemplate;
    engine.At(Engine::Stage::Render, &DrawFrame);
}

}
