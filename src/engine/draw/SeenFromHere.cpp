#include "engine/draw/SeenFromHere.h"

#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/draw/Drawn.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace engine {

namespace {

constexpr int width = 2048;    // pixels of each side of a cube around the eye
constexpr float front = 0.05f;  // metres: what is nearer hides nothing and is always drawn

struct Corner {  // on a side of the cube, in pixels
    float x, y, ahead;
    float Nearness() const { return 1 / ahead; }
};
using Triangle = std::array<Corner, 3>;

// Above 0: it looks away.
float TurnOf(const Triangle& t) {
    return (t[1].x - t[0].x) * (t[2].y - t[0].y) - (t[2].x - t[0].x) * (t[1].y - t[0].y);
}

class Side {
public:
    Side(Vec3 ahead, Vec3 up) : right(Cross(up, ahead)), up(up), ahead(ahead), nearest(std::size_t(width) * width) {}

    // From the eye to the side, upwards and ahead.
    Vec3 Turned(Vec3 fromEye) const { return {Dot(fromEye, right), Dot(fromEye, up), Dot(fromEye, ahead)}; }

    // `reach`: metres that its corners may move to any side.
    static bool Holds(const std::array<Vec3, 3>& t, float reach) {
        const auto areAll = [&](auto isBeside) { return isBeside(t[0]) && isBeside(t[1]) && isBeside(t[2]); };
        return !areAll([&](Vec3 at) { return at.x > at.z + 2 * reach; }) &&
               !areAll([&](Vec3 at) { return -at.x > at.z + 2 * reach; }) &&
               !areAll([&](Vec3 at) { return at.y > at.z + 2 * reach; }) &&
               !areAll([&](Vec3 at) { return -at.y > at.z + 2 * reach; });
    }

    static Corner OnSide(Vec3 at) {
        return {(at.x / at.z + 1) * (width / 2.0f), (at.y / at.z + 1) * (width / 2.0f), at.z};
    }

    void Put(const Triangle& t, bool isTwoSided) {
        const float turn = TurnOf(t);
        if (turn == 0 || (turn > 0 && !isTwoSided)) return;
        const auto [low, high] = std::minmax({t[0].y, t[1].y, t[2].y});
        const float one = t[1].Nearness() - t[0].Nearness(), two = t[2].Nearness() - t[0].Nearness();
        const float across = (one * (t[2].y - t[0].y) - two * (t[1].y - t[0].y)) / turn;
        const float upwards = (two * (t[1].x - t[0].x) - one * (t[2].x - t[0].x)) / turn;
        const int first = std::max(int(std::ceil(low - 0.5f)), 0), last = std::min(int(std::floor(high - 0.5f)), width - 1);
        for (int row = first; row <= last; ++row) {
            const float y = float(row) + 0.5f;
            float left = width, end = 0;
            for (std::size_t i = 0; i < 3; ++i) {
                const Corner &a = t[i], &b = t[(i + 1) % 3];
                if ((a.y <= y) == (b.y <= y)) continue;
                const float x = a.x + (y - a.y) * (b.x - a.x) / (b.y - a.y);
                left = std::min(left, x);
                end = std::max(end, x);
            }
            const int from = std::max(int(std::ceil(left - 0.5f)), 0), to = std::min(int(std::ceil(end - 0.5f)), width);
            float* const pixels = &nearest[std::size_t(row) * width];
            const float start = t[0].Nearness() + upwards * (y - t[0].y) + across * (0.5f - t[0].x);
            for (int x = from; x < to; ++x) pixels[x] = std::max(pixels[x], start + across * float(x));
        }
    }

