// An organ that rides on the bones of an animal: a mesh that keeps its shape. `hitboxType` tells which it is.
#pragma once

#include "game/meshcast/DRCM.h"

namespace game {

class SRCMesh final : public DRCM {
public:
    float damageModifier = 0;
    int bonusGold = 0;
    void Init(float damage, int gold) { damageModifier = damage, bonusGold = gold; }

    ObjectType GetObjectType() const override { return ObjectType::RigidMesh; }
    float GetHitMod(HitBoxType) const override { return damageModifier; }
    int GetBonusGold(HitBoxType) const override { return bonusGold; }

private:
    const Mesh* FindMesh() const override;
    const std::vector<Vec3>& CurrentPositions() override;

    std::vector<Vec3> positions;  // of the last cast
    DESCRIBED(SRCMesh)
};

}
