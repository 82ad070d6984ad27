#include "engine/draw/Screen.h"

#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/draw/ModelFile.h"
#include "engine/draw/Paint.h"
#include "engine/draw/TextureCard.h"
#include "engine/program/Areas.h"
#include "engine/program/Device.h"
#include "engine/program/Window.h"

#include <SDL.h>

namespace engine {

void Screen::Draw() {
    const Device& device = global<Device>();
    if (!picture || picture->Width() != device.width || picture->Height() != device.height)
        picture = Texture::MakeTarget(device.width, device.height);
    picture->card->DrawInto();
    glClearColor(0, 0, 0, 1);
    glDepthMask(GL_TRUE);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    global<Painters>().onScreen.Raise();
}

Pixels TakePicture() {
    Screen& screen = global<Screen>();
    screen.Draw();
    return screen.picture->Read();
}

namespace {

void ShowFrame() {
    Window& window = global<Window>();
    if (!window.IsOpen()) return;
    Screen& screen = global<Screen>();
    screen.Draw();
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window.Handle(), &width, &height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, screen.picture->card->frame.Id());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, screen.picture->Width(), screen.picture->Height(), 0, 0, width, height, GL_COLOR_BUFFER_BIT,
                      GL_LINEAR);
}

}

void StartDrawing(Engine& engine) {
    global<TemplateMakers>().byPrefix["model"] = &ModelFile::MakeTemplate;
    engine.At(Engine::Stage::Render, &ShowFrame);
}

}
