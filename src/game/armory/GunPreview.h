// A rifle as others see it: in the hero's hands, with its scope and the flash of its muzzle.
#pragma once

#include "engine/core/Object.h"
#include "game/Precompiled.h"

namespace engine {
class ClipPlayer;
class Particles;
class Renderer;
}

namespace game {

class Scope;

class GunPreview : public Component {
public:
    Ref<Object> weaponHolder;      // follows the aim; the first-person gun hangs on it
    Ref<ClipPlayer> aimAnimation;  // one clip for all pitches
    Ref<Object> barrelEnd;

    void SetScope(int scopeID, int scopeSlot);
    void RunScopeUpgradeAnim(int scopeID, int scopeSlot);  // the old one leaves, the new one comes down onto its rail
    bool HasScope(int scopeID, int scopeSlot) const { return currentScopeID == scopeID && currentSlot == scopeSlot; }
    void SetVisible(bool isVisible);  // not what hangs on it
    void EnableScope() { ShowScope(true); }
    void DisableScope() { ShowScope(false); }

    void PrepareParticles();
    void PlayKillCamMuzzle();
    void StopKillCamParticles();
    Ref<Particles> SpawnQTEParticles();  // the flash of a shot in a close fight; none where nobody attacks
    Ref<Particles> TakeQTEParticles() { return std::exchange(closeCombatParticles, nullptr); }

protected:
    void Created() override;
    void Disabled() override;

private:
    Sequence ExchangeScopes();
    void EndUpgradeAnim();
    void ShowScope(bool isShown);

    std::vector<Ref<Object>> scopeSlots;   // by slot
    std::vector<Ref<Renderer>> renderers;  // of the gun itself
    Ref<Scope> scope, oldScope;
    int currentScopeID = -1, currentSlot = -1;
    bool isExchanging = false;
    Ref<Object> glint;  // of a new scope
    Ref<ClipPlayer> killCamMuzzle;
    Ref<Particles> closeCombatParticles;
    DESCRIBED(GunPreview)
};

}
