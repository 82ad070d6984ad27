/*
 * Finds which triangles of large meshes can be seen from a camera that stands still, whichever way
 * it turns, so that the rest needn't be drawn. Follow runs each frame: a change of place or mesh
 * drops the result, and after a few quiet frames Begin hands copies to a Search. On another
 * thread, Run takes the six sides of a cube around the eye, first draws the distances of what
 * hides, then tests triangles against them. The result lands in `seen`, where Find looks; until
 * then it gives none.
 */
#include "engine/draw/SeenFromHere.h"

#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/draw/Drawn.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {

namespace {

constexpr int width = 2048;     // pixels of each side of a cube around the eye: finer than any window shows it
constexpr float front = 0.05f;  // metres: what is nearer hides nothing, and is always drawn

using Corners = std::array<Vec3, 3>;

bool AreAll(const Corners& corners, auto isSo) { return isSo(corners[0]) && isSo(corners[1]) && isSo(corners[2]); }

// What stands on a side of the cube. Places there are in pixels, z is 1 / metres ahead.
class Side {
public:
    Side(Vec3 ahead, Vec3 up) : right(Cross(up, ahead)), up(up), ahead(ahead), nearest(std::size_t(width) * width) {}

    // To the right, upwards and ahead, all from the eye.
    Vec3 Turned(Vec3 fromEye) const { return {Dot(fromEye, right), Dot(fromEye, up), Dot(fromEye, ahead)}; }

    // Whether any of it lies there. `reach`: metres that its corners may move.
    static bool Holds(const Corners& turned, float reach) {
        // A corner may move sideways and ahead at once, so x - z can change by up to twice the
        // reach. Only a triangle wholly beyond one edge is ruled out; doubtful ones stay.
        const float room = 2 * reach;
        return !AreAll(turned, [&](Vec3 at) { return at.x > at.z + room; }) &&
               !AreAll(turned, [&](Vec3 at) { return -at.x > at.z + room; }) &&
               !AreAll(turned, [&](Vec3 at) { return at.y > at.z + room; }) &&
               !AreAll(turned, [&](Vec3 at) { return -at.y > at.z + room; });
    }

    // x / z runs from -1 to 1 across a side and becomes 0 to 2048: (1, 0, 2) lands at 1536, 1024
    // with z 0.5. Unlike metres, 1 / metres changes evenly over the pixels of a flat triangle,
    // which Put relies on.
    static Vec3 Placed(Vec3 turned) {
        constexpr float half = width / 2.0f;
        return {(turned.x / turned.z + 1) * half, (turned.y / turned.z + 1) * half, 1 / turned.z};
    }

    // Above 0: it looks away.
    static float Turn(const Corners& t) {
        return (t[1].x - t[0].x) * (t[2].y - t[0].y) - (t[2].x - t[0].x) * (t[1].y - t[0].y);
    }

    void Put(const Corners& t) {
        const float turn = Turn(t);
        if (turn == 0) return;
        // Solves for how much 1 / metres changes with each pixel to the right and upwards. Where
        // triangles overlap, the larger value stays, as it is the nearer.
        const float one = t[1].z - t[0].z, two = t[2].z - t[0].z;
        const float across = (one * (t[2].y - t[0].y) - two * (t[1].y - t[0].y)) / turn;
        const float upwards = (two * (t[1].x - t[0].x) - one * (t[2].x - t[0].x)) / turn;
        EachRow(t, [&](int row, int from, int to) {
            const float start = t[0].z + upwards * (float(row) + 0.5f - t[0].y) + across * (0.5f - t[0].x);
            float* const pixels = &nearest[std::size_t(row) * width];
            for (int x = from; x < to; ++x) pixels[x] = std::max(pixels[x], start + across * float(x));
            return false;
        });
    }

