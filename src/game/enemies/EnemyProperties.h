// The body of an animal: what shots hit of it, where cameras look at it, and how it is shown when it is aimed at, seen
// by heat, or marked as a target. It finds what it needs below its object: a DRCMesh on the skin, an SRCMesh on each
// organ, and the nodes focus_head, focus_brain, focus_heart and focus_lung.
#pragma once

#include "game/audiovisual/InfraMatChanger.h"
#include "game/content/HitBoxType.h"
#include "game/foundation/ObjectPool.h"

namespace engine {
class MeshRenderer;
class SkinnedRenderer;
}

namespace game {

class DRCM;
class DRCMesh;
class NavPointEnemyController;
class SRCMesh;
class SceneShaders;
struct DRCHitInfo;

class EnemyProperties : public Component, public InfraMatChanger {
public:
    void Init();  // for one spawn, when its statistics stand

    // What is hit.
    std::vector<Ref<DRCM>> GetOrderedHitboxes() const;  // the skin, the demanded organ, then the dearest first
    Ref<DRCM> GetBodyHitBox() const;
    Ref<MeshRenderer> GetHitBoxRenderer(HitBoxType selectedOrgan) const;  // of the inner organs
    Ref<Object> GetHitBoxTransform(HitBoxType selectedOrgan) const;       // to look at; the heart's for the body
    float GetBoundSize() const;                                           // volume of the box around the body

    // Whether any camera has it in its picture.
    bool IsVisible() const { return isVisible; }  // or it has never been in one
    bool IsInPicture() const;
    float GetTimeVisible() const { return visibilityTimeChange; }  // when it went out of sight, in real seconds
    void BecameVisible();
    void BecameInvisible();

    // Aimed at: with an outline, unless that is locked.
    void EnableOutline();
    void DisableOutline();
    void LockOutline();
    void UnlockOutline() { outlineEnabled = true; }
    bool IsDetected() const { return detected; }

    // Heat vision shows the organs.
    void InfraOn() override;
    void InfraOff() override;
    void LoseWarmth();  // it is dead: thermal vision shows the difference

    void EnableShadows();  // of the kind that the options want
    void EnableRealTimeShadows();
    void EnableBlobShadows();
    void DisableShadows();

    void ShowHitParticles(const DRCHitInfo& hitPoint);
    void ReleasePooledObjects();

private:
    void Created() override;
    void SetShader(std::string SceneShaders::* shader);
    void ShowOrgans(bool areShown);
    void MarkOrgan(HitBoxType organ, bool isWanted);
    void SortOrgans(HitBoxType wanted);

    Ref<DRCMesh> skinnedMeshHitbox;
    std::vector<Ref<SRCMesh>> organHitboxes;
    std::vector<Ref<Object>> hitboxFocusPoints;  // head, brain, heart, lung
    Ref<SkinnedRenderer> bodyRenderer;
    int bodyMatNo = 0;          // which of its materials is the skin, that gets the outline
    Ref<Object> blobProjector;  // so large as for an animal of one metre; may be left out
    bool outlineEnabled = true;
    bool detected = false;
    bool isVisible = true;
    float visibilityTimeChange = 0;
    Ref<NavPointEnemyController> thisEnemy;
    Ref<PoolObject> underwaterBlood;
    DESCRIBED(EnemyProperties)
};

}
