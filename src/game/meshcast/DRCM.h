// A mesh that shots hit exactly, triangle by triangle, in the pose that is drawn. Each triangle has a tag that names
// the part of the body (see DRCS). The body is a DRCMesh, each organ an SRCMesh. One that is switched off is met by a
// single ray alone, not by spheres, boxes and rays that are cast on several threads.
#pragma once

#include "game/content/HitBoxType.h"
#include "game/meshcast/DRCHitInfo.h"
#include "game/meshcast/DRCRay.h"

#include "engine/core/Dictionary.h"

#include <array>

namespace engine {
class Renderer;
struct Mesh;
}

namespace game {

class IHittable;
class NavPointEnemyController;
struct OBB;

class DRCM : public Component {
public:
    bool excludeFromSystem = false;
    bool aabbIntersectionTest = true;  // first against the box around the mesh
    bool useLODMesh = false;           // shots meet LODMesh in place of the mesh that is drawn
    Resource<Mesh> LODMesh;            // with fewer triangles, and the same bones
    Ref<Renderer> renderComponent;     // its own object's when left out
    Ref<Object> rootTransform;         // of the thing that it belongs to; the body above it when left out
    std::string DRCGroupID = "default";
    HitBoxType hitboxType = HitBoxType::Any;       // the organ that it stands for
    Ref<IHittable> hittable;                       // whose body it is part of
    Ref<NavPointEnemyController> enemyController;  // the same when it is an animal, which enters itself here

    virtual ObjectType GetObjectType() const = 0;
    virtual float GetHitMod(HitBoxType hitType) const = 0;
    virtual int GetBonusGold(HitBoxType hitType) const = 0;

    // The nearest triangle that turns its front to the ray. `distance` limits the way to the box around the mesh;
    // what is met in it can lie farther.
    std::optional<DRCHitInfo> RayCast(const DRCRay& ray, float distance);

    // Adds one hit for each tag that is met: the nearest, of the head the first in the order of the triangles. An organ
    // adds only the first of all. True when there is any in `hitInfos`.
    bool RayCastMultiHit(const DRCRay& ray, float distance, Dictionary<int, DRCHitInfo>& hitInfos);

    // A sphere that moves: the triangle that it meets first.
    std::optional<DRCHitInfo> SphereCast(float radius, Vec3 oldPosition, Vec3 currentPosition);
    // With its triangles, or with the box around them alone.
    bool OverlapSphere(Vec3 center, float radius, bool testTriangleMesh);
    bool OverlapBox(const OBB& box, bool testTriangleMesh);

    // The same casts in three parts. What is between the first and the last may run on any thread, beside other meshes.
    void PreProcessRCMT(const DRCRay& ray, float distance);
    void RayCastRCMT();
    void PreProcessSCMT(float radius, Vec3 oldPosition, Vec3 currentPosition);
    void SphereCastMT();
    std::optional<DRCHitInfo> PostProcess();  // of either

    // All triangles with this tag as they stand now, in the world: a mesh of their own.
    std::shared_ptr<Mesh> GetTrianglesFromTag(int tagID);

    bool IsActiveInScene() const;  // and so is the thing that it belongs to

protected:
    struct Shape {
        const Mesh& mesh;
        const std::vector<Vec3>& corners;  // its positions as they stand now
        Matrix placement;                  // from these to the world
        bool isMirrored;                   // the corners of its triangles are turned round
        std::array<unsigned, 3> CornersOf(std::size_t triangle) const;
        std::array<Vec3, 3> TriangleInWorld(std::size_t triangle) const;
    };
    bool IsMirrored() const;  // by a scale below 0
    virtual Shape CurrentShape() = 0;
    virtual const Mesh* FindMesh() const = 0;

    void Created() override;
    void Started() override;
    void Destroyed() override;

private:
    struct Found {
        int triangle = 0, tag = 0;
        Vec3 point, normal;
        float distance = 0;
        Vec3 shares;  // of the triangle's corners
        Vec2 place;   // on the texture
    };
    struct Cast {  // all that the search needs: it asks the engine for nothing
        Shape shape;
        DRCRay ray = {};
        float radius = 0;  // of a sphere that moves
        Vec3 from = {}, to = {};
        std::optional<Found> nearest = {};
    };
    std::shared_ptr<Cast> PrepareRay(const DRCRay& ray, float distance);  // none: it can't be met
    std::shared_ptr<Cast> PrepareSphere(float radius, Vec3 from, Vec3 to);
    static std::vector<Found> FindHits(const Cast& cast);
    static std::optional<Found> FindNearest(const Cast& cast);
    static std::optional<Found> FindContact(const Cast& cast);
    DRCHitInfo ToHitInfo(const Found& found);
    template<class Condition> bool HasTriangle(Condition condition);

    std::shared_ptr<Cast> underWay;  // between the parts of a cast
    DESCRIBED(DRCM)
};

}
