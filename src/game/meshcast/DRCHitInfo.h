// What a ray has met, and where. Operations that are called by name can take one; it lacks its references then.
#pragma once

#include "engine/core/Object.h"

#include <limits>

namespace game {

using namespace engine;

class DRCM;

enum class ObjectType { SkinnedMesh = 0, RigidMesh = 1, Collider = 2 };
ENUM_NAMES(ObjectType, SkinnedMesh, RigidMesh, Collider)

struct DRCHitInfo {
    Ref<Object> hitObject;  // the root of the thing that was hit, or the collider's object
    Vec3 hitPoint, hitNormal;
    float hitDistance = std::numeric_limits<float>::max();
    Vec3 barycentricCoordinate;  // the shares of the triangle's three corners
    Vec2 textureCoordinates;     // of rigid meshes
    int triangleIndex = 0;
    std::string drcTag;  // the name of the triangle's tag
    ObjectType hitObjectType = ObjectType::SkinnedMesh;
    Ref<DRCM> drcmObject;  // none for a collider
    DESCRIBED(DRCHitInfo)
};

}
