// Who is in a camera's picture. For the .cpp files of this folder.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"

#include <array>

namespace engine {

class Frustum {  // the space that a camera sees
public:
    explicit Frustum(const Camera& camera);
    explicit Frustum(const Matrix& toScreen, bool hasFront = true);  // without: also what is too near
    bool Holds(const Box& box) const;  // any part of it; now and then also one that stands just outside

private:
    std::array<Vec4, 6> planes;  // looking inwards
};

struct Visibility {
    static std::vector<Renderer*> FindSeen(const Camera& camera);
    static void TellChanges();  // once a frame, after all cameras: calls the visibility hooks
};

}
