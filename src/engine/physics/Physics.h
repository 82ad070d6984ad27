// Questions about the shapes of a scene. Nothing here falls or pushes. Colliders may be moved, changed, switched
// and destroyed at any time: the next question knows.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/physics/TriangleTree.h"

namespace engine {

class Collider : public Component {
public:
    // Tells TriggerEntered of both objects when it and another collider meet because one of them moves; rays pass
    // it unless asked for.
    bool isTrigger = false;

    unsigned listPlace = 0;  // for the engine

protected:
    void TreeChanged() override;
    DESCRIBED(Collider)
};
class BoxCollider : public Collider {
public:
    Vec3 centre, size{1, 1, 1};
    DESCRIBED(BoxCollider)
};
class SphereCollider : public Collider {  // grows with the largest scale
public:
    Vec3 centre;
    float radius = 0.5f;
    DESCRIBED(SphereCollider)
};
class CapsuleCollider : public Collider {
public:
    Vec3 centre;
    float radius = 0.5f, height = 2;  // with both ends
    int axis = 1;                     // 0 x, 1 y, 2 z
    DESCRIBED(CapsuleCollider)
};
class MeshCollider : public Collider {  // has an outside only, as it is drawn
public:
    Resource<TriangleTree> mesh;  // "Harbour:Ground"
    DESCRIBED(MeshCollider)
};

struct Hit {
    Vec3 point, normal;
    float distance = 0;
    Ref<Collider> collider;
    int triangle = -1;  // of a mesh
};

enum class Triggers { Skip, Take };
inline constexpr float anyDistance = 1e9f;

// `mask` has a bit for each layer. What a ray begins in is not hit.
std::optional<Hit> CastRay(const Ray& ray, float distance = anyDistance, int mask = -1,
                           Triggers triggers = Triggers::Skip);
std::vector<Hit> CastRayThrough(const Ray& ray, float distance = anyDistance, int mask = -1,
                                Triggers triggers = Triggers::Skip);  // nearest first

// The first that a body meets on its way; at once what it is in and does not leave.
std::optional<Hit> CastSphere(const Ray& ray, float radius, float distance, int mask = -1,
                              Triggers triggers = Triggers::Skip);
std::optional<Hit> CastBox(const Ray& ray, Vec3 halfSize, Quat turn, float distance, int mask = -1,
                           Triggers triggers = Triggers::Skip);

std::vector<Ref<Collider>> FindInSphere(Vec3 centre, float radius, int mask = -1, Triggers triggers = Triggers::Take);
std::vector<Ref<Collider>> FindInBox(Vec3 centre, Vec3 halfSize, Quat turn = {}, int mask = -1,
                                     Triggers triggers = Triggers::Take);

}
