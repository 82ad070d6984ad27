#include "game/meshcast/DRCMesh.h"

#include "engine/core/Describe.h"
#include "engine/draw/Renderer.h"
#include "game/meshcast/DRCS.h"

namespace game {

DESCRIBE(DRCMesh, DRCM) {}

void DRCMesh::Init(const HitBoxes::HitBox& bodyHitbox, const HitBoxes::HitBox& headHitbox, bool isZombie) {
    bodyDamageModifier = bodyHitbox.GetModifier(isZombie);
    bodyGoldBonus = bodyHitbox.GetGoldBonus(isZombie);
    headDamageModifier = headHitbox.GetModifier(isZombie);
    headGoldBonus = headHitbox.GetGoldBonus(isZombie);
}

float DRCMesh::GetHitMod(HitBoxType hitType) const {
    if (hitType == HitBoxType::HeadShot) return headDamageModifier;
    return hitType == HitBoxType::Any || hitType == HitBoxType::BodyShot ? bodyDamageModifier : 1;
}

int DRCMesh::GetBonusGold(HitBoxType hitType) const {
    if (hitType == HitBoxType::HeadShot) return headGoldBonus;
    return hitType == HitBoxType::Any || hitType == HitBoxType::BodyShot ? bodyGoldBonus : 0;
}

const Mesh* DRCMesh::FindMesh() const {
    const auto* skin = dynamic_cast<const SkinnedRenderer*>(renderComponent ? &*renderComponent : nullptr);
    return skin ? skin->mesh.Pointer().get() : nullptr;
}

DRCM::Shape DRCMesh::CurrentShape() {
    auto& skin = dynamic_cast<SkinnedRenderer&>(*renderComponent);
    return {*skin.mesh, skin.CurrentPose().positions, Matrix()};
}

bool DRCMesh::KeepsFirstHit(int tag) const { return tag == DRCS::HEAD_TAG; }

}
