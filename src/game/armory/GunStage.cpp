/*
 * Puts copies of rifles on stands and takes still pictures of them, both by way of MakeGun. A
 * stand keeps its rifle under the gun's order, and later calls of ShowGun only change the scope.
 * Pictures are shared by gun, scope and slot for as long as somebody holds them.
 */
#include "game/armory/GunStage.h"

#include "engine/core/Background.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/program/Device.h"
#include "game/armory/GunPreview.h"
#include "game/audiovisual/ModelPictures.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/foundation/Constants.h"
#include "game/player/OwnedGunData.h"
#include "game/player/WeaponStats.h"

namespace game {

DESCRIBE(GunStage, BaseCameraFocus) {}

namespace {

// Weak pointers: the list keeps no picture alive, and one that nobody holds any more is taken
// anew.
struct GunPictures {
    Dictionary<int, std::weak_ptr<Sprite>> known;  // by gun, scope and its place
    int screenHeight = 0;                          // that they were taken for
};

}

static Ref<Object> FindGun(int gunID) {
    return global<Scenes>().FindTemplate("PostGameWeapon" + std::to_string(gunID));
}

void GunStage::Prepare() {
    // The result is dropped; only the loading matters. The ID is copied, as the task may run after
    // the loop has moved on.
    for (const auto& [gunID, gun] : global<GameDataHolder>().sniperRifles)
        RunInBackground([id = gunID] { FindGun(id); });
}

Ref<GunPreview> GunStage::MakeGun(int gunID, int scope, int scopeSlot, const Ref<Object>& place) {
    const Ref<Object> original = FindGun(gunID);
    if (!original) return nullptr;
    const Ref<Object> gun = Copy(original, place);
    gun->at = {};  // the place alone tells where it stands
    gun->turn = {};
    gun->scale = {1, 1, 1};
    // Must come before SetScope, because a new scope takes its layer from its mount.
    gun->SetLayerOfAll(place->layer);
    const Ref<GunPreview> preview = gun->Get<GunPreview>();
    preview->SetScope(scope, scopeSlot);
    return preview;
}

void GunStage::ShowGun(const OwnedGunData& gun) {
    const int order = GameDataHolder::GetGun(gun.weaponType, gun.gunID)->gunOrder;
    const int scope = gun.GetScopeNo(), slot = WeaponStats::GetScopeSlot(gun.scopeUpgradeLvl.GetLevel());
    // Asked before ChangeItem, which may change the answer. Only a rifle that was already in view
    // plays the exchange of its scope.
    const bool wasSeen = IsSeen(order);  // what came meanwhile is found in its place
    ChangeItem(order);
    Ref<GunPreview>& shown = guns[order];
    if (!shown) shown = MakeGun(gun.gunID, scope, slot, Stand(order)->FindChild("Gun"));
    else if (wasSeen && !shown->HasScope(scope, slot)) shown->RunScopeUpgradeAnim(scope, slot);
    else shown->SetScope(scope, slot);
}

Resource<Sprite> GunStage::TakePicture(int gunID) {
    const Gun* gun = GameDataHolder::GetGun(WeaponType::SniperRifle, gunID);
    return gun ? TakePicture(gunID, gun->GetScopeNo(1), WeaponStats::GetScopeSlot(1)) : nullptr;
}

Resource<Sprite> GunStage::TakePicture(const OwnedGunData& gun) {
    return TakePicture(gun.gunID, gun.GetScopeNo(), WeaponStats::GetScopeSlot(gun.scopeUpgradeLvl.GetLevel()));
}

Resource<Sprite> GunStage::TakePicture(int gunID, int scope, int slot) {
    GunPictures& pictures = global<GunPictures>();
    const int height = global<Device>().height;
    // Stores the new height and compares the old one in one go; pictures of another sharpness are
    // forgotten.
    if (std::exchange(pictures.screenHeight, height) != height) pictures.known = {};
    // Gun 7 with scope 12 in slot 1 gives 71201. Scope and slot must stay below 100, or two keys
    // could meet.
    std::weak_ptr<Sprite>& known = pictures.known[gunID * 10000 + scope * 100 + slot];
    if (const auto picture = known.lock()) return picture;
    const auto makePlace = [=] {
        const Ref<Object> place = Copy(global<Scenes>().FindTemplate("menu/GunPicture"));
        MakeGun(gunID, scope, slot, place->FindChild("Gun"));
        return place;
    };
    constexpr Vec2 size{552, 162};
    // On a screen as high as the canvas this is 1.5, so the picture has 828 by 243 pixels.
    const float sharpness = float(height) / Constants::canvasScalerHeight * 1.5f;
    const std::shared_ptr<Sprite> picture =
        Sprite::Make(ModelPictures::Take(makePlace, int(size.x * sharpness), int(size.y * sharpness)));
    // Shown at the canvas size whatever its pixels, so more of them make it sharper, not larger.
    picture->size = size;
    known = picture;
    return picture;
}

}
