/*
 * Mounts scopes on a rifle model and plays the flashes at its muzzle. SetScope swaps at once;
 * RunScopeUpgradeAnim puts the old scope aside, lets SetScope make the new one and then runs a
 * sequence in which both exist. isExchanging marks that time, so that EndUpgradeAnim can bring a
 * broken-off exchange to its end state. The flashes are copied to barrelEnd when first needed and
 * kept for later shots.
 */
#include "game/armory/GunPreview.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Particles.h"
#include "engine/draw/Renderer.h"
#include "game/armory/Scope.h"
#include "game/audiovisual/SoundManager.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"

namespace game {

DESCRIBE(GunPreview, Component) { FIELDS(weaponHolder, aimAnimation, barrelEnd, scopeSlots); }

void GunPreview::SetScope(int scopeID, int scopeSlot) {
    // Without a scope the numbers alone don't count: the same scope is made again if it was set
    // aside or couldn't be made before.
    if (scope && HasScope(scopeID, scopeSlot)) return;
    if (scope) scope->Owner().Destroy();
    scope = Scope::Make(scopeID, scopeSlots.at(std::size_t(scopeSlot)));
    currentScopeID = scopeID;
    currentSlot = scopeSlot;
}

void GunPreview::RunScopeUpgradeAnim(int scopeID, int scopeSlot) {
    EndUpgradeAnim();
    // Set aside first, or SetScope would destroy the old scope before it can be seen leaving.
    oldScope = std::exchange(scope, nullptr);
    SetScope(scopeID, scopeSlot);
    if (oldScope && scope) Start(ExchangeScopes());
}

Sequence GunPreview::ExchangeScopes() {
    constexpr float time = 0.4f, height = 0.14f;
    // The offset runs along the model's own y axis, turned into the space of its mount.
    const auto lift = [](Object& model, float part) {
        model.at = model.turn * Vec3{0, height * EaseBlend(0, 1, part), 0};
    };
    isExchanging = true;
    SoundManager::Play("GunUpgrade");
    scope->Owner().SetActive(false);
    for (float part = 0; part < 1; part += FrameTime() / time) {
        lift(oldScope->Owner(), part);
        // Full size for the first half, then down to nothing: at part 0.75 it is 0.5.
        const float size = std::min(2 - 2 * part, 1.0f);
        oldScope->Owner().scale = {size, size, size};
        co_await NextFrame();
    }
    oldScope->Owner().Destroy();
    scope->Owner().SetActive(true);
    for (float part = 1; part > 0; part -= FrameTime() / time) {
        lift(scope->Owner(), part);
        co_await NextFrame();
    }
    // The loop ends before it draws part 0, so the exact place is set here.
    scope->Owner().at = {};
    isExchanging = false;
    const Ref<Object> original = global<Scenes>().FindTemplate("ScopeInEffects");
    if (!original) co_return;
    glint = Copy(original, scope->effectsHolder);
    glint->SetLayerOfAll(Owner().layer);
}

// An exchange that is cut short leaves the new scope in its place.
void GunPreview::EndUpgradeAnim() {
    if (!std::exchange(isExchanging, false)) return;
    // The sequence must stop before the old scope goes, since it still moves it.
    StopAll();
    if (oldScope) oldScope->Owner().Destroy();
    scope->Owner().at = {};
    ShowScope(true);
}

void GunPreview::Disabled() {
    StopKillCamParticles();
    EndUpgradeAnim();
    if (glint) glint->Destroy();  // or it would play again whenever the rifle is shown
}

void GunPreview::ShowScope(bool isShown) {
    if (scope) scope->Owner().SetActive(isShown);
}

// Gathered once, so a scope mounted later isn't among them and SetVisible switches it separately.
void GunPreview::Created() { renderers = Owner().GetAllBelow<Renderer>(true); }

void GunPreview::SetVisible(bool isVisible) {
    for (const Ref<Renderer>& renderer : renderers) renderer->SetEnabled(isVisible);
    ShowScope(isVisible);
}

void GunPreview::PrepareParticles() {
    const auto attach = [&](const char* name) {
        const Ref<Object> original = global<Scenes>().FindTemplate(name);
        return original ? Copy(original, barrelEnd) : nullptr;
    };
    // Each flash is made only while there is none, so this may be called before every shot. Once
    // TakeQTEParticles has handed one over, the next call makes another.
    if (!killCamMuzzle)
        if (const Ref<Object> flash = attach("MuzzleFlash")) killCamMuzzle = flash->Get<ClipPlayer>();
    const GameMissionData* mission = Level::Mission();
    if (closeCombatParticles || !mission || !mission->HasHunterEnemies()) return;
    if (const Ref<Object> flash = attach(mission->IsUnderwater() ? "MuzzleFlashQTEUnderwater" : "MuzzleFlashQTE"))
        closeCombatParticles = flash->Get<Particles>();
}

Ref<Particles> GunPreview::SpawnQTEParticles() {
    PrepareParticles();
    if (closeCombatParticles) closeCombatParticles->Play();
    return closeCombatParticles;
}

void GunPreview::PlayKillCamMuzzle() {
    PrepareParticles();
    if (killCamMuzzle) killCamMuzzle->Play("MuzzleFlashKillCam");
}

void GunPreview::StopKillCamParticles() {
    if (!killCamMuzzle) return;
    killCamMuzzle->Stop();
    // The parts are switched off too, so that a clip cut off midway leaves none of them in view.
    for (const Ref<Object>& part : killCamMuzzle->Owner().Children()) part->SetActive(false);
}

}
