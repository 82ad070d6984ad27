// The hunters' camp behind the menu: it stands on the latest map that the player has opened, and the hunter wears what he
// has chosen.
#pragma once

#include "game/menu/PaneType.h"

#include "game/Precompiled.h"

namespace game {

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
};

}
