#include "game/armory/GunStage.h"

#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Camera.h"
#include "engine/program/Device.h"
#include "game/player/OwnedGunData.h"

namespace game {

DESCRIBE(GunStage, Component) {}

void GunStage::SetShown(bool isShown) {
    if (!stage) stage = Copy(global<Scenes>().FindTemplate("menu/ArmoryStage"));
    stage->SetActive(isShown);
    SetEnabled(isShown);
}

void GunStage::Destroyed() {
    if (stage) stage->Destroy();
}

namespace {

struct GunPictures {
    Dictionary<int, Resource<Sprite>> byGun;
};

Ref<Object> MakeGun(int gunID, int scope, const Ref<Object>& place) {
    const Ref<Object> original = global<Scenes>().FindTemplate("PostGameWeapon" + std::to_string(gunID));
    if (!original) return nullptr;
    const Ref<Object> gun = Copy(original->FindChild("rifle/Model"), place);
    if (const Ref<Object> lens = global<Scenes>().FindTemplate("Scope" + std::to_string(std::max(scope, 1)) + "/Scope"))
        Copy(lens, gun->FindChild("rifle/scope_mount"));
    gun->SetLayerOfAll(place->layer);
    return gun;
}

}

void GunStage::ShowGun(const OwnedGunData& gun) {
    const int scope = gun.GetScopeNo();
    if (gunModel && gun.gunID == shownGun && scope == shownScope) return;
    shownGun = gun.gunID;
    shownScope = scope;
    if (gunModel) gunModel->Destroy();
    gunModel = MakeGun(shownGun, scope, stage->FindChild("Stand/Gun"));
}

Resource<Sprite> GunStage::TakePicture(int gunID) {
    Resource<Sprite>& picture = global<GunPictures>().byGun[gunID];
    if (picture) return picture;
    const Ref<Object> place = Copy(global<Scenes>().FindTemplate("menu/GunPicture"));
    MakeGun(gunID, 1, place->FindChild("Gun"));
    const Ref<Camera> camera = place->FindChild("Camera")->Get<Camera>();
    camera->target = Texture::MakeTarget(552, 162);
    camera->Render();
    place->SetActive(false);
    place->Destroy();
    return picture = Sprite::Make(camera->target);
}

// Narrow screens see the rifle whole too.
void GunStage::FitView() const {
    constexpr float widest = 16 / 9.0f, fieldOfView = 34;
    const Device& device = global<Device>();
    const float aspect = float(device.width) / float(device.height);
    stage->FindChild("StageCamera")->Get<Camera>()->fieldOfView = fieldOfView * std::max(1.0f, widest / aspect);
}

void GunStage::Dragged(const Touch& touch) {
    untouched = 0;
    const Ref<Object> stand = stage->FindChild("Stand");
    stand->turn = Quat::About({0, 1, 0}, -touch.moved.x * 0.4f) * stand->turn;
}

void GunStage::Frame() {
    FitView();
    constexpr float rest = 2, speed = 12;  // degrees a second
    if ((untouched += FrameTime()) < rest) return;
    const Ref<Object> stand = stage->FindChild("Stand");
    stand->turn = Quat::About({0, 1, 0}, speed * FrameTime()) * stand->turn;
}

}
