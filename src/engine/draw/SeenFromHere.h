// A hunter looks around from one place, and hills and houses always hide the same triangles from him: most of a map.
// Where the processor draws, they are left out of his picture. For the .cpp files of this folder.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/MeshCard.h"
#include "engine/draw/Renderer.h"

#include <map>
#include <optional>

namespace engine {

class SeenFromHere {
public:
    struct Part {  // of a mesh
        std::vector<Mesh::DrawOrder::Run> runs;
        std::vector<unsigned> order;  // their corners
    };
    void Follow(const Camera& camera);  // once a frame, before it draws
    // None: all of it may be seen. `sharpness`: pixels of a metre that is a metre away.
    const Part* Find(const Renderer& renderer, int part, Vec3 from, float sharpness) const;

private:
    struct Thing {  // stands still
        Ref<MeshRenderer> renderer;
        std::shared_ptr<const Mesh::DrawOrder> order;
        Box bounds;
        bool IsSame() const;
    };
    struct Search;
    void FindThings(int mask);
    void Begin();

    Vec3 eye;
    unsigned since = 0;  // frame
    std::vector<Thing> things;
    std::shared_ptr<Search> search;  // on another thread
    std::map<const Renderer*, std::vector<std::optional<Part>>> seen;
};

}
