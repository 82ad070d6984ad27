// The hunters' camp behind the menu: it stands on the latest map that the player has opened.
#pragma once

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
    Ref<Object> shown;
};

}
