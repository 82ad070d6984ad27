/*
 * Holds what can be hit and seen of an animal: hit boxes, focus points, shader, shadow and blood.
 * Created gathers the parts once; Init then fits them to the mission and the kind of animal, and
 * clears what an earlier life may have left, such as a locked outline, lost warmth or a marked
 * organ. The outline methods all change the shader through SetShader, and heat vision only
 * switches the organs' renderers.
 */
#include "game/enemies/EnemyProperties.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Renderer.h"
#include "game/audiovisual/GameQuality.h"
#include "game/audiovisual/SceneShaders.h"
#include "game/enemies/EnemyMovement.h"
#include "game/enemies/HitBoxes.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/GamePrefabHolder.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/meshcast/DRCMesh.h"
#include "game/meshcast/SRCMesh.h"

#include <algorithm>

namespace game {

DESCRIBE(EnemyProperties, Component) { FIELDS(bodyMatNo, blobProjector); }

namespace {

// Depth first: a child's whole branch is searched before its next sibling. The tree's own root
// isn't compared, and null means that nothing has the name.
Ref<Object> FindBelow(const Object& tree, std::string_view name) {
    for (const Ref<Object>& child : tree.Children()) {
        if (child->name == name) return child;
        if (const Ref<Object> found = FindBelow(*child, name)) return found;
    }
    return nullptr;
}

// So that blood is also seen at a far animal, in the scope and without it.
float GrowthFromAfar(Vec3 place) {
    const Ref<Camera> view = Camera::Main();
    constexpr float usual = 480;  // metres times degrees
    // At 60 degrees, 10 m give 600 / 480 = 1.25, and from 20 m on it stays at 2.5. A scope's
    // narrow view enlarges the picture already, so there the growth is less: 5 degrees at 100 m
    // give about 1.04.
    return view ? Clamp(Distance(place, view->Owner().Position()) * view->fieldOfView / usual, 1, 2.5f) : 1;
}

}

void EnemyProperties::Created() {
    thisEnemy = Owner().Get<NavPointEnemyController>();
    skinnedMeshHitbox = Owner().GetBelow<DRCMesh>(true);
    organHitboxes = Owner().GetAllBelow<SRCMesh>(true);
    for (const Ref<DRCM>& mesh : GetOrderedHitboxes()) mesh->enemyController = thisEnemy;
    bodyRenderer = skinnedMeshHitbox->Owner().Get<SkinnedRenderer>();
    // GetHitBoxTransform reads these by index, so the order must stay. A missing one is kept as
    // null, so that the others don't move up.
    for (const std::string_view name : {"focus_head", "focus_brain", "focus_heart", "focus_lung"})
        hitboxFocusPoints.push_back(FindBelow(Owner(), name));
    // Done here and not in Init, which would multiply the size again at each call.
    if (blobProjector) blobProjector->scale = blobProjector->scale * thisEnemy->length;
}

void EnemyProperties::Init() {
    const bool isZombie = thisEnemy->stats.IsZombie();
    const GameMissionData* mission = Level::Mission();
    const HitBoxType wanted = mission ? mission->killType : HitBoxType::Any;
    // The unwanted organs go through this too, which takes away marks from an earlier mission.
    for (const HitBoxType organ : {HitBoxType::BrainShot, HitBoxType::HeartShot, HitBoxType::LungShot})
        MarkOrgan(organ, organ == wanted && thisEnemy->stats.IsTargetEnemy());

    // Stands in for types that HitBoxes doesn't list. organOf returns a reference to it, so it
    // must live as long as that is used.
    const HitBoxes::HitBox none;
    const auto organOf = [&](HitBoxType type) -> const HitBoxes::HitBox& {
        const HitBoxes::HitBox* found = HitBoxes::Get(type);
        return found ? *found : none;
    };
    for (const Ref<SRCMesh>& mesh : organHitboxes) {
        const HitBoxes::HitBox& organ = organOf(mesh->hitboxType);
        mesh->Init(organ.GetModifier(isZombie), organ.GetGoldBonus(isZombie));
    }
    const auto worthOf = [&](HitBoxType type) -> DRCMesh::Worth {
        return {organOf(type).GetModifier(isZombie), organOf(type).GetGoldBonus(isZombie)};
    };
    skinnedMeshHitbox->Init(worthOf(HitBoxType::BodyShot), worthOf(HitBoxType::HeadShot));
    // Only now, since the order depends on the damage modifiers, which the organs are given above.
    SortOrgans(wanted);

    outlineEnabled = true;
    SetShader(&SceneShaders::baseDinoShader);
    bodyRenderer->values.Remove("heat");
    // Heat vision may already be on when this animal is set up, so the organs take over its
    // present state.
    if (global<GlobalShaderValues>().IsOn("INFRA_ON")) InfraOn();
    else InfraOff();
}

void EnemyProperties::SortOrgans(HitBoxType wanted) {
    // The wanted organ comes first, the others by falling modifier: with lung 2 wanted, brain 5
    // and heart 3, the order is lung, brain, heart.
    std::ranges::sort(organHitboxes, [&](const Ref<SRCMesh>& a, const Ref<SRCMesh>& b) {
        const bool isA = a->hitboxType == wanted, isB = b->hitboxType == wanted;
        return isA != isB ? isA : a->damageModifier > b->damageModifier;
    });
}

void EnemyProperties::MarkOrgan(HitBoxType organ, bool isWanted) {
    const Ref<MeshRenderer> shown = GetHitBoxRenderer(organ);
    if (!shown) return;
    for (const auto& [value, colour] : {std::pair("_RimCol", "wantedOrgan"), {"_RimCol2", "wantedOrganEdge"}}) {
        if (isWanted) shown->values.Set(value, NamedColour(colour));
        else shown->values.Remove(value);
    }
}

// The body is always first, then the organs as SortOrgans left them. Each call builds a new list,
// so changing it doesn't change the animal.
std::vector<Ref<DRCM>> EnemyProperties::GetOrderedHitboxes() const {
    std::vector<Ref<DRCM>> all{skinnedMeshHitbox};
    all.insert(all.end(), organHitboxes.begin(), organHitboxes.end());
    return all;
}

Ref<DRCM> EnemyProperties::GetBodyHitBox() const { return skinnedMeshHitbox; }

Ref<MeshRenderer> EnemyProperties::GetHitBoxRenderer(HitBoxType selectedOrgan) const {
    for (const Ref<SRCMesh>& organ : organHitboxes)
        if (organ->hitboxType == selectedOrgan) return organ->Owner().Get<MeshRenderer>();
    return nullptr;
}

Ref<Object> EnemyProperties::GetHitBoxTransform(HitBoxType selectedOrgan) const {
    switch (selectedOrgan) {
    case HitBoxType::HeadShot: return hitboxFocusPoints.at(0);
    case HitBoxType::BrainShot: return hitboxFocusPoints.at(1);
    case HitBoxType::LungShot: return hitboxFocusPoints.at(3);
    // The heart also serves for every type without a point of its own, such as a body shot.
    default: return hitboxFocusPoints.at(2);
    }
}

// A volume, not a length: a box of 2 by 1.5 by 4 m gives 12.
float EnemyProperties::GetBoundSize() const {
    const Vec3 size = bodyRenderer->WorldBounds().Size();
    return size.x * size.y * size.z;
}

bool EnemyProperties::IsInPicture() const { return bodyRenderer->IsVisible(); }

void EnemyProperties::BecameVisible() {
    isVisible = true;
    // Tilts the model to the slope at once; EnemyMovement would otherwise turn it there slowly in
    // full view. An animal in a showcase isn't changed by this.
    if (thisEnemy && thisEnemy->em) thisEnemy->em->RaycastFast(false);
}

void EnemyProperties::BecameInvisible() {
    const float now = float(global<Clock>().realTime);
    // Measured from the last time noted: after 10.0 s, a loss of sight at 10.3 s isn't noted, one
    // at 10.6 s is.
    if (now - visibilityTimeChange > 0.5f) visibilityTimeChange = now;  // else it flickers at the edge of the picture
    isVisible = false;
}

void EnemyProperties::EnableOutline() {
    // After LockOutline the plain shader stays, yet the animal still counts as detected.
    SetShader(outlineEnabled ? &SceneShaders::baseOutlinedDinoShader : &SceneShaders::baseDinoShader);
    detected = true;
}

void EnemyProperties::DisableOutline() {
    SetShader(&SceneShaders::baseDinoShader);
    detected = false;
}

// Takes a pointer to a member, so that the name is read from the scene's current shaders at each
// call. Without them the skin stays as it is, and a name that is already set isn't written again.
void EnemyProperties::SetShader(std::string SceneShaders::* shader) {
    const auto shaders = SceneShaders::Instance();
    if (!shaders) return;
    std::string& skin = bodyRenderer->OwnMaterial(bodyMatNo).shader;
    if (skin != (*shaders).*shader) skin = (*shaders).*shader;
}

// Lasts until the next Init, which allows the outline again.
void EnemyProperties::LockOutline() {
    outlineEnabled = false;
    DisableOutline();
}

void EnemyProperties::InfraOn() { ShowOrgans(true); }
void EnemyProperties::InfraOff() { ShowOrgans(false); }

void EnemyProperties::LoseWarmth() { bodyRenderer->values.Set("heat", 0.3f); }

void EnemyProperties::ShowOrgans(bool areShown) {
    for (const Ref<SRCMesh>& organ : organHitboxes) organ->renderComponent->SetEnabled(areShown);
}

// At most one kind of shadow is on: each of the three methods sets both the cast shadow and the
// blob, if there is one.
void EnemyProperties::EnableShadows() {
    switch (GameQuality::GetShadows()) {
    case GameQuality::Shadows::None: return DisableShadows();
    case GameQuality::Shadows::Blob: return EnableBlobShadows();
    case GameQuality::Shadows::Realtime: return EnableRealTimeShadows();
    }
}

void EnemyProperties::EnableRealTimeShadows() {
    bodyRenderer->castsShadow = true;
    if (blobProjector) blobProjector->SetActive(false);
}
void EnemyProperties::EnableBlobShadows() {
    bodyRenderer->castsShadow = false;
    if (blobProjector) blobProjector->SetActive(true);
}
void EnemyProperties::DisableShadows() {
    bodyRenderer->castsShadow = false;
    if (blobProjector) blobProjector->SetActive(false);
}

void EnemyProperties::ShowHitParticles(const DRCHitInfo& hitPoint) {
    // Under water the previous cloud goes back first, so this animal keeps hold of one at most.
    if (Level::IsUnderwater()) ReleasePooledObjects();
    const Ref<PoolObject> blood = GamePrefabHolder::GetPoolableObject(PoolableObject::Blood, hitPoint.hitPoint);
    if (!blood) return;
    blood->Owner().SetRotation(Quat::Looking(hitPoint.hitNormal));
    for (const Ref<Particles>& particles : blood->Owner().GetAllBelow<Particles>(true)) {
        particles->growth = GrowthFromAfar(hitPoint.hitPoint);
        if (Level::IsUnderwater()) particles->pull = {}, particles->drag = 0.99f;  // it drifts there
    }
    if (!Level::IsUnderwater()) return;
    // The cloud moves along with the animal. ReleasePooledObjects also knows by this parent
    // whether it is still its own.
    blood->Owner().SetParent(thisEnemy->dinoCenter);
    underwaterBlood = blood;
}

void EnemyProperties::ReleasePooledObjects() {
    const bool isOwn = underwaterBlood && underwaterBlood->Owner().Parent() == thisEnemy->dinoCenter;
    if (isOwn) underwaterBlood->ReturnToPool();  // else its pool has given it to another since
    // Forgotten in either case, so that a second call does nothing.
    underwaterBlood = nullptr;
}

}