    // Whether it may be seen.
    bool Shows(const Corners& t, float reach) const {
        float closest = 0;
        // EachTriangle lets through only corners farther away than front + reach, so the
        // difference stays above 0.
        for (const Vec3& corner : t) closest = std::max(closest, 1 / (1 / corner.z - reach));
        // The nearest corner stands for the whole triangle, which errs towards seen. At 10 metres,
        // a wall at 5 hides it, as 0.2 > 0.1001, and an empty pixel, 0, doesn't. The 1.001 keeps a
        // triangle from hiding itself by rounding.
        const auto isFree = [&](int row, int from, int to) {
            const float* const pixels = &nearest[std::size_t(row) * width];
            return std::any_of(pixels + from, pixels + std::max(from, to),
                               [&](float hidden) { return hidden <= closest * 1.001f; });
        };
        if (reach == 0) return EachRow(t, isFree);
        // Moving sideways shifts a corner by half of the product in pixels, moving ahead by up to
        // about as much again. Reach 0.5 and closest 0.1 make 1 + 102.4 pixels.
        const float margin = 1 + reach * closest * width;
        const auto [first, last] = std::minmax({t[0].x, t[1].x, t[2].x});
        const auto [low, high] = std::minmax({t[0].y, t[1].y, t[2].y});
        for (int row = PixelAfter(low - margin); row < PixelAfter(high + margin); ++row)
            if (isFree(row, PixelAfter(first - margin), PixelAfter(last + margin))) return true;
        return false;
    }

private:
    // The first whose middle lies beyond a place.
    static int PixelAfter(float place) { return int(std::ceil(std::clamp(place - 0.5f, 0.0f, float(width)))); }

    // use(row, from, to) may end it by true.
    static bool EachRow(const Corners& t, auto use) {
        const auto [low, high] = std::minmax({t[0].y, t[1].y, t[2].y});
        for (int row = PixelAfter(low), end = PixelAfter(high); row < end; ++row) {
            const float y = float(row) + 0.5f;
            float first = width, last = 0;
            for (std::size_t i = 0; i < 3; ++i) {
                // Always from below, so that no pixel is lost between two triangles.
                const auto [a, b] =
                    std::minmax(t[i], t[(i + 1) % 3], [](Vec3 one, Vec3 other) { return one.y < other.y; });
                // The upper end doesn't count as part of an edge. So level edges are skipped, and
                // the division below never meets 0.
                if (a.y > y || b.y <= y) continue;
                const float x = a.x + (y - a.y) * (b.x - a.x) / (b.y - a.y);
                first = std::min(first, x);
                last = std::max(last, x);
            }
            if (use(row, PixelAfter(first), PixelAfter(last))) return true;
        }
        return false;
    }

    Vec3 right, up, ahead;
    std::vector<float> nearest;  // 1 / metres, row by row from below; 0: nothing is there
};

}

struct SeenFromHere::Search {
    struct Range {  // a part of a mesh
        bool isSolid, isTwoSided;
        float wind;   // see surface.vert
        float waves;  // metres
    };
    struct Item {
        const Renderer* renderer;
        std::shared_ptr<Mesh> mesh;
        std::shared_ptr<const Mesh::DrawOrder> order;
        Matrix placement;
        std::vector<Range> ranges;
        std::vector<Vec3> places{};  // of its corners, from the eye
        std::vector<char> isSeen{};  // each triangle
    };
    Vec3 eye;
    std::vector<Item> items;

    static float ReachOf(const Item& item, const Range& range, int first) {
        float reach = range.waves;
        if (range.wind > 0)
            for (int i = 0; i < 3; ++i) {
                const float y = item.mesh->positions[item.order->corners[std::size_t(first + i)]].y;
                reach = std::max(reach, range.wind * y * y);
            }
        return reach;
    }

