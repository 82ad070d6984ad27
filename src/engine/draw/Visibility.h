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
    // How much of the picture's width and height will be looked at, around its middle. A pass through a scope or a hole
    // says how far it looks by its value `shown`, in half heights: only so much is drawn.
    static Vec2 ShownPart(const Camera& camera);
    static std::vector<Renderer*> FindSeen(const Camera& camera);
    static void TellChanges();  // once a frame, after all cameras: calls the visibility hooks
};

}
