// The colliders that are on, with their places in the world. Objects are moved by setting plain fields, so each
// question first looks which of them have changed.
#pragma once

#include "engine/core/ActiveList.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Shape.h"

#include <unordered_map>
#include <variant>

namespace engine {

class Colliders {
public:
    struct Known {
        Collider* collider;
        Object* object;
        std::variant<const BoxCollider*, const SphereCollider*, const CapsuleCollider*, const MeshCollider*> kind;
        std::size_t place;
        bool IsAsked(int mask, Triggers triggers) const {
            return mask & (1 << object->layer) && (triggers == Triggers::Take || !collider->isTrigger);
        }
    };
    struct Place {
        const Object* object;
        int parent;  // its place; -1 at the top
        Vec3 at;
        Quat turn;
        Vec3 scale;
        bool hasChanged;
        Matrix toWorld, toLocal;
        float largestScale;
    };

    const std::vector<Known>& Now();  // their places are right from now on until something moves
    const Place& PlaceOf(const Known& known) const { return places[known.place]; }
    void Note(Collider& collider) { mustCollect = true, list.Note(collider); }

private:
    void Collect();
    std::size_t AddPlace(const Object& object);

    ActiveList<Collider> list;
    std::vector<Known> all;
    std::vector<Place> places;  // of the colliders' objects and those above them, parents first
    std::unordered_map<const Object*, std::size_t> placeOf;
    bool mustCollect = false;
};

bool Touches(const Shape& shape, const Colliders::Known& known, const Colliders::Place& place);
bool Touches(const Colliders::Known& a, const Colliders::Place& placeOfA, const Colliders::Known& b,
             const Colliders::Place& placeOfB);

}
