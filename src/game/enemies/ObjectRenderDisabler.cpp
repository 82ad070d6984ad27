// Stands beside the renderer of an animal's skin and tells the animal when it comes into the picture and leaves it.
#include "engine/core/Component.h"
#include "engine/core/Describe.h"
#include "game/enemies/EnemyProperties.h"

namespace game {

class ObjectRenderDisabler : public Component {
    void Created() override { body = Owner().GetAbove<EnemyProperties>(); }
    void VisibilityChanged(bool isVisible) override {
        if (!body) return;
        if (isVisible) body->BecameVisible();
        else body->BecameInvisible();
    }

    Ref<EnemyProperties> body;
    DESCRIBED(ObjectRenderDisabler)
};
DESCRIBE(ObjectRenderDisabler, Component) {}

}
