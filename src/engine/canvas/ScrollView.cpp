/*
 * Moves a content rectangle behind a window by drag, throw, wheel, slider or call. All these paths
 * end in Move, which changes the content's `at`, updates the bar and raises `moved`. While a
 * finger holds the content, Dragged moves it and LateFrame only measures its speed; once the
 * finger is gone, LateFrame spends that speed and pulls the content back over a gap. Gaps and
 * positions are worked out in the window's own units, with the unmoved fraction in `rest` counted
 * in.
 */
#include "engine/canvas/ScrollView.h"

#include "engine/core/Describe.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr float resistance = 0.5f;    // of content that is pulled beyond its end
constexpr float springTime = 0.15f;   // seconds
constexpr float glideLeft = 0.13f;    // of the speed after a second
constexpr float slowest = 4;          // units a second
constexpr float speedMemory = 0.05f;  // seconds over which the speed of a throw is measured

// What must be added to `low` so that content of this length fills the window, or begins where the window does.
float FindGap(float low, float high, float windowLow, float windowHigh, bool beginsHigh) {
    // Content that fits is held at its beginning: the left for a row, the top for a list.
    if (high - low <= windowHigh - windowLow) return beginsHigh ? windowHigh - high : windowLow - low;
    // With a window from 0 to 100, content from 20 to 220 needs -20 and content from -150 to 50
    // needs +50. Zero means that it covers the window.
    if (low > windowLow) return windowLow - low;
    return std::max(windowHigh - high, 0.0f);
}

float FindPosition(float low, float high, float windowLow, float windowHigh, float whenItFits) {
    const float hidden = (high - low) - (windowHigh - windowLow);
    // With less than half a unit hidden there is nothing useful to divide by. Content from -25 to
    // 175 in a window from 0 to 100 hides 100 and stands at 0.25.
    return hidden < 0.5f ? whenItFits : Clamp((windowLow - low) / hidden, 0, 1);
}

}

Area ScrollView::ContentInWindow() const {
    const Rectangle& seen = Window();
    const Area area = content->Local();
    // Move adds `rest` to what it is given, so places are measured as if it were moved already;
    // otherwise it would count twice.
    const Vec2 first = seen.ToLocal(content->ToScreen(area.low)) + rest;
    Area around{first, first};
    around.Include(seen.ToLocal(content->ToScreen(area.high)) + rest);
    return around;
}

Vec2 ScrollView::FindGap() const {
    const Area all = ContentInWindow(), seen = Window().Local();
    return {isAcross ? engine::FindGap(all.low.x, all.high.x, seen.low.x, seen.high.x, false) : 0,
            isDown ? engine::FindGap(all.low.y, all.high.y, seen.low.y, seen.high.y, true) : 0};
}

Vec2 ScrollView::Position() const {
    if (!content) return {0, 1};
    const Area all = ContentInWindow(), seen = Window().Local();
    return {FindPosition(all.low.x, all.high.x, seen.low.x, seen.high.x, 0),
            FindPosition(all.low.y, all.high.y, seen.low.y, seen.high.y, 1)};
}

void ScrollView::SetPosition(Vec2 position) {
    if (!content) return;
    speed = {};
    const Area all = ContentInWindow(), seen = Window().Local();
    const Vec2 hidden = all.Size() - seen.Size();
    const Vec2 wanted{seen.low.x - std::max(hidden.x, 0.0f) * position.x,
                      seen.low.y - std::max(hidden.y, 0.0f) * position.y};
    Vec2 by = wanted - all.low;
    if (hidden.y <= 0) by.y = seen.high.y - all.high.y;
    Move({isAcross ? by.x : 0, isDown ? by.y : 0});
}

void ScrollView::ShowChild(const Ref<Rectangle>& child) {
    if (!content || !child) return;
    speed = {};
    const Rectangle& view = Window();
    const Area seen = view.Local(), area = child->Local();
    const Vec2 low = view.ToLocal(child->ToScreen(area.low)), high = view.ToLocal(child->ToScreen(area.high));
    const auto shortest = [](float from, float to, float seenFrom, float seenTo) {
        if (from < seenFrom) return seenFrom - from;
        // A child longer than the window keeps its low edge in view: from 20 to 180 in a window
        // from 0 to 100 it moves by -20, not by -80.
        return to > seenTo ? std::max(seenTo - to, seenFrom - from) : 0;
    };
    Move({isAcross ? shortest(low.x, high.x, seen.low.x, seen.high.x) : 0,
          isDown ? shortest(low.y, high.y, seen.low.y, seen.high.y) : 0});
}

void ScrollView::Stop() {
    finger.reset();
    speed = {};
}

