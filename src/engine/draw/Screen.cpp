/*
 * Draws the cameras' pictures into a view, then shows that view with what is painted over it, in
 * the window or in a picture to be read back. DrawCameras must come before ShowView, since it sets
 * which view is current, whether it is only half drawn and whether the last one should stay on the
 * screen a little longer. Where the processor draws, view and lastView are swapped so that an
 * earlier picture can be shown while the new one is unfinished.
 */
#include "engine/draw/Screen.h"

#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/core/World.h"
#include "engine/draw/CameraPicture.h"
#include "engine/draw/EarlyShaders.h"
#include "engine/draw/FillScreen.h"
#include "engine/draw/ModelFile.h"
#include "engine/draw/Paint.h"
#include "engine/draw/TextureCard.h"
#include "engine/draw/Visibility.h"
#include "engine/program/Areas.h"
#include "engine/program/Device.h"
#include "engine/program/Window.h"

#include <algorithm>
#include <cmath>
#include <deque>
#include <utility>

namespace engine {

template Screen& global<Screen>();

int Screen::Samples() const { return global<Window>().IsDrawnByProcessor() || detail < 1 ? 1 : 4; }

bool Screen::IsComplete() const { return global<EarlyShaders>().AreAllReady(); }

const Resource<Texture>& Screen::View() {
    const Device& device = global<Device>();
    const auto smaller = [this](int size) { return std::max(int(std::lround(float(size) * detail * pace.kept)), 1); };
    return FitTarget(view, smaller(device.width), smaller(device.height), true, Samples());
}

void Pace::Follow(double taken, float least) {
    constexpr double usual = 0.9, late = 0.94, early = 0.75;
    constexpr float step = 0.95f;
    // A running average that moves a tenth of the way each time; the cap at 1.2 keeps one long
    // stall from weighing much. From 0.9, two frames of 1.2 give 0.93 and 0.957, which is late, so
    // kept falls by a twentieth.
    lately += 0.1 * (std::min(taken, 1.2) - lately);
    const float wanted = std::clamp(lately > late ? kept * step : lately < early ? kept / step : kept, least, 1.0f);
    // After a change the average starts afresh, so the new size is judged by its own frames.
    if (wanted != std::exchange(kept, wanted)) lately = usual;
}

void Screen::KeepPace(double frame) {
    if (!global<Window>().IsDrawnByProcessor() || detail >= 1 || isHalfDrawn) return;
    constexpr float fewestRows = 420;
    // With 1080 rows and a detail of 0.5, 540 are drawn and kept may fall to about 0.78. The cap
    // at 1 keeps the bounds of the clamp in Follow in order for small windows.
    pace.Follow(frame, std::min(fewestRows / (float(global<Device>().height) * detail), 1.0f));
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

static void ClearAll() {
    glClearColor(0, 0, 0, 1);
    // glClear leaves the depth alone while its mask is off.
    glDepthMask(GL_TRUE);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

void Screen::DrawCameras(bool mayHalve) {
    const std::vector<Camera*> cameras = CamerasInOrder();
    const auto last = std::find_if(cameras.rbegin(), cameras.rend(), &CoversScreen);
    const bool isBackdrop = last != cameras.rend() && *last == seenBy && (*last)->isBackdrop && !isLastShown;
    const Resource<Texture> firstHalf = view;  // lost when the window has another size since
    // The second half is drawn only if View() still returns the texture that holds the first one.
    const bool isInHalves = mayHalve && isBackdrop && (*last)->passes.empty() && missingTriangles == 0 &&
                            (!isHalfDrawn || View() == firstHalf);
    drawCalls = triangles = missingTriangles = 0;
    TurnTo(last == cameras.rend() ? nullptr : *last);
    const bool isSecondHalf = isInHalves && isHalfDrawn;
    isHalfDrawn = isInHalves && !isSecondHalf;
    if (isHalfDrawn) std::swap(view, lastView);
    isViewSeen = std::any_of(cameras.begin(), cameras.end(), [](const Camera* one) { return !one->target; });
    // The second half must not clear away the first.
    if (isViewSeen && !isSecondHalf) {
        View()->card->DrawInto();
        ClearAll();
    }
    PicturePart part;
    if (isHalfDrawn) part.low.x = 0;
    if (isSecondHalf) part.high.x = 0;
    std::deque<CameraPicture> shown;
    // The reverse iterator becomes an index: with three cameras and the covering one in the middle
    // it gives 1, so camera 0 is only searched for what it sees. Cameras with a target of their
    // own are drawn in any case.
    for (std::size_t i = 0; i < cameras.size(); ++i)
        if (cameras[i]->target) shown.emplace_back(*cameras[i], true);
        else if (last == cameras.rend() || i >= std::size_t(cameras.rend() - last) - 1)
            shown.emplace_back(*cameras[i], true, part);
        else Visibility::FindSeen(*cameras[i]);  // the game must not notice what is left out
    // The processor waits for all that it still draws before it looks at a shadow map: so all maps come first.
    for (CameraPicture& picture : shown) {
        if (isSecondHalf) picture.KeepShadows();
        picture.DrawShadows();
    }
    for (std::size_t i = 0; i < shown.size(); ++i) {
        if (i + 2 == shown.size() && shown[i + 1].LiesOver(shown[i])) return shown[i + 1].DrawOver(shown[i]);
        shown[i].Draw();
    }
}

// Where the processor draws, what another camera saw stays on the screen while the new view lacks much, for a moment at
// most.
void Screen::TurnTo(const Camera* camera) {
    if (camera == seenBy || !global<Window>().IsDrawnByProcessor()) return;
    isLastShown = seenBy && camera;
    seenBy = camera;
    turnedAt = global<Clock>().realTime;
    // While half drawn, the swap has been made already, and another would bring the unfinished
    // view back as the last one.
    if (!isHalfDrawn) std::swap(view, lastView);
}

// In what is being drawn, and all that is painted over it.
void Screen::ShowView() {
    constexpr double longest = 0.7;
    // More than one triangle in 40: of 1000, 26 missing are much, 25 are not.
    const bool lacksMuch = missingTriangles * 40 > triangles;
    if (!lacksMuch || global<Clock>().realTime > turnedAt + longest) isLastShown = false;
    if (isViewSeen) {
        ShaderValues values;
        values.Set("picture", isLastShown || isHalfDrawn ? lastView : view);
        FillScreen(Where::InFront, Samples() > 1 ? "screen" : "smooth", values);
    } else {
        ClearAll();
    }
    global<Painters>().onScreen.Raise();
}

void Screen::DrawInWindow() {
    global<EarlyShaders>().TakeTranslated();
    DrawCameras(global<Window>().IsDrawnByProcessor());
    global<Window>().Show();  // the frame before it, if that took longer
    const Device& device = global<Device>();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, device.width, device.height);
    ShowView();
    global<Window>().HasDrawn();
}

Pixels Screen::TakePicture() {
    // Without halves, so that both sides of the view are drawn now.
    DrawCameras();
    const Device& device = global<Device>();
    FitTarget(taken, device.width, device.height, false)->card->DrawInto();
    ShowView();
    return taken->Read();
}

Pixels TakePicture() { return global<Screen>().TakePicture(); }

namespace {

void DrawFrame() {
    const std::vector<Camera*> cameras = CamerasInOrder();
    if (global<Window>().IsOpen()) {
        global<Screen>().isWatched = true;
        global<Screen>().DrawInWindow();
    } else {
        // Nothing is drawn without an open window, but what the cameras see is still found before
        // TellChanges runs.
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