    // use(corners, number, reach); without corners it reaches behind the eye, and has no place on the side.
    static void EachTriangle(const Side& side, const Item& item, std::size_t part, auto use) {
        for (const Mesh::DrawOrder::Run& run : item.order->runs[part])
            for (int first = run.firstIndex; first < run.firstIndex + run.indexCount; first += 3) {
                const float reach = ReachOf(item, item.ranges[part], first);
                Corners corners;
                for (std::size_t i = 0; i < 3; ++i)
                    corners[i] = side.Turned(item.places[item.order->corners[std::size_t(first) + i]]);
                if (!Side::Holds(corners, reach)) continue;
                // Placed divides by the distance ahead, so a triangle that comes too near goes on
                // without a place: it hides nothing and counts as seen.
                const bool isCut = std::min({corners[0].z, corners[1].z, corners[2].z}) <= front + reach;
                if (!isCut) std::transform(corners.begin(), corners.end(), corners.begin(), &Side::Placed);
                use(isCut ? nullptr : &corners, std::size_t(first) / 3, reach);
            }
    }

    void Run() {
        for (Item& item : items) {
            for (const Vec3& at : item.mesh->positions) item.places.push_back(item.placement.Point(at) - eye);
            item.isSeen.resize(item.order->corners.size() / 3);
        }
        for (const Vec3 ahead : {Vec3{0, 0, 1}, {0, 0, -1}, {1, 0, 0}, {-1, 0, 0}, {0, 1, 0}, {0, -1, 0}}) {
            // `up` mustn't run along `ahead`, or their cross product would be 0 and there would be
            // no right.
            Side side(ahead, ahead.y == 0 ? Vec3{0, 1, 0} : Vec3{0, 0, 1});
            // Two passes, since all that hides must be drawn before the first triangle is tested.
            // What may move hides nothing.
            for (const Item& item : items)
                for (std::size_t part = 0; part < item.ranges.size(); ++part) {
                    const Range& range = item.ranges[part];
                    if (!range.isSolid || range.wind > 0 || range.waves > 0) continue;
                    EachTriangle(side, item, part, [&](const Corners* corners, std::size_t, float) {
                        if (corners && (range.isTwoSided || Side::Turn(*corners) < 0)) side.Put(*corners);
                    });
                }
            for (Item& item : items)
                for (std::size_t part = 0; part < item.ranges.size(); ++part) {
                    const bool isTwoSided = item.ranges[part].isTwoSided;
                    EachTriangle(side, item, part, [&](const Corners* corners, std::size_t number, float reach) {
                        if (item.isSeen[number]) return;
                        // A triangle that may move could still turn towards the eye, so only still
                        // ones are ruled out.
                        const bool looksAway = corners && reach == 0 && !isTwoSided && Side::Turn(*corners) > 0;
                        item.isSeen[number] = !looksAway && (!corners || side.Shows(*corners, reach));
                    });
                }
        }
    }

    // Packs what is seen into new runs: if the middle one of 3 triangles is hidden, 6 corners
    // remain and the next run starts at 6. Bounds stay those of the old run.
    static Part SeenOf(const Item& item, std::size_t part) {
        Part seen;
        for (const Mesh::DrawOrder::Run& run : item.order->runs[part]) {
            const std::size_t start = seen.order.size();
            for (int first = run.firstIndex; first < run.firstIndex + run.indexCount; first += 3)
                if (item.isSeen[std::size_t(first) / 3])
                    std::copy_n(&item.order->corners[std::size_t(first)], 3, std::back_inserter(seen.order));
            if (seen.order.size() > start)
                seen.runs.push_back({int(start), int(seen.order.size() - start), run.bounds});
        }
        return seen;
    }
};

bool SeenFromHere::Thing::IsSame() const {
    return renderer && renderer->IsEnabled() && renderer->Owner().IsActiveInScene() && renderer->mesh &&
           renderer->mesh->order == order && renderer->WorldBounds() == bounds;
}