    // Whether it may be seen.
    bool Shows(const Triangle& t, float reach) const {
        float closest = 0;
        for (const Corner& corner : t) closest = std::max(closest, 1 / std::max(corner.ahead - reach, front));
        const float margin = 1 + reach * closest * width;
        const auto [left, right] = std::minmax({t[0].x, t[1].x, t[2].x});
        const auto [low, high] = std::minmax({t[0].y, t[1].y, t[2].y});
        if (reach == 0) {
            const int first = std::max(int(std::ceil(low - 0.5f)), 0), last = std::min(int(std::floor(high - 0.5f)), width - 1);
            for (int row = first; row <= last; ++row) {
                const float y = float(row) + 0.5f;
                float left = width, end = 0;
                for (std::size_t i = 0; i < 3; ++i) {
                    const Corner &a = t[i], &b = t[(i + 1) % 3];
                    if ((a.y <= y) == (b.y <= y)) continue;
                    const float x = a.x + (y - a.y) * (b.x - a.x) / (b.y - a.y);
                    left = std::min(left, x);
                    end = std::max(end, x);
                }
                const int from = std::max(int(std::ceil(left - 0.5f)), 0), to = std::min(int(std::ceil(end - 0.5f)), width);
                for (int x = from; x < to; ++x)
                    if (nearest[std::size_t(row) * width + std::size_t(x)] <= closest * 1.001f) return true;
            }
            return false;
        }
        const auto pixel = [](float place) { return int(std::floor(std::clamp(place, -1.0f, float(width)))); };
        const int from = std::max(pixel(left - margin), 0), to = std::min(pixel(right + margin), width - 1);
        for (int row = std::max(pixel(low - margin), 0); row <= std::min(pixel(high + margin), width - 1); ++row)
            for (int x = from; x <= to; ++x)
                if (nearest[std::size_t(row) * width + std::size_t(x)] <= closest * 1.001f) return true;
        return false;
    }

private:
    Vec3 right, up, ahead;
    std::vector<float> nearest;  // 1 / metres, row by row from below; 0: nothing is there
};

}

struct SeenFromHere::Search {
    struct Range {  // a part of a mesh
        bool isSolid, isTwoSided;
        float wind, waves;
        bool Hides() const { return isSolid && wind == 0 && waves == 0; }
    };
    struct Item {
        const Renderer* renderer;
        std::shared_ptr<Mesh> mesh;
        std::shared_ptr<Mesh::Card> card;
        Matrix placement;
        std::vector<Range> ranges;
        std::vector<Vec3> places{};      // of its corners, from the eye
        std::vector<bool> isSeen{};      // each triangle of the card's order
    };
    Vec3 eye;
    std::vector<Item> items;

    float ReachOf(const Item& item, const Range& range, int first) const {
        float reach = range.waves;
        if (range.wind > 0)
            for (int i = 0; i < 3; ++i) {
                const float y = item.mesh->positions[item.card->order[std::size_t(first + i)]].y;
                reach = std::max(reach, range.wind * y * y);
            }
        return reach;
    }

    // What reaches behind the eye has no place on the side.
    template<class Use> void ForAll(const Side& side, const Item& item, int part, Use use) const {
        for (const Mesh::Card::Run& run : item.card->runs[std::size_t(part)])
            for (int first = run.firstIndex; first < run.firstIndex + run.indexCount; first += 3) {
                const float reach = ReachOf(item, item.ranges[std::size_t(part)], first);
                std::array<Vec3, 3> turned;
                for (int i = 0; i < 3; ++i)
                    turned[std::size_t(i)] = side.Turned(item.places[item.card->order[std::size_t(first + i)]]);
                if (!Side::Holds(turned, reach)) continue;
                const bool isCut = std::min({turned[0].z, turned[1].z, turned[2].z}) <= front + reach;
                use(isCut ? std::nullopt
                          : std::optional<Triangle>(
                                {Side::OnSide(turned[0]), Side::OnSide(turned[1]), Side::OnSide(turned[2])}),
                    first, reach);
            }
    }

    void Run() {
        for (Item& item : items) {
            for (const Vec3& at : item.mesh->positions) item.places.push_back(item.placement.Point(at) - eye);
            item.isSeen.resize(item.card->order.size() / 3);
        }
        constexpr std::array<std::pair<Vec3, Vec3>, 6> sides{{{{0, 0, 1}, {0, 1, 0}},
                                                              {{0, 0, -1}, {0, 1, 0}},
                                                              {{1, 0, 0}, {0, 1, 0}},
                                                              {{-1, 0, 0}, {0, 1, 0}},
                                                              {{0, 1, 0}, {0, 0, 1}},
                                                              {{0, -1, 0}, {0, 0, 1}}}};
        for (const auto& [ahead, up] : sides) {
            Side side(ahead, up);
            for (const Item& item : items)
                for (int part = 0; part < int(item.ranges.size()); ++part)
                    if (const Range& range = item.ranges[std::size_t(part)]; range.Hides())
                        ForAll(side, item, part, [&](const std::optional<Triangle>& triangle, int, float) {
                            if (triangle) side.Put(*triangle, range.isTwoSided);
                        });
            for (Item& item : items)
                for (int part = 0; part < int(item.ranges.size()); ++part) {
                    const Range& range = item.ranges[std::size_t(part)];
                    ForAll(side, item, part, [&](const std::optional<Triangle>& triangle, int first, float reach) {
                        if (item.isSeen[std::size_t(first / 3)]) return;
                        const bool looksAway = triangle && reach == 0 && !range.isTwoSided && TurnOf(*triangle) > 0;
                        item.isSeen[std::size_t(first / 3)] =
                            !looksAway && (!triangle || side.Shows(*triangle, reach));
                    });
                }
        }
    }

