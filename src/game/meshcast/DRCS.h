// All that shots hit exactly, and what a ray meets of it. One stands in each level's scene; of
// several, the settings of the first hold.
//
// The names of the triangles' tags stand in assets/Raw/DRCSTagsTXT.txt, one a line: line 0 is tag 0.
#pragma once

#include "game/meshcast/DRCHitInfo.h"
#include "game/meshcast/DRCRay.h"

namespace game {

class IHittable;

class DRCS final : public Component {
public:
    int mask = 0;              // the layers of what ends a ray: a bit for each
    bool useMT = false;        // several threads test the triangles; pays for many large meshes alone
    bool cachingRays = false;  // a ray for the same groups is cast once a frame

    static constexpr int SKIPPED_TAG = 1;  // rays pass these triangles
    static constexpr int BODY_TAG = 2, HEAD_TAG = 3;

    static void Add(DRCM& object);
    static void Remove(DRCM& object);
    static const std::vector<Ref<DRCM>>& GetObjects();  // in the order added
    static const std::string& GetTag(int id);           // empty when there is none
    static bool UseMT();

    // The hits, nearest first; then the collider that ends the ray, if there is one. What lies behind it counts only
    // when colliders are ignored. With groups, only meshes of these.
    static std::vector<DRCHitInfo> RayCastAll(const DRCRay& ray, float distance, bool ignoreColliders = false,
                                              const std::vector<std::string>& groups = {});
    static std::optional<DRCHitInfo> RayCast(const DRCRay& ray, float distance, bool ignoreColliders = false,
                                             const std::vector<std::string>& groups = {});

    // What a sphere that moves meets, the nearest first.
    static std::vector<DRCHitInfo> SphereCast(float radius, Vec3 oldPosition, Vec3 currentPosition,
                                              const std::vector<std::string>& groups = {});
    // With their triangles, or with the boxes around them alone.
    static std::vector<Ref<DRCM>> OverlapSphere(Vec3 center, float radius, bool includeExcludedObjects,
                                                bool testTriangleMesh, const std::vector<std::string>& groups = {});
    static std::vector<Ref<DRCM>> OverlapBox(Vec3 center, Vec3 extents, Quat boxOrientation,
                                             bool includeExcludedObjects, bool testTriangleMesh,
                                             const std::vector<std::string>& groups = {});

    // Whose body can be hit now, the nearest to that place first.
    static std::vector<Ref<IHittable>> OrderHittables(Vec3 from);
    // The body that the ray meets first.
    static std::optional<DRCHitInfo> RayCastAllBody(const DRCRay& ray, float distance, bool ignoreColliders = false);
    DESCRIBED(DRCS)
};

}
