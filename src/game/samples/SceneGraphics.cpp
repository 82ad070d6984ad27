// How single things of a scene are drawn, set by the scene itself.
#include "engine/draw/Light.h"
#include "engine/draw/Renderer.h"
#include "game/foundation/SingleInstances.h"

namespace game {

namespace {

class SceneGraphics : public SceneComponent<SceneGraphics> {  // its lamp goes on and off
public:
    void EnableRealTimeLight() { realtimeLight->SetEnabled(true); }
    void DisableRealTimeLight() { realtimeLight->SetEnabled(false); }

private:
    Ref<Lamp> realtimeLight;
    DESCRIBED(SceneGraphics)
};
DESCRIBE(SceneGraphics, Component) {
    FIELDS(realtimeLight);
    OPERATIONS(EnableRealTimeLight, DisableRealTimeLight);
}

class SceneObject : public Component {
public:
    void ChangeMesh(const std::string& mesh) {
        if (const auto renderer = Owner().Get<MeshRenderer>()) renderer->mesh = Resource<Mesh>(mesh);
    }
    void ChangeMaterial(const std::string& material) {
        if (const auto renderer = Owner().Get<Renderer>()) renderer->materials = {Resource<Material>(material)};
    }
    DESCRIBED(SceneObject)
};
DESCRIBE(SceneObject, Component) { OPERATIONS(ChangeMesh, ChangeMaterial); }

class RenderQueue : public Component {  // later than others, or before them: higher is later
protected:
    void Enabled() override { Owner().Get<Renderer>()->OwnMaterial().queue = queue; }

private:
    int queue = 3002;
    DESCRIBED(RenderQueue)
};
DESCRIBE(RenderQueue, Component) { FIELDS(queue); }

class RenderQueueShared : public Component {  // the same for all that share its material, which must be named
protected:
    void Enabled() override {
        for (const Resource<Material>& material : Owner().Get<Renderer>()->materials)
            if (material) material->queue = queue;
    }

private:
    int queue = 3002;
    DESCRIBED(RenderQueueShared)
};
DESCRIBE(RenderQueueShared, Component) { FIELDS(queue); }

class LightmapSetter : public Component {  // the baked light of another thing, for one that takes its place
public:
    enum class LightmapSettingsSource { Own, Other };

protected:
    void Enabled() override {
        if (lightmapSource == LightmapSettingsSource::Own) return;
        const auto renderer = Owner().Get<Renderer>();
        renderer->lightMap = lightmapIndex;
        renderer->lightPart = lightmapScaleOffset;
    }

private:
    LightmapSettingsSource lightmapSource = LightmapSettingsSource::Own;
    int lightmapIndex = -1;
    Vec4 lightmapScaleOffset{1, 1, 0, 0};
    DESCRIBED(LightmapSetter)
};
ENUM_NAMES(LightmapSetter::LightmapSettingsSource, Own, Other)
DESCRIBE(LightmapSetter, Component) { FIELDS(lightmapSource, lightmapIndex, lightmapScaleOffset); }

}

}
