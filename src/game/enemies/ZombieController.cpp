// The husk. It makes for the player from the start of the hunt, never stops to look around, and gets faster with the
// first shot.
#include "engine/core/Describe.h"
#include "game/enemies/AlertRoute.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/GroundNavPointEnemyController.h"
#include "game/foundation/Lists.h"
#include "game/level/Level.h"
#include "game/weapons/Weapon.h"

namespace game {

class ZombieController : public GroundNavPointEnemyController {
public:
    EnemyType Type() const override { return EnemyType::Zombie; }

    void StartGame() override {
        if (IsDead()) return;
        const std::vector<RouteData> routes = GetAlertRoutes();
        SetAlerted(true);
        if (!routes.empty()) {
            AlertRoute route(GetRandom(routes).pointList, *this);
            route.CalculateTimes(AlertRoute::AlertType::Zombie, 0, 0);
            route.SetRouteToEnemy(0);
        }
        StartMove();
        pace.ChangeTo(stats.actionSpeed, acceleration);
    }

    void Alert(const std::vector<Ref<Point>>& pointList, float, float) override { walk.TakeAlarmWay(pointList); }

    void Stun(float stunCooldown, const std::vector<Ref<Point>>&) override { StandStunned(stunCooldown); }

    float GetSpeedModificator() const override {
        if (IsDead()) return 1;
        const bool hasHeardShot = Level::Current()->rifle->lastTimeShoot > 0;
        return (isAlerted && hasHeardShot ? alertSpeedMod : normalSpeedMod) * speedModificator;
    }

    float GetAlarmedSpeedModificator() const override { return GetSpeedModificator(); }  // it is on its way

    DESCRIBED(ZombieController)
};

DESCRIBE(ZombieController, GroundNavPointEnemyController) {}

}
