/*
 * Wraps an Embree scene built from one mesh and answers ray and nearness questions in the mesh's
 * own axes. The constructor checks the indices, copies the triangles into the scene and commits
 * it; after that the questions only read it. Both ray questions go through Ask, where Filter
 * decides which triangles count. Embree numbers the triangles in the order of the index list, so
 * the numbers in the results lead back to corners through Corners.
 */
#include "engine/physics/TriangleTree.h"

#include "engine/core/Global.h"

#include <embree3/rtcore.h>

#include <algorithm>
#include <stdexcept>

namespace engine {

namespace {

using Device = std::shared_ptr<std::remove_pointer_t<RTCDevice>>;

struct RayDevice {
    Device device{rtcNewDevice(nullptr), &rtcReleaseDevice};
};

// Extends Embree's context, so Filter can cast the context back and reach the list of this one
// question. Nothing has to be shared between questions.
struct Question : RTCIntersectContext {
    std::vector<TriangleTree::Hit>* all = nullptr;
};

// Leaves out triangles seen from behind; notes the others when all are wanted, and then goes on.
void Filter(const RTCFilterFunctionNArguments* found) {
    // The cast and the 1, 0 arguments hold only for single rays, as rtcIntersect1 sends them.
    const auto& hit = *reinterpret_cast<const RTCHit*>(found->hit);
    const float facing = hit.Ng_x * RTCRayN_dir_x(found->ray, 1, 0) + hit.Ng_y * RTCRayN_dir_y(found->ray, 1, 0) +
                         hit.Ng_z * RTCRayN_dir_z(found->ray, 1, 0);
    auto* all = static_cast<Question*>(found->context)->all;
    if (facing < 0 && all)
        all->push_back({RTCRayN_tfar(found->ray, 1, 0), int(hit.primID), {hit.Ng_x, hit.Ng_y, hit.Ng_z}});
    // Clearing valid refuses the hit and Embree searches on with the ray unshortened. Without a
    // list, a triangle seen from the front is accepted, so the nearest one remains.
    if (facing >= 0 || all) found->valid[0] = 0;
}

}

struct TriangleTree::Scene {
    Device device = global<RayDevice>().device;  // a scene needs it until it has gone, also when the engine ends
    RTCScene scene = rtcNewScene(device.get());
    ~Scene() { rtcReleaseScene(scene); }

