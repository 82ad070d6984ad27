#include "game/tutorial/TutorialBlend.h"

#include "engine/canvas/Brush.h"
#include "engine/core/Describe.h"

#include <algorithm>
#include <span>

namespace game {

DESCRIBE(TutorialBlend, Graphic) { FIELDS(ring, margin, corner); }

namespace {

// All of the area but the holes.
void Fill(Brush& brush, const Area& area, std::span<const Area> holes, float alpha = 1) {
    const Area pixels = brush.ToPixels(area);
    if (pixels.IsEmpty()) return;
    if (holes.empty()) return brush.Add(pixels, nullptr, {}, {1, 1, 1, alpha});
    const Area hole = area.Common(holes.front());
    holes = holes.subspan(1);
    if (hole.IsEmpty()) return Fill(brush, area, holes, alpha);
    Fill(brush, {{area.low.x, hole.high.y}, area.high}, holes, alpha);
    Fill(brush, {area.low, {area.high.x, hole.low.y}}, holes, alpha);
    Fill(brush, {{area.low.x, hole.low.y}, {hole.low.x, hole.high.y}}, holes, alpha);
    Fill(brush, {{hole.high.x, hole.low.y}, {area.high.x, hole.high.y}}, holes, alpha);
}
void Fill(Brush& brush, Vec2 a, Vec2 b, Vec2 c) {
    a = brush.ToPixels(a), b = brush.ToPixels(b), c = brush.ToPixels(c);
    brush.Add({a, b, c, c}, nullptr, {});
}

// From dark at its rim to clear, frame within frame; the other holes stay clear.
void FillEdges(Brush& brush, Area hole, std::vector<Area> others) {
    constexpr int frames = 32;
    const Vec2 size = hole.Size();
    const float step = 0.4f * std::min(size.x, size.y) / frames;
    for (int i = 0; i < frames; ++i) {
        const float way = (float(i) + 0.5f) / frames;
        const Area inner{hole.low + Vec2{step, step}, hole.high - Vec2{step, step}};
        others.push_back(inner);
        Fill(brush, hole, others, 1 - way * way * (3 - 2 * way));
        others.pop_back();
        hole = inner;
    }
}

}

void TutorialBlend::Show(const std::vector<Ref<Rectangle>>& parts, float alpha, float animTime) {
    shown = parts;
    if (parts.empty()) alpha = animTime = 0;
    if (std::exchange(darkness, alpha) != alpha) FadeTo(alpha, animTime, true);
}

Area TutorialBlend::HoleOf(const Rectangle& part, float widerBy) const {
    Area seen = part.OnScreen();
    const Ref<Object> badge = part.Owner().FindChild("Badge");
    if (badge && badge->IsActive()) {  // it stands out of the corner
        const Area beyond = badge->Get<Rectangle>()->OnScreen();
        seen.Include(beyond.low);
        seen.Include(beyond.high);
    }
    const Vec2 wider{widerBy, widerBy};
    return {Rect().ToLocal(seen.low) - wider, Rect().ToLocal(seen.high) + wider};
}

void TutorialBlend::LateFrame() {
    std::vector<Hole> now;
    for (const Ref<Rectangle>& part : shown)
        if (part) now.push_back({HoleOf(*part, now.empty() ? margin : 0), !part->Owner().Get<Graphic>()});
    ring->Owner().SetActive(!now.empty());
    if (!now.empty()) {
        now.front().isSoft = false;
        ring->SetSize(now.front().area.Size());  // it has room
        ring->at = now.front().area.Centre() - Rect().Local().Centre();
        ring->Changed();
    }
    if (now == holes) return;
    holes = now;
    Changed();
}

void TutorialBlend::Draw(Brush& brush) {
    std::vector<Area> all, sharp;
    for (const auto& [hole, isSoft] : holes) {
        all.push_back(hole);
        if (!isSoft) sharp.push_back(hole);
    }
    Fill(brush, brush.area, all);
    for (const auto& [hole, isSoft] : holes)
        if (isSoft) FillEdges(brush, hole, sharp);
    for (const Area& hole : sharp) {
        const Vec2 upper{hole.low.x, hole.high.y}, lower{hole.high.x, hole.low.y};
        Fill(brush, upper, upper + Vec2{corner, 0}, upper - Vec2{0, corner});
        Fill(brush, lower, lower - Vec2{corner, 0}, lower + Vec2{0, corner});
    }
}

}