// The mask has a bit for each layer: 8 takes layer 3 alone. Renderers that are switched off are
// listed too, and Follow drops them later.
void SeenFromHere::FindThings(int mask) {
    constexpr std::size_t least = 300;  // triangles: with less it isn't worth it
    things.clear();
    for (Renderer* renderer : global<Drawn>().renderers)
        if (MeshRenderer* const one = renderer->As<MeshRenderer>();
            one && one->mesh && one->mesh->indices.size() >= 3 * least && mask >> one->Owner().layer & 1)
            things.push_back({one, Mesh::DrawOrder::Of(*one->mesh), one->WorldBounds()});
}

void SeenFromHere::Follow(const Camera& camera) {
    constexpr float still = 0.001f;  // metres
    constexpr unsigned soon = 5;     // frames
    const unsigned now = global<Clock>().frame;
    const Vec3 at = camera.Owner().Position();
    // Measured from `eye`, not from the last frame's place, so a slow drift adds up and is
    // noticed.
    const bool isHere = Distance(eye, at) < still;
    if (isHere && !seen.empty() && std::all_of(things.begin(), things.end(), std::mem_fn(&Thing::IsSame))) return;
    // Reached with a result only if a thing has changed. Clearing `search` makes `take` ignore one
    // that is still running.
    if (!isHere || !seen.empty()) {
        eye = at;
        since = now;
        seen.clear();
        search = nullptr;
        return FindThings(camera.mask);
    }
    // `search` stays set after it ends, so one without things isn't begun anew each frame. After a
    // move in frame 100, the next begins in frame 105 at the earliest.
    if (search || now - since < soon) return;
    // What changed while waiting is left out: it would fail IsSame and so undo the result at once.
    std::erase_if(things, [](const Thing& thing) { return !thing.IsSame(); });
    Begin();
}

void SeenFromHere::Begin() {
    search = std::make_shared<Search>();
    search->eye = eye;
    for (const Thing& thing : things) {
        MeshRenderer& renderer = *thing.renderer;
        Search::Item item{&renderer, renderer.mesh.Pointer(), thing.order, renderer.Owner().Placement(), {}};
        for (int part = 0; part < int(renderer.mesh->parts.size()); ++part) {
            const Material& material = *renderer.MaterialOf(part);
            const bool isSurface = material.shader == "surface";
            // Mirroring swaps the sense of Turn, so mirrored things count as two-sided. Shaders
            // other than "surface" get half a metre of room, which also keeps them from hiding
            // anything.
            item.ranges.push_back(
                {.isSolid = material.queue < Material::SeeThrough,
                 .isTwoSided = !isSurface || renderer.IsMirrored() || material.values.Get<float>("twoSided") > 0,
                 .wind = material.values.Get<float>("wind"),
                 .waves = isSurface ? 0 : 0.5f});
        }
        search->items.push_back(std::move(item));
    }
    const auto begun = search;
    // `begun` keeps the search alive even if Follow drops it. `take` changes `seen` without a
    // lock, so it has to run on the thread that calls Follow and Find.
    const auto take = [this, begun] {
        if (search != begun) return;
        for (const Search::Item& item : begun->items)
            for (std::size_t part = 0; part < item.ranges.size(); ++part)
                seen[item.renderer].push_back(item.ranges[part].isSolid ? std::optional(Search::SeenOf(item, part))
                                                                        : std::nullopt);
    };
    RunInBackground([begun] { begun->Run(); }, {nullptr, take});
}

// A Part without runs isn't the same as none: nothing of it is seen. The pointer leads into `seen`
// and holds until Follow clears it.
const SeenFromHere::Part* SeenFromHere::Find(const Renderer& renderer, int part, Vec3 from, float sharpness) const {
    constexpr float near = 0.002f;  // metres
    // A sharper picture could show what falls between the cube's pixels. `near` is wider than
    // `still`, so a place that Follow takes for unmoved passes.
    if (seen.empty() || sharpness > width / 2.0f || Distance(from, eye) > near) return nullptr;
    const auto found = seen.find(&renderer);
    if (found == seen.end() || !found->second[std::size_t(part)]) return nullptr;
    return &*found->second[std::size_t(part)];
}

}
