// What a shot, a reload and a zoom look and sound like, and how the gun leaves the picture and comes back.
#pragma once

#include "engine/core/Object.h"
#include "engine/core/SharedEvent.h"
#include "game/Precompiled.h"

namespace engine {
class ClipPlayer;
class Particles;
class SoundSource;
}

namespace game {

enum class LutAnimTypes;

struct ZoomAnimPosHelper {  // of the gun's camera holder, for one place of the scope
    Vec3 unzoomed, zoomed;
    float startScale = 0.8f;  // of the scope's ring when it begins to open
    DESCRIBED(ZoomAnimPosHelper)
};

class WeaponEffects : public Component {
public:
    struct Events {                 // global<WeaponEffects::Events>()
        SharedEvent<float> onShot;  // how loudly the place answers it
    };

    Ref<Object> barrelEnd;
    Ref<SoundSource> shootAS, reloadAS, zoomAS;
    float echo = 1;  // of its shots, against a common rifle's

    void Init();
    void ShootEffect(float playbackSpeed, bool isZoomed);
    void PlayShootSound();  // alone: so it is heard in a close fight
    void PlayZoomSound();
    void PlayReloadSound(float speed, float from = 0);  // in seconds
    void PlayPutDownAnim();
    void ForceWeaponDown();
    void PlayPutUpAnim();
    void ResetToDefault();
    float GetMinimalScale(int scopeIndex) const;
    void ReparentParticles(const Ref<Particles>& smoke);  // of a shot that was seen from beside; it soon goes
    void SetBlendAmount(int scopeIndex, float amount);    // 0 unzoomed, 1 zoomed

private:
    void BlendColours(float part);  // of the shot's colours
    void EndColours();
    void Created() override;
    Ref<Particles> LoadParticles(const std::string& name, int layer) const;
    Sequence HoldSmoke(Ref<Particles> smoke);

    Ref<ClipPlayer> putGunDownAnimation;
    Ref<Object> gunCamHolder;
    std::vector<ZoomAnimPosHelper> zoomHelpers;  // by scope slot
    Ref<Particles> shootParticles, shootParticlesZoom;
    float reloadPitch = 1;          // its sound's own
    LutAnimTypes shotColours = {};  // others when an animal is aimed at
    Run blending;                   // to them and back
    DESCRIBED(WeaponEffects)
};

}
