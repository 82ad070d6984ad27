// Triangles with their colours, bones and tags. The order of the triangles is that of the file.
#pragma once

#include "engine/core/Maths.h"
#include "engine/core/Resource.h"

#include <array>

namespace engine {

struct Mesh {
    static std::shared_ptr<Mesh> Load(const std::string& name);  // "Deer:Skin" is the mesh Skin of models/Deer.glb

    struct Part {  // triangles that share a material
        int firstIndex = 0, indexCount = 0;
        std::string material;
    };
    struct Weights {
        std::array<unsigned short, 4> bones{};
        std::array<float, 4> shares{};  // the largest first, 1 in all
    };

    std::string name;
    std::vector<Vec3> positions, normals;
    std::vector<Vec2> places, lightPlaces;  // on the material's texture, on the light map; either may be empty
    std::vector<Colour> colours;            // linear; alpha is how open the place is to the sky. Empty: white
    std::vector<Weights> weights;           // empty when it has no bones
    std::vector<unsigned> indices;          // three a triangle, seen from outside clockwise
    std::vector<unsigned char> tags;        // one a triangle; may be empty
    std::vector<Part> parts;
    std::vector<std::string> bones;
    std::vector<Matrix> bindPoses;  // from the mesh to each bone
    Box bounds;

    void Changed();  // after changing its lists: finds its bounds, and draws the new ones

    struct DrawOrder;
    mutable std::shared_ptr<const DrawOrder> order;
    struct Card;
    mutable std::shared_ptr<Card> card;
};

}
