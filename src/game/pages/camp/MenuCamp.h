// The hunters' camp behind the menu: it stands on the latest map that the player has opened, and shows the hunter with
// what he has chosen to wear and to shoot.
#pragma once

#include "game/menu/PaneType.h"

#include "game/Precompiled.h"

namespace game {

class GunPreview;

class MenuCamp : public Component {
public:
    static void Prepare();  // in the background, while the menu loads
    void Show(int map);
    DESCRIBED(MenuCamp)

protected:
    void Created() override;

private:
    void PaneWillShow(PaneType pane);

    Ref<Object> shown;
    Ref<GunPreview> rifle;
    int rifleID = 0;
};

}
