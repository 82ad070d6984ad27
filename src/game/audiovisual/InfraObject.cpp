// Scenery that heat vision looks through.
#include "engine/core/Describe.h"
#include "engine/draw/Renderer.h"
#include "game/audiovisual/InfraMatChanger.h"

namespace game {

class InfraObject : public Component, public InfraMatChanger {
public:
    void InfraOn() override { Show(!disableOnInfra); }
    void InfraOff() override { Show(true); }

private:
    void Show(bool isShown) { Owner().Get<Renderer>()->SetEnabled(isShown); }

    bool disableOnInfra = false;
    DESCRIBED(InfraObject)
};
DESCRIBE(InfraObject, Component) { FIELDS(disableOnInfra); }

}
