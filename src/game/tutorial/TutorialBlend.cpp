/*
 * Draws the shade around the parts that a step points at. Show only notes the parts and starts the
 * fade; LateFrame measures them anew, places the ring and asks for a redraw when a hole has
 * changed. With blur on, FollowView hides the lesson for one frame, and TakeView takes the screen
 * and softens it. Draw lays first that picture and then the dark colour through the same
 * DrawShade, which relies on the holes being sorted from left to right.
 */
#include "game/tutorial/TutorialBlend.h"

#include "engine/canvas/Brush.h"
#include "engine/core/Describe.h"
#include "engine/core/Engine.h"
#include "engine/draw/Material.h"
#include "engine/draw/Screen.h"
#include "engine/program/Device.h"
#include "game/foundation/Global.h"
#include "game/ui/TutorialPlaces.h"

#include <algorithm>

namespace game {

DESCRIBE(TutorialBlend, Graphic) {
    FIELDS(lesson, ring, margin, corner, enableBlur, blur, iterations, renderTextureDownScale);
}

namespace {

// In one colour, or with a picture of the whole screen.
struct Ink {
    Brush& brush;
    const Resource<Texture>& picture;

    void Fill(const Area& area, float alpha = 1) const {
        const Area pixels = brush.ToPixels(area);
        if (!pixels.IsEmpty()) brush.Add(pixels, picture, {Place(pixels.low), Place(pixels.high)}, {1, 1, 1, alpha});
    }
    void Fill(Vec2 a, Vec2 b, Vec2 c) const {
        a = brush.ToPixels(a), b = brush.ToPixels(b), c = brush.ToPixels(c);
        brush.Add({a, b, c, c}, picture, {Place(a), Place(b), Place(c), Place(c)});
    }
    void FillEdges(const Area& hole) const {  // from all dark to clear
        // 24 frames of 4 units, 96 in all, lie one inside the other; alpha goes from about 0.98 at
        // the rim to 0.02. The side strips leave out the corners, which the upper and lower strips
        // have drawn already.
        constexpr int steps = 24;
        constexpr float width = 4;
        for (int i = 0; i < steps; ++i) {
            const float alpha = 1 - (float(i) + 0.5f) / steps;
            const Vec2 outer = Vec2{width, width} * float(i), inner = outer + Vec2{width, width};
            const Vec2 low = hole.low + outer, high = hole.high - outer, innerLow = hole.low + inner,
                       innerHigh = hole.high - inner;
            Fill({low, {high.x, innerLow.y}}, alpha);
            Fill({{low.x, innerHigh.y}, high}, alpha);
            Fill({{low.x, innerLow.y}, {innerLow.x, innerHigh.y}}, alpha);
            Fill({{innerHigh.x, innerLow.y}, {high.x, innerHigh.y}}, alpha);
        }
    }

private:
    // Places a pixel by its share of the whole screen, so each piece shows what lay just there.
    static Vec2 Place(Vec2 pixel) {
        const Device& device = global<Device>();
        return {pixel.x / float(device.width), pixel.y / float(device.height)};
    }
};

// Softens the picture at half the size each time, then as often once more at the smallest one.
Resource<Texture> OutOfFocus(const Pixels& seen, float blur, int iterations, int downScale) {
    Resource<Texture> view = Texture::Make(seen);
    Material material{.shader = "blur"};
    material.values.Set("_blur", blur);
    int width = seen.width, height = seen.height;
    const auto soften = [&] {
        const Resource<Texture> softer = Texture::MakeTarget(width, height, false, 1);
        material.values.Set("picture", view);
        FillPicture(softer, material);
        view = softer;
    };
    int halvings = 0;
    // With iterations 1 and a height of 1080 this goes to 540 and 270, and the loop after it adds
    // nothing; with 3 it goes on to 135 and 67 and softens twice more at that size. Below 4 pixels
    // of height it halves no further.
    for (; halvings <= iterations && height >= 4; ++halvings) {
        width /= 2, height /= 2;
        soften();
    }
    for (int i = 2; i < halvings; ++i) soften();
    // Clamped so that the divisor isn't zero and at least one row remains. The last pass has no
    // blur and only brings the picture to its final size.
    downScale = std::clamp(downScale, 1, seen.height);
    width = seen.width / downScale, height = seen.height / downScale;
    material.values.Set("_blur", 0.0f);
    soften();
    return view;
}

}

void TutorialBlend::Show(const std::vector<Ref<Rectangle>>& parts, float alpha, float animTime,
                         const std::vector<Ref<Rectangle>>& darkParts) {
    if (shown != parts || shaded != darkParts) isViewOld = true;
    shown = parts;
    shaded = darkParts;
    if (std::exchange(darkness, alpha) != alpha) Changed();
    const bool isNeeded = alpha >= 0 && !(parts.empty() && darkParts.empty());
    // FadeTo is called only when the need changes, so calls in each frame don't start the fade
    // again. Fading out takes no time.
    if (std::exchange(isOn, isNeeded) != isNeeded) FadeTo(isNeeded ? 1 : 0, isNeeded ? animTime : 0, true);
}

void TutorialBlend::BeginAnew() {
    isViewOld = true;
    isOn = false;
    FadeTo(0, 0);
}

Area TutorialBlend::AreaOf(const Rectangle& part, float widerBy) const {
    const Area seen = WholeArea(part);
    const Vec2 wider{widerBy, widerBy}, inset{4, 4};  // the ring is seen all round, also at the edge of the screen
    const Area room = Rect().Local();
    return Area{Rect().ToLocal(seen.low) - wider, Rect().ToLocal(seen.high) + wider}.Common(
        {room.low + inset, room.high - inset});
}

void TutorialBlend::LateFrame() {
    std::vector<Hole> now;
    // The first part that is still there gets the margin, and has hard edges even without a
    // graphic, as the ring stands round it.
    for (const Ref<Rectangle>& part : shown)
        if (part)
            now.push_back({AreaOf(*part, now.empty() ? margin : 0),  // the ring has room
                           !now.empty() && !part->Owner().Get<Graphic>()});
    ring->Owner().SetActive(!now.empty());
    if (!now.empty()) {
        const Area& first = now.front().area;
        ring->SetSize(first.Size());
        ring->at = first.Centre() - Rect().Local().Centre();
        ring->Changed();
    }
    for (const Ref<Rectangle>& part : shaded)
        if (part) now.push_back({.area = AreaOf(*part, 0), .isDark = true});
    std::ranges::sort(now, {}, [](const Hole& hole) { return hole.area.low.x; });
    const bool isStill = now == holes;
    if (enableBlur) FollowView(isStill);
    else isViewOld = true, view = nullptr;
    if (isStill) return;
    holes = now;
    Changed();
}

// What a lesson shows doesn't stand in the picture: for one frame there is none of it. A page that comes, a loading
// screen that goes, and a panel that slides to its place are waited for.
void TutorialBlend::FollowView(bool isStill) {
    if (!isViewOld || !global<Screen>().isWatched) return;
    if (std::exchange(view, nullptr)) Changed();
    // isViewOld stays true while this waits, so it is tried again in later frames until the holes
    // are at rest and input is enabled.
    if (isOn && !(isStill && global<Global>().InputEnabled())) return;
    isViewOld = false;
    if (!isOn) return;
    lesson->SetAlpha(0);
    Engine::HandOver({this, &TutorialBlend::TakeView});
}

void TutorialBlend::TakeView() {
    lesson->SetAlpha(1);  // from the next frame on
    view = OutOfFocus(TakePicture(), blur, iterations, renderTextureDownScale);
    Changed();
}

void TutorialBlend::Draw(Brush& brush) {
    const Colour shade = brush.colour;
    if (view) {
        brush.colour = {1, 1, 1, shade.a};
        DrawShade(brush, view);
    }
    if (darkness <= 0) return;
    brush.colour = {shade.r, shade.g, shade.b, shade.a * darkness};
    DrawShade(brush, nullptr);
}

// Cuts the area into rows at each hole's lower and upper edge, so a hole takes up a row's height
// wholly or not at all. In an area of 100 by 100, a hole from 20 to 50 across and 30 to 60 up
// gives rows at 0, 30, 60 and 100; the middle one is filled from 0 to 20 and from 50 to 100.
void TutorialBlend::DrawShade(Brush& brush, const Resource<Texture>& picture) const {
    const Ink ink{brush, picture};
    std::vector<float> rows{brush.area.low.y, brush.area.high.y};
    std::vector<Hole> seen;
    std::vector<Area> dark;
    for (const auto& [whole, isSoft, isDark] : holes) {
        const Area hole = whole.Common(brush.area);
        if (hole.IsEmpty()) continue;
        if (isDark) {
            dark.push_back(hole);
            continue;
        }
        seen.push_back({hole, isSoft});
        rows.push_back(hole.low.y);
        rows.push_back(hole.high.y);
    }
    std::ranges::sort(rows);
    for (std::size_t row = 0; row + 1 < rows.size(); ++row) {
        if (rows[row + 1] <= rows[row]) continue;
        float x = brush.area.low.x;
        for (const auto& [hole, isSoft, isDark] : seen) {
            if (hole.low.y > rows[row] || hole.high.y < rows[row + 1]) continue;
            ink.Fill({{x, rows[row]}, {hole.low.x, rows[row + 1]}});
            // With holes from 10 to 80 and from 20 to 40, x stays at 80 and doesn't fall back into
            // the wider one.
            x = std::max(x, hole.high.x);
        }
        ink.Fill({{x, rows[row]}, {brush.area.high.x, rows[row + 1]}});
    }
    for (const auto& [hole, isSoft, isDark] : seen) {
        // Only the share of a dark part inside a hole is filled: the rest lies in the shade
        // already and would be darkened twice.
        for (const Area& part : dark)
            if (const Area common = part.Common(hole); !common.IsEmpty()) ink.Fill(common);
        if (isSoft) {
            ink.FillEdges(hole);
            continue;
        }
        const Vec2 upper{hole.low.x, hole.high.y}, lower{hole.high.x, hole.low.y};
        ink.Fill(upper, upper + Vec2{corner, 0}, upper - Vec2{0, corner});
        ink.Fill(lower, lower - Vec2{corner, 0}, lower + Vec2{0, corner});
    }
}

}
