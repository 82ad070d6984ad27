// Through the scope the player sees little: two bars tell on which side the nearest fighter is. The nearer he is to the
// line of sight, the fuller they are.
#include "engine/canvas/Graphics.h"
#include "engine/core/Curve.h"
#include "game/foundation/GlobalHelper.h"
#include "game/level/Level.h"
#include "game/pvp/PvPPlayer.h"
#include "game/pvp/Roster.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/PlayerMove.h"
#include "game/weapons/PlayerSpawnHelper.h"
#include "game/weapons/Weapon.h"

namespace game {

class EnemyDetector : public Component {
protected:
    void Created() override {
        global<Weapon::Events>().onScopeEnabled.Add(this, &EnemyDetector::Enable);
        global<Weapon::Events>().onScopeDisabled.Add(this, &EnemyDetector::Disable);
    }

private:
    void Enable() {
        StopAll();
        uiDetector->SetActive(true);
        Start(Search());
    }
    void Disable() {
        StopAll();
        Fill(0, 0);
        uiDetector->SetActive(false);
    }
    void Fill(float left, float right) const {
        for (const auto& [side, share] : {std::pair(leftIndicator, left), std::pair(rigthIndicator, right)}) {
            side->SetFill(share);
            side->Owner().Parent()->SetActive(share > 0);
        }
    }

    Sequence Search() {
        for (;;) {
            co_await Seconds(updateTime);
            const float angle = GetEnemyAngle();
            const float share = detectionDistribution.At(std::abs(angle));
            for (float part = 0; part < 1; part += FrameTime() / fillTime) {
                Fill(angle < 0 ? part * share : 0, angle < 0 ? 0 : part * share);
                co_await NextFrame();
            }
            co_await Seconds(showingTime);
            Fill(0, 0);
        }
    }

    // Of the fighter who is nearest to the line of sight; left is negative. 180 when there is none.
    static float GetEnemyAngle() {
        float nearest = 180;
        const auto view = Level::Current()->aim;
        for (const auto& [id, player] : global<Roster>().players) {
            const Ref<PvPPlayer>& other = player->playerInterface;
            if (!other || other->IsLocalPlayer() || other->IsDead()) continue;
            const float angle = GlobalHelper::AngleDir(view->Owner(), other->Position());
            if (std::abs(angle) < std::abs(nearest)) nearest = angle;
        }
        return nearest;
    }

    Ref<Object> uiDetector;
    Ref<Image> leftIndicator, rigthIndicator;
    float updateTime = 0.75f, fillTime = 0.5f, showingTime = 0.25f;                // seconds
    Curve detectionDistribution{{{0, 1, 0, -1.0f / 90}, {90, 0, -1.0f / 90, 0}}};  // by degrees
    DESCRIBED(EnemyDetector)
};

DESCRIBE(EnemyDetector, Component) {
    FIELDS(uiDetector, leftIndicator, rigthIndicator, updateTime, showingTime, detectionDistribution);
    OPERATIONS(Enable, Disable);
}

}
