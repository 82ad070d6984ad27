#include "game/content/AssetGPULoader.h"

#include "engine/core/Describe.h"
#include "engine/draw/Texture.h"

namespace game {

DESCRIBE(AssetGPULoader, Component) {}

void AssetGPULoader::Created() {
    constexpr int size = 32;
    activeCamera = Owner().Add<Camera>();
    activeCamera->SetEnabled(false);
    activeCamera->fieldOfView = 90;
    activeCamera->nearPlane = 1;
    activeCamera->target = Resource<Texture>(Texture::MakeTarget(size, size));
}

void AssetGPULoader::PreLoadObject(const Object& object) {
    const Vec3 from = object.Position() + Vec3{0, 0.5f, 5};
    Owner().SetPosition(from);
    Owner().SetRotation(Quat::Looking(object.Position() - from));
    activeCamera->farPlane = 10;
    activeCamera->Render();
}

void AssetGPULoader::PreLoadScene(Vec3 position, Vec3 rotation) {
    Owner().SetPosition(position);
    Owner().SetEuler(rotation);
    activeCamera->farPlane = 300;
    activeCamera->Render();
}

}
