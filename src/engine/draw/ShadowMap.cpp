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

// The part of the camera's view that gets shadows, from corner to corner; a share of 1 is all of it.
Box ReachIn(const Matrix& toSun, const Camera& camera, float from, float to, float share) {
    const Vec2 middle = camera.Size() * 0.5f, part = Visibility::ShownPart(camera) * share;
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

// All that stands so near, to every side.
Box AllAround(const Matrix& toSun, Vec3 eye, float reach) {
    constexpr float height = 0.4f;  // parts of the reach
    const Vec3 x = toSun.Direction({1, 0, 0}), y = toSun.Direction({0, 1, 0}), z = toSun.Direction({0, 0, 1});
    const auto half = [&](float x, float y, float z) { return reach * (std::hypot(x, z) + height * std::abs(y)); };
    const Vec3 middle = toSun.Point(eye), size{half(x.x, y.x, z.x), half(x.y, y.y, z.y), half(x.z, y.z, z.z)};
    return {middle - size, middle + size};
}

// In steps, so that the edges of shadows stay calm while the camera moves.
void Steady(float& low, float& high, float& pixel, float room, float step) {
    const float size = std::pow(step, std::ceil(std::log(std::max(high - low, 1.0f) * room) / std::log(step)));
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

bool ShadowMap::Kept::Holds(const Box& newArea) const { return area.Holds(newArea.low) && area.Holds(newArea.high); }

// A view that has become much narrower wants finer shadows.
bool ShadowMap::Kept::IsTooWideFor(const Box& newArea) const {
    constexpr float tooWide = 1.6f, least = 1.25f;  // metres: no half is smaller
    const Vec3 size = area.Size(), needed = newArea.Size();
    return size.x > std::max(tooWide * needed.x, least) || size.y > std::max(tooWide * needed.y, least);
}

int ShadowMap::Width() { return global<Screen>().detail < 1 ? 1024 : 2048; }

bool ShadowMap::Serves(const Camera& camera, const Sun& sun) const {
    constexpr float nearEnough = 1;  // metres
    return camera.target && drawnFor.camera != &camera && drawnFor.sun == &sun && drawnFor.mask == camera.mask &&
           global<Clock>().frame - drawnFor.frame <= 1 &&
           Distance(drawnFor.eye, camera.Owner().Position()) < nearEnough;
}

void ShadowMap::Draw(const Camera& camera, const Sun& sun, float farthest) {
    const unsigned now = global<Clock>().frame;
    const float angle = camera.fieldOfView;
    goesOn = drawnFor.camera == &camera && drawnFor.frame + 1 == now;
    canWait = goesOn && std::abs(angle / drawnFor.fieldOfView - 1) > 0.01f;  // it zooms
    drawnFor = {&camera, &sun, camera.Owner().Position(), camera.mask, now, angle};
    Show(0);
    glDepthMask(GL_TRUE);
    glEnable(GL_DEPTH_CLAMP);
    const float reach = std::min(sun.shadowReach, camera.farPlane), near = std::min(camera.nearPlane, reach / 2);
    float border = std::min(near + reach * (IsNarrow(camera) ? 0.4f : 0.12f), reach);
    if (farthest < close) border = std::max(border, std::min(close, reach));  // then one half is enough
    DrawHalf(camera, sun, {0, near, border});
    halves[1] = {Matrix::Placed({9, 9, 9}, {}, {}), {}};  // nothing lies there
    if (farthest > border) DrawHalf(camera, sun, {1, border, reach});
    glDisable(GL_DEPTH_CLAMP);
}

void ShadowMap::Kept::LieOver(const Box& newArea, float room, float step) {
    const Vec3 margin{0, 0, newArea.Size().z * 0.3f};
    area = {newArea.low - margin, newArea.high + margin};
    Vec2 pixel;
    Steady(area.low.x, area.high.x, pixel.x, room, step);
    Steady(area.low.y, area.high.y, pixel.y, room, step);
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

// The layer that has this part of the view; what doesn't hold it is drawn anew. That takes long, so while a view zooms,
// and when the other half has just been drawn anew, one that holds nearly all of it or is too coarse serves for now.
ShadowMap::Standing& ShadowMap::FindStanding(const Camera& camera, const Sun& sun, Part part) {
    constexpr float nearlyAll = 0.85f;
    const std::size_t half = std::size_t(part.number), isNarrow = IsNarrow(camera);
    const Vec3 light = sun.Owner().Forward(), eye = camera.Owner().Position();
    const auto holds = [&](const Standing& layer, float share) {
        const Kept& kept = layer.halves[half];
        if (!kept.isDrawn || kept.light != light) return false;
        if (kept.allAround > 0) return part.to + Distance(kept.eye, eye) <= kept.allAround;
        const Box needed = ReachIn(kept.toSun, camera, part.from, part.to, share);
        return kept.Holds(needed) && (canWait || !kept.IsTooWideFor(needed));
    };
    Standing &own = standing[isNarrow], &other = standing[1 - isNarrow];
    if (holds(own, 1)) return own;
    if (canWait)
        for (Standing* layer : {&own, &other})
            if (holds(*layer, nearlyAll)) return *layer;

    // Who has looked about will go on: then all around him is drawn, or at least some more than he sees.
    constexpr unsigned shortly = 15;  // frames
    constexpr float step = 1.25f, aside = 0.08f;
    Kept& kept = own.halves[half];
    const unsigned now = global<Clock>().frame, age = now - kept.drawnAnew;
    const bool looksAbout = half == 1 && !isNarrow && kept.isDrawn && Distance(kept.eye, eye) < aside * part.to;
    const float room = canWait || (age > 0 && age < shortly) ? 1.25f : 1.02f;
    kept.isDrawn = false;
    kept.drawnAnew = now;
    kept.light = light;
    kept.eye = eye;
    kept.allAround = looksAbout ? part.to * (1 + aside) : 0;
    kept.toSun = Matrix::Placed({}, Quat::Looking(light, UpOfMap(camera)), {1, 1, 1}).Inverse();  // not the sun's roll
    if (looksAbout) kept.LieOver(AllAround(kept.toSun, eye, kept.allAround), 1, 1.001f);
    else kept.LieOver(ReachIn(kept.toSun, camera, part.from, part.to, 1), room, step);
    canWait = goesOn;
    return own;
}

void ShadowMap::DrawHalf(const Camera& camera, const Sun& sun, Part part) {
    Standing& layer = FindStanding(camera, sun, part);
    Kept& kept = layer.halves[std::size_t(part.number)];
    halves[std::size_t(part.number)] = kept.half;
    if (part.number == 1) {  // far away nobody sees that a shadow is a frame late
        const unsigned now = global<Clock>().frame;
        const bool isShown = shownFar.camera == &camera && shownFar.kept == &kept && shownFar.frame + 1 == now;
        if (isShown && kept.isDrawn && !IsNarrow(camera)) return;
        shownFar = {&camera, &kept, now};
    }

    std::vector<Renderer*> still, moving;
    for (Renderer* renderer : global<Drawn>().renderers) {
        if (!renderer->castsShadow || !(camera.mask >> renderer->Owner().layer & 1)) continue;
        const Box bounds = renderer->WorldBounds();
        const bool stands = HasStoodStill(*renderer, bounds);
        const Box box = Moved(bounds, kept.toSun), &area = kept.area;
        if (box.high.x <= area.low.x || box.low.x >= area.high.x || box.high.y <= area.low.y ||
            box.low.y >= area.high.y || box.low.z >= area.high.z)
            continue;
        (stands ? still : moving).push_back(renderer);
    }

    std::sort(still.begin(), still.end());

    const bool showsWind = part.number == 0;  // far away nobody sees the shadow of a leaf sway
    const int width = Width(), left = part.number * width;
    const auto draw = [&](const Layer& target, const auto& add) {
        glBindFramebuffer(GL_FRAMEBUFFER, target.frame.Id());
        glViewport(left, 0, width, width);
        DrawList list({.toScreen = kept.toScreen,
                       .eye = kept.area.Centre(),
                       .ahead = kept.light,
                       .isShadow = true,
                       .height = width});
        add(list);
        list.DrawSolids();
    };
    if (!std::exchange(kept.isDrawn, true) ||
        !std::includes(still.begin(), still.end(), kept.still.begin(), kept.still.end())) {
        kept.still.clear();
        glBindFramebuffer(GL_FRAMEBUFFER, layer.frame.Id());
        glScissor(left, 0, width, width);
        glEnable(GL_SCISSOR_TEST);
        glClear(GL_DEPTH_BUFFER_BIT);
        glDisable(GL_SCISSOR_TEST);
    }
    if (kept.still != still)
        draw(layer, [&](DrawList& list) {
            if (showsWind) list.casters = DrawList::Casters::Still;
            for (Renderer* renderer : still)
                if (!std::binary_search(kept.still.begin(), kept.still.end(), renderer)) renderer->Draw(list);
        });
    kept.still = still;
    glBindFramebuffer(GL_FRAMEBUFFER, shown.frame.Id());
    glViewport(left, 0, width, width);
    ShowStanding(layer);
    draw(shown, [&](DrawList& list) {
        for (Renderer* renderer : moving) renderer->Draw(list);
        if (!showsWind) return;
        list.casters = DrawList::Casters::Swaying;
        for (Renderer* renderer : still) renderer->Draw(list);
    });
}

// A shader copies it, since a plain copy would wait for all that is still being drawn.
void ShadowMap::ShowStanding(const Standing& layer) {
    Shader* copy = Shader::Find("shadow-copy", "screen", {});
    if (!copy) return;
    copy->Use();
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, layer.depth.Id());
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

namespace {

struct UsedMap {
    ShadowMap* map = nullptr;
};

}

void ShadowMap::Use() { global<UsedMap>().map = this; }

void ShadowMap::ShowUsed(int unit) {
    ShadowMap* const used = global<UsedMap>().map;
    (used ? *used : global<ShadowMap>()).Show(unit);
}

void ShadowMap::Show(int unit) {
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    const int width = Width();
    if (std::exchange(madeWidth, width) != width) {
        GLint before = 0;
        glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &before);
        shown.Make(width, GL_COMPARE_REF_TO_TEXTURE);
        for (Standing& layer : standing) {
            layer.Make(width, GL_NONE);
            for (Kept& half : layer.halves) half.isDrawn = false;
        }
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before));
    }
    glBindTexture(GL_TEXTURE_2D, shown.depth.Id());
}

}
