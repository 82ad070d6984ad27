// Arrows at the edge of the screen, or of the open scope, that point at targets out of sight, and in red at all that
// come for the player.
#include "engine/canvas/Graphics.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "engine/draw/Camera.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/GlobalHelper.h"
#include "game/hud/ArrowPointer.h"
#include "game/level/GameController.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/QTEManager.h"
#include "game/weapons/Weapon.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game {

class IndicatorsSystem : public Component {
    void Created() override {  // it may begin late in a frame
        global<QTEManager::Events>().onQTEStarted.Add(this, [this] { HideFrom(0); });
    }

    void LateFrame() override {
        std::size_t shown = 0;
        underItems = 0;
        const auto weapon = Weapon::Instance();
        isThroughScope = weapon && weapon->IsZoomed();
        const Ref<SpawnController> enemies = SpawnController::Instance();
        const Ref<CameraHolder> cameras = CameraHolder::Instance();
        if (enemies && cameras && GameController::InGameControlActive())
            for (const Ref<NavPointEnemyController>& target : FindAllToPointAt(*enemies)) {
                const Camera& camera = *cameras->GetFPSCam();
                std::optional<Vec2> way;
                if (shown < indicators.size() && IsOutOfSight(target))
                    way = FindWay(camera, target->dinoCenter->Position());
                if (target->arrowPointer) target->arrowPointer->SetAtEdge(bool(way));
                if (!way) continue;
                const bool isComing = target->IsComing();
                indicators[shown]->Owner().Get<Image>()->SetColour(NamedColour(isComing ? "alarm" : "accent"));
                Show(*indicators[shown++], camera.Size() * 0.5f, *way, isComing ? Nearness(*target) : 0);
            }
        HideFrom(shown);
    }

    void HideFrom(std::size_t first) {
        for (; first < indicators.size(); ++first) indicators[first]->Owner().SetActive(false);
    }

    static float Nearness(const NavPointEnemyController& enemy) {  // 0 to 1
        constexpr float far = 120;                                 // metres
        return Clamp(1 - enemy.GetDistanceToPlayer() / far, 0, 1);
    }

    // Who attacks comes first, the nearest before all.
    static SpawnController::Enemies FindAllToPointAt(const SpawnController& enemies) {
        SpawnController::Enemies found = enemies.GetTargetEnemies();
        std::ranges::copy_if(enemies.GetFakeEnemies(), std::back_inserter(found), &NavPointEnemyController::IsComing);
        std::ranges::stable_sort(found, {}, [](const Ref<NavPointEnemyController>& enemy) {
            return enemy->IsComing() ? enemy->GetDistanceToPlayer() : 1e6f;
        });
        return found;
    }

    // The tail of a large one may still be in the picture: of who attacks that isn't enough.
    bool IsOutOfSight(const Ref<NavPointEnemyController>& target) const {
        if (isThroughScope || target->IsComing()) return !target->IsDead();
        constexpr double patience = 0.2;  // seconds
        const double since = target->GetTimeVisible();
        const bool isVisible = target->IsVisible() && since > 0;  // who has never been seen has not been told either
        return !target->IsDead() && !isVisible && global<Clock>().realTime - since > patience;
    }

    // From the middle of the screen, in pixels; none for what is on the screen. Who has to turn far is led to the side,
    // and down when he looks up: there it comes into view.
    std::optional<Vec2> FindWay(const Camera& camera, Vec3 place) const {
        constexpr float farAside = 0.4f;  // the cosine of the angle between view and target
        constexpr float pitchRange = 60;  // degrees
        constexpr float farAway = 5000;
        const Object& eye = camera.Owner();
        const Vec2 half = camera.Size() * 0.5f;
        const Vec3 seen = camera.ToScreen(place);
        const Vec2 way = Vec2{seen.x, seen.y} - half;
        const float ahead = Dot(eye.Forward(), Normalized(place - eye.Position()));
        if (ahead > farAside) {
            const bool isBehindRifle = way.x > besideRifle * half.y && way.y < -belowSight * half.y;
            const bool isSeen = isThroughScope ? Length(way) < glass * half.y
                                               : way.x <= half.x && way.x >= itemButtons * half.y - half.x &&
                                                     std::abs(way.y) <= half.y && !isBehindRifle;
            if (isSeen) return {};
            return way;
        }
        const float side = GlobalHelper::AngleDir(eye, place) < 0 ? -1 : 1;
        const float pitch = std::asin(eye.Forward().y) * 180 / std::numbers::pi_v<float>;
        const Vec2 turn = Vec2{side, -pitch / pitchRange * half.x / half.y} * farAway;
        return turn + (way - turn) * (std::max(0.f, ahead) / farAside);
    }

    // On an oval that leaves the buttons free, or at the scope's rim, but under the texts. The nearer an attacker is,
    // the larger it is and the more it beats.
    void Show(Rectangle& indicator, Vec2 half, Vec2 way, float nearness) {
        const Vec2 rim{half.x - besideButtons * half.y, (1 - underTexts) * half.y};
        const float part = isThroughScope ? (glass + edgebuffer) * half.y / Length(way)
                                          : 1 / Length(Vec2{way.x / rim.x, way.y / rim.y});
        const float angle = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
        const float beat = std::abs(std::sin(float(global<Clock>().time) * 5));
        const float size = 1 + nearness * (0.5f + 0.3f * beat);
        indicator.Owner().SetActive(true);
        indicator.Owner().turn = Quat::FromEuler({0, 0, angle});
        indicator.Owner().scale = {size, size, 1};
        Vec2 at = half + Vec2{way.x * part, std::min(way.y * part, rim.y)};
        const float button = shootButtons * half.y;
        if (!isThroughScope && at.x > 2 * half.x - button) at.y = std::max(at.y, button);
        if (!isThroughScope && at.x < besideItems * half.y && at.y > gap * half.y)  // it would point at one of them
            at = Vec2{0.16f + 0.2f * float(underItems++), gap} * half.y;
        indicator.MoveTo(at);
    }

    std::vector<Ref<Rectangle>> indicators;  // their pictures point to the right
    static constexpr float glass = 0.86f;    // the scope's, in half heights of the screen
    bool isThroughScope = false;
    int underItems = 0;  // arrows there
    // From the edges, in half heights; items hide what is behind them on the left, those to shoot stand in the lower
    // right corner.
    static constexpr float itemButtons = 0.52f, besideItems = 0.8f, gap = 0.68f;  // the gap lies below the items
    static constexpr float besideButtons = 0.62f, underTexts = 0.28f, shootButtons = 0.95f;
    static constexpr float besideRifle = 0.2f, belowSight = 0.1f;  // from the middle: there his own rifle hides all
    float edgebuffer = 0.1f;                                       // from the scope's rim, likewise
    DESCRIBED(IndicatorsSystem)
};
DESCRIBE(IndicatorsSystem, Component) { FIELDS(indicators, edgebuffer); }

}
