#include "game/meshcast/SRCMesh.h"

#include "engine/core/Describe.h"
#include "engine/draw/Renderer.h"

namespace game {

DESCRIBE(SRCMesh, DRCM) {}

const Mesh* SRCMesh::FindMesh() const {
    const auto* solid = dynamic_cast<const MeshRenderer*>(renderComponent ? &*renderComponent : nullptr);
    if (!solid) return nullptr;
    return (useLODMesh ? LODMesh : solid->mesh).Pointer().get();
}

const std::vector<Vec3>& SRCMesh::CurrentPositions() {
    const Matrix placement = renderComponent->Owner().Placement();
    positions.clear();
    for (const Vec3 position : FindMesh()->positions) positions.push_back(placement.Point(position));
    return positions;
}

}
