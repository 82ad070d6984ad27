// Arrows at the edge of the screen that point at targets out of sight, and in red at all that come for the player. Who
// comes unmarked behind his rifle has a red mark over him.
#include "engine/canvas/Graphics.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "engine/draw/Camera.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/GlobalHelper.h"
#include "game/hud/ArrowPointer.h"
#include "game/level/Level.h"
#include "game/moments/QTEManager.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/Weapon.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>

namespace game {

class IndicatorsSystem : public Component {
    void Created() override {  // it may begin late in a frame
        global<QTEManager::Events>().onQTEStarted.Add(this, [this] { HideFrom(0); });
        global<NavPointEnemyController::Events>().setsOff.Add(this, &ArrowPointer::Follow);
    }

    void LateFrame() override {
        std::size_t shown = 0;
        const auto cameras = Level::Current()->cameras;
        if (Level::HasControl() || cameras->ShowsEnd())
            for (const Ref<NavPointEnemyController>& target : FindAllToPointAt(*Level::Current()->animals)) {
                if (shown == indicators.size()) break;
                if (!target->IsDead() && Point(*indicators[shown], *cameras->GetFPSCam(), *target)) ++shown;
            }
        HideFrom(shown);
    }

    void HideFrom(std::size_t first) {
        for (; first < indicators.size(); ++first) indicators[first]->Owner().SetActive(false);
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

    bool Point(Rectangle& indicator, const Camera& camera, const NavPointEnemyController& target) {
        const Vec2 half = camera.Size() * 0.5f, way = FindWay(camera, target.dinoCenter->Position());
        if (IsInPicture(way, half)) {
            lastInPicture[&target] = global<Clock>().realTime;
            if (!target.IsComing() || ArrowPointer::Of(target) || !IsBehindRifle(way, half)) return false;
            constexpr float above = 0.12f;  // in half heights of the screen
            Show(indicator, half + way + Vec2{0, above * half.y}, {0, -1}, true);
            return true;
        }
        const Ref<ArrowPointer> own =
            ArrowPointer::Of(target);  // that of who stands just below the picture is still in it
        if (own && own->IsShown() && IsInPicture(FindWay(camera, own->Owner().Position()), half)) return false;
        if (!IsMissed(target)) return false;
        Show(indicator, ClampToEdge(way), way, target.IsComing());
        return true;
    }

    static bool IsInPicture(Vec2 way, Vec2 half) {
        constexpr float glass = 0.86f;  // the scope's, in half heights of the screen
        const auto weapon = Level::Current()->rifle;
        if (weapon->IsZoomed()) return Length(way) < glass * half.y;
        return std::abs(way.x) <= half.x && std::abs(way.y) <= half.y;
    }

    static bool IsBehindRifle(Vec2 way, Vec2 half) {
        constexpr float beside = 0.1f;  // from the middle, likewise
        const auto weapon = Level::Current()->rifle;
        return !weapon->IsZoomed() && way.x > beside * half.y && way.y < -beside * half.y;
    }

    // The tail of a large one may still be in the picture: of who attacks that isn't enough.
    bool IsMissed(const NavPointEnemyController& target) {
        if (target.IsComing()) return true;
        const bool isZoomed = Level::Current()->rifle->IsZoomed();
        if (!isZoomed && target.body->IsInPicture()) return false;
        constexpr double patience = 0.2;  // seconds
        const double lastSeen = isZoomed ? lastInPicture[&target] : target.body->GetTimeVisible();
        return global<Clock>().realTime - lastSeen > patience;
    }

    // From the middle of the screen, in pixels. Who has to turn far is led to the side, and down when he looks up: there
    // it comes into view.
    Vec2 FindWay(const Camera& camera, Vec3 place) const {
        constexpr float farAside = 0.4f;  // the cosine of the angle between view and target
        constexpr float pitchRange = 60;  // degrees
        constexpr float farOut = 5000;
        const Object& eye = camera.Owner();
        const Vec2 half = camera.Size() * 0.5f;
        const Vec3 seen = camera.ToScreen(place);
        const Vec2 way = Vec2{seen.x, seen.y} - half;
        const float ahead = Dot(eye.Forward(), Normalized(place - eye.Position()));
        if (ahead > farAside) return way;
        const float side = GlobalHelper::AngleDir(eye, place) < 0 ? -1 : 1;
        const float pitch = std::asin(eye.Forward().y) * 180 / std::numbers::pi_v<float>;
        const float lag = ahead > 0 ? 1 : Blend(yLagFix, 1.0f, -ahead);
        const Vec2 turn = Vec2{side, -pitch / pitchRange * half.x / half.y * lag} * farOut - half;
        return turn + (way - turn) * (std::max(0.f, ahead) / farAside);
    }

    // Where the way from the middle leaves the screen, a little inside.
    Vec2 ClampToEdge(Vec2 way) const {
        const Area screen = Owner().Get<Rectangle>()->OnScreen();
        const float margin = edgebuffer * Owner().GetAbove<Canvas>()->Scale();
        const Vec2 room = screen.Size() * 0.5f - Vec2{margin, margin};
        return screen.Centre() + way * std::min(room.x / std::abs(way.x), room.y / std::abs(way.y));
    }

    static void Show(Rectangle& indicator, Vec2 place, Vec2 way, bool isAttacking) {
        const float angle = std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>;
        indicator.Owner().SetActive(true);
        indicator.Owner().Get<Image>()->SetColour(NamedColour(isAttacking ? "alarm" : "accent"));
        indicator.Owner().turn = Quat::FromEuler({0, 0, angle});
        indicator.MoveTo(place);
    }

    std::map<const NavPointEnemyController*, double> lastInPicture;  // real seconds
    std::vector<Ref<Rectangle>> indicators;
    float edgebuffer = 24;  // from the screen's edge
    float yLagFix = 1;      // up or down, an arrow goes so much farther for who is just behind the player's side
    DESCRIBED(IndicatorsSystem)
};
DESCRIBE(IndicatorsSystem, Component) { FIELDS(indicators, edgebuffer, yLagFix); }

}
