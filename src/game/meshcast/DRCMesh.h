// The body of an animal: its skin as it is drawn. The tags of the triangles tell body and head apart.
#pragma once

#include "game/enemies/HitBoxes.h"
#include "game/meshcast/DRCM.h"

namespace game {

class DRCMesh final : public DRCM {
public:
    void Init(const HitBoxes::HitBox& bodyHitbox, const HitBoxes::HitBox& headHitbox, bool isZombie);

    ObjectType GetObjectType() const override { return ObjectType::SkinnedMesh; }
    float GetHitMod(HitBoxType hitType) const override;   // 1 for organs
    int GetBonusGold(HitBoxType hitType) const override;  // 0 for organs

private:
    Shape CurrentShape() override;
    const Mesh* FindMesh() const override;
    bool KeepsFirstHit(int tag) const override;

    float bodyDamageModifier = 0, headDamageModifier = 0;
    int bodyGoldBonus = 0, headGoldBonus = 0;
    DESCRIBED(DRCMesh)
};

}
