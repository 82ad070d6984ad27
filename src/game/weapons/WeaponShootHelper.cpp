/*
 * Puts the scope that goes with an ID on the pivot of its slot, and fades between its fake glass
 * and its picture. SetScope builds the scope and leaves it closed; ChangeScopeState(true) must
 * then switch the renderer on before an alpha from SetGlassAlpha can show the picture. Without a
 * scope, the last two do nothing.
 */
#include "game/weapons/WeaponShootHelper.h"

#include "engine/core/Describe.h"
#include "engine/draw/Renderer.h"
#include "game/level/Level.h"
#include "game/weapons/CameraHolder.h"

namespace game {

DESCRIBE(WeaponShootHelper, Component) { FIELDS(scopePivot); }

void WeaponShootHelper::SetScope(int scopeSlot, int scopeID) {
    if (scope && currentScopeID == scopeID) return;
    if (scope) scope->Owner().Destroy();
    scope = Scope::Make(scopeID, scopePivot.at(std::size_t(scopeSlot)));
    currentScopeID = scopeID;
    const auto cameras = Level::Current()->cameras;
    if (scope && scope->fakeScopeRenderer) scope->fakeScopeRenderer->values.Set("picture", cameras->fakeScopeRT);
    ChangeScopeState(false);
}

void WeaponShootHelper::ChangeScopeState(bool isOpening) {
    if (scope && scope->fakeScopeRenderer) scope->fakeScopeRenderer->SetEnabled(isOpening);
    if (!isOpening) SetGlassAlpha(0);  // also when it was cut short
}

void WeaponShootHelper::SetGlassAlpha(float alpha) {
    // Glass and picture share one alpha: 0.8 for the picture leaves 0.2 for the glass.
    if (scope && scope->fakeGlass) scope->fakeGlass->values.Set("_Alpha", 1 - alpha);
    if (scope && scope->fakeScopeRenderer) scope->fakeScopeRenderer->values.Set("_Alpha", alpha);
}

}
