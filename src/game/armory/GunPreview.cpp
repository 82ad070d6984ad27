#include "game/armory/GunPreview.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Particles.h"
#include "game/weapons/WeaponShootHelper.h"

namespace game {

DESCRIBE(GunPreview, Component) { FIELDS(weaponHolder, aimAnimation, barrelEnd, scopeSlots); }

void GunPreview::SetScope(int scopeID, int scopeSlot) {
    if (scope && currentScopeID == scopeID) return;
    if (scope) scope->Owner().Destroy();
    scope = WeaponShootHelper::MakeScope(scopeID, scopeSlots.at(std::size_t(scopeSlot)));
    currentScopeID = scopeID;
}

void GunPreview::ShowScope(bool isShown) {
    if (scope) scope->Owner().SetActive(isShown);
}

std::vector<Ref<Renderer>> GunPreview::GetRenderers() const {
    std::vector<Ref<Renderer>> all = Owner().GetAllBelow<Renderer>(true);
    std::erase_if(all, [](const Ref<Renderer>& renderer) { return bool(renderer->Owner().GetAbove<Scope>()); });
    return all;
}

void GunPreview::PrepareParticles() {
    if (killCamMuzzle) return;
    if (const auto original = global<Scenes>().FindTemplate("MuzzleFlash"))
        killCamMuzzle = Copy(original, barrelEnd)->Get<Particles>();
}

void GunPreview::PlayKillCamMuzzle() {
    PrepareParticles();
    if (killCamMuzzle) killCamMuzzle->Play();
}

void GunPreview::StopKillCamParticles() {
    if (killCamMuzzle) killCamMuzzle->Stop();
}

}
