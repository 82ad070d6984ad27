#include "engine/draw/ShadowMap.h"

#include "engine/core/Clock.h"
#include "engine/draw/DrawList.h"
#include "engine/draw/FillScreen.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Visibility.h"
#include "engine/program/Window.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

// The part of the camera's view that gets shadows, from corner to corner.
Box ReachIn(const Matrix& toSun, const Camera& camera, float from, float to) {
    const Vec2 middle = camera.Size() * 0.5f, part = Visibility::ShownPart(camera);
    const Vec2 reach{middle.x * part.x, middle.y * part.y};
    Box area;
    bool isFirst = true;
    for (const float distance : {from, to})
        for (const Vec2 side : {Vec2{-1, -1}, {1, -1}, {-1, 1}, {1, 1}}) {
            const Vec3 at =
                toSun.Point(camera.ToWorld({middle.x + side.x * reach.x, middle.y + side.y * reach.y, distance}));
            if (std::exchange(isFirst, false)) area = {at, at};
            area.Include(at);
        }
    return area;
}

// In steps, so that the edges of shadows stay calm while the camera moves.
void Steady(float& low, float& high, float& pixel) {
    constexpr float step = 1.25f;
    const float size = std::pow(step, std::ceil(std::log(std::max(high - low, 1.0f) * 1.02f) / std::log(step)));
    pixel = size / float(ShadowMap::Width());
    const float middle = std::floor((low + high) / 2 / pixel) * pixel;
    low = middle - size / 2;
    high = middle + size / 2;
}

// Through a scope the view is long and thin.
bool IsNarrow(const Camera& camera) { return camera.flatHeight <= 0 && camera.fieldOfView < 30; }

// The map lies along such a view, turned in steps so that the edges of shadows stay calm.
Vec3 UpOfMap(const Camera& camera) {
    constexpr float step = 5;
    if (!IsNarrow(camera)) return {0, 1, 0};
    return Quat::FromEuler({0, std::round(camera.Owner().Euler().y / step) * step, 0}) * Vec3{0, 0, 1};
}

}

// A view that has become much narrower wants finer shadows.
bool ShadowMap::Kept::Holds(Quat newTurn, const Box& newArea) const {
    constexpr float tooWide = 1.6f, least = 1.25f;  // metres: no half is smaller
    const Vec3 size = area.Size(), needed = newArea.Size();
    return isDrawn && turn == newTurn && area.Holds(newArea.low) && area.Holds(newArea.high) &&
           size.x <= std::max(tooWide * needed.x, least) && size.y <= std::max(tooWide * needed.y, least);
}

int ShadowMap::Width() { return global<Screen>().detail < 1 ? 1024 : 2048; }

bool ShadowMap::Serves(const Camera& camera, const Sun& sun) const {
    constexpr float nearEnough = 1;  // metres
    return camera.target && drawnFor.camera != &camera && drawnFor.sun == &sun && drawnFor.mask == camera.mask &&
           global<Clock>().frame - drawnFor.frame <= 1 &&
           Distance(drawnFor.eye, camera.Owner().Position()) < nearEnough;
}

void ShadowMap::Draw(const Camera& camera, const Sun& sun, float farthest) {
    drawnFor = {&camera, &sun, camera.Owner().Position(), camera.mask, global<Clock>().frame};
    Show(0);
    glDepthMask(GL_TRUE);
    glEnable(GL_DEPTH_CLAMP);
    const float reach = std::min(sun.shadowReach, camera.farPlane), near = std::min(camera.nearPlane, reach / 2);
    float border = std::min(near + reach * (IsNarrow(camera) ? 0.4f : 0.12f), reach);
    if (farthest < close) border = std::max(border, std::min(close, reach));  // then one half is enough
    DrawHalf(0, camera, sun, near, border);
    halves[1] = {Matrix::Placed({9, 9, 9}, {}, {}), {}};  // nothing lies there
    if (farthest > border) DrawHalf(1, camera, sun, border, reach);
    glDisable(GL_DEPTH_CLAMP);
}

void ShadowMap::Kept::LieOver(const Box& newArea) {
    const Vec3 margin{0, 0, newArea.Size().z * 0.1f};
    area = {newArea.low - margin, newArea.high + margin};
    Vec2 pixel;
    Steady(area.low.x, area.high.x, pixel.x);
    Steady(area.low.y, area.high.y, pixel.y);
    // What stands nearer to the sun than the area lies flat on its front: it casts shadows all the same.
    const Vec3 size = area.Size(), middle = area.Centre();
    const float deep = std::max(size.z, 1.0f), least = 1.3f / float(Width());
    const Vec3 scale{2 / size.x, 2 / size.y, 2 / deep};
    toScreen = Matrix::Placed({-middle.x * scale.x, -middle.y * scale.y, -middle.z * scale.z}, {}, scale) * toSun;
    half = {Matrix::Placed({0.5f, 0.5f, 0.5f}, {}, {0.5f, 0.5f, 0.5f}) * toScreen,
            {std::max(least, 0.02f / size.x), std::max(least, 0.02f / size.y), std::max(pixel.x, pixel.y) * 2.4f, 0}};
}

// For so long that it will hardly move in the next frames.
bool ShadowMap::HasStoodStill(Renderer& renderer, const Box& bounds) {
    constexpr unsigned longEnough = 30;
    const unsigned now = global<Clock>().frame;
    if (std::exchange(renderer.lastBounds, bounds) != bounds) renderer.lastMoved = now;
    return now - renderer.lastMoved >= longEnough && !renderer.As<SkinnedRenderer>();
}

