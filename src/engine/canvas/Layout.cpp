/*
 * Measures and places the children of a rectangle, one axis at a time. GetWish sums up what the
 * children want for whoever lays out the parent, and PlaceChildren hands out the room there is;
 * both collect the children through FindChildren, and places are written by Put. Across must be
 * done before Down, because a grid counts its columns from its width and a flow reads its lines
 * back from where the children were put. FitSize and SafeArea change their own rectangle instead.
 */
#include "engine/canvas/Layout.h"

#include "engine/canvas/Canvases.h"
#include "engine/core/Describe.h"
#include "engine/program/Device.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

namespace {

float& PartOf(Vec2& v, Axis axis) { return axis == Axis::Across ? v.x : v.y; }
float PartOf(const Vec2& v, Axis axis) { return axis == Axis::Across ? v.x : v.y; }

struct Child {
    Rectangle* rectangle;
    Wish wish;
    float size = 0;
};

// Children without a rectangle and those marked as ignored are left out, so they take no room, gap
// or cell. The wishes are for this axis only.
std::vector<Child> FindChildren(const CanvasPart& part, Axis axis) {
    Canvases& canvases = global<Canvases>();
    std::vector<Child> children;
    const Canvases::Node* node = canvases.Find(part);
    if (!node) return children;
    for (const Canvases::Node* child : canvases.Below(*node))
        if (child->rectangle && !(child->wanted && child->wanted->isIgnored))
            children.push_back({child->rectangle, canvases.GetWish(*child, axis)});
    return children;
}

// Measured from the left or the top.
void Put(Rectangle& rectangle, Axis axis, float start, float size) {
    const bool isAcross = axis == Axis::Across;
    const float pivot = PartOf(rectangle.pivot, axis);
    // Both anchors go to one edge, so the size doesn't stretch with the parent. `at` is then the
    // pivot's distance from that edge, and y grows upwards: start 10, size 40 and pivot 0.5 give
    // 30 across, but -30 down.
    PartOf(rectangle.anchorMin, axis) = PartOf(rectangle.anchorMax, axis) = isAcross ? 0.0f : 1.0f;
    PartOf(rectangle.size, axis) = size;
    PartOf(rectangle.at, axis) = isAcross ? start + pivot * size : -start - (1 - pivot) * size;
}

// The top of each child's line, and the end of the last one. A line begins where a child stands no further right than the
// one before.
std::vector<float> FindLines(const std::vector<Child>& children, float gap) {
    std::vector<float> tops;
    float top = 0, height = 0, before = -1;
    for (const Child& child : children) {
        const Rectangle& own = *child.rectangle;
        const float start = own.at.x - own.pivot.x * own.size.x;
        // Undoes the sum in Put to get the child's left edge. With heights 20, 30, 25 at 0, 50, 0
        // and a gap of 5, the tops are 0, 0, 35 and the end is 60.
        if (start <= before) top += std::exchange(height, 0.0f) + gap;
        height = std::max(height, child.wish.wanted);
        before = start;
        tops.push_back(top);
    }
    // Added even without children, so that callers may take back().
    tops.push_back(top + height);
    return tops;
}

}

Wish Line::GetWish(Axis axis) const {
    const bool isAlong = (axis == Axis::Down) == isColumn, isSet = axis == Axis::Across ? setsWidth : setsHeight;
    Wish all;
    const auto children = FindChildren(*this, axis);
    for (const Child& child : children) {
        const float own = PartOf(child.rectangle->size, axis);
        const Wish wish = isSet ? child.wish : Wish{own, own, 0};
        // Along the line wishes add up, across it the largest counts. A row of widths 50 and 70
        // with gap 10 and edges of 5 wants 140; heights 20 and 30 want 30.
        if (isAlong) all = {all.least + wish.least, all.wanted + wish.wanted, all.share + wish.share};
        else
            all = {std::max(all.least, wish.least), std::max(all.wanted, wish.wanted), std::max(all.share, wish.share)};
    }
    const float around = (axis == Axis::Across ? left + right : top + bottom) +
                         (isAlong ? gap * float(std::max(int(children.size()) - 1, 0)) : 0);
    return {all.least + around, all.wanted + around, all.share};
}

