#include "game/weapons/Fighter.h"

#include "engine/core/Describe.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/GunController.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/PlayerMoveController.h"

namespace game {

namespace {

struct LocalFighter {
    Ref<Fighter> fighter;
};

}

DESCRIBE(Fighter, Component) { FIELDS(isLocal, body, aim, rifle, steps); }

Ref<Fighter> Fighter::Local() { return global<LocalFighter>().fighter; }

void Fighter::Created() {
    if (isLocal) global<LocalFighter>().fighter = this;
}

Ref<HeroAim> HeroAim::Instance() {
    const auto player = Fighter::Local();
    return player ? player->body : nullptr;
}

Ref<FPSController> FPSController::Instance() {
    const auto player = Fighter::Local();
    return player ? player->aim : nullptr;
}

Ref<GunController> GunController::Instance() {
    const auto player = Fighter::Local();
    return player ? player->rifle : nullptr;
}

Ref<PlayerMoveController> PlayerMoveController::Instance() {
    const auto player = Fighter::Local();
    return player ? player->steps : nullptr;
}

Ref<Weapon> Weapon::Instance() {
    const auto rifle = GunController::Instance();
    return rifle ? rifle->CurrentGun : nullptr;
}

}
