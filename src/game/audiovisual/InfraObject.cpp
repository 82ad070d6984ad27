// Scenery that heat vision looks through.
#include "engine/core/Describe.h"
#include "engine/draw/Renderer.h"
#include "game/audiovisual/InfraMatChanger.h"

namespace game {

class InfraObject : public Component, public InfraMatChanger {
public:
    void InfraOn() override { Show(false); }
    void InfraOff() override { Show(true); }

private:
    void Enabled() override {
        if (isTemplate || !templateRenderer) return;
        const auto renderer = Owner().Get<Renderer>();
        renderer->lightMap = templateRenderer->lightMap;
        renderer->lightPart = templateRenderer->lightPart;
    }
    void Show(bool isShown) {
        if (disableOnInfra) Owner().Get<Renderer>()->SetEnabled(isShown);
    }

    bool disableOnInfra = false;
    Ref<Renderer> templateRenderer;  // a twin at the same place, whose baked light it takes
    bool isTemplate = false;         // it is that twin itself
    DESCRIBED(InfraObject)
};
DESCRIBE(InfraObject, Component) { FIELDS(disableOnInfra, templateRenderer, isTemplate); }

}
