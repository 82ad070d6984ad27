#include "game/armory/GunStage.h"

#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Camera.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/player/OwnedGunData.h"
#include "game/weapons/WeaponStats.h"

namespace game {

DESCRIBE(GunStage, BaseCameraFocus) {}

namespace {

struct GunPictures {
    Dictionary<int, Resource<Sprite>> byGun;
};

Ref<Object> MakeGun(int gunID, int scope, int scopeSlot, const Ref<Object>& place) {
    const Ref<Object> original = global<Scenes>().FindTemplate("PostGameWeapon" + std::to_string(gunID));
    if (!original) return nullptr;
    const Ref<Object> gun = Copy(original->FindChild("rifle/Model"), place);
    const Ref<Object> rail = gun->FindChild("rifle/scope_mount");
    const Ref<Object> mount = rail->FindChild("Scope" + std::to_string(scopeSlot));
    const std::string lens = "Scope" + std::to_string(std::max(scope, 1)) + "/Scope";
    if (const Ref<Object> model = global<Scenes>().FindTemplate(lens)) {
        const Ref<Object> fitted = Copy(model, rail);
        if (mount) fitted->at = fitted->at + mount->at;
    }
    gun->SetLayerOfAll(place->layer);
    return gun;
}

}

void GunStage::ShowGun(const OwnedGunData& gun) {
    const int order = GameDataHolder::GetGun(gun.weaponType, gun.gunID)->gunOrder;
    const int scope = gun.GetScopeNo(), slot = WeaponStats::GetScopeSlot(gun.scopeUpgradeLvl.GetLevel());
    ChangeItem(order);
    Shown& shown = guns[order];
    if (shown.model && scope == shown.scopeID && slot == shown.scopeSlot) return;
    const bool isNewScope = shown.model != nullptr;
    if (isNewScope) shown.model->Destroy();
    shown = {MakeGun(gun.gunID, scope, slot, Stand(order)->FindChild("Gun")), scope, slot};
    if (!isNewScope) return;
    fitted = shown.model->FindChild("rifle/scope_mount/Scope");
    fittedAt = fitted->at;
    fittedTime = 0;
}

// A new scope comes down onto its rail.
void GunStage::Frame() {
    BaseCameraFocus::Frame();
    if (!fitted) return;
    constexpr float time = 0.6f, height = 0.12f;
    fittedTime = std::min(fittedTime + FrameTime() / time, 1.0f);
    fitted->at = fittedAt + Vec3{0, height * (1 - EaseBlend(0, 1, fittedTime)), 0};
    if (fittedTime == 1) fitted = nullptr;
}

Resource<Sprite> GunStage::TakePicture(int gunID) {
    Resource<Sprite>& picture = global<GunPictures>().byGun[gunID];
    if (picture) return picture;
    const Ref<Object> place = Copy(global<Scenes>().FindTemplate("menu/GunPicture"));
    MakeGun(gunID, 1, 0, place->FindChild("Gun"));
    const Ref<Camera> camera = place->FindChild("Camera")->Get<Camera>();
    camera->target = Texture::MakeTarget(552, 162);
    camera->Render();
    place->SetActive(false);
    place->Destroy();
    return picture = Sprite::Make(camera->target);
}

}
