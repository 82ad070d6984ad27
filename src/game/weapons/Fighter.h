// Who holds a rifle in a level: his body, his aim, the rifle and his steps. One of them is the player at this machine,
// whom cameras, display and input serve.
#pragma once

#include "game/Precompiled.h"

namespace game {

class FPSController;
class GunController;
class HeroAim;
class PlayerMoveController;

class Fighter : public Component {
public:
    bool isLocal = true;
    Ref<HeroAim> body;
    Ref<FPSController> aim;
    Ref<GunController> rifle;
    Ref<PlayerMoveController> steps;

protected:
    void Created() override;
    DESCRIBED(Fighter)
};

}
