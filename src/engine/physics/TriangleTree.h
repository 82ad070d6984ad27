// The triangles of a mesh, sorted so that questions about them are quick. Made once for each mesh, also in the
// background, and shared. All is in the mesh's own axes.
#pragma once

#include "engine/draw/Mesh.h"

#include <functional>

namespace engine {

class TriangleTree {
public:
    static std::shared_ptr<TriangleTree> Load(const std::string& name);  // of the mesh "Harbour:Ground"
    explicit TriangleTree(std::shared_ptr<const Mesh> mesh);
    ~TriangleTree();

    struct Hit {
        float distance = 0;  // in lengths of the direction
        int triangle = -1;
        Vec3 normal;  // of any length
    };
    // Triangles are hit from their outside only, as they are drawn.
    std::optional<Hit> FindFirst(Vec3 origin, Vec3 direction, float distance) const;
    std::vector<Hit> FindAll(Vec3 origin, Vec3 direction, float distance) const;

    // For each triangle that may come so near.
    void ForEachNear(Vec3 point, float distance, const std::function<void(int triangle)>& use) const;
    std::array<Vec3, 3> Corners(int triangle) const;

    const std::shared_ptr<const Mesh> mesh;
    Box bounds;

private:
    struct Scene;
    const std::unique_ptr<Scene> scene;
};

}