// Moves the content by whole pixels, so that all on it stays sharp.
void ScrollView::Move(Vec2 by) {
    const Ref<Canvas> canvas = Owner().GetAbove<Canvas>();
    const float scale = canvas ? canvas->Scale() : 1;
    by = by + rest;
    // At scale 2 a move by 0.3 becomes 0.5 and leaves -0.2 in `rest`; the next 0.3 adds up to 0.1
    // and moves nothing. So many small moves do not drift from their sum.
    const Vec2 whole{std::round(by.x * scale) / scale, std::round(by.y * scale) / scale};
    rest = by - whole;
    if (whole == Vec2{}) return;
    content->at = content->at + whole;
    content->Changed();
    ShowBar();
    moved.Raise(Position());
}

void ScrollView::TouchBegan(const Touch& /*touch*/) { speed = {}; }

bool ScrollView::WantsDrag(Vec2 way) const {
    return content && (std::abs(way.x) > std::abs(way.y) ? isAcross : isDown);
}

void ScrollView::DragBegan(const Touch& touch) {
    if (finger) return;
    finger = touch.finger;
    held = Window().ToLocal(touch.at);
    speed = {};
}

void ScrollView::Dragged(const Touch& touch) {
    if (finger != touch.finger || !content) return;
    const Vec2 now = Window().ToLocal(touch.at), way = now - std::exchange(held, now), gap = FindGap();
    const auto pulled = [&](float by, float back) {  // beyond its end the content follows by half, or not at all
        // A gap that points against the finger's way means it pulls farther out: 10 against a gap
        // of -20 becomes 5.
        return by * back < 0 ? (springsBack ? by * resistance : 0) : by;
    };
    const Vec2 by{isAcross ? pulled(way.x, gap.x) : 0, isDown ? pulled(way.y, gap.y) : 0};
    thrown = thrown + by;
    Move(by);
    // A single long step can pass the end, as the gap before it was still zero.
    if (!springsBack) Move(FindGap());
}

void ScrollView::DragEnded(const Touch& touch) {
    if (finger != touch.finger) return;
    finger.reset();
    if (!glides) speed = {};
}

void ScrollView::Turned(const Touch& /*touch*/, Vec2 wheel) {
    if (!content) return;
    speed = {};
    const float across = isDown ? wheel.x : wheel.x - wheel.y;  // a row is moved by an ordinary wheel too
    Move({isAcross ? -across * wheelStep : 0, isDown ? -wheel.y * wheelStep : 0});
    Move(FindGap());
}

void ScrollView::LateFrame() {
    const float time = FrameTime();
    if (!content || time <= 0) return;
    if (finger) {  // the speed of the last moments, for the throw
        // The newest speed weighs more the longer the frame, about 28% at 1/60 s, so the frame
        // rate hardly matters. A finger that rests before it lifts lets the speed die away.
        const float newer = 1 - std::exp(-time / speedMemory);
        speed = speed + (thrown * (1 / time) - speed) * newer;
        thrown = {};
        return;
    }
    const Vec2 gap = springsBack ? FindGap() : Vec2{};
    const auto advance = [&](float& along, float back) {
        if (std::abs(back) > 0.01f) {
            along = 0;
            // At 1/60 s this closes about 20% of the gap; the last half unit goes at once, since
            // the curve alone never arrives.
            return std::abs(back) < 0.5f ? back : back * (1 - std::exp(-time / springTime * 2));
        }
        // 1000 units a second become 130 after one second, whatever the frame rate.
        along *= std::pow(glideLeft, time);
        if (std::abs(along) < slowest) along = 0;
        return along * time;
    };
    const Vec2 by{advance(speed.x, gap.x), advance(speed.y, gap.y)};
    if (!(by == Vec2{})) Move(by);
    if (!springsBack) Move(FindGap());
}

void ScrollView::Started() {
    if (bar) bar->changed.Add(this, &ScrollView::FollowBar);
    ShowBar();
}

void ScrollView::ShowBar() {
    if (!bar) return;
    const Vec2 now = Position();
    // False keeps the slider from raising `changed`, which would come back through FollowBar.
    bar->Set(FreeBlend(bar->lowest, bar->highest, bar->isUpright ? now.y : now.x), false);
}

void ScrollView::FollowBar(float value) {
    const float part = bar->highest == bar->lowest ? 0 : (value - bar->lowest) / (bar->highest - bar->lowest);
    const Vec2 now = Position();
    SetPosition(bar->isUpright ? Vec2{now.x, part} : Vec2{part, now.y});
}

DESCRIBE(ScrollView, CanvasPart) { FIELDS(content, window, isAcross, isDown, springsBack, glides, wheelStep, bar); }

}
