/*
 * Keeps a list of colliders and world matrices for their objects and all objects above them. Now
 * gathers the list again if a collider was noted, then compares each object's plain fields with
 * last time's copies and recomputes just the matrices that differ or hang below one that does.
 */
#include "engine/physics/Colliders.h"

#include <algorithm>

namespace engine {

const std::vector<Colliders::Known>& Colliders::Now() {
    if (std::exchange(mustCollect, false)) Collect();
    for (Place& place : places) {
        const Object& object = *place.object;
        // Parents stand first in places, so this one's matrix and hasChanged are already up to
        // date.
        const Place* parent = place.parent < 0 ? nullptr : &places[std::size_t(place.parent)];
        place.hasChanged = place.at != object.at || place.turn != object.turn || place.scale != object.scale ||
                           (parent && parent->hasChanged);
        if (!place.hasChanged) continue;
        place.at = object.at;
        place.turn = object.turn;
        place.scale = object.scale;
        place.toWorld = Matrix::Placed(place.at, place.turn, place.scale);
        if (parent) place.toWorld = parent->toWorld * place.toWorld;
        place.toLocal = place.toWorld.Inverse();
        const float* m = place.toWorld.m;
        // The longest of the three axes: a scale of 1, 3, 2 below a parent scaled by 2 gives 6.
        place.largestScale =
            std::max({Length({m[0], m[1], m[2]}), Length({m[4], m[5], m[6]}), Length({m[8], m[9], m[10]})});
    }
    return all;
}

void Colliders::Collect() {
    all.clear();
    places.clear();
    placeOf.clear();
    for (Collider* collider : list.All()) {
        Known known{collider, &collider->Owner(), {}, 0};
        if (const auto* box = collider->As<BoxCollider>()) known.kind = box;
        else if (const auto* sphere = collider->As<SphereCollider>()) known.kind = sphere;
        else if (const auto* capsule = collider->As<CapsuleCollider>()) known.kind = capsule;
        else known.kind = collider->As<MeshCollider>();
        known.place = AddPlace(*known.object);
        all.push_back(known);
    }
}

std::size_t Colliders::AddPlace(const Object& object) {
    if (const auto known = placeOf.find(&object); known != placeOf.end()) return known->second;
    const Ref<Object> parent = object.Parent();
    // The parent goes in before its child, as Now needs: C below B below A gives A 0, B 1, C 2. A
    // shared parent is found in placeOf and added once.
    const int above = parent ? int(AddPlace(*parent)) : -1;
    places.push_back({&object, above, {}, {}, {}, true, {}, {}, 1});
    return placeOf[&object] = places.size() - 1;
}

}
