/*
 * Gathers what one view draws, then sorts it and hands it to OpenGL in few calls. Adding a mesh
 * part tests its runs against the view, may pick single triangles into a shared list of corners,
 * and files an item under solids or see-through things; a shadow view also marks the squares where
 * shadows fall. Drawing sorts the items, joins equal neighbours into batches, uploads placements
 * and picked corners once, and then walks the batches in that same order. Items refer to runs and
 * picked corners by index, and batches point into the item lists, so adding must be over before
 * drawing starts.
 */
#include "engine/draw/DrawList.h"

#include "engine/core/Clock.h"
#include "engine/draw/EarlyShaders.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SeenFromHere.h"
#include "engine/draw/SeenTriangles.h"
#include "engine/draw/Visibility.h"
#include "engine/program/Window.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <numeric>
#include <tuple>

namespace engine {

namespace {

// Of the copies of meshes that are drawn: the rows of their matrices, and their parts of the light map.
struct Copies {
    // Parallel lists: one index is one copy in all four, so they must grow and be emptied
    // together.
    std::vector<Vec4> x, y, z, lightPart;

    void Clear();
    void Add(const Matrix& placement, Vec4 light);
};

void Copies::Clear() {
    for (std::vector<Vec4>* list : {&x, &y, &z, &lightPart}) list->clear();
}

// The matrix is stored column by column, so a row takes every fourth number: row 1 is m[1], m[5],
// m[9], m[13]. The fourth row is not kept.
void Copies::Add(const Matrix& placement, Vec4 light) {
    const auto row = [&](int i) {
        const float* m = placement.m + i;
        return Vec4{m[0], m[4], m[8], m[12]};
    };
    x.push_back(row(0));
    y.push_back(row(1));
    z.push_back(row(2));
    lightPart.push_back(light);
}

// Shared by all draws.
struct DrawBuffers {
    // Both are filled anew by each Draw and reused from list to list, so their contents hold only
    // until the next one.
    OnCard copyBuffer, pickedCorners;
    Copies copies;
};

// Only the first list is asked whether there is anything to upload, so lists that go together must
// be equally long. With nothing to upload the buffer is neither made nor changed.
template<class T> void Put(OnCard& buffer, std::initializer_list<const std::vector<T>*> lists) {
    if ((*lists.begin())->empty()) return;
    if (!buffer) buffer = OnCard(OnCard::Buffer);
    PutLists(buffer, lists, GL_STREAM_DRAW);
}

// An instanced draw counts its copies from 0, so a batch reaches its own ones by moving the start
// of each attribute on to `first`. The copies must still be as many as when they were uploaded,
// since the length of the lists goes into the offsets.
void UseCopies(std::size_t first) {
    const DrawBuffers& buffers = global<DrawBuffers>();
    glBindBuffer(GL_ARRAY_BUFFER, buffers.copyBuffer.Id());
    for (GLuint part = 0; part < copyPartCount; ++part)
        UseList<Vec4>(firstCopyPart + part, part, buffers.copies.x.size(), first);
}

// A renderer's own values are set for a whole draw call, so a renderer that has them cannot share
// its call with others.
bool HasValues(const Renderer& renderer) { return !renderer.values.items.empty() || !renderer.values.keywords.empty(); }

}

// Stretches the shown part to the whole range from -1 to 1. If it reaches from 0 to 1 across, half
// and middle are 0.5, so x is doubled and moved by -1: 0 becomes -1 and 1 stays 1. The part must
// have width and height, as both are divided by.
Matrix DrawList::View::ToShown() const {
    const Vec2 half = (shown.high - shown.low) * 0.5f, middle = (shown.low + shown.high) * 0.5f;
    return Matrix::Placed({-middle.x / half.x, -middle.y / half.y, 0}, {}, {1 / half.x, 1 / half.y, 1}) * toScreen;
}

float DrawList::View::PixelsOfMetre(Vec3 at) const {
    const float* m = toScreen.m;
    // The fourth row of the matrix gives what x and y are divided by. Below it is held at 0.01 or
    // more, so a place beside or behind the eye gives a large size instead of a negative or
    // endless one. With a row length of 2, a depth of 10 and 1000 pixels of height, a metre takes
    // 2 / 10 * 500 = 100 pixels.
    const float depth = m[3] * at.x + m[7] * at.y + m[11] * at.z + m[15];
    return Length(Vec3{m[1], m[5], m[9]}) / std::max(depth, 0.01f) * size.y / 2;
}

bool DrawList::Takes(const Material& material) const {
    if (!view.isShadow) return true;
    const bool sways = material.values.Get<float>("wind") != 0;
    // Each kind is refused only by the pass for the other kind, so `All` lets both through.
    return material.castsShadow && material.queue < Material::SeeThrough &&
           casters != (sways ? Casters::Still : Casters::Swaying);
}

// `sway`: metres to both sides along x.
void DrawList::Cover(const Box& onScreen, float sway) {
    const int last = int(covered.size()) - 1;
    // Turns -1 to 1 into a square from 0 to 15; the middle, 0, gives 8. Places beyond the edge are
    // clamped, so what lies outside marks the squares at the border.
    const auto square = [&](float place) {
        return int(std::clamp((place * 0.5f + 0.5f) * float(covered.size()), 0.0f, float(last)));
    };
    // The first column of the matrix tells how far a metre along x moves things on the screen.
    // Nothing is divided by depth, so this is exact only for a view without perspective.
    const float across = std::abs(view.toScreen.m[0] * sway), up = std::abs(view.toScreen.m[1] * sway);
    const int left = square(onScreen.low.x - across), right = square(onScreen.high.x + across);
    // Sets the bits from left to right, both included: for 2 to 4 it is 32 - 4 = 28, which is bits
    // 2, 3 and 4. With right at 15 the first term is 65536, which still fits before the cast to 16
    // bits.
    const unsigned bits = (2u << right) - (1u << left);
    for (int row = square(onScreen.low.y - up); row <= square(onScreen.high.y + up); ++row)
        covered[std::size_t(row)] |= std::uint16_t(bits);
}

// Shadows need no materials: parts that lie side by side in a mesh become one.
void DrawList::PutMesh(Item item, Vec3 centre, float reach) {
    const bool isSolid = item.material->queue < Material::SeeThrough;
    // Solids are ordered by about their far side, so something large comes after small things at
    // the same place. See-through things are ordered by their centre.
    item.distance = Dot(centre - view.eye, view.ahead) + (isSolid ? reach : 0);
    if (!view.isShadow) return (isSolid ? solids : seeThrough).push_back(item);
    // Sharing one plain material makes things that stand still equal, so that they can be joined
    // here and in batches. What sways keeps its own, as the shader needs its wind. FindRuns must
    // have run before, since it still asks the real material.
    if (item.material->values.Get<float>("wind") == 0) item.material = &global<Material>();
    if (!solids.empty()) {
        Item& last = solids.back();
        // Only the item added last is compared, and its indices must end just where the new ones
        // begin. Its runs then also end where the new ones begin, so adding up the counts is
        // enough. If neither has runs the count stays 0, which means the whole range.
        if (last.renderer == item.renderer && last.arrays == item.arrays && last.material == item.material &&
            last.firstIndex + last.indexCount == item.firstIndex) {
            last.indexCount += item.indexCount;
            last.runCount += item.runCount;
            return;
        }
    }
    solids.push_back(item);
}

// With an index buffer bound, OpenGL takes a byte offset in place of a pointer: index 3 becomes
// 12.
static const void* PlaceOf(int index) { return reinterpret_cast<const void*>(std::size_t(index) * sizeof(unsigned)); }

// What is near comes first, as among whole meshes.
bool DrawList::FindRuns(Item& item, const Mesh& mesh, int part) {
    // Leads from the mesh's own space straight to the shown part, so the bounds of the runs can be
    // tested without moving them first.
    const Matrix onScreen = view.ToShown() * item.placement;
    const Frustum frustum(onScreen, !view.isShadow);
    const Mesh::DrawOrder& all = *Mesh::Card::Of(mesh).order;
    const float wind = item.material->values.Get<float>("wind");
    // Used for shadow views only. Those get their runs from the mesh's full order, which is why
    // the corners may be looked up in `all`.
    const auto cover = [&](const Mesh::DrawOrder::Run& run) {
        if (wind == 0) return Cover(Moved(run.bounds, onScreen));
        for (int i = run.firstIndex; i < run.firstIndex + run.indexCount; i += 3) {  // leaves leave much open
            const auto corner = [&](int k) { return mesh.positions[all.corners[std::size_t(i + k)]]; };
            Box leaf{corner(0), corner(0)};
            leaf.Include(corner(1));
            leaf.Include(corner(2));
            // The sway grows with the square of the leaf's height in the mesh: with a wind of 0.1
            // it is 0.1 at a height of 1 and 0.4 at 2.
            Cover(Moved(leaf, onScreen), wind * leaf.high.y * leaf.high.y);
        }
    };
    const SeenFromHere::Part* const fromHere = FindSeenFromHere(item, part);
    // The runs count their indices within their own order, so order and runs must come from the
    // same source.
    const std::vector<unsigned>& order = fromHere ? fromHere->order : all.corners;
    std::vector<std::pair<float, const Mesh::DrawOrder::Run*>> seen;
    for (const Mesh::DrawOrder::Run& run : fromHere ? fromHere->runs : all.runs[std::size_t(part)]) {
        if (!frustum.Holds(run.bounds)) continue;
        if (view.isShadow) cover(run);
        // Shadows are not sorted, so their distance is not worked out. The pointers stay good
        // because the lists of runs are not changed here.
        seen.emplace_back(view.isShadow ? 0 : Distance(item.placement.Point(run.bounds.Centre()), view.eye), &run);
    }
    // See-through parts keep the order of the mesh. Shadow runs keep it too, which lets AddRun
    // join those that follow one another.
    if (!view.isShadow && item.material->queue < Material::SeeThrough) std::sort(seen.begin(), seen.end());
    if (PicksTriangles(item)) {
        const SeenTriangles triangles = TrianglesOf(item);
        for (const auto& [distance, run] : seen)
            triangles.Find(mesh.positions, &order[std::size_t(run->firstIndex)], run->indexCount, picked, cut);
        return AddPicked(item);
    }
    if (fromHere) {
        // This order is not the one in the mesh's index buffer, so its corners are copied to
        // `picked`, which Draw uploads.
        for (const auto& [distance, run] : seen)
            picked.insert(picked.end(), &order[std::size_t(run->firstIndex)],
                          &order[std::size_t(run->firstIndex)] + run->indexCount);
        return AddPicked(item);
    }
    // These runs point into the mesh's own index buffer, so nothing needs to be copied.
    for (const auto& [distance, run] : seen) AddRun(item, run->firstIndex, run->indexCount);
    return item.runCount > 0;
}

void DrawList::AddRun(Item& item, int firstIndex, int indexCount, bool isApart) {
    // An item's runs are one unbroken stretch of the shared lists, told by its first and their
    // count. So all runs of one item must be added before those of the next.
    if (item.runCount == 0) item.firstRun = runs.counts.size();
    else if (!isApart && runs.starts.back() == PlaceOf(firstIndex - runs.counts.back())) {
        // The new run starts where the last one ended. A run of 12 corners at 30 followed by one
        // at 42 becomes a single run of its own 12 and the new ones, and saves the driver a draw.
        runs.counts.back() += indexCount;
        return;
    }
    runs.counts.push_back(indexCount);
    runs.starts.push_back(PlaceOf(firstIndex));
    ++item.runCount;
}

// Only the processor gains by it. Other shaders move their corners, or draw insides too. Of shadows it leaves out only
// what falls between the map's pixels: land is open below, and its far side casts them too.
bool DrawList::PicksTriangles(const Item& item) const {
    return view.replacement.empty() && item.material->shader == "surface" && global<Window>().IsDrawnByProcessor();
}

const SeenFromHere::Part* DrawList::FindSeenFromHere(const Item& item, int part) const {
    // What was found for the camera's eye says nothing about what a light sees.
    if (view.isShadow || !view.replacement.empty()) return nullptr;
    // Pixels that a metre takes up at one step ahead of the eye, as the measure of how fine the
    // picture is.
    const float sharpness = view.PixelsOfMetre(view.eye + view.ahead);
    return global<SeenFromHere>().Find(*item.renderer, part, view.eye, sharpness);
}

SeenTriangles DrawList::TrianglesOf(const Item& item) const {
    const ShaderValues& values = item.material->values;
    const Matrix& place = item.placement;
    const float* side = view.toScreen.m;
    // Cut down while still a double: a float that counts seconds over many hours would be too
    // coarse for a smooth sway.
    const float seconds = float(std::fmod(global<Clock>().time, 3600.0));
    // The place of the item, m[12] and m[14], shifts the wave, so that copies side by side do not
    // sway in step.
    const float sway = values.Get<float>("wind") * std::sin(seconds * 1.1f + place.m[12] * 0.13f + place.m[14] * 0.17f);
    // Mirroring turns the corners' order round, so there both sides are kept and the later
    // culling, which knows about mirroring, decides. The sway is a step along the world's x,
    // brought to the screen by the first column of the matrix with all four of its numbers.
    return {.toScreen = view.toScreen * place,
            .size = view.size,
            .shown = view.shown,
            .isTwoSided = view.isShadow || item.isMirrored || values.Get<float>("twoSided") > 0,
            .sway = {side[0] * sway, side[1] * sway, side[2] * sway, side[3] * sway}};
}

// Those that were picked since the last call. What the picture's edge cuts is drawn apart: of all that is drawn with it,
// the driver takes each triangle in hand once more.
bool DrawList::AddPicked(Item& item) {
    item.isPicked = true;
    // `picked` grows from item to item, and pickedBefore is where this one's corners begin. If
    // that is 30, 60 corners were picked and 6 wait in `cut`, the runs are 60 corners from 30 and
    // 6 from 90.
    const std::size_t first = pickedBefore, firstCut = picked.size();
    picked.insert(picked.end(), cut.begin(), cut.end());
    cut.clear();
    pickedBefore = picked.size();
    if (firstCut > first) AddRun(item, int(first), int(firstCut - first));
    // The cut triangles follow directly on the others, so without `true` AddRun would join the two
    // runs again.
    if (pickedBefore > firstCut) AddRun(item, int(firstCut), int(pickedBefore - firstCut), true);
    return pickedBefore > first;
}

void DrawList::Add(const Renderer& renderer, const Material& material, const Mesh& mesh, int part,
                   const Matrix& placement) {
    if (!Takes(material)) return;
    const Mesh::Part& range = mesh.parts[std::size_t(part)];
    const Mesh::Card& card = Mesh::Card::Of(mesh);
    Item item{.renderer = &renderer,
              .material = &material,
              .arrays = card.arrays.Id(),
              .corners = card.corners.Id(),
              .firstIndex = range.firstIndex,
              .indexCount = range.indexCount,
              .isMirrored = renderer.IsMirrored(),
              .placement = placement};
    // Must come before PutMesh, which files a copy of the item: runs found later would not reach
    // it.
    if (!FindRuns(item, mesh, part)) return;
    PutMesh(item, placement.Point(mesh.bounds.Centre()), Length(placement.Direction(mesh.bounds.Size())) / 2);
}

void DrawList::Add(const Renderer& renderer, const Material& material, const Mesh& mesh, int part,
                   const PosedCard& posed) {
    if (!Takes(material)) return;
    constexpr float small = 50;  // pixels: larger ones would show that their patterns are coarser too
    const Vec3 at = renderer.Owner().Position();
    const Mesh::Part& whole = mesh.parts[std::size_t(part)];
    const Mesh::DrawOrder::Coarse& coarse = posed.resting->order->coarse[std::size_t(part)];
    const float length = Length(mesh.bounds.Size()) * renderer.Owner().Scale().y;
    // A figure 2 metres long where a metre takes 20 pixels comes to 40 and gets the coarse
    // triangles.
    const bool isSmall = length * view.PixelsOfMetre(at) < small;
    // No placement is given, as the posed corners are not moved by one. Both ranges lie in the
    // same index buffer, so being coarse changes only where to start and how much to draw.
    Item item{.renderer = &renderer,
              .material = &material,
              .arrays = posed.arrays.Id(),
              .corners = posed.resting->corners.Id(),
              .firstIndex = isSmall ? coarse.firstIndex : whole.firstIndex,
              .indexCount = isSmall ? coarse.indexCount : whole.indexCount,
              .isMirrored = renderer.IsMirrored()};
    // There are no runs to test for a posed mesh. Where triangles are not picked, runCount stays 0
    // and the whole range is drawn.
    if (PicksTriangles(item)) {
        TrianglesOf(item).Find(*posed.positions, &posed.resting->order->corners[std::size_t(item.firstIndex)],
                               item.indexCount, picked, cut);
        if (!AddPicked(item)) return;
    }
    if (view.isShadow) Cover(Moved(renderer.WorldBounds(), view.toScreen));
    PutMesh(item, at, 0);
}

void DrawList::Add(const Renderer& renderer, const Material& material, const PaintMesh& flat, const Texture* picture) {
    // The first point gives the distance below, so an empty mesh has to be turned away here.
    if (flat.points.empty() || view.isShadow) return;
    seeThrough.push_back({.renderer = &renderer,
                          .material = &material,
                          .flat = &flat,
                          .picture = picture,
                          .distance = Dot(flat.points.front().at - view.eye, view.ahead)});
}

// What is near comes first: it hides the rest, which then costs little. The land, which reaches far, comes late; in a
// model that is its first part. After it come leaves far away: thousands of triangles that hide hardly anything, and
// where the processor draws, this thread places them while others fill the land.
void DrawList::DrawSolids() {
    // An address comes after what is the same in each run, so that two runs draw the same picture; of copies that are
    // drawn at once the near ones come first.
    const auto key = [](const Item& item) {
        // Equal arrays, part and material must become neighbours, because FindBatches joins only
        // neighbours. The index is negated so that later parts of a mesh come first, which the
        // depth test in DrawSolids relies on.
        return std::tuple(item.material->queue, item.renderer->order, item.arrays, -item.firstIndex, item.material,
                          item.distance);
    };
    std::stable_sort(solids.begin(), solids.end(), [&](const Item& a, const Item& b) { return key(a) < key(b); });
    std::vector<Batch> batches = FindBatches(solids);
    // False sorts before true, so leaves beyond 20 metres come after everything else of the same
    // queue and order, however near that is.
    const auto place = [](const Batch& batch) {
        constexpr float far = 20;  // metres
        const bool areFarLeaves = batch.distance > far && batch.first->material->values.Get<float>("wind") > 0;
        return std::tuple(batch.first->material->queue, batch.first->renderer->order, areFarLeaves, batch.distance);
    };
    // Moves whole batches and leaves `solids` as it is, so their pointers stay good. Being stable,
    // it keeps later parts ahead of earlier ones at equal distance.
    std::stable_sort(batches.begin(), batches.end(),
                     [&](const Batch& a, const Batch& b) { return place(a) < place(b); });
    glDepthFunc(GL_LESS);  // of two surfaces at one place the later one in their model is seen: it comes first
    Draw(batches);
    glDepthFunc(GL_LEQUAL);
}

void DrawList::DrawSeeThrough() {
    // The farthest comes first, since blending needs what lies behind to be there already. Joining
    // only neighbours into batches keeps this order.
    std::stable_sort(seeThrough.begin(), seeThrough.end(), [](const Item& a, const Item& b) {
        return std::tuple(a.material->queue, a.renderer->order, -a.distance) <
               std::tuple(b.material->queue, b.renderer->order, -b.distance);
    });
    Draw(FindBatches(seeThrough));
}

// Of large ones only the triangles that were picked are drawn, and those differ from copy to copy.
bool DrawList::Item::IsOneDrawWith(const Item& other) const {
    // A joined draw ignores runs and draws the whole part for each copy. Up to 300 triangles that
    // is accepted to save calls; above it a picked item stays alone so that its picks count.
    constexpr int large = 3 * 300;  // corners
    return !flat && !other.flat && arrays == other.arrays && firstIndex == other.firstIndex &&
           isMirrored == other.isMirrored && !(isPicked && indexCount > large) && material == other.material &&
           renderer->lightMap == other.renderer->lightMap && !HasValues(*renderer) && !HasValues(*other.renderer);
}

std::vector<DrawList::Batch> DrawList::FindBatches(const std::vector<Item>& items) {
    std::vector<Batch> batches;
    for (const Item& item : items) {
        // A new item is compared with the first of the batch, so all items of a batch fit that
        // one, whose material and shader the draw uses.
        if (batches.empty() || !batches.back().first->IsOneDrawWith(item))
            batches.push_back({&item, &item, item.distance});
        // `last` is one past the end, and both are pointers into `items`: the list must not grow
        // or be sorted while the batches are in use.
        batches.back().last = &item + 1;
        batches.back().distance = std::min(batches.back().distance, item.distance);
    }
    return batches;
}

void DrawList::Draw(const std::vector<Batch>& batches) const {
    Copies& copies = global<DrawBuffers>().copies;
    copies.Clear();
    // The copies are laid down in the order of the batches, which is how nextCopy finds them again
    // below. Flat items have none.
    for (const Batch& batch : batches)
        for (const Item* item = batch.first; item != batch.last && !item->flat; ++item)
            copies.Add(item->placement, item->renderer->lightPart);
    Put(global<DrawBuffers>().copyBuffer, {&copies.x, &copies.y, &copies.z, &copies.lightPart});
    Put(global<DrawBuffers>().pickedCorners, {&picked});

    // Where the processor draws, this thread places the triangles while others fill those that it hands over.
    constexpr int handOver = 5000;
    const bool isByProcessor = global<Window>().IsDrawnByProcessor();
    int handedOver = global<Screen>().triangles;

    std::size_t nextCopy = 0;
    for (const Batch& batch : batches) {
        // Compares with the count at the last flush, so work is handed over once more than 5000
        // triangles have gathered, and only between batches.
        if (isByProcessor && global<Screen>().triangles - handedOver > handOver) {
            glFlush();
            handedOver = global<Screen>().triangles;
        }
        ++global<Screen>().drawCalls;
        if (batch.first->flat) {
            DrawFlat(*batch.first);
        } else {
            DrawMeshes(batch, nextCopy);
            // Counted here even if DrawMeshes found no shader and drew nothing; otherwise the
            // batches after it would get the wrong placements.
            nextCopy += std::size_t(batch.last - batch.first);
        }
    }
}

void DrawList::DrawFlat(const Item& item) const {
    Paint{.toScreen = view.toScreen,
          .picture = item.picture,
          .material = item.material,
          .values = &item.renderer->values,
          .isHiddenBySolids = item.material->queue < Material::Overlay}
        .Draw(*item.flat);
}

bool DrawList::UseShader(const std::string& name, const Item& item) const {
    const Shader::Lists values = {&item.renderer->values, &item.material->values};
    Shader* shader = Shader::Find(name, "surface", values);
    if (!shader) return false;
    shader->Use();
    shader->SetAll(values);
    shader->Set("toScreen", view.toScreen);
    const auto& airs = global<Drawn>().airs;
    // As an unsigned number -1 becomes the largest there is, so the comparison with the size below
    // turns it away as well.
    const std::size_t lightMap = std::size_t(item.renderer->lightMap);  // -1: none
    if (!airs.empty() && lightMap < airs.front()->lightMaps.size() && airs.front()->lightMaps[lightMap]) {
        shader->Show("lightMap", *airs.front()->lightMaps[lightMap]);
        shader->Set("hasLightMap", 1.0f);
    }
    return true;
}

void DrawList::DrawMeshes(const Batch& batch, std::size_t firstCopy) const {
    const Item& item = *batch.first;
    const Material& material = *item.material;
    const std::string& name = view.isShadow ? "shadow" : view.replacement.empty() ? material.shader : view.replacement;
    if (!UseShader(name, item)) return;

    const bool isSeeThrough = material.queue >= Material::SeeThrough;
    const bool isTwoSided = view.isShadow || material.values.Get<float>("twoSided") > 0;
    (isSeeThrough ? glEnable : glDisable)(GL_BLEND);
    (isTwoSided ? glDisable : glEnable)(GL_CULL_FACE);
    glFrontFace(item.isMirrored ? GL_CCW : GL_CW);  // seen from outside, corners run clockwise
    (material.queue < Material::Overlay ? glEnable : glDisable)(GL_DEPTH_TEST);
    // See-through things are tested against depth but leave none, so they do not hide what is
    // drawn after them.
    glDepthMask(!isSeeThrough);

    // Comes before the copies and the index buffer, because both bindings are kept in the vertex
    // array that is bound.
    glBindVertexArray(item.arrays);
    UseCopies(firstCopy);
    const GLsizei copies = GLsizei(batch.last - batch.first);
    // Runs belong to one copy only; with several, the whole part is drawn for each.
    const bool isInRuns = copies == 1 && item.runCount > 0;
    // Set for each draw, since the vertex array remembers the index buffer and may still hold the
    // picked corners from an earlier one.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER,
                 isInRuns && item.isPicked ? global<DrawBuffers>().pickedCorners.Id() : item.corners);
    const auto run = runs.counts.begin() + std::ptrdiff_t(item.firstRun);
    const int corners =
        isInRuns ? std::accumulate(run, run + std::ptrdiff_t(item.runCount), 0) : item.indexCount * copies;
    Screen& screen = global<Screen>();
    screen.triangles += corners / 3;
    const auto draw = [&] {
        if (isInRuns)
            glMultiDrawElements(GL_TRIANGLES, &runs.counts[item.firstRun], GL_UNSIGNED_INT, &runs.starts[item.firstRun],
                                GLsizei(item.runCount));
        else glDrawElementsInstanced(GL_TRIANGLES, item.indexCount, GL_UNSIGNED_INT, PlaceOf(item.firstIndex), copies);
    };
    EarlyShaders& early = global<EarlyShaders>();
    // IsReady reads the current program and switches from OpenGL, so it may be asked only after
    // all of them are set. A draw that is left out is counted as missing.
    if (early.IsReady()) draw();
    else screen.missingTriangles += corners / 3;
    if (view.isShadow || !Shader::IsThere(name + "-behind") || !UseShader(name + "-behind", item)) return;
    // The second pass draws only the sides that face away, with the other shader. Culling goes
    // back to GL_BACK afterwards, because the set-up above switches it on and off but does not
    // choose the side.
    glEnable(GL_CULL_FACE);
    glCullFace(GL_FRONT);
    if (early.IsReady()) draw();
    glCullFace(GL_BACK);
}

}
