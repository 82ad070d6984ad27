// The scope on the rifle in play.
#pragma once

#include "game/armory/Scope.h"

namespace game {

class WeaponShootHelper : public Component {
public:
    void SetScope(int scopeSlot, int scopeID);
    void ChangeScopeState(bool isOpening);
    void SetGlassAlpha(float alpha);
    // Null while there is no scope, or while the scope has no fake glass.
    Ref<MeshRenderer> GetGlass() const { return scope ? scope->fakeGlass : nullptr; }

private:
    std::vector<Ref<Object>> scopePivot;  // by slot
    // Compared only while a scope exists, so the first SetScope makes one whatever the ID.
    int currentScopeID = -1;
    Ref<Scope> scope;
    DESCRIBED(WeaponShootHelper)
};

}
