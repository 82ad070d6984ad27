// A rifle's scope. While the eye goes to it, its glass shows the world through it, behind a dark pane.
#pragma once

#include "engine/core/Object.h"
#include "game/Precompiled.h"

namespace engine {
class MeshRenderer;
}

namespace game {

class Scope : public Component {
public:
    static Ref<Scope> Make(int scopeID, const Ref<Object>& mount);  // none when there is no such scope

    Ref<MeshRenderer> fakeGlass;
    Ref<MeshRenderer> fakeScopeRenderer;  // the world through the scope
    Ref<Object> effectsHolder;
    DESCRIBED(Scope)
};

}