    static Part PartOf(const Item& item, int part) {
        Part seen;
        for (const Mesh::Card::Run& run : item.card->runs[std::size_t(part)]) {
            const int start = int(seen.order.size());
            for (int first = run.firstIndex; first < run.firstIndex + run.indexCount; first += 3)
                if (item.isSeen[std::size_t(first / 3)])
                    seen.order.insert(seen.order.end(), &item.card->order[std::size_t(first)],
                                      &item.card->order[std::size_t(first)] + 3);
            if (const int count = int(seen.order.size()) - start; count > 0)
                seen.runs.push_back({start, count, run.bounds});
        }
        return seen;
    }
};

bool SeenFromHere::Thing::IsSame() const {
    return renderer && renderer->IsEnabled() && renderer->Owner().IsActiveInScene() && renderer->WorldBounds() == bounds;
}

void SeenFromHere::FindThings(int mask) {
    constexpr int least = 300;  // triangles: smaller things aren't worth it
    things.clear();
    for (Renderer* renderer : global<Drawn>().renderers)
        if (MeshRenderer* const one = renderer->As<MeshRenderer>();
            one && one->mesh && int(one->mesh->indices.size()) >= 3 * least && mask >> one->Owner().layer & 1)
            things.push_back({one, one->WorldBounds()});
}

void SeenFromHere::Follow(const Camera& camera) {
    constexpr float still = 0.001f;  // metres
    constexpr unsigned soon = 5;     // frames
    const unsigned now = global<Clock>().frame;
    const Vec3 at = camera.Owner().Position();
    const bool isHere = Distance(eye, at) < still;
    if (isHere && !seen.empty() && std::all_of(things.begin(), things.end(), std::mem_fn(&Thing::IsSame))) return;
    if (!isHere || !seen.empty()) {
        eye = at;
        since = now;
        seen.clear();
        search = nullptr;
        return FindThings(camera.mask);
    }
    if (search || now - since < soon) return;
    std::erase_if(things, [](const Thing& thing) { return !thing.IsSame(); });
    Begin();
}

void SeenFromHere::Begin() {
    search = std::make_shared<Search>();
    search->eye = eye;
    for (const Thing& thing : things) {
        MeshRenderer& renderer = *thing.renderer;
        const Mesh& mesh = *renderer.mesh;
        Mesh::Card::Of(mesh);
        Search::Item item{&renderer, renderer.mesh.Pointer(), mesh.card, renderer.Owner().Placement(), {}};
        for (int part = 0; part < int(mesh.parts.size()); ++part) {
            const Material& material = *renderer.MaterialOf(part);
            const bool isSurface = material.shader == "surface";
            item.ranges.push_back({.isSolid = material.queue < Material::SeeThrough,
                                   .isTwoSided = !isSurface || material.values.Get<float>("twoSided") > 0,
                                   .wind = material.values.Get<float>("wind"),
                                   .waves = isSurface ? 0 : 0.5f});
        }
        search->items.push_back(std::move(item));
    }
    const auto begun = search;
    RunInBackground([begun] { begun->Run(); }, {nullptr, [this, begun] {
        if (search != begun) return;
        for (const Search::Item& item : begun->items) {
            auto& parts = seen[item.renderer];
            parts.resize(item.ranges.size());
            for (int part = 0; part < int(parts.size()); ++part)
                if (item.ranges[std::size_t(part)].isSolid) parts[std::size_t(part)] = Search::PartOf(item, part);
        }
    }});
}

const SeenFromHere::Part* SeenFromHere::Find(const Renderer& renderer, int part, Vec3 from, float sharpness) const {
    if (seen.empty() || sharpness > width / 2 || Distance(from, eye) > 0.002f) return nullptr;
    const auto found = seen.find(&renderer);
    if (found == seen.end() || !found->second[std::size_t(part)]) return nullptr;
    return &*found->second[std::size_t(part)];
}

}
