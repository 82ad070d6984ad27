#include "game/tutorial/TutorialBlend.h"

#include "engine/canvas/Brush.h"
#include "engine/core/Describe.h"

#include <algorithm>

namespace game {

DESCRIBE(TutorialBlend, Graphic) { FIELDS(ring, margin, corner); }

namespace {

void Fill(Brush& brush, const Area& area) {
    const Area pixels = brush.ToPixels(area);
    if (!pixels.IsEmpty()) brush.Add(pixels, nullptr, {});
}
void Fill(Brush& brush, Vec2 a, Vec2 b, Vec2 c) {
    a = brush.ToPixels(a), b = brush.ToPixels(b), c = brush.ToPixels(c);
    brush.Add({a, b, c, c}, nullptr, {});
}

}

void TutorialBlend::Show(const std::vector<Ref<Rectangle>>& parts, float alpha, float animTime) {
    shown = parts;
    if (parts.empty()) alpha = animTime = 0;
    if (std::exchange(darkness, alpha) != alpha) FadeTo(alpha, animTime, true);
}

Area TutorialBlend::HoleOf(const Rectangle& part, float widerBy) const {
    Area seen = part.OnScreen();
    for (const char* name : {"Badge", "Key/Cap"}) {  // they stand out of its edges
        const Ref<Object> beyond = part.Owner().FindChild(name);
        if (!beyond || !beyond->IsActive()) continue;
        const Area more = beyond->Get<Rectangle>()->OnScreen();
        seen.Include(more.low);
        seen.Include(more.high);
    }
    const Vec2 wider{widerBy, widerBy}, inset{4, 4};  // the ring is seen all round, also at the edge of the screen
    const Area room = Rect().Local();
    return Area{Rect().ToLocal(seen.low) - wider, Rect().ToLocal(seen.high) + wider}.Common(
        {room.low + inset, room.high - inset});
}

void TutorialBlend::LateFrame() {
    std::vector<Area> now;
    for (const Ref<Rectangle>& part : shown)
        if (part) now.push_back(HoleOf(*part, now.empty() ? margin : 0));  // the ring has room
    ring->Owner().SetActive(!now.empty());
    if (!now.empty()) {
        ring->SetSize(now.front().Size());
        ring->at = now.front().Centre() - Rect().Local().Centre();
        ring->Changed();
    }
    std::ranges::sort(now, {}, [](const Area& hole) { return hole.low.x; });
    if (now == holes) return;
    holes = now;
    Changed();
}

void TutorialBlend::Draw(Brush& brush) {
    std::vector<float> rows{brush.area.low.y, brush.area.high.y};
    std::vector<Area> seen;
    for (const Area& whole : holes) {
        const Area hole = whole.Common(brush.area);
        if (hole.IsEmpty()) continue;
        seen.push_back(hole);
        rows.push_back(hole.low.y);
        rows.push_back(hole.high.y);
    }
    std::ranges::sort(rows);
    for (std::size_t row = 0; row + 1 < rows.size(); ++row) {
        if (rows[row + 1] <= rows[row]) continue;
        float x = brush.area.low.x;
        for (const Area& hole : seen) {
            if (hole.low.y > rows[row] || hole.high.y < rows[row + 1]) continue;
            Fill(brush, {{x, rows[row]}, {hole.low.x, rows[row + 1]}});
            x = std::max(x, hole.high.x);
        }
        Fill(brush, {{x, rows[row]}, {brush.area.high.x, rows[row + 1]}});
    }
    for (const Area& hole : seen) {
        const Vec2 upper{hole.low.x, hole.high.y}, lower{hole.high.x, hole.low.y};
        Fill(brush, upper, upper + Vec2{corner, 0}, upper - Vec2{0, corner});
        Fill(brush, lower, lower - Vec2{corner, 0}, lower + Vec2{0, corner});
    }
}

}
