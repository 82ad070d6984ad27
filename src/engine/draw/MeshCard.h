// What the graphics card holds of a mesh. For the .cpp files of this folder.
#pragma once

#include "engine/draw/Card.h"
#include "engine/draw/Mesh.h"

namespace engine {

// Attributes of a shader that are one for each copy of a mesh.
constexpr GLuint firstCopyPart = 5, copyPartCount = 4;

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
    OnCard arrays, shape, looks, corners;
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
