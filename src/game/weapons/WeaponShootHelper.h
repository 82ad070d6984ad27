// The scope on a gun in play. While the eye goes to it, its glass shows the world through it, behind a dark pane.
#pragma once

#include "engine/core/Object.h"
#include "game/Precompiled.h"

namespace engine {
class MeshRenderer;
}

namespace game {

class Scope : public Component {
public:
    Ref<MeshRenderer> fakeGlass;
    Ref<MeshRenderer> fakeScopeRenderer;  // the world through the scope
    Ref<Object> effectsHolder;
    DESCRIBED(Scope)
};

class WeaponShootHelper : public Component {
public:
    static Ref<Scope> MakeScope(int scopeID, const Ref<Object>& mount);  // none when there is no such scope

    void SetScope(int scopeSlot, int scopeID);
    void ChangeScopeState(bool isOpening);
    void SetGlassAlpha(float alpha);

private:
    std::vector<Ref<Object>> scopePivot;  // by slot
    int currentScopeID = -1;
    Ref<Scope> scope;
    DESCRIBED(WeaponShootHelper)
};

}
