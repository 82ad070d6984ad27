/*
 * Supplies the skinned mesh and its posed corners to the casts of DRCM, and finds a hit's spot on
 * the skin again after the pose has changed. Everything goes through FindSkin, which picks the
 * drawn skin or a hidden simpler one; FindMesh has to give a mesh before the pose or the bones are
 * used.
 */
#include "game/meshcast/DRCMesh.h"

#include "engine/core/Describe.h"
#include "engine/draw/Renderer.h"

namespace game {

DESCRIBE(DRCMesh, DRCM) {}

float DRCMesh::GetHitMod(HitBoxType hitType) const {
    // Any counts as the body; other organs get the neutral factor 1.
    if (hitType == HitBoxType::HeadShot) return head.damageModifier;
    return hitType == HitBoxType::Any || hitType == HitBoxType::BodyShot ? body.damageModifier : 1;
}

int DRCMesh::GetBonusGold(HitBoxType hitType) const {
    if (hitType == HitBoxType::HeadShot) return head.bonusGold;
    return hitType == HitBoxType::Any || hitType == HitBoxType::BodyShot ? body.bonusGold : 0;
}

SkinnedRenderer* DRCMesh::FindSkin() const {
    auto* drawn = dynamic_cast<SkinnedRenderer*>(renderComponent ? &*renderComponent : nullptr);
    if (!drawn || !useLODMesh) return drawn;
    // Made on first use and then kept. It shares the drawn skin's skeleton, so both take the same
    // pose, and it is switched off so that it isn't drawn.
    if (!simple) {
        simple = NewObject("Simple", drawn->Owner())->Add<SkinnedRenderer>();
        simple->skeleton = drawn->skeleton ? drawn->skeleton : Ref<Object>(drawn->Owner());
        simple->SetEnabled(false);
    }
    // Set on each call, so a changed LODMesh takes effect at once. There is no falling back to the
    // drawn mesh.
    simple->mesh = LODMesh;
    return &*simple;
}

const Mesh* DRCMesh::FindMesh() const {
    const SkinnedRenderer* skin = FindSkin();
    const Mesh* mesh = skin ? skin->mesh.Pointer().get() : nullptr;
    return mesh && !mesh->bones.empty() ? mesh : nullptr;  // without bones it has no pose
}

const std::vector<Vec3>& DRCMesh::CurrentPositions() { return FindSkin()->CurrentPose().positions; }

bool DRCMesh::CanStickObjectToMesh() const { return FindMesh(); }

std::optional<DRCFace> DRCMesh::GetPointOnSkinnedMesh(int triangleID, Vec3 baryCentriCoords) {
    // A negative id becomes a huge number in the cast to size_t, so this one comparison refuses it
    // too.
    if (!CanStickObjectToMesh() || std::size_t(triangleID) >= FindMesh()->indices.size() / 3) return {};
    const Shape shape = CurrentShape();
    const unsigned* at = &shape.mesh.indices[3 * std::size_t(triangleID)];
    const auto [a, b, c] = shape.Triangle(std::size_t(triangleID));
    // Shares belong to the stored order of corners, hence the raw indices here; the normal needs
    // the turned order that Triangle gives.
    return DRCFace{shape.positions[at[0]] * baryCentriCoords.x + shape.positions[at[1]] * baryCentriCoords.y +
                       shape.positions[at[2]] * baryCentriCoords.z,
                   Normalized(Cross(b - a, c - a))};
}

Ref<Object> DRCMesh::GetClosestBone(int triangleID, Vec3 baryCentriCoords) {
    const auto spot = GetPointOnSkinnedMesh(triangleID, baryCentriCoords);
    if (!spot) return nullptr;
    constexpr float least = 0.00001f;  // of a bone's share
    SkinnedRenderer& skin = *FindSkin();
    const std::vector<Ref<Object>>& bones = skin.Bones();
    Ref<Object> closest;
    for (std::size_t corner = 0; corner < 3; ++corner) {
        const Mesh::Weights& weights = skin.mesh->weights[skin.mesh->indices[3 * std::size_t(triangleID) + corner]];
        for (std::size_t i = 0; i < weights.bones.size(); ++i) {
            const Ref<Object>& bone = bones[weights.bones[i]];
            // The nearest bone wins, not the strongest: one with a share of 0.1 at 0.2 away beats
            // one with 0.9 at 0.4. Shares near 0 don't count, as such a bone hardly moves the
            // corner.
            if (weights.shares[i] > least &&
                (!closest || Distance(bone->Position(), spot->point) < Distance(closest->Position(), spot->point)))
                closest = bone;
        }
    }
    return closest ? closest : bones.front();
}

}