void Line::PlaceChildren(Axis axis) {
    auto children = FindChildren(*this, axis);
    if (isReversed) std::reverse(children.begin(), children.end());
    const bool isAlong = (axis == Axis::Down) == isColumn, isAcross = axis == Axis::Across;
    const bool isSet = isAcross ? setsWidth : setsHeight, fills = isAcross ? fillsWidth : fillsHeight;
    const float before = isAcross ? left : top, after = isAcross ? right : bottom;
    const float room = PartOf(Rect().Size(), axis) - before - after;
    // Turned round for y, because align.y is 0 at the bottom while Put counts from the top.
    const float aligned = isAcross ? align.x : 1 - align.y;  // from the left or the top
    if (!isAlong) {
        for (Child& child : children) {
            float size = PartOf(child.rectangle->size, axis);
            // A child with a share takes the whole room even when the line doesn't fill. Otherwise
            // std::clamp needs least to be no larger than wanted.
            if (isSet)
                size = fills || child.wish.share > 0 ? room : std::clamp(room, child.wish.least, child.wish.wanted);
            Put(*child.rectangle, axis, before + (room - size) * aligned, size);
        }
        return;
    }

    float least = 0, wanted = 0, shares = 0;
    for (Child& child : children) {
        if (!isSet) child.wish = {PartOf(child.rectangle->size, axis), PartOf(child.rectangle->size, axis), 0};
        // Where sizes are not set, a share still widens the child's cell; the child keeps its size
        // and is aligned within it.
        if (fills) child.wish.share = std::max(child.wish.share, 1.0f);
        least += child.wish.least;
        wanted += child.wish.wanted;
        shares += child.wish.share;
    }
    const float free = room - gap * float(std::max(int(children.size()) - 1, 0));
    // How far the children get from least to wanted. With 100 and 200 in all and 150 free it is
    // 0.5, so each stands half way. When both sums are equal it is 1, which avoids dividing by 0.
    const float grown = wanted > least ? std::clamp((free - least) / (wanted - least), 0.0f, 1.0f) : 1;
    const float spare = std::max(free - wanted, 0.0f);
    // With shares the children use up what is spare, so nothing is left to align. Without them the
    // whole group moves; if even the least is too much, this is negative and the group sticks out.
    float start = before + (shares > 0 ? 0 : (free - std::clamp(free, least, wanted)) * aligned);
    for (const Child& child : children) {
        const float cell = FreeBlend(child.wish.least, child.wish.wanted, grown) +
                           (shares > 0 ? spare * child.wish.share / shares : 0);
        const float size = isSet ? cell : child.wish.wanted;
        Put(*child.rectangle, axis, start + (cell - size) * aligned, size);
        start += cell + gap;
    }
}

int Grid::CountColumns(int children) const {
    if (columns > 0) return columns;
    // One gap is added because the last column has none after it: 320 wide with cells of 100 and
    // gaps of 10 gives 330 / 110 = 3. The 0.01 keeps rounding from making that 2.
    const float room = Rect().Size().x - left - right + gap.x + 0.01f;
    return std::clamp(int(room / std::max(cell.x + gap.x, 1.0f)), 1, std::max(children, 1));
}

Wish Grid::GetWish(Axis axis) const {
    const int children = int(FindChildren(*this, axis).size());
    const auto length = [](int count, float size, float space) {
        return float(count) * (size + space) - (count > 0 ? space : 0);
    };
    if (axis == Axis::Across) {
        // Without a fixed count it wants all children in one row, but can do with a single column.
        const float whole = length(columns > 0 ? std::min(columns, children) : children, cell.x, gap.x);
        const float least = columns > 0 ? whole : cell.x;
        return {least + left + right, whole + left + right, 0};
    }
    // Rounds up: 7 children in 3 columns make 3 rows. CountColumns gives at least 1, so the
    // division holds.
    const int across = CountColumns(children), rows = (children + across - 1) / across;
    const float whole = length(rows, cell.y, gap.y) + top + bottom;
    return {whole, whole, 0};
}

