// Things that burn away, by the shader "dissolve": when they are told to, clicked, or at once.
#include "engine/core/Random.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/input/Input.h"
#include "game/meshcast/TriangleTests.h"

#include <algorithm>

namespace game {

namespace {

// Each kind of burning calls Step once for a new power and passes it to Show for its materials.
// SetUp gives a material the shader and its look; whoever starts a new burn also puts sliceAmount
// back to 0.
class BurningAway : public Component {  // what the three have in common
protected:
    void SetUp(Material& material) const {
        material.shader = dissolveShader;
        material.values.Set("_DissolveEmissionColor", dissolveEmissionColor);
        material.values.Set("_DissolveEmissionThickness", -0.05f);
        if (dissolvePattern) material.values.Set("_DissolveTex", dissolvePattern);
        // A random offset lets two things with the same pattern burn in different places.
        material.values.Set("_DissolveOffset", Vec2{RandomReal(1, 10), RandomReal(1, 10)});
    }
    float Step() {  // the power that is left: below 0.2 nothing is seen
        sliceAmount -= dissolveSpeed * FrameTime();
        // A fresh burn begins near 0.65. At the default speed, stepped every frame, the power
        // loses about 0.078 a second and passes 0.2 when sliceAmount is near -0.574, after some
        // 5.7 seconds.
        return sliceAmount * 0.7833269f + 0.65f;
    }
    static void Show(Material& material, float power) {
        material.values.Set("_DissolvePower", power);
        material.castsShadow = power > 0.4f;  // a shadow is whole or none
    }

    std::string dissolveShader = "dissolve";
    Resource<Texture> dissolvePattern;  // grains when left out
    Colour dissolveEmissionColor{1, 0.5f, 0.15f, 1};
    float dissolveSpeed = 0.1f;
    float sliceAmount = 0;
    DESCRIBED(BurningAway)
};
DESCRIBE(BurningAway, Component) {
    FIELDS(dissolveShader, dissolvePattern, dissolveEmissionColor, dissolveSpeed);
    UNSAVED(sliceAmount);
}

constexpr float gone = 0.2f;

class Dissolve : public BurningAway {
public:
    void DissolveC() {
        Stop(burning);  // two at once would burn twice as fast
        burning = Start(Burn());
    }

protected:
    void Created() override {
        if (!_renderer) _renderer = Owner().Get<Renderer>();
    }

private:
    Sequence Burn() {
        if (!_renderer) co_return;
        // The larger count wins: no materials yet but a mesh of 3 parts gives 3, and with neither
        // there is still one to burn.
        const int count = std::max({int(_renderer->materials.size()), PartsOfMesh(), 1});
        for (int i = 0; i < count; ++i) SetUp(_renderer->OwnMaterial(i));
        sliceAmount = 0;
        // The 1 only lets the loop begin, as Step replaces it at once. The test comes after
        // showing, so the last power shown is below 0.2.
        for (float power = 1; power >= gone;) {
            power = Step();
            for (int i = 0; i < count; ++i) {
                Show(_renderer->OwnMaterial(i), power);
                co_await NextFrame();
            }
        }
    }

    int PartsOfMesh() const {  // whose materials its renderer takes once it is drawn
        const auto* still = dynamic_cast<const MeshRenderer*>(&*_renderer);
        const auto* moving = dynamic_cast<const SkinnedRenderer*>(&*_renderer);
        // Other kinds of renderer, and those without a mesh, count as 0 parts.
        const Resource<Mesh> mesh = still ? still->mesh : moving ? moving->mesh : nullptr;
        return mesh ? int(mesh->parts.size()) : 0;
    }

    Ref<Renderer> _renderer;  // none: the one beside it
    Run burning;
    DESCRIBED(Dissolve)
};
DESCRIBE(Dissolve, BurningAway) {
    FIELDS(_renderer);
    OPERATIONS(DissolveC);
}

class DissolveOnClick : public BurningAway {
protected:
    void Frame() override {
        const auto renderer = Owner().Get<Renderer>();
        // Clicks during a burn are ignored. Once it has ended, another click sets the material up
        // anew and burns from the start.
        if (!dissolve && IsClicked(*renderer)) {
            SetUp(renderer->OwnMaterial());
            sliceAmount = 0;
            dissolve = true;
        }
        if (!dissolve) return;
        const float power = Step();
        Show(renderer->OwnMaterial(), power);
        dissolve = power >= gone;
    }

private:
    static bool IsClicked(const Renderer& renderer) {
        // Without a main camera there is no view to cast the click from.
        if (!Camera::Main()) return false;
        return std::ranges::any_of(global<Input>().fingers, [&](const Finger& finger) {  // also the mouse
            // A click counts when the finger is lifted, and it is tested against the renderer's
            // bounding box, not its triangles.
            return finger.phase == Finger::Ended &&
                   FindWayTo(renderer.WorldBounds(), DRCRay::RayCastMouseClick(finger.at));
        });
    }

    bool dissolve = false;
    DESCRIBED(DissolveOnClick)
};
DESCRIBE(DissolveOnClick, BurningAway) { UNSAVED(dissolve); }

class DissolveOnSceneLoad : public BurningAway {  // its material must have the shader already
protected:
    // Burns from the first frame without SetUp. It runs on past 0.2 down to -0.5, about 14.7
    // seconds at the default speed, and then disables itself so that the material is no longer
    // touched.
    void Frame() override {
        constexpr float end = -0.5f;
        const float power = Step();
        Show(Owner().Get<Renderer>()->OwnMaterial(), power);
        if (power < end) SetEnabled(false);
    }
    DESCRIBED(DissolveOnSceneLoad)
};
DESCRIBE(DissolveOnSceneLoad, BurningAway) {}

}

}