// What is drawn next reaches only so much of a half, which begins at `left`.
static void LimitTo(const Box& onScreen, int left) {
    const int width = ShadowMap::Width();
    const auto pixel = [&](float place) { return int(std::clamp(place * 0.5f + 0.5f, 0.0f, 1.0f) * float(width)); };
    const int x = pixel(onScreen.low.x), y = pixel(onScreen.low.y);
    const auto size = [&](int from, float to) { return std::clamp(pixel(to) + 1 - from, 0, width - from); };
    glScissor(left + x, y, size(x, onScreen.high.x), size(y, onScreen.high.y));
    glEnable(GL_SCISSOR_TEST);
}

void ShadowMap::DrawHalf(int number, const Camera& camera, const Sun& sun, float from, float to) {
    Kept& kept = keptHalves[std::size_t(number)];
    const Quat turn = Quat::Looking(sun.Owner().Forward(), UpOfMap(camera));  // not the object's own roll
    const Matrix toSun = Matrix::Placed({}, turn, {1, 1, 1}).Inverse();
    const Box needed = ReachIn(toSun, camera, from, to);
    const bool holds = kept.Holds(turn, needed);
    // Far away nobody sees that a shadow is a frame late.
    const unsigned now = global<Clock>().frame;
    if (number == 1 && !IsNarrow(camera) && holds && kept.camera == &camera && kept.frame + 1 == now) {
        halves[std::size_t(number)] = kept.half;
        return;
    }
    kept.camera = &camera;
    kept.frame = now;
    if (!holds) {
        kept.isDrawn = false;
        kept.turn = turn;
        kept.toSun = toSun;
        kept.LieOver(needed);
    }
    halves[std::size_t(number)] = kept.half;

    std::vector<Renderer*> still, moving;
    for (Renderer* renderer : global<Drawn>().renderers) {
        if (!renderer->castsShadow || !(camera.mask >> renderer->Owner().layer & 1)) continue;
        const Box bounds = renderer->WorldBounds();
        const bool stands = HasStoodStill(*renderer, bounds);
        const Box box = Moved(bounds, toSun), &area = kept.area;
        if (box.high.x <= area.low.x || box.low.x >= area.high.x || box.high.y <= area.low.y ||
            box.low.y >= area.high.y || box.low.z >= area.high.z)
            continue;
        (stands ? still : moving).push_back(renderer);
    }

    const bool showsWind = number == 0;  // far away nobody sees the shadow of a leaf sway
    const int width = Width(), left = number * width;
    const auto show = [&](const Layer& layer) {
        glBindFramebuffer(GL_FRAMEBUFFER, layer.frame.Id());
        glViewport(left, 0, width, width);
    };
    const DrawList::View view{.toScreen = kept.toScreen,
                              .eye = kept.area.Centre(),
                              .ahead = turn * Vec3{0, 0, 1},
                              .isShadow = true,
                              .size = {float(width), float(width)}};
    constexpr Box whole{{-1, -1, -1}, {1, 1, 1}};
    if (!kept.isDrawn || kept.still != still) {
        kept.isDrawn = true;
        kept.still = still;
        kept.covered = whole;
        DrawList list(view);
        if (showsWind) list.casters = DrawList::Casters::Still;
        for (Renderer* renderer : still) renderer->Draw(list);
        show(standing);
        LimitTo(whole, left);
        glClear(GL_DEPTH_BUFFER_BIT);
        glDisable(GL_SCISSOR_TEST);
        list.DrawSolids();
    }
    DrawList list(view);
    for (Renderer* renderer : moving) renderer->Draw(list);
    if (showsWind) {
        list.casters = DrawList::Casters::Swaying;
        for (Renderer* renderer : still) renderer->Draw(list);
    }
    show(shown);
    LimitTo(std::exchange(kept.covered, list.covered), left);
    ShowStanding();
    glDisable(GL_SCISSOR_TEST);
    list.DrawSolids();
}

// A shader copies it, since a plain copy would wait for all that is still being drawn.
void ShadowMap::ShowStanding() const {
    Shader* copy = Shader::Find("shadow-copy", "screen", {});
    if (!copy) return;
    copy->Use();
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, standing.depth.Id());
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_ALWAYS);
    glDepthMask(GL_TRUE);
    glDisable(GL_CULL_FACE);
    DrawOneTriangle();
    glDepthFunc(GL_LEQUAL);
}

void ShadowMap::Layer::Make(int width, GLint comparison) {
    depth = OnCard(OnCard::Texture);
    glBindTexture(GL_TEXTURE_2D, depth.Id());
    for (const auto& [name, value] : {std::pair{GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE},
                                      {GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE},
                                      {GL_TEXTURE_MAG_FILTER, GL_LINEAR},
                                      {GL_TEXTURE_MIN_FILTER, GL_LINEAR},
                                      {GL_TEXTURE_COMPARE_MODE, comparison},
                                      {GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL}})
        glTexParameteri(GL_TEXTURE_2D, GLenum(name), value);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, 2 * width, width, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                 nullptr);
    frame = OnCard(OnCard::Frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame.Id());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, depth.Id(), 0);
    glDrawBuffer(GL_NONE);
}

void ShadowMap::Show(int unit) {
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    const int width = Width();
    if (std::exchange(madeWidth, width) != width) {
        GLint before = 0;
        glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &before);
        standing.Make(width, GL_NONE);
        shown.Make(width, GL_COMPARE_REF_TO_TEXTURE);
        for (Kept& half : keptHalves) half.isDrawn = false;
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before));
    }
    glBindTexture(GL_TEXTURE_2D, shown.depth.Id());
}

}
