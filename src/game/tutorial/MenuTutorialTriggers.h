// Looks, whenever the menu comes to rest on a page, which tutorial has its time there: the main one moves on with the
// map, and the small ones that point at something begin. Those step back when their page is left, when a popup covers
// it, and when time has taken what they point at.
#pragma once

#include "game/foundation/SingleInstances.h"
#include "game/menu/PaneType.h"

namespace game {

class MenuTutorialTriggers : public SceneComponent<MenuTutorialTriggers> {
public:
    static void CheckTutorials();
    DESCRIBED(MenuTutorialTriggers)

protected:
    void Created() override;
    void Destroyed() override;

private:
    Sequence Check();
    void OnPopupChanged();

    Run running;
};

}
