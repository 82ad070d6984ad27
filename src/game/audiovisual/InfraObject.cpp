// Scenery that heat vision looks through.
#include "engine/core/Describe.h"
#include "engine/draw/Particles.h"
#include "game/audiovisual/InfraMatChanger.h"

namespace game {

class InfraObject : public Component, public InfraMatChanger {
public:
    void InfraOn() override { Show(false); }
    void InfraOff() override { Show(true); }

private:
    void Created() override {
        if (!_renderer) _renderer = Owner().Get<Renderer>();
    }
    void Enabled() override {
        Show(!global<GlobalShaderValues>().IsOn("INFRA_ON"));  // heat vision may have begun or ended meanwhile
        if (isTemplate || !templateRenderer) return;
        _renderer->lightMap = templateRenderer->lightMap;
        _renderer->lightPart = templateRenderer->lightPart;
    }
    void Show(bool isShown) {
        if (!disableOnInfra || !_renderer) return;
        if (isShown && !isLookedThrough) return;  // it may be the scene that has switched it off
        isLookedThrough = !isShown;
        if (auto* particles = dynamic_cast<Particles*>(&*_renderer)) particles->isHidden = !isShown;
        else _renderer->SetEnabled(isShown);
    }

    Ref<Renderer> _renderer;  // none: the one beside it
    bool disableOnInfra = false;
    Ref<Renderer> templateRenderer;  // a twin at the same place, whose baked light it takes
    bool isTemplate = false;         // it is that twin itself
    bool isLookedThrough = false;
    DESCRIBED(InfraObject)
};
DESCRIBE(InfraObject, Component) {
    FIELDS(_renderer, disableOnInfra, templateRenderer, isTemplate);
    UNSAVED(isLookedThrough);
}

}
