// Pins its object to a spot of an animal's skin, which it follows: for marks and what sticks there.
//
//     sticker->Load(mesh, hit.triangleIndex, hit.barycentricCoordinate);
#pragma once

#include "game/Precompiled.h"

namespace game {

class DRCMesh;

enum class StickerOrientation { triangleNormal, customOrientation };  // looks into the skin, or along `lookDirection`
ENUM_NAMES(StickerOrientation, triangleNormal, customOrientation)

class DRCSticker : public Component {
public:
    void Load(const Ref<DRCMesh>& mesh, int triangle, Vec3 shares);  // those of a hit
    void Load(const Ref<DRCMesh>& mesh, int triangle, Vec3 shares, Vec3 direction);
    DESCRIBED(DRCSticker)

protected:
    void Started() override;
    void LateFrame() override;

private:
    Sequence DestroyAfter();

    StickerOrientation lookDir = StickerOrientation::triangleNormal;
    float destroyAfter = 0;  // seconds; 0: never
    Ref<DRCMesh> DRCMeshObject;
    Vec3 barycentricCoordinate;
    int triangleIndex = 0;
    Vec3 lookDirection{0, 1, 0};
};

}
