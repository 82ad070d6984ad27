#include "engine/draw/MeshCard.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <meshoptimizer.h>

namespace engine {

namespace {

struct Looks {
    std::array<std::uint16_t, 4> colour;  // 8 bits would show steps in the dark
    Vec2 place, lightPlace;
};

std::uint16_t Packed(float part) { return std::uint16_t(std::lround(std::clamp(part, 0.0f, 1.0f) * 65535)); }

void UseNumbers(GLuint place, GLint count, std::size_t step, std::size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, GL_FLOAT, GL_FALSE, GLsizei(step), reinterpret_cast<const void*>(offset));
}

// All positions, then all normals.
void FillShape(const OnCard& shape, const std::vector<Vec3>& positions, const std::vector<Vec3>& normals, GLenum use) {
    const GLsizeiptr size = GLsizeiptr(positions.size() * sizeof(Vec3));
    glBindBuffer(GL_ARRAY_BUFFER, shape.Id());
    glBufferData(GL_ARRAY_BUFFER, size * 2, nullptr, use);
    glBufferSubData(GL_ARRAY_BUFFER, 0, size, positions.data());
    if (normals.size() == positions.size()) glBufferSubData(GL_ARRAY_BUFFER, size, size, normals.data());
}

void UseShape(const OnCard& shape, std::size_t count) {
    glBindBuffer(GL_ARRAY_BUFFER, shape.Id());
    UseNumbers(0, 3, sizeof(Vec3), 0);
    UseNumbers(1, 3, sizeof(Vec3), count * sizeof(Vec3));
}

void UseLooks(const Mesh::Card& card) {
    glBindBuffer(GL_ARRAY_BUFFER, card.looks.Id());
    glEnableVertexAttribArray(2);
    glVertexAttribPointer(2, 4, GL_UNSIGNED_SHORT, GL_TRUE, sizeof(Looks), nullptr);
    UseNumbers(3, 2, sizeof(Looks), offsetof(Looks, place));
    UseNumbers(4, 2, sizeof(Looks), offsetof(Looks, lightPlace));
    for (GLuint part = firstCopyPart; part < firstCopyPart + copyPartCount; ++part) {
        glEnableVertexAttribArray(part);
        glVertexAttribDivisor(part, 1);
    }
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, card.corners.Id());
}

// The triangles of each part from the last to the first: what stands on the ground comes after it in a model. Drawn
// before it, it hides the ground, which then costs little.
std::vector<unsigned> LastFirst(const Mesh& mesh) {
    std::vector<unsigned> order(mesh.indices.size());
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
    const auto steps = [](float metres) { return unsigned(Clamp(metres / side + 2048, 0, 4095)); };
    const unsigned x = steps(at.x), z = steps(at.z);
    unsigned place = 0;
    for (unsigned bit = 0; bit < 12; ++bit) place |= (x >> bit & 1) << (2 * bit) | (z >> bit & 1) << (2 * bit + 1);
    return place;
}

// A map's ground or all its trees are one mesh. Its things are put in order by where they stand, and a camera draws the
// runs that it sees.
std::vector<Mesh::DrawOrder::Run> FindRuns(const Mesh& mesh, const Mesh::Part& part, std::vector<unsigned>& order) {
    std::vector<Mesh::DrawOrder::Run> things;
    for (int first = part.firstIndex, end = first + part.indexCount; first < end; first += 3) {
        const Box bounds = BoundsOf(mesh, &order[std::size_t(first)], 3);
        if (things.empty() || things.back().indexCount >= longestRun || !Touch(things.back().bounds, bounds))
            things.push_back({first, 0, bounds});
        things.back().indexCount += 3;
        things.back().bounds = Around(things.back().bounds, bounds);
    }
    const auto place = [](const Mesh::DrawOrder::Run& thing) { return PlaceOnGround(thing.bounds.Centre()); };
    std::stable_sort(things.begin(), things.end(), [&](auto& a, auto& b) { return place(a) < place(b); });

    constexpr float longest = 20, swaying = 1;  // metres; wind and waves move a corner so far
    const std::vector<unsigned> before = order;
    std::vector<Mesh::DrawOrder::Run> runs;
    int next = part.firstIndex;
    for (const Mesh::DrawOrder::Run& thing : things) {
        std::copy_n(&before[std::size_t(thing.firstIndex)], thing.indexCount, &order[std::size_t(next)]);
        const Box both = runs.empty() ? thing.bounds : Around(runs.back().bounds, thing.bounds);
        if (runs.empty() || runs.back().indexCount + thing.indexCount > longestRun || Length(both.Size()) > longest)
            runs.push_back({next, 0, thing.bounds});
        else runs.back().bounds = both;
        runs.back().indexCount += thing.indexCount;
        next += thing.indexCount;
    }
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
    order.resize(first + count);
    order.resize(first + meshopt_simplify(&order[first], &mesh.indices[std::size_t(part.firstIndex)], count, positions,
                                          mesh.positions.size(), sizeof(Vec3), count / wanted, mostError, 0, nullptr));
    return {int(first), int(order.size() - first)};
}

}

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
    : order(DrawOrder::Of(mesh)), arrays(OnCard::Arrays), shape(OnCard::Buffer), looks(OnCard::Buffer),
      corners(OnCard::Buffer) {
    Bind();
    FillShape(shape, mesh.positions, mesh.normals, GL_STATIC_DRAW);
    std::vector<Looks> all(mesh.positions.size());
    for (std::size_t i = 0; i < all.size(); ++i) {
        const Colour colour = i < mesh.colours.size() ? mesh.colours[i] : Colour();
        all[i].colour = {Packed(colour.r), Packed(colour.g), Packed(colour.b), Packed(colour.a)};
        if (i < mesh.places.size()) all[i].place = mesh.places[i];
        if (i < mesh.lightPlaces.size()) all[i].lightPlace = mesh.lightPlaces[i];
        if (!mesh.weights.empty() && mesh.places.empty()) {  // what moves keeps the pattern that it has at rest
            all[i].place = {mesh.positions[i].x, mesh.positions[i].y};
            all[i].lightPlace = {mesh.positions[i].z, 0};
        }
    }
    glBindBuffer(GL_ARRAY_BUFFER, looks.Id());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(all.size() * sizeof(Looks)), all.data(), GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, corners.Id());
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(order->corners.size() * sizeof(unsigned)), order->corners.data(),
                 GL_STATIC_DRAW);
    UseShape(shape, mesh.positions.size());
    UseLooks(*this);
}

Mesh::Card& Mesh::Card::Of(const Mesh& mesh) {
    if (!mesh.card) mesh.card = std::make_shared<Card>(mesh);
    return *mesh.card;
}

PosedCard::PosedCard(const Mesh& mesh) : arrays(OnCard::Arrays), shape(OnCard::Buffer) {
    Mesh::Card::Of(mesh);
    resting = mesh.card;
    glBindVertexArray(arrays.Id());
    UseShape(shape, mesh.positions.size());
    UseLooks(*resting);
}

void PosedCard::Move(const std::vector<Vec3>& newPositions, const std::vector<Vec3>& normals) {
    positions = &newPositions;
    FillShape(shape, newPositions, normals, GL_STREAM_DRAW);
}

}
