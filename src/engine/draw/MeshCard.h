// What the graphics card holds of a mesh. For the .cpp files of this folder.
#pragma once

#include "engine/draw/Card.h"
#include "engine/draw/Mesh.h"

#include <algorithm>
#include <cstddef>
#include <initializer_list>
#include <vector>

namespace engine {

// Attributes of a shader that are one for each copy of a mesh.
constexpr GLuint firstCopyPart = 5, copyPartCount = 4;

// Lists of one length that share a buffer, far from each other: lists that begin within 2 KB count as one to a driver,
// until they have moved a few times, and where the processor draws, it would translate each shader for both.
template<class Vector> std::size_t StartOfList(std::size_t list, std::size_t length) {
    return list * std::max<std::size_t>(length * sizeof(Vector), 4096);
}

template<class Vector>
void PutLists(const OnCard& buffer, std::initializer_list<const std::vector<Vector>*> lists, GLenum use) {
    const std::size_t length = (*lists.begin())->size(), size = length * sizeof(Vector);
    glBindBuffer(GL_ARRAY_BUFFER, buffer.Id());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(StartOfList<Vector>(lists.size(), length)), nullptr, use);
    std::size_t next = 0;
    for (const std::vector<Vector>* list : lists) {
        const std::size_t start = StartOfList<Vector>(next++, length);
        if (list->size() == length) glBufferSubData(GL_ARRAY_BUFFER, GLintptr(start), GLsizeiptr(size), list->data());
    }
}

// Of the buffer that is bound, from one of its elements on.
template<class Vector> void UseList(GLuint attribute, std::size_t list, std::size_t length, std::size_t first = 0) {
    const std::size_t start = StartOfList<Vector>(list, length) + first * sizeof(Vector);
    glEnableVertexAttribArray(attribute);
    glVertexAttribPointer(attribute, sizeof(Vector) / sizeof(float), GL_FLOAT, GL_FALSE, sizeof(Vector),
                          reinterpret_cast<const void*>(start));
}

// The triangles as they are drawn. To find it takes a while but no card, so the thread that reads a model does it.
struct Mesh::DrawOrder {
    explicit DrawOrder(const Mesh& mesh);
    static const std::shared_ptr<const DrawOrder>& Of(const Mesh& mesh);

    std::vector<unsigned> corners;
    struct Run {  // triangles that follow each other, and the space that holds them
        int firstIndex, indexCount;
        Box bounds;
    };
    std::vector<std::vector<Run>> runs;  // for each part
    struct Coarse {                      // fewer triangles of the same shape, for what is small in a picture
        int firstIndex, indexCount;
    };
    std::vector<Coarse> coarse;  // for each part, where the mesh has bones
};

struct Mesh::Card {
    explicit Card(const Mesh& mesh);
    static Card& Of(const Mesh& mesh);

    void Bind() const { glBindVertexArray(arrays.Id()); }

    std::shared_ptr<const DrawOrder> order;
    OnCard arrays, shape, colours, places, corners;
};

// The same mesh with vertices of its own, which move.
struct PosedCard {
    explicit PosedCard(const Mesh& mesh);
    void Move(const std::vector<Vec3>& newPositions, const std::vector<Vec3>& normals);  // they must stay

    std::shared_ptr<Mesh::Card> resting;
    const std::vector<Vec3>* positions = nullptr;  // in the world
    OnCard arrays, shape;
};

}
