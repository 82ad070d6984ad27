/*
 * Picks the mesh an organ is tested with: the LOD mesh when useLODMesh is set, otherwise the one
 * its MeshRenderer holds, and none without such a renderer.
 */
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

DRCM::Shape SRCMesh::CurrentShape() {
    const Mesh& mesh = *FindMesh();
    return {mesh, mesh.positions, renderComponent->Owner().Placement(), IsMirrored()};
}

}
