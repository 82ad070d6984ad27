#include "engine/draw/MeshCard.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>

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

// A map's ground or all its trees are one mesh: a camera then draws the runs that it sees.
std::vector<Mesh::Card::Run> FindRuns(const Mesh& mesh, const Mesh::Part& part, const std::vector<unsigned>& order) {
    constexpr int length = 3 * 128;
    constexpr float swaying = 1;  // metres that wind and waves move a corner
    std::vector<Mesh::Card::Run> runs;
    for (int first = part.firstIndex, end = first + part.indexCount; first < end; first += length) {
        const int count = std::min(length, end - first);
        const Vec3 start = mesh.positions[order[std::size_t(first)]], margin{swaying, swaying, swaying};
        Box bounds{start - margin, start + margin};
        for (int i = first; i < first + count; ++i) {
            bounds.Include(mesh.positions[order[std::size_t(i)]] - margin);
            bounds.Include(mesh.positions[order[std::size_t(i)]] + margin);
        }
        runs.push_back({first, count, bounds});
    }
    return runs;
}

}

Mesh::Card::Card(const Mesh& mesh)
    : arrays(OnCard::Arrays), shape(OnCard::Buffer), looks(OnCard::Buffer), corners(OnCard::Buffer) {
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
    const std::vector<unsigned> order = LastFirst(mesh);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(order.size() * sizeof(unsigned)), order.data(), GL_STATIC_DRAW);
    for (const Mesh::Part& part : mesh.parts) runs.push_back(FindRuns(mesh, part, order));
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

void PosedCard::Move(const std::vector<Vec3>& positions, const std::vector<Vec3>& normals) {
    FillShape(shape, positions, normals, GL_STREAM_DRAW);
}

}
