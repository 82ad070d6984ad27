/*
 * Puts the triangles of a mesh in a good order for drawing and its lists on the graphics card.
 * DrawOrder turns each part round, gathers touching triangles into things and these into runs with
 * bounds, and adds coarse triangles where there are bones. Card uploads that order with the vertex
 * lists. PosedCard borrows the colours, places and corners of a Card and has only positions and
 * normals of its own. The order and the card are made when first asked for and stay with the mesh
 * until it changes.
 */
#include "engine/draw/MeshCard.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <meshoptimizer.h>

namespace engine {

namespace {

using Packed = std::array<std::uint16_t, 4>;  // 8 bits would show steps in the dark

Packed Pack(Colour colour) {
    // What lies outside 0 to 1 ends at the nearest limit; 0.5 becomes 32768.
    const auto part = [](float value) { return std::uint16_t(std::lround(std::clamp(value, 0.0f, 1.0f) * 65535)); };
    return {part(colour.r), part(colour.g), part(colour.b), part(colour.a)};
}

// The vertex array that is bound remembers these settings, so the right one must be bound before.
void UseShape(const OnCard& shape, std::size_t count) {
    glBindBuffer(GL_ARRAY_BUFFER, shape.Id());
    UseList<Vec3>(0, 0, count);
    UseList<Vec3>(1, 1, count);
}

void UseLooks(const Mesh::Card& card, std::size_t count) {
    glBindBuffer(GL_ARRAY_BUFFER, card.colours.Id());
    glEnableVertexAttribArray(2);
    // GL_TRUE makes 65535 arrive in the shader as 1.
    glVertexAttribPointer(2, 4, GL_UNSIGNED_SHORT, GL_TRUE, sizeof(Packed), nullptr);
    glBindBuffer(GL_ARRAY_BUFFER, card.places.Id());
    UseList<Vec2>(3, 0, count);
    UseList<Vec2>(4, 1, count);
    // These attributes move on once for each copy instead of each vertex.
    for (GLuint part = firstCopyPart; part < firstCopyPart + copyPartCount; ++part) glVertexAttribDivisor(part, 1);
    // The vertex array remembers this buffer too, so each array that shares the corners needs it
    // bound once.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, card.corners.Id());
}

// The triangles of each part from the last to the first: what stands on the ground comes after it in a model. Drawn
// before it, it hides the ground, which then costs little.
std::vector<unsigned> LastFirst(const Mesh& mesh) {
    std::vector<unsigned> order(mesh.indices.size());
    // Only whole triangles change places, so each still faces the same way. In a part of 6 indices
    // from 0 on, those at 0 to 2 go to 3 to 5.
    for (const Mesh::Part& part : mesh.parts)
        for (int i = 0; i < part.indexCount; i += 3)
            std::copy_n(&mesh.indices[std::size_t(part.firstIndex + i)], 3,
                        &order[std::size_t(part.firstIndex + part.indexCount - i - 3)]);
    return order;
}

constexpr int longestRun = 3 * 128;

Box BoundsOf(const Mesh& mesh, const unsigned* corners, int count) {
    Box bounds{mesh.positions[*corners], mesh.positions[*corners]};
    for (int i = 1; i < count; ++i) bounds.Include(mesh.positions[corners[i]]);
    return bounds;
}

bool Touch(const Box& a, const Box& b) {
    constexpr float gap = 0.3f;  // metres
    return a.low.x <= b.high.x + gap && b.low.x <= a.high.x + gap && a.low.y <= b.high.y + gap &&
           b.low.y <= a.high.y + gap && a.low.z <= b.high.z + gap && b.low.z <= a.high.z + gap;
}

Box Around(Box a, const Box& b) {
    a.Include(b.low);
    a.Include(b.high);
    return a;
}

// Neighbours on the ground have numbers that are close to each other, mostly.
unsigned PlaceOnGround(Vec3 at) {
    constexpr float side = 8;  // metres
    // Position 0 is step 2048, in the middle of 4096; what is farther out shares the step at the
    // edge.
    const auto steps = [](float metres) { return unsigned(Clamp(metres / side + 2048, 0, 4095)); };
    const unsigned x = steps(at.x), z = steps(at.z);
    unsigned place = 0;
    // The bits of x and z take turns, so places near each other in both directions mostly get near
    // numbers: x = 3 and z = 1 give 7.
    for (unsigned bit = 0; bit < 12; ++bit) place |= (x >> bit & 1) << (2 * bit) | (z >> bit & 1) << (2 * bit + 1);
    return place;
}

// A map's ground or all its trees are one mesh. Its things are put in order by where they stand, and a camera draws the
// runs that it sees.
std::vector<Mesh::DrawOrder::Run> FindRuns(const Mesh& mesh, const Mesh::Part& part, std::vector<unsigned>& order) {
    std::vector<Mesh::DrawOrder::Run> things;
    for (int first = part.firstIndex, end = first + part.indexCount; first < end; first += 3) {
        const Box bounds = BoundsOf(mesh, &order[std::size_t(first)], 3);
        // Only the latest thing can grow, and its whole box is compared. One that is full ends
        // even if the next triangle touches it.
        if (things.empty() || things.back().indexCount >= longestRun || !Touch(things.back().bounds, bounds))
            things.push_back({first, 0, bounds});
        things.back().indexCount += 3;
        things.back().bounds = Around(things.back().bounds, bounds);
    }
    const auto place = [](const Mesh::DrawOrder::Run& thing) { return PlaceOnGround(thing.bounds.Centre()); };
    // Stable, so that things with the same number stay last to first.
    std::stable_sort(things.begin(), things.end(), [&](auto& a, auto& b) { return place(a) < place(b); });

    constexpr float longest = 20, swaying = 1;  // metres; wind and waves move a corner so far
    // The things are written back in another order, which would overwrite triangles still to be
    // read.
    const std::vector<unsigned> before = order;
    std::vector<Mesh::DrawOrder::Run> runs;
    int next = part.firstIndex;
    for (const Mesh::DrawOrder::Run& thing : things) {
        std::copy_n(&before[std::size_t(thing.firstIndex)], thing.indexCount, &order[std::size_t(next)]);
        const Box both = runs.empty() ? thing.bounds : Around(runs.back().bounds, thing.bounds);
        // A run stays one unbroken stretch of indices. It ends before it would pass 384 indices or
        // 20 metres across; a thing longer than that gets a run alone.
        if (runs.empty() || runs.back().indexCount + thing.indexCount > longestRun || Length(both.Size()) > longest)
            runs.push_back({next, 0, thing.bounds});
        else runs.back().bounds = both;
        runs.back().indexCount += thing.indexCount;
        next += thing.indexCount;
    }
    // Added after the grouping, so it does not count towards the longest run.
    const Vec3 margin{swaying, swaying, swaying};
    for (Mesh::DrawOrder::Run& run : runs) run.bounds = {run.bounds.low - margin, run.bounds.high + margin};
    return runs;
}

// Adds them to the corners.
Mesh::DrawOrder::Coarse MakeCoarse(const Mesh& mesh, const Mesh::Part& part, std::vector<unsigned>& order) {
    constexpr int wanted = 6;            // times fewer
    constexpr float mostError = 0.015f;  // in lengths of the animal
    const std::size_t first = order.size(), count = std::size_t(part.indexCount);
    const float* positions = &mesh.positions.data()->x;
    // The simplifier may need room for all the indices it is given, so the list grows by the full
    // count and is then cut to what came out. Of 6000 indices it aims at 1000, but stops with more
    // when the error would get too large.
    order.resize(first + count);
    order.resize(first + meshopt_simplify(&order[first], &mesh.indices[std::size_t(part.firstIndex)], count, positions,
                                          mesh.positions.size(), sizeof(Vec3), count / wanted, mostError, 0, nullptr));
    return {int(first), int(order.size() - first)};
}

}

// The coarse triangles go behind all the others, so the parts keep their places in the corners.
// Runs and coarse follow the order of the parts.
Mesh::DrawOrder::DrawOrder(const Mesh& mesh) : corners(LastFirst(mesh)) {
    for (const Mesh::Part& part : mesh.parts) {
        runs.push_back(FindRuns(mesh, part, corners));
        if (!mesh.weights.empty()) coarse.push_back(MakeCoarse(mesh, part, corners));
    }
}

const std::shared_ptr<const Mesh::DrawOrder>& Mesh::DrawOrder::Of(const Mesh& mesh) {
    if (!mesh.order) mesh.order = std::make_shared<DrawOrder>(mesh);
    return mesh.order;
}

Mesh::Card::Card(const Mesh& mesh)
    : order(DrawOrder::Of(mesh)), arrays(OnCard::Arrays), shape(OnCard::Buffer), colours(OnCard::Buffer),
      places(OnCard::Buffer), corners(OnCard::Buffer) {
    // Must come before the buffers are set up, as the array records them.
    Bind();
    const std::size_t count = mesh.positions.size();
    // Vertices for which the mesh has no colour keep the default one.
    std::vector<Packed> packed(count, Pack({}));
    std::transform(mesh.colours.begin(), mesh.colours.begin() + std::ptrdiff_t(std::min(count, mesh.colours.size())),
                   packed.begin(), &Pack);
    std::vector<Vec2> place = mesh.places, lightPlace = mesh.lightPlaces;
    // PutLists leaves out a list of another length, so both are filled up to one entry for each
    // vertex.
    place.resize(count);
    lightPlace.resize(count);
    if (!mesh.weights.empty() && mesh.places.empty()) {  // what moves keeps the pattern that it has at rest
        for (std::size_t i = 0; i < count; ++i) {
            // The position at rest is split over two attributes: x and y in the place, z in the
            // place on the light map.
            place[i] = {mesh.positions[i].x, mesh.positions[i].y};
            lightPlace[i] = {mesh.positions[i].z, 0};
        }
    }
    PutLists(shape, {&mesh.positions, &mesh.normals}, GL_STATIC_DRAW);
    PutLists(colours, {&packed}, GL_STATIC_DRAW);
    PutLists(places, {&place, &lightPlace}, GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, corners.Id());
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(order->corners.size() * sizeof(unsigned)), order->corners.data(),
                 GL_STATIC_DRAW);
    UseShape(shape, count);
    UseLooks(*this, count);
}

Mesh::Card& Mesh::Card::Of(const Mesh& mesh) {
    if (!mesh.card) mesh.card = std::make_shared<Card>(mesh);
    return *mesh.card;
}

PosedCard::PosedCard(const Mesh& mesh) : arrays(OnCard::Arrays), shape(OnCard::Buffer) {
    // Makes the card if there is none yet. That binds the card's own array, so the array of this
    // one is bound only afterwards.
    Mesh::Card::Of(mesh);
    // Shared, so the borrowed buffers live on even if the mesh drops its card.
    resting = mesh.card;
    glBindVertexArray(arrays.Id());
    UseShape(shape, mesh.positions.size());
    UseLooks(*resting, mesh.positions.size());
}

void PosedCard::Move(const std::vector<Vec3>& newPositions, const std::vector<Vec3>& normals) {
    // Only the address is kept here, while the buffer gets a copy of the numbers at each call.
    positions = &newPositions;
    // Both lists need as many entries as the mesh has vertices: the constructor fixed where the
    // normals begin by that count.
    PutLists(shape, {&newPositions, &normals}, GL_STREAM_DRAW);
}

}
