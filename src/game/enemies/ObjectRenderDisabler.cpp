// Stands beside the renderer of an animal's skin and tells the animal when it comes into the picture and leaves it.
#include "engine/core/Component.h"
#include "engine/core/Describe.h"
#include "game/enemies/NavPointEnemyController.h"

namespace game {

class ObjectRenderDisabler : public Component {
    void Created() override { controller = Owner().GetAbove<NavPointEnemyController>(); }
    void VisibilityChanged(bool isVisible) override {
        if (!controller) return;
        if (isVisible) controller->BecameVisible();
        else controller->BecameInvisible();
    }

    Ref<NavPointEnemyController> controller;
    DESCRIBED(ObjectRenderDisabler)
};
DESCRIBE(ObjectRenderDisabler, Component) {}

}
