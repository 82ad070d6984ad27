// Draws an object, or what is seen from a place, once into a tiny picture, so that the graphics card holds its meshes,
// textures and shaders before they first appear.
#pragma once

#include "engine/draw/Camera.h"
#include "game/foundation/SingleInstances.h"

namespace game {

class AssetGPULoader : public PersistentComponent<AssetGPULoader> {
public:
    void PreLoadObject(const Object& object);
    Sequence PreLoadScene(Vec3 position, Vec3 rotation);  // in degrees; takes three frames

    Ref<Camera> activeCamera;

protected:
    void Created() override;

private:
    void Render(bool isLit);
    void RenderHeat();

    Ref<Lamp> lamp;
    DESCRIBED(AssetGPULoader)
};

}
