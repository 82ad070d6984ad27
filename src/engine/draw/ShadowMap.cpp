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

// A part of the camera's view, from corner to corner.
Box Ahead(const Matrix& toSun, const Camera& camera, float from, float to) {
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

// All that stands so near, to every side.
Box AllAround(const Matrix& toSun, Vec3 eye, float reach) {
    constexpr float height = 0.4f;  // parts of the reach
    const Vec3 x = toSun.Direction({1, 0, 0}), y = toSun.Direction({0, 1, 0}), z = toSun.Direction({0, 0, 1});
    const auto half = [&](float x, float y, float z) { return reach * (std::hypot(x, z) + height * std::abs(y)); };
    const Vec3 middle = toSun.Point(eye), size{half(x.x, y.x, z.x), half(x.y, y.y, z.y), half(x.z, y.z, z.z)};
    return {middle - size, middle + size};
}

// Sizes go in steps, so that the edges of shadows stay calm while the view changes.
float InSteps(float size) {
    constexpr float step = 1.25f;
    return std::pow(step, std::ceil(std::log(std::max(size, 1.0f) * 1.02f) / std::log(step)));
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
bool ShadowMap::Kept::Holds(const Box& newArea) const {
    constexpr float tooWide = 1.6f, least = 1.25f;  // metres: no half is smaller
    const Vec3 size = shownArea.Size(), needed = newArea.Size();
    return shownArea.Holds(newArea.low) && shownArea.Holds(newArea.high) &&
           size.x <= std::max(tooWide * needed.x, least) && size.y <= std::max(tooWide * needed.y, least);
}

// For a frame or two nobody sees that its outermost strip has no shadows.
bool ShadowMap::Kept::HoldsMost(const Box& newArea) const {
    const Vec3 strip = newArea.Size() * 0.05f;
    return shownArea.Holds(newArea.low + strip) && shownArea.Holds(newArea.high - strip);
}

constexpr int widest = 2048;

int ShadowMap::Width() { return global<Screen>().detail < 1 ? widest / 2 : widest; }

bool ShadowMap::Serves(const Camera& camera, const Sun& sun) const {
    constexpr float nearEnough = 1;  // metres
    if (global<Screen>().isPreparing && drawnFor.sun == &sun) return true;
    return camera.target && drawnFor.camera != &camera && drawnFor.sun == &sun && drawnFor.mask == camera.mask &&
           global<Clock>().frame - drawnFor.frame <= 1 &&
           Distance(drawnFor.eye, camera.Owner().Position()) < nearEnough;
}

bool ShadowMap::WasDrawnFor(const Camera& camera) const {
    return drawnFor.camera == &camera && drawnFor.frame + 1 >= global<Clock>().frame;
}

void ShadowMap::Draw(const Camera& camera, const Sun& sun, float farthest) {
    const unsigned now = global<Clock>().frame;
    const bool goesOn = WasDrawnFor(camera);
    const bool zooms = goesOn && std::abs(camera.fieldOfView / drawnFor.fieldOfView - 1) > 0.01f;
    // The eye is at the scope as soon as it has zoomed: what is drawn for it then would be for nothing.
    constexpr int aMoment = 4;  // frames
    const int zooming = zooms ? aMoment : goesOn ? std::max(drawnFor.zooming - 1, 0) : 0;
    drawnFor = {&camera, &sun, camera.Owner().Position(), camera.mask, now, camera.fieldOfView, zooming};
    Show(0);
    glDepthMask(GL_TRUE);
    glEnable(GL_DEPTH_CLAMP);
    const float reach = std::min(sun.shadowReach, camera.farPlane), near = std::min(camera.nearPlane, reach / 2);
    halves[1] = {Matrix::Placed({9, 9, 9}, {}, {}), {}};  // nothing lies there
    if (farthest < close) {
        const Matrix eye = camera.Owner().Placement();
        atHand.isLate = goesOn && !atHand.isLate && global<Window>().IsDrawnByProcessor();
        if (atHand.isLate) {
            halves[0].toMap = atHand.toMap * atHand.eye * eye.Inverse();
        } else {
            DrawHalf(camera, sun, {.from = near, .to = std::min(farthest, reach), .isAhead = true});
            atHand.eye = eye;
            atHand.toMap = halves[0].toMap;
        }
    } else {
        const bool isAhead = camera.flatHeight > 0 || (IsNarrow(camera) && zooming == 0 && !camera.target);
        const float border = std::min(near + reach * (isAhead ? 0.4f : 0.1f), reach);
        const bool isAnew = DrawHalf(camera, sun, {.from = near, .to = border, .isAhead = isAhead});
        if (farthest > border)
            DrawHalf(camera, sun, {.isFar = true, .from = border, .to = reach, .isAhead = isAhead, .canWait = isAnew});
    }
    glDisable(GL_DEPTH_CLAMP);
}

static Matrix ToScreen(const Box& area) {
    const Vec3 middle = area.Centre(), scale{2 / area.Size().x, 2 / area.Size().y, 2 / area.Size().z};
    return Matrix::Placed({-middle.x * scale.x, -middle.y * scale.y, -middle.z * scale.z}, {}, scale);
}

void ShadowMap::Kept::LieOver(const Box& needed, int newWidth) {
    if (std::exchange(width, newWidth) != newWidth || !frame) Make(width, width, GL_NONE);
    const float wider = float(width) / float(Width());
    const Vec3 size{needed.Size().x, needed.Size().y, std::max(needed.Size().z * 1.5f, 1.0f)};
    const Vec2 pixel{size.x / float(Width()), size.y / float(Width())};
    Vec3 middle = needed.Centre();  // the same pixels lie at the same places, so that edges stay calm
    middle.x = std::floor(middle.x / pixel.x) * pixel.x;
    middle.y = std::floor(middle.y / pixel.y) * pixel.y;
    area = {middle - size * (wider / 2), middle + size * (wider / 2)};
    // What stands nearer to the sun than the area lies flat on its front: it casts shadows all the same.
    toScreen = ToScreen(area) * toSun;
    Show((width - Width()) / 2, (width - Width()) / 2);
}

void ShadowMap::Kept::Show(int newLeft, int newBelow) {
    left = newLeft;
    below = newBelow;
    const Vec2 pixel{area.Size().x / float(width), area.Size().y / float(width)};
    shownArea.low = area.low + Vec3{float(left) * pixel.x, float(below) * pixel.y, 0};
    shownArea.high = {shownArea.low.x + float(Width()) * pixel.x, shownArea.low.y + float(Width()) * pixel.y,
                      area.high.z};
    toShown = ToScreen(shownArea) * toSun;
    const Vec3 size = shownArea.Size();
    // Softer edges would fall into two, and the shadow of a rope or a rail as a whole.
    const float least = 0.9f / float(Width()), most = 2.6f / float(Width());
    half = {Matrix::Placed({0.5f, 0.5f, 0.5f}, {}, {0.5f, 0.5f, 0.5f}) * toShown,
            {Clamp(0.02f / size.x, least, most), Clamp(0.02f / size.y, least, most),
             std::max({pixel.x * 2.4f, pixel.y * 2.4f, 0.012f}), 0}};
}

bool ShadowMap::Kept::MoveTo(Vec3 newEye, float newReach) {
    if (newReach > reach) return false;
    const Box needed = AllAround(toSun, newEye, reach);
    const auto start = [&](float at, float low, float size) {
        return int(std::floor((at - low) / size * float(width)));
    };
    const int newLeft = start(needed.low.x, area.low.x, area.Size().x),
              newBelow = start(needed.low.y, area.low.y, area.Size().y), last = width - Width();
    if (std::min(newLeft, newBelow) < 0 || std::max(newLeft, newBelow) > last || needed.high.z > area.high.z)
        return false;
    eye = newEye;
    Show(newLeft, newBelow);
    return true;
}

// What has once moved will move again, and is drawn in each frame. So is what has just appeared: it may do so too.
bool ShadowMap::Moves(Renderer& renderer, const Box& bounds) {
    const unsigned now = global<Clock>().frame;
    const Box before = std::exchange(renderer.lastBounds, bounds);
    if (before == Box()) renderer.appeared = now;
    else if (before != bounds) renderer.hasMoved = true;
    return renderer.hasMoved || renderer.appeared == now || renderer.As<SkinnedRenderer>();
}

// The half that has this part of the view, to be drawn anew if none has.
ShadowMap::Kept& ShadowMap::FindKept(const Camera& camera, const Sun& sun, Part part) {
    const Vec3 light = sun.Owner().Forward(), eye = camera.Owner().Position();
    Kept &around = allAround[part.isFar], &along = ahead[part.isFar];
    const auto isAround = [&] {
        if (!around.isDrawn || around.light != light) return false;
        const float reach = part.canWait ? around.reach * 1.25f : around.reach;
        if (Distance(around.eye, eye) + part.to <= reach) return true;
        if (!around.MoveTo(eye, part.to)) return false;
        shownMoving[part.isFar] = {};
        shownFar = {};
        return true;
    };
    if (!part.isAhead) {
        if (isAround()) return around;
        constexpr float aside = 1.1f;  // so that a step to the side needs no other
        around.Begin(light, {0, 1, 0});
        around.eye = eye;
        around.reach = part.to * aside;
        around.LieOver(AllAround(around.toSun, eye, around.reach), part.isFar ? widest : Width());
        return around;
    }
    const Vec3 up = UpOfMap(camera);
    const auto hasAll = [&](const Kept& kept) {
        return kept.light == light && kept.up == up && kept.Holds(Ahead(kept.toSun, camera, part.from, part.to));
    };
    if (along.isDrawn && hasAll(along)) return along;
    Kept& next = part.isFar ? nextAhead : along;
    if (!hasAll(next)) {
        next.Begin(light, up);
        const Box area = Ahead(next.toSun, camera, part.from, part.to);
        const Vec3 size{InSteps(area.Size().x), InSteps(area.Size().y), area.Size().z}, middle = area.Centre();
        next.LieOver({middle - size * 0.5f, middle + size * 0.5f}, Width());
    }
    if (!part.isFar) return along;

    // What is far is drawn over some frames. Meanwhile the one before serves, or a coarser one.
    constexpr int atOnce = 12000;  // triangles
    Kept* meanwhile = nullptr;
    const bool wasShown =
        shownFar.camera == &camera && shownFar.kept == &along && shownFar.frame + 1 >= global<Clock>().frame;
    if (wasShown && along.HoldsMost(Ahead(along.toSun, camera, part.from, part.to))) meanwhile = &along;
    else if (isAround()) meanwhile = &around;
    if (meanwhile && part.canWait) return *meanwhile;
    DrawStill(next, FindCasters(next, camera, part).still, part, meanwhile ? atOnce : all);
    if (!next.isDrawn) return *meanwhile;
    std::swap(along, next);
    shownMoving[part.isFar] = {};
    return along;
}

void ShadowMap::Kept::Begin(Vec3 newLight, Vec3 newUp) {
    isDrawn = false;
    still.clear();
    light = newLight;
    up = newUp;
    toSun = Matrix::Placed({}, Quat::Looking(light, up), {1, 1, 1}).Inverse();  // not the sun's own roll
}

ShadowMap::Casters ShadowMap::FindCasters(const Kept& kept, const Camera& camera, Part part) {
    const float least = part.isFar ? kept.area.Size().x / float(kept.width) : 0;  // metres; the rest nobody sees
    Casters casters;
    for (Renderer* renderer : global<Drawn>().renderers) {
        if (!renderer->castsShadow || !(camera.mask >> renderer->Owner().layer & 1)) continue;
        const Box before = renderer->lastBounds, bounds = renderer->WorldBounds();
        const bool moves = Moves(*renderer, bounds);
        const Box box = Moved(bounds, kept.toSun), &area = moves ? kept.shownArea : kept.area;
        if (box.high.x <= area.low.x || box.low.x >= area.high.x || box.high.y <= area.low.y ||
            box.low.y >= area.high.y || box.low.z >= area.high.z || std::max(box.Size().x, box.Size().y) < least)
            continue;
        if (moves) {
            casters.moving.push_back(renderer);
            const float move = std::max(Distance(before.low, bounds.low), Distance(before.high, bounds.high));
            if (box.high.z > area.low.z) casters.farthestMove = std::max(casters.farthestMove, move);
        } else casters.still.push_back({renderer, renderer->appeared});
    }
    std::sort(casters.still.begin(), casters.still.end());
    return casters;
}

static DrawList::View SeenBySun(const Matrix& toScreen, const Box& area, Vec3 light, int width) {
    return {.toScreen = toScreen,
            .eye = area.Centre(),
            .ahead = light,
            .isShadow = true,
            .size = {float(width), float(width)}};
}

// Far away nobody sees it, and the processor would draw all leaves anew in each frame.
bool ShadowMap::Part::ShowsWind() const { return !isFar && !global<Window>().IsDrawnByProcessor(); }

// What has not been drawn yet, until there are so many triangles.
void ShadowMap::DrawStill(Kept& kept, const std::vector<Caster>& still, Part part, int most) {
    const bool isEmpty = !kept.isDrawn && kept.still.empty();
    if (isEmpty || !std::includes(still.begin(), still.end(), kept.still.begin(), kept.still.end())) {
        kept.still.clear();
        glBindFramebuffer(GL_FRAMEBUFFER, kept.frame.Id());
        glClear(GL_DEPTH_BUFFER_BIT);
    }
    if (kept.still != still) {
        DrawList list(SeenBySun(kept.toScreen, kept.area, kept.light, kept.width));
        if (part.ShowsWind()) list.casters = DrawList::Casters::Still;
        std::vector<Caster> drawn;
        for (const Caster& one : still) {
            const bool isThere = std::binary_search(kept.still.begin(), kept.still.end(), one);
            if (!isThere && list.PickedTriangles() >= most) continue;
            if (!isThere) one.renderer->Draw(list);
            drawn.push_back(one);
        }
        glBindFramebuffer(GL_FRAMEBUFFER, kept.frame.Id());
        glViewport(0, 0, kept.width, kept.width);
        list.DrawSolids();
        kept.still = std::move(drawn);
    }
    kept.isDrawn = kept.still.size() == still.size();
}

// Where the processor draws, near shadows that have moved less than surfaces look up to them come a frame late. They wait
// while the far ones are drawn.
bool ShadowMap::MayWait(float farthestMove, const Kept& kept, Part part) const {
    return !part.isFar && !part.isAhead && farthestMove < kept.half.edge.z &&
           shownFar.frame + 1 != global<Clock>().frame && global<Window>().IsDrawnByProcessor();
}

// True when it had to be drawn anew.
bool ShadowMap::DrawHalf(const Camera& camera, const Sun& sun, Part part) {
    Kept& kept = FindKept(camera, sun, part);
    const bool isAnew = !kept.isDrawn;
    halves[part.isFar] = kept.half;
    constexpr float fine = 10;  // metres; a small map that reaches farther around the eye is coarse
    if (!part.isFar && kept.reach > fine && Width() < widest && global<Window>().IsDrawnByProcessor())
        halves[0].edge.w = 0.5f;
    if (part.isFar) {  // far away nobody sees that a shadow is a frame late
        const unsigned now = global<Clock>().frame;
        const bool isShown = shownFar.camera == &camera && shownFar.kept == &kept && shownFar.frame + 1 == now;
        if (isShown && !isAnew && !part.isAhead) return false;
        shownFar = {&camera, &kept, now};
    }

    const auto [still, moving, farthestMove] = FindCasters(kept, camera, part);
    // What has gone as a scope opens, like the rail before it, comes back when that closes.
    const bool lasts =
        IsNarrow(camera) && !isAnew && std::includes(kept.still.begin(), kept.still.end(), still.begin(), still.end());
    DrawList::Squares whole;
    whole.fill(0xffff);
    Moving& before = shownMoving[std::size_t(part.isFar)];
    const bool isSame = before.over == &kept && !isAnew && (lasts || kept.still == still);
    if (!isSame) before = {&kept, whole};
    if (before.isLate = isSame && !before.isLate && MayWait(farthestMove, kept, part); before.isLate) return false;
    if (!lasts) DrawStill(kept, still, part, all);

    const int width = Width(), left = part.isFar ? width : 0;
    DrawList list(SeenBySun(kept.toShown, kept.shownArea, kept.light, width));
    for (Renderer* renderer : moving) renderer->Draw(list);
    if (part.ShowsWind()) {
        list.casters = DrawList::Casters::Swaying;
        for (const Caster& one : still) one.renderer->Draw(list);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, shown.frame.Id());
    glViewport(left, 0, width, width);
    ShowKept(kept, std::exchange(before.covered, list.covered), left);
    list.DrawSolids();
    return isAnew;
}

// A shader copies it, since a plain copy would wait for all that is still being drawn.
void ShadowMap::ShowKept(const Kept& kept, const DrawList::Squares& where, int left) {
    Shader* copy = Shader::Find("shadow-copy", "screen", {});
    if (!copy) return;
    copy->Use();
    copy->Set("from", Vec3{float(kept.left - left), float(kept.below), 0});
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, kept.depth.Id());
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_ALWAYS);
    glDepthMask(GL_TRUE);
    glDisable(GL_CULL_FACE);
    glEnable(GL_SCISSOR_TEST);
    const int rows = int(where.size()), square = Width() / rows;
    for (int y = 0; y < rows; ++y)
        for (int x = 0, end; x < rows; x = end + 1) {
            for (end = x; end < rows && where[std::size_t(y)] >> end & 1;) ++end;
            if (end == x) continue;
            glScissor(left + x * square, y * square, (end - x) * square, square);
            DrawOneTriangle();
        }
    glDisable(GL_SCISSOR_TEST);
    glDepthFunc(GL_LEQUAL);
}

void ShadowMap::Layer::Make(int width, int height, GLint comparison) {
    depth = OnCard(OnCard::Texture);
    glBindTexture(GL_TEXTURE_2D, depth.Id());
    for (const auto& [name, value] : {std::pair{GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE},
                                      {GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE},
                                      {GL_TEXTURE_MAG_FILTER, GL_LINEAR},
                                      {GL_TEXTURE_MIN_FILTER, GL_LINEAR},
                                      {GL_TEXTURE_COMPARE_MODE, comparison},
                                      {GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL}})
        glTexParameteri(GL_TEXTURE_2D, GLenum(name), value);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, width, height, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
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
        shown.Make(2 * width, width, GL_COMPARE_REF_TO_TEXTURE);
        for (auto* both : {&allAround, &ahead})
            for (Kept& half : *both) half = {};
        nextAhead = {};
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before));
    }
    glBindTexture(GL_TEXTURE_2D, shown.depth.Id());
}

}
