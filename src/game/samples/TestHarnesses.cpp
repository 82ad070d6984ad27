// Small helpers for test scenes, each with a button on the grid.
#include "engine/animation/Animator.h"
#include "engine/draw/Material.h"
#include "engine/input/Input.h"
#include "game/samples/GUIGrid.h"

namespace game {

namespace {

class AnimatorTester : public Component {  // hits what stands below it, which moves as its animation says
protected:
    void Gui() override {
        if (!GUIGrid::Button(7, 1, "shoot")) return;
        for (const auto& animator : Owner().GetAllBelow<Animator>()) {
            animator->appliesRootMotion = true;
            animator->Trigger(trigger);
        }
    }

private:
    std::string trigger = "OnHit";
    DESCRIBED(AnimatorTester)
};
DESCRIBE(AnimatorTester, Component) { FIELDS(trigger); }

class InfravisionTester : public Component {  // all is seen by its heat, or as it is
public:
    void Click() {
        auto& values = global<GlobalShaderValues>();
        values.Switch("INFRA_ON", !values.IsOn("INFRA_ON"));
    }

protected:
    void Gui() override {
        if (GUIGrid::Button(7, 2, "heat")) Click();
    }
    void Destroyed() override { global<GlobalShaderValues>().Switch("INFRA_ON", false); }
    DESCRIBED(InfravisionTester)
};
DESCRIBE(InfravisionTester, Component) { OPERATIONS(Click); }

class ReferenceSpawner : public Component {
public:
    void Spawn() { Copy(reference); }

protected:
    void Gui() override {
        if (gui::Button("INSTANTIATE", {0, 0, 300, 100})) Spawn();
    }

private:
    Ref<Object> reference;
    DESCRIBED(ReferenceSpawner)
};
DESCRIBE(ReferenceSpawner, Component) {
    FIELDS(reference);
    OPERATIONS(Spawn);
}

class Test1 : public Component {  // Escape switches an object off and on
protected:
    void Frame() override {
        if (global<Input>().WentDown("escape")) toggled->SetActive(!toggled->IsActive());
    }

private:
    Ref<Object> toggled;
    DESCRIBED(Test1)
};
DESCRIBE(Test1, Component) { FIELDS(toggled); }

}

}