void Grid::PlaceChildren(Axis axis) {
    const auto children = FindChildren(*this, axis);
    const int count = int(children.size()), across = CountColumns(count), rows = (count + across - 1) / across;
    const bool isAcross = axis == Axis::Across;
    const float size = PartOf(cell, axis), step = size + PartOf(gap, axis);
    const float used = float(isAcross ? std::min(across, count) : rows) * step - PartOf(gap, axis);
    const float before = isAcross ? left : top, after = isAcross ? right : bottom;
    const float start =
        before + (PartOf(Rect().Size(), axis) - before - after - used) * (isAcross ? align.x : 1 - align.y);
    // Fills row by row: with 3 columns, child 4 stands in column 1 of row 1, counted from 0.
    for (int i = 0; i < count; ++i)
        Put(*children[std::size_t(i)].rectangle, axis, start + step * float(isAcross ? i % across : i / across), size);
}

Wish Flow::GetWish(Axis axis) const {
    const auto children = FindChildren(*this, axis);
    if (axis == Axis::Down) {
        const float whole = FindLines(children, gap.y).back();
        return {whole, whole, 0};
    }
    float widest = 0, whole = 0;
    for (const Child& child : children) {
        widest = std::max(widest, child.wish.wanted);
        whole += child.wish.wanted + (whole > 0 ? gap.x : 0);
    }
    return {left + widest, left + whole, 0};
}

void Flow::PlaceChildren(Axis axis) {
    const auto children = FindChildren(*this, axis);
    if (axis == Axis::Down) {
        const auto lines = FindLines(children, gap.y);
        for (std::size_t i = 0; i < children.size(); ++i)
            Put(*children[i].rectangle, axis, lines[i], children[i].wish.wanted);
        return;
    }
    // A little more than the width, so that rounding doesn't wrap a child that just fits.
    const float room = Rect().Size().x + 0.01f;
    float start = left;
    for (const Child& child : children) {
        const float size = child.wish.wanted;
        // In a room of 200 with gap 10, widths 90, 90 and 50 start at 0, 100 and 0. A child wider
        // than the room stands at the left and sticks out.
        if (start + size > room) start = left;
        Put(*child.rectangle, axis, start, size);
        start += size + gap.x;
    }
}

void FitSize::SetOwnSize(Axis axis) {
    if (!(axis == Axis::Across ? width : height)) return;
    Rectangle& own = Rect();
    own.SetSize(axis, own.GetWish(axis).wanted);
}

void SafeArea::SetOwnSize(Axis /*axis*/) {
    const Device& device = global<Device>();
    const Ref<Canvas> canvas = Owner().GetAbove<Canvas>();
    // Turns the device's lengths into canvas units: at scale 2 a safe edge of 88 adds 44 to the
    // given one.
    const float unit = canvas ? 1 / canvas->Scale() : 1;
    Rectangle& own = Rect();
    // Stretched over the whole parent, so that the edges below count from the parent's own. Each
    // call sets both axes, which is why the axis is not looked at.
    own.anchorMin = {0, 0};
    own.anchorMax = {1, 1};
    own.SetEdges(left + device.safeLeft * unit, bottom + device.safeBottom * unit, right + device.safeRight * unit,
                 top + device.safeTop * unit);
}

DESCRIBE(Line, CanvasPart) {
    FIELDS(isColumn, isReversed, gap, left, right, top, bottom, align, setsWidth, setsHeight, fillsWidth, fillsHeight);
}
DESCRIBE(Grid, CanvasPart) { FIELDS(cell, gap, left, right, top, bottom, columns, align); }
DESCRIBE(Flow, CanvasPart) { FIELDS(gap, left); }
DESCRIBE(FitSize, CanvasPart) { FIELDS(width, height); }
DESCRIBE(WantedSize, CanvasPart) { FIELDS(least, wanted, share, isIgnored); }
DESCRIBE(SafeArea, CanvasPart) { FIELDS(left, right, top, bottom); }

}
