// Which triangles of a mesh fill a pixel. More than half don't: they look away, lie beside the picture or between its
// pixels. Where the processor draws, it is quicker to leave them out here. There is one sample a pixel.
// For the .cpp files of this folder.
#pragma once

#include "engine/core/Maths.h"

#include <vector>

namespace engine {

struct PicturePart {  // of a picture whose edges are -1 and 1
    Vec2 low{-1, -1}, high{1, 1};
};

struct SeenTriangles {
    Matrix toScreen;      // from the mesh
    Vec2 size;            // of the picture, in pixels
    PicturePart shown{};  // what counts of it
    bool isTwoSided = false;
    Vec4 sway{};  // by the wind: added on the screen for each square metre of a corner's height, see surface.vert

    // Adds the corners of those that are seen. `cut`: of those that reach beyond the picture.
    void Find(const std::vector<Vec3>& positions, const unsigned* corners, int count, std::vector<unsigned>& seen,
              std::vector<unsigned>& cut) const;
};

}
