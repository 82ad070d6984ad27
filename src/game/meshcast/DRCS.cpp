/*
 * Keeps a list of the meshes that can be hit exactly, which enter and leave it themselves, and
 * runs rays, moving spheres and overlap tests over them. A cast picks the active meshes, asks each
 * DRCM and sorts the hits; rays also take the scene's colliders into account. With several
 * threads, meshes are prepared on the calling thread, searched in the background and read out on
 * the calling thread again. List, tag names, settings and cached rays sit in one global HitMeshes
 * that is used without a lock, so queries belong on one thread.
 */
#include "game/meshcast/DRCS.h"

#include "engine/core/Assets.h"
#include "engine/core/Background.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/physics/Physics.h"
#include "game/meshcast/DRCM.h"
#include "game/meshcast/IHittable.h"
#include "game/meshcast/TriangleTests.h"

#include <algorithm>
#include <latch>
#include <sstream>

namespace game {

namespace {

struct CachedRay {
    DRCRay ray;
    float distance = 0;
    bool ignoreColliders = false;
    std::vector<std::string> groups;
    std::vector<DRCHitInfo> hits;
};

struct HitMeshes {
    std::vector<Ref<DRCM>> objects;
    std::vector<std::string> tags;  // read when the first name is asked for
    Ref<DRCS> settings;             // the first one's, as long as it lives
    std::vector<CachedRay> cache;
    unsigned cachedIn = 0;  // this frame
};

template<class T> T SettingOf(T DRCS::* setting) {
    Ref<DRCS>& settings = global<HitMeshes>().settings;
    // Looks again when none was found before or the known one is gone. With no DRCS at all the
    // value is T(): mask 0, no threads, no caching.
    if (!settings) settings = Find<DRCS>();
    return settings ? (*settings).*setting : T();
}

std::vector<std::string> ReadTagNames() {
    std::istringstream text(global<Assets>().Read("Raw/DRCSTagsTXT.txt").value_or(""));
    std::vector<std::string> names;
    for (std::string line; std::getline(text, line);) {
        // Windows line ends leave a '\r' here. Empty lines are kept, since a name's line number is
        // its tag: dropping one would shift all later names.
        if (!line.empty() && line.back() == '\r') line.pop_back();
        names.push_back(line);
    }
    return names;
}

std::optional<Hit> CastSceneRay(const DRCRay& ray, float distance) {
    return CastRay(ray.ToRay(), distance, SettingOf(&DRCS::mask));
}

// Those that can be met now; with groups, only members of these.
std::vector<Ref<DRCM>> FindActive(const std::vector<std::string>& groups) {
    std::vector<Ref<DRCM>> found;
    // A reference in the list may have lost its object, hence the first test. The order of adding
    // is kept, and it settles ties in the stable sorts later.
    for (const Ref<DRCM>& object : DRCS::GetObjects())
        if (object && object->IsActiveInScene() &&
            (groups.empty() || std::ranges::find(groups, object->DRCGroupID) != groups.end()))
            found.push_back(object);
    return found;
}

const CachedRay* FindCached(const DRCRay& ray, float distance, bool ignoreColliders,
                            const std::vector<std::string>& groups) {
    auto& meshes = global<HitMeshes>();
    // exchange notes the present frame and gives back the old one, so the first question of a new
    // frame empties the cache.
    if (std::exchange(meshes.cachedIn, global<Clock>().frame) != global<Clock>().frame) meshes.cache.clear();
    const auto found = std::ranges::find_if(meshes.cache, [&](const CachedRay& known) {
        // The ray may differ by a tiny amount, the rest must be equal; the same groups in another
        // order are another question.
        return known.ray.Equals(ray) && known.distance == distance && known.ignoreColliders == ignoreColliders &&
               known.groups == groups;
    });
    return found == meshes.cache.end() ? nullptr : &*found;
}

// One part of a cast on each of them: side by side, while this thread waits.
void TestTriangles(const std::vector<Ref<DRCM>>& objects, void (DRCM::*test)()) {
    constexpr std::size_t most = 32;
    // Goes in batches: 70 meshes run as 32, 32 and 6, each batch awaited before the next begins.
    for (std::size_t first = 0; first < objects.size(); first += most) {
        const std::size_t end = std::min(first + most, objects.size());
        std::latch left(std::ptrdiff_t(end - first));
        for (std::size_t i = first; i < end; ++i)
            RunInBackground([&left, test, object = &*objects[i]] {
                // Counts down when the job ends, by an exception too; a missed count would leave
                // the wait below hanging. The jobs refer to the latch on this stack, so the wait
                // must come before it goes out of scope.
                struct Over {
                    ~Over() { left.count_down(); }
                    std::latch& left;
                } const over{left};
                (object->*test)();
            });
        left.wait();
    }
}

template<class Condition>
std::vector<Ref<DRCM>> FindOverlapping(bool includeExcludedObjects, const std::vector<std::string>& groups,
                                       Condition condition) {
    std::vector<Ref<DRCM>> found = FindActive(groups);
    // The condition comes last, as it may go through all triangles.
    std::erase_if(found, [&](const Ref<DRCM>& object) {
        return !object->IsEnabled() || (object->excludeFromSystem && !includeExcludedObjects) || !condition(*object);
    });
    return found;
}

}

DESCRIBE(DRCS, Component) { FIELDS(mask, useMT, cachingRays); }

bool DRCS::UseMT() { return SettingOf(&DRCS::useMT); }

void DRCS::Add(DRCM& object) { global<HitMeshes>().objects.emplace_back(object); }
void DRCS::Remove(DRCM& object) {
    // Dead references are cleared out in the same pass.
    std::erase_if(global<HitMeshes>().objects, [&](const Ref<DRCM>& known) { return !known || &*known == &object; });
}
const std::vector<Ref<DRCM>>& DRCS::GetObjects() { return global<HitMeshes>().objects; }

const std::string& DRCS::GetTag(int id) {
    static const std::string none;
    std::vector<std::string>& names = global<HitMeshes>().tags;
    // Tried again on each call as long as the file gives no names.
    if (names.empty()) names = ReadTagNames();
    return id >= 0 && id < int(names.size()) ? names[std::size_t(id)] : none;
}

std::vector<DRCHitInfo> DRCS::RayCastAll(const DRCRay& ray, float distance, bool ignoreColliders,
                                         const std::vector<std::string>& groups) {
    if (distance <= 0) return {};
    const bool isCached = !groups.empty() && SettingOf(&DRCS::cachingRays);
    if (isCached)
        if (const CachedRay* known = FindCached(ray, distance, ignoreColliders, groups)) return known->hits;
    const std::optional<Hit> scene = CastSceneRay(ray, distance);
    // With a wall at 20 and a distance of 100, meshes count up to 20. With colliders ignored they
    // count up to 100, and the wall is still listed, after a mesh hit at 50.
    const float farthest = scene && !ignoreColliders ? scene->distance : distance;

    std::vector<DRCHitInfo> all;
    const std::vector<Ref<DRCM>> objects = FindActive(groups);
    if (UseMT()) {
        // Preparing asks the engine for bounds and pose, so it is done here before the threads
        // start.
        for (const Ref<DRCM>& object : objects) object->PreProcessRCMT(ray, farthest);
        TestTriangles(objects, &DRCM::RayCastRCMT);
    }
    // Each hit's distance is tested again, because the mesh holds only its box to the limit, not
    // the triangle that is met.
    for (const Ref<DRCM>& object : objects)
        if (auto hit = UseMT() ? object->PostProcess() : object->RayCast(ray, farthest);
            hit && hit->hitDistance <= farthest)
            all.push_back(std::move(*hit));
    std::ranges::stable_sort(all, {}, &DRCHitInfo::hitDistance);
    if (scene) {
        // Added after the sort, which could otherwise put it ahead of meshes that lie behind it.
        DRCHitInfo& end = all.emplace_back();
        end.hitObject = scene->collider->Owner();
        end.hitPoint = scene->point;
        end.hitNormal = scene->normal;
        end.hitDistance = scene->distance;
        end.hitObjectType = ObjectType::Collider;
    }
    // Stored once the collider is in, so that a cached answer is complete.
    if (isCached) global<HitMeshes>().cache.push_back({ray, distance, ignoreColliders, groups, all});
    return all;
}

std::optional<DRCHitInfo> DRCS::RayCast(const DRCRay& ray, float distance, bool ignoreColliders,
                                        const std::vector<std::string>& groups) {
    // The front is the collider when no mesh was met. With colliders ignored, a mesh behind the
    // wall comes before the wall.
    std::vector<DRCHitInfo> all = RayCastAll(ray, distance, ignoreColliders, groups);
    return all.empty() ? std::nullopt : std::optional(std::move(all.front()));
}

std::vector<DRCHitInfo> DRCS::SphereCast(float radius, Vec3 oldPosition, Vec3 currentPosition,
                                         const std::vector<std::string>& groups) {
    std::vector<DRCHitInfo> all;
    const std::vector<Ref<DRCM>> objects = FindActive(groups);
    if (UseMT()) {
        for (const Ref<DRCM>& object : objects) object->PreProcessSCMT(radius, oldPosition, currentPosition);
        TestTriangles(objects, &DRCM::SphereCastMT);
    }
    // Colliders play no part here, and the way between the two positions is itself the limit, so
    // no distance is tested.
    for (const Ref<DRCM>& object : objects)
        if (auto hit = UseMT() ? object->PostProcess() : object->SphereCast(radius, oldPosition, currentPosition))
            all.push_back(std::move(*hit));
    std::ranges::stable_sort(all, {}, &DRCHitInfo::hitDistance);
    return all;
}

std::vector<Ref<DRCM>> DRCS::OverlapSphere(Vec3 center, float radius, bool includeExcludedObjects,
                                           bool testTriangleMesh, const std::vector<std::string>& groups) {
    return FindOverlapping(includeExcludedObjects, groups,
                           [&](DRCM& object) { return object.OverlapSphere(center, radius, testTriangleMesh); });
}

std::vector<Ref<DRCM>> DRCS::OverlapBox(Vec3 center, Vec3 extents, Quat boxOrientation, bool includeExcludedObjects,
                                        bool testTriangleMesh, const std::vector<std::string>& groups) {
    // The turned unit vectors are the box's axes. The extents are half sizes, as DRCM::OverlapBox
    // fills the same member with half the size of its box.
    const OBB box{center,
                  {{boxOrientation * Vec3{1, 0, 0}, boxOrientation * Vec3{0, 1, 0}, boxOrientation * Vec3{0, 0, 1}}},
                  extents};
    return FindOverlapping(includeExcludedObjects, groups,
                           [&](DRCM& object) { return object.OverlapBox(box, testTriangleMesh); });
}

std::vector<Ref<IHittable>> DRCS::OrderHittables(Vec3 from) {
    std::vector<Ref<IHittable>> found;
    // Organs are left out, and a body is listed once even if it has several skins.
    for (const Ref<DRCM>& object : GetObjects())
        if (object && object->GetObjectType() == ObjectType::SkinnedMesh && object->hittable &&
            object->IsActiveInScene() && std::ranges::find(found, object->hittable) == found.end())
            found.push_back(object->hittable);
    std::ranges::stable_sort(found, {},
                             [&](const Ref<IHittable>& body) { return Distance(body->GetObject().Position(), from); });
    return found;
}

std::optional<DRCHitInfo> DRCS::RayCastAllBody(const DRCRay& ray, float distance, bool ignoreColliders) {
    if (distance <= 0) return {};
    const std::optional<Hit> scene = CastSceneRay(ray, distance);
    const float farthest = scene && !ignoreColliders ? scene->distance : distance;
    // Bodies are tried by how near their object stands to the start of the ray, and the first that
    // is hit ends the search.
    for (const Ref<IHittable>& one : OrderHittables(ray.P0)) {
        const std::vector<Ref<DRCM>> boxes = one->GetOrderedHitboxes();
        // The front hitbox stands for the whole body; the others aren't asked. A collider in the
        // way is not reported as a hit.
        const Ref<DRCM> body = boxes.empty() ? nullptr : boxes.front();
        if (!body || !body->IsActiveInScene()) continue;
        if (auto hit = body->RayCast(ray, farthest); hit && hit->hitDistance <= farthest) return hit;
    }
    return {};
}

}
