#include "game/content/AssetGPULoader.h"

#include "engine/core/Describe.h"
#include "engine/draw/Material.h"
#include "engine/draw/Screen.h"

namespace game {

DESCRIBE(AssetGPULoader, Component) {}

void AssetGPULoader::Created() {
    constexpr int size = 32;
    lamp = Owner().Add<Lamp>();
    lamp->SetEnabled(false);
    activeCamera = Owner().Add<Camera>();
    activeCamera->SetEnabled(false);
    activeCamera->fieldOfView = 90;
    activeCamera->nearPlane = 1;
    activeCamera->target = Texture::MakeTarget(size, size, true, global<Screen>().Samples());  // as play is drawn
}

// Shaders differ where lamps are, and the first one may be the fire of a shot. They differ by heat, too.
void AssetGPULoader::Render(bool isLit) {
    lamp->SetEnabled(isLit);
    global<Screen>().isPreparing = true;
    activeCamera->Render();
    global<Screen>().isPreparing = false;
}

void AssetGPULoader::RenderHeat() {
    auto& values = global<GlobalShaderValues>();
    values.Switch("INFRA_ON", true);
    Render(false);
    values.Switch("INFRA_ON", false);
}

void AssetGPULoader::PreLoadObject(const Object& object) {
    const Vec3 from = object.Position() + Vec3{0, 0.5f, 5};
    Owner().SetPosition(from);
    Owner().SetRotation(Quat::Looking(object.Position() - from));
    activeCamera->farPlane = 10;
    auto& values = global<GlobalShaderValues>();
    const bool isHeat = values.IsOn("INFRA_ON");  // the hunter may be looking by heat just now
    RenderHeat();
    Render(true);
    Render(false);
    values.Switch("INFRA_ON", isHeat);
}

Sequence AssetGPULoader::PreLoadScene(Vec3 position, Vec3 rotation) {
    Owner().SetPosition(position);
    Owner().SetEuler(rotation);
    activeCamera->farPlane = 300;
    RenderHeat();
    for (const bool isLit : {true, false}) {
        co_await NextFrame();
        Render(isLit);
    }
}

}
