/*
 * Holds an object to one point of a skinned mesh, kept as a triangle's index and the shares of its
 * corners. Load stores that point and places the object at once; LateFrame works it out again from
 * the mesh and moves the object after it.
 */
#include "game/samples/DRCSticker.h"

#include "game/meshcast/DRCMesh.h"

namespace game {

void DRCSticker::Load(const Ref<DRCMesh>& mesh, int triangle, Vec3 shares) {
    DRCMeshObject = mesh;
    triangleIndex = triangle;
    barycentricCoordinate = shares;
    const auto spot = mesh->GetPointOnSkinnedMesh(triangle, shares);
    // The spot's data are stored by now, so LateFrame still tries them later.
    if (!spot) return;
    Owner().SetPosition(spot->point);
    Owner().SetRotation(Quat::Looking(lookDirection));
}

void DRCSticker::Load(const Ref<DRCMesh>& mesh, int triangle, Vec3 shares, Vec3 direction) {
    lookDirection = direction;
    // The direction has to be stored first, since this call turns the object by it.
    Load(mesh, triangle, shares);
}

void DRCSticker::Started() {
    if (destroyAfter > 0) Start(DestroyAfter());
}

Sequence DRCSticker::DestroyAfter() {
    co_await Seconds(destroyAfter);
    Owner().Destroy();
}

void DRCSticker::LateFrame() {  // once the animal has moved
    const auto spot =
        DRCMeshObject ? DRCMeshObject->GetPointOnSkinnedMesh(triangleIndex, barycentricCoordinate) : std::nullopt;
    if (!spot) return;
    Owner().SetPosition(spot->point);
    Owner().SetRotation(Quat::Looking(lookDir == StickerOrientation::triangleNormal ? -spot->normal : lookDirection));
}

DESCRIBE(DRCSticker, Component) {
    FIELDS(lookDir, destroyAfter, lookDirection);
    UNSAVED(triangleIndex, barycentricCoordinate);
}

}
