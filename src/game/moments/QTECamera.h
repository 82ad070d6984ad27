// The view of the close fight: past the hunter's shoulder and rifle at the head of the attacker. Its clips move the lens
// around him, and the place for the attacker's mouth and a lamp before his muzzle; a large head stays farther off.
#pragma once

#include "game/foundation/SingleInstances.h"

#include "engine/core/Maths.h"

namespace engine {
class Air;
class Camera;
class ClipPlayer;
class Particles;
}

namespace game {

class QTECamera : public SceneComponent<QTECamera> {
public:
    Ref<Object> muzzle, mouth;  // the mouth's place
    Ref<Camera> lens;

    void Enable(float headLength);  // takes over the picture
    void Disable();
    void Face(Vec3 attacker);  // turns all of it around the hunter
    void Show(const std::string& clip, float seconds);
    void Follow(Vec3 point);  // to be seen beside the muzzle
    void Jolt();              // a tap
    void SeeWithOwnEyes();    // the hunter's

protected:
    void LateFrame() override;

private:
    struct Light {
        Colour skyTop, horizon, shade;
        float sunGlow, fogDensity, exposure;
    };
    static Light LightOf(const Air& air);
    static void SetLight(Air& air, const Light& light);
    void Darken();
    void PlaceLens();

    Ref<Object> place;  // of the lens
    Ref<ClipPlayer> clips;
    Ref<Particles> spit, breath;  // of the attacker
    // By the clips:
    int bites = 0;        // how often its teeth have met
    float sway = 0;       // degrees
    float dusk = 0;       // how far the day has gone
    float flash = 1;      // how much brighter all is
    float lookShare = 1;  // of the way from the muzzle to what it follows, where it looks

    float setback = 0;  // metres from the muzzle: beside a large head the hunter's face is seen, too
    float jolt = 0;     // 1: a tap has just come
    float time = 0;
    Ref<Air> air;         // of the map
    float lampReach = 0;  // its own
    Light day{};
    Vec3 followed;
    DESCRIBED(QTECamera)
};

}
