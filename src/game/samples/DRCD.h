// Marks to see what casts meet: coloured spheres, and half-transparent copies of triangles.
//
//     DRCD::CreateSphere(hit.hitPoint, 0.05f, "HitPoint");
//     DRCD::CreateMeshSnapshot(body->GetTrianglesFromTag(DRCS::HEAD_TAG));
#pragma once

#include "game/Precompiled.h"

namespace engine {
struct Mesh;
}

namespace game {

struct DRCColor {
    static constexpr Colour RedColor{0.84f, 0.45f, 0.41f, 1}, BlueColor{0.2f, 0.54f, 0.66f, 1},
        GreenColor{0.41f, 0.645f, 0.39f, 1}, Light_Red{0.86f, 0.29f, 0.14f, 1}, Light_Blue{0, 0.7f, 0.86f, 1},
        Light_Green{0.5f, 0.75f, 0.28f, 1};
    static Colour RandomColor();
};

struct DRCD {
    static Ref<Object> CreateSphere(Vec3 pos, float scale, const std::string& name);  // of this diameter
    static Ref<Object> CreateMeshSnapshot(std::shared_ptr<Mesh> triangles);           // that stand in the world
};

}
