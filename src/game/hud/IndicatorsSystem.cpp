// Arrows at the edge of the screen, or of the open scope, that point at targets out of sight, and in red at all that
// come for the player. Where his rifle or a button hides an animal's own mark, another one lies on it.
#include "engine/canvas/Graphics.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "engine/draw/Camera.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/GlobalHelper.h"
#include "game/hud/ArrowPointer.h"
#include "game/hud/GUIElement.h"
#include "game/hud/GameGUI.h"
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
        edges.clear();
        const auto weapon = Weapon::Instance();
        isThroughScope = weapon && weapon->IsZoomed();
        const Ref<SpawnController> enemies = SpawnController::Instance();
        const Ref<CameraHolder> cameras = CameraHolder::Instance();
        if (enemies && cameras && GameController::InGameControlActive())
            for (const Ref<NavPointEnemyController>& target : FindAllToPointAt(*enemies)) {
                std::optional<Sign> sign;
                if (shown < indicators.size() && !target->IsDead()) sign = FindSign(*cameras->GetFPSCam(), *target);
                if (target->arrowPointer) target->arrowPointer->SetReplaced(bool(sign));
                if (!sign) continue;
                const bool isOwn = sign->isMark && target->arrowPointer;
                Show(*indicators[shown++], *sign,
                     isOwn ? target->arrowPointer->GetColour() : NamedColour(target->IsComing() ? "alarm" : "accent"));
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

    struct Sign {
        Vec2 at, way;  // where it points; both in pixels
        float size = 1;
        bool isMark = false;  // it lies on the animal
    };

    // None for who is in plain sight: his own mark stands over him.
    std::optional<Sign> FindSign(const Camera& camera, const NavPointEnemyController& target) {
        const Vec2 half = camera.Size() * 0.5f;
        const Vec3 centre = target.dinoCenter->Position();
        const Vec2 way = FindWay(camera, centre);
        const bool isSeen =
            isThroughScope ? Length(way) < glass * half.y : std::abs(way.x) <= half.x && std::abs(way.y) <= half.y;
        const float nearness = target.IsComing() ? Clamp(1 - target.GetDistanceToPlayer() / farAway, 0, 1) : 0;
        if (!isSeen) return IsMissed(target) ? std::optional(AtEdge(half, way, nearness)) : std::nullopt;
        if (isThroughScope) return {};
        const Vec2 aside{std::copysign(half.x * 10, way.x), 0};  // turned there, he comes out from behind the button
        if (IsUnderButton(half + way)) return AtEdge(half, aside, nearness);

        const Vec2 height{0, markHeight * half.y};
        const bool hasMark = target.arrowPointer && target.arrowPointer->IsShown();
        if (!hasMark && !target.IsComing()) return {};
        const Vec3 seen = hasMark ? camera.ToScreen(target.arrowPointer->Owner().Position()) : Vec3();
        const Vec2 over = hasMark ? Vec2{seen.x, seen.y} - half : way + height, under = way - height;
        const float size =
            (target.IsComing() ? markSize : quietMarkSize) * std::max(1.f, markNear / target.GetDistanceToPlayer());
        if (!IsUnderButton(half + over, height.y / 2)) {
            const bool isBehindRifle = over.x > besideRifle * half.y && over.y < -belowSight * half.y;
            return isBehindRifle ? std::optional(Sign{half + over, {0, -1}, size, true}) : std::nullopt;
        }
        if (under.y > -half.y && !IsUnderButton(half + under, height.y / 2))
            return Sign{half + under, {0, 1}, size, true};
        return AtEdge(half, aside, nearness);
    }

    // The tail of a large one may still be in the picture: of who attacks that isn't enough.
    bool IsMissed(const NavPointEnemyController& target) const {
        if (isThroughScope || target.IsComing()) return true;
        constexpr double patience = 0.2;  // seconds
        const double since = target.GetTimeVisible();
        const bool isVisible = target.IsVisible() && since > 0;  // who has never been seen has not been told either
        return !isVisible && global<Clock>().realTime - since > patience;
    }

    static bool IsUnderButton(Vec2 place, float margin = 0) {
        const auto gui = GameGUI::Instance();
        return gui && std::ranges::any_of(gui->GetElements(), [&](const Ref<GUIElement>& element) {
                   if (!element || !element->Owner().IsActiveInScene()) return false;
                   const Area area = element->Owner().Get<Rectangle>()->OnScreen();
                   return Area{area.low - Vec2{margin, margin}, area.high + Vec2{margin, margin}}.Holds(place);
               });
    }

    // From the middle of the screen, in pixels. Who has to turn far is led to the side, and down when he looks up: there
    // it comes into view.
    static Vec2 FindWay(const Camera& camera, Vec3 place) {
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
        const Vec2 turn = Vec2{side, -pitch / pitchRange * half.x / half.y} * farOut;
        return turn + (way - turn) * (std::max(0.f, ahead) / farAside);
    }

    // On an oval that leaves the buttons free, or at the scope's rim, but under the texts; beside others that point the
    // same way. The nearer an attacker is, the larger it is and the more it beats.
    Sign AtEdge(Vec2 half, Vec2 way, float nearness) {
        const Vec2 rim{half.x - besideButtons * half.y, (1 - underTexts) * half.y};
        const float part = isThroughScope ? (glass + edgebuffer) * half.y / Length(way)
                                          : 1 / Length(Vec2{way.x / rim.x, way.y / rim.y});
        const float beat = std::abs(std::sin(float(global<Clock>().time) * 5));
        Vec2 at = half + Vec2{way.x * part, std::min(way.y * part, rim.y)};
        Vec2 aside = Vec2{-way.y, way.x} * (1 / Length(way));
        const float button = shootButtons * half.y;
        if (!isThroughScope && at.x > 2 * half.x - button) at.y = std::max(at.y, button);
        if (!isThroughScope && at.x < besideItems * half.y && at.y > gap * half.y) {  // it would point at one of them
            at = Vec2{0.16f, gap} * half.y;
            aside = {1, 0};
        }
        const float space = apart * half.y;
        while (std::ranges::any_of(edges, [&](Vec2 other) { return Length(at - other) < space; }))
            at = at + aside * space;
        edges.push_back(at);
        return {at, way, 1 + nearness * (0.5f + 0.3f * beat)};
    }

    void Show(Rectangle& indicator, const Sign& sign, Colour colour) const {
        const float angle = std::atan2(sign.way.y, sign.way.x) * 180 / std::numbers::pi_v<float>;
        const Ref<Image> image = indicator.Owner().Get<Image>();
        image->SetSprite(sign.isMark ? mark : arrow);
        image->SetColour(colour);
        indicator.Owner().SetActive(true);
        indicator.Owner().turn = Quat::FromEuler({0, 0, angle});
        indicator.Owner().scale = {sign.size, sign.size, 1};
        indicator.MoveTo(sign.at);
    }

    std::vector<Ref<Rectangle>> indicators;
    Resource<Sprite> arrow, mark;          // both point to the right
    static constexpr float glass = 0.86f;  // the scope's, in half heights of the screen
    bool isThroughScope = false;
    std::vector<Vec2> edges;  // where arrows stand there
    // From the edges, in half heights; items stand on the left, those to shoot in the lower right corner.
    static constexpr float besideItems = 0.8f, gap = 0.68f;  // the gap lies below the items
    static constexpr float apart = 0.17f;
    static constexpr float besideButtons = 0.62f, underTexts = 0.28f, shootButtons = 0.95f;
    static constexpr float besideRifle = 0.1f, belowSight = 0.1f;  // from the middle: there his own rifle may hide all
    static constexpr float markHeight = 0.12f;                     // over who has none of his own, likewise
    static constexpr float markSize = 1.25f, quietMarkSize = 0.9f, markNear = 20;  // as large as theirs; metres
    static constexpr float farAway = 120;                                          // metres
    float edgebuffer = 0.1f;                                                       // from the scope's rim, likewise
    DESCRIBED(IndicatorsSystem)
};
DESCRIBE(IndicatorsSystem, Component) { FIELDS(indicators, arrow, mark, edgebuffer); }

}