    void Add(const Mesh& source) {
        RTCGeometry geometry = rtcNewGeometry(device.get(), RTC_GEOMETRY_TYPE_TRIANGLE);
        // Embree owns the new buffers, so the data is copied in. Reading it as FLOAT3 requires
        // Vec3 to begin with its three floats.
        std::copy(source.positions.begin(), source.positions.end(),
                  static_cast<Vec3*>(rtcSetNewGeometryBuffer(geometry, RTC_BUFFER_TYPE_VERTEX, 0, RTC_FORMAT_FLOAT3,
                                                             sizeof(Vec3), source.positions.size())));
        std::copy(source.indices.begin(), source.indices.end(),
                  static_cast<unsigned*>(rtcSetNewGeometryBuffer(geometry, RTC_BUFFER_TYPE_INDEX, 0, RTC_FORMAT_UINT3,
                                                                 3 * sizeof(unsigned), source.indices.size() / 3)));
        rtcCommitGeometry(geometry);
        rtcAttachGeometry(scene, geometry);
        // Attaching gives the scene its own hold on the geometry, so this one can be let go.
        rtcReleaseGeometry(geometry);
    }
};

std::shared_ptr<TriangleTree> TriangleTree::Load(const std::string& name) {
    const Resource<Mesh> mesh(name);
    return mesh ? std::make_shared<TriangleTree>(mesh.Pointer()) : nullptr;
}

TriangleTree::TriangleTree(std::shared_ptr<const Mesh> given)
    : mesh(std::move(given)), scene(std::make_unique<Scene>()) {
    // Checked before anything is copied, because Embree and Corners use the indices without
    // looking.
    for (const unsigned corner : mesh->indices)
        if (corner >= mesh->positions.size())
            throw std::runtime_error("a triangle of '" + mesh->name + "' lacks a corner");
    // Begins at a real position, so that zero isn't drawn into the bounds of a mesh that lies
    // elsewhere.
    if (!mesh->positions.empty()) bounds = {mesh->positions[0], mesh->positions[0]};
    for (const Vec3 position : mesh->positions) bounds.Include(position);
    if (!mesh->indices.empty()) scene->Add(*mesh);
    // Without the context filter flag Embree would not call Filter, and back sides would be hit.
    // The flags must be set before the commit.
    rtcSetSceneFlags(scene->scene, RTCSceneFlags(RTC_SCENE_FLAG_ROBUST | RTC_SCENE_FLAG_CONTEXT_FILTER_FUNCTION));
    rtcCommitScene(scene->scene);
}

// Defined here because the unique_ptr can only delete Scene where the type is complete.
TriangleTree::~TriangleTree() = default;

static RTCRayHit Ask(RTCScene scene, Vec3 origin, Vec3 direction, float distance, std::vector<TriangleTree::Hit>* all) {
    Question question;
    rtcInitIntersectContext(&question);
    question.filter = &Filter;
    question.all = all;
    RTCRayHit asked = {};
    // In Embree's order: origin, nearest distance 0, direction, time, farthest distance, then a
    // mask with all bits set. The direction may have any length, and distances count in it.
    asked.ray = {origin.x, origin.y, origin.z, 0, direction.x, direction.y, direction.z, 0, distance, ~0u, 0, 0};
    asked.hit.geomID = RTC_INVALID_GEOMETRY_ID;
    rtcIntersect1(scene, &question, &asked);
    return asked;
}

std::optional<TriangleTree::Hit> TriangleTree::FindFirst(Vec3 origin, Vec3 direction, float distance) const {
    const RTCRayHit found = Ask(scene->scene, origin, direction, distance, nullptr);
    if (found.hit.geomID == RTC_INVALID_GEOMETRY_ID) return {};
    return Hit{found.ray.tfar, int(found.hit.primID), {found.hit.Ng_x, found.hit.Ng_y, found.hit.Ng_z}};
}

std::vector<TriangleTree::Hit> TriangleTree::FindAll(Vec3 origin, Vec3 direction, float distance) const {
    std::vector<Hit> all;
    Ask(scene->scene, origin, direction, distance, &all);
    // Embree meets triangles in the order of its tree, not by distance.
    std::sort(all.begin(), all.end(), [](const Hit& a, const Hit& b) { return a.distance < b.distance; });
    return all;
}

void TriangleTree::ForEachNear(Vec3 point, float distance, const std::function<void(int triangle)>& use) const {
    RTCPointQuery query{point.x, point.y, point.z, 0, distance};
    RTCPointQueryContext context;
    rtcInitPointQueryContext(&context);
    // Embree passes a plain pointer through, so the function travels as userPtr and is called
    // before rtcPointQuery returns.
    const auto tell = [](RTCPointQueryFunctionArguments* found) {
        (*static_cast<const std::function<void(int)>*>(found->userPtr))(int(found->primID));
        return false;  // the distance stays the same
    };
    rtcPointQuery(scene->scene, &query, &context, tell, const_cast<std::function<void(int)>*>(&use));
}

std::array<Vec3, 3> TriangleTree::Corners(int triangle) const {
    // Triangle 2 has its corners at indices 6, 7 and 8. The number must come from this tree, as it
    // isn't checked.
    const unsigned* corners = &mesh->indices[std::size_t(triangle) * 3];
    return {mesh->positions[corners[0]], mesh->positions[corners[1]], mesh->positions[corners[2]]};
}

}
