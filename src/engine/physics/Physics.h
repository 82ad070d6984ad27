// Questions about the shapes of a scene. Nothing here falls or pushes.
#pragma once

#include "engine/draw/Camera.h"
#include "engine/draw/Mesh.h"

namespace engine {

class Collider : public Component {
public:
    bool isTrigger = false;  // tells TriggerEntered of both objects; rays pass it unless asked for
    virtual Box WorldBounds() const = 0;
    DESCRIBED(Collider)
};
class BoxCollider : public Collider {
public:
    Vec3 centre, size{1, 1, 1};
    Box WorldBounds() const override;
    DESCRIBED(BoxCollider)
};
class SphereCollider : public Collider {
public:
    Vec3 centre;
    float radius = 0.5f;
    Box WorldBounds() const override;
    DESCRIBED(SphereCollider)
};
class CapsuleCollider : public Collider {
public:
    Vec3 centre;
    float radius = 0.5f, height = 2;
    int axis = 1;  // 0 x, 1 y, 2 z
    Box WorldBounds() const override;
    DESCRIBED(CapsuleCollider)
};
class MeshCollider : public Collider {
public:
    Resource<Mesh> mesh;
    Box WorldBounds() const override;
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

// `mask` has a bit for each layer.
std::optional<Hit> CastRay(const Ray& ray, float distance = anyDistance, int mask = -1,
                           Triggers triggers = Triggers::Skip);
std::vector<Hit> CastRayThrough(const Ray& ray, float distance = anyDistance, int mask = -1,
                                Triggers triggers = Triggers::Skip);  // nearest first
std::optional<Hit> CastSphere(const Ray& ray, float radius, float distance = anyDistance, int mask = -1,
                              Triggers triggers = Triggers::Skip);
std::vector<Ref<Collider>> FindInSphere(Vec3 centre, float radius, int mask = -1, Triggers triggers = Triggers::Take);
std::vector<Ref<Collider>> FindInBox(Vec3 centre, Vec3 halfSize, Quat turn = {}, int mask = -1,
                                     Triggers triggers = Triggers::Take);

// Flat: is the point inside the outline?
bool IsInside(Vec2 point, const std::vector<Vec2>& outline);

}
