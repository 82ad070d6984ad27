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
    static Colour RandomColor();
};

struct DRCD {
    static Ref<Object> CreateSphere(Vec3 pos, float scale, const std::string& name);  // of this diameter
    static Ref<Object> CreateMeshSnapshot(std::shared_ptr<Mesh> triangles);           // that stand in the world
};

}
