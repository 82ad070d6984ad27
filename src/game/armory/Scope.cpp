/*
 * Makes a scope from its template and sets it on a mount, with the mount's layer.
 */
#include "game/armory/Scope.h"

#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Renderer.h"

namespace game {

DESCRIBE(Scope, Component) { FIELDS(fakeGlass, fakeScopeRenderer, effectsHolder); }

Ref<Scope> Scope::Make(int scopeID, const Ref<Object>& mount) {
    if (scopeID == 0) return nullptr;  // the tables give the rifle none
    const Ref<Object> original = global<Scenes>().FindTemplate("Scope" + std::to_string(scopeID) + "/Scope");
    if (!original) return nullptr;
    const Ref<Object> scope = Copy(original, mount);
    // Place, turn and size of the template are dropped: the mount alone decides, apart from a
    // quarter turn about x.
    scope->at = {};
    scope->turn = Quat::FromEuler({-90, 0, 0});
    scope->scale = {1, 1, 1};
    scope->SetLayerOfAll(mount->layer);
    return scope->Get<Scope>();
}

}
