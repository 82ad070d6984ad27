// The body of an animal: its skin as it is drawn. The tags of the triangles tell body and head apart.
#pragma once

#include "game/meshcast/DRCM.h"

namespace engine {
class SkinnedRenderer;
}

namespace game {

struct DRCFace {  // a spot on the skin
    Vec3 point, normal;
};

class DRCMesh final : public DRCM {
public:
    struct Worth {  // of a hit
        float damageModifier = 0;
        int bonusGold = 0;
    };
    void Init(Worth ofBody, Worth ofHead) { body = ofBody, head = ofHead; }

    ObjectType GetObjectType() const override { return ObjectType::SkinnedMesh; }
    float GetHitMod(HitBoxType hitType) const override;   // 1 for organs
    int GetBonusGold(HitBoxType hitType) const override;  // 0 for organs

    // The present place of a spot on the skin, named as a hit names it: by its triangle and the shares of the corners.
    // None without bones, or without such a triangle.
    std::optional<DRCFace> GetPointOnSkinnedMesh(int triangleID, Vec3 baryCentriCoords);
    Ref<Object> GetClosestBone(int triangleID, Vec3 baryCentriCoords);
    bool CanStickObjectToMesh() const;

private:
    SkinnedRenderer* FindSkin() const;  // that shots meet
    const Mesh* FindMesh() const override;
    const std::vector<Vec3>& CurrentPositions() override;

    Worth body, head;
    mutable Ref<SkinnedRenderer> simple;  // LODMesh in the pose that is drawn; nobody sees it
    DESCRIBED(DRCMesh)
};

}
