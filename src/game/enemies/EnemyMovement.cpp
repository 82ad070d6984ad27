#include "game/enemies/EnemyMovement.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "game/enemies/EnemyAnimatorNew.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/GroundNavPointEnemyController.h"
#include "game/foundation/Ground.h"
#include "game/weapons/GroundHit.h"

#include <algorithm>

namespace game {

DESCRIBE(EnemyMovement, Component) { FIELDS(sideLimit, forwardLimit, backLimit, offsetHeight, offsetHeightDeath); }

void EnemyMovement::Created() {
    GC = Owner().GetAbove<GroundNavPointEnemyController>();
    animal = Owner().GetBelow<EnemyAnimatorNew>(true);
    const std::pair<Ref<Object>*, std::string_view> parts[] = {
        {&Front, "Front"}, {&Back, "Back"}, {&Left, "Left"}, {&Right, "Right"}, {&Rotation, "Tilt"}};
    for (const auto& [part, name] : parts) *part = Owner().FindChild(name);
}

void EnemyMovement::Enabled() {
    if (GC && animal) animal->Owner().at = {};  // as a body it lay lower
}

void EnemyMovement::Started() {
    Owner().at = {0, -offsetHeight, 0};
    if (!CanFollow() || !GC->isShowcase) return;
    Vec3 place = GC->Owner().Position();
    place.y = getPointTerrainHeight().y;
    GC->Owner().SetPosition(place);
    RaycastFast(true);
}

bool EnemyMovement::CanFollow() const { return GC && Front && Back && Left && Right && Rotation; }

float EnemyMovement::LowThing(Vec3 from, float ground) {
    constexpr float lowest = 0.35f;   // metres; what is higher stands beside it
    constexpr float draught = 0.08f;  // in a ford
    const auto thing = CastRay({from, {0, -1, 0}}, from.y - ground + 1, 1 << 0);
    if (!thing) return 0;
    const float height = thing->point.y - ground - (GroundHit::IsWater(*thing) ? draught : 0);
    return height < lowest ? std::max(height, 0.f) : 0;
}

// A body lies on their edges.
static float LowThings(Vec3 from) {
    float out = 0;
    for (const float aside : {-0.4f, -0.2f, 0.f, 0.2f, 0.4f}) {
        const Vec3 place = from + Vec3{aside, 0, aside};
        if (const auto below = HeightOfGround(place, 300)) out = std::max(out, EnemyMovement::LowThing(place, *below));
    }
    return out;
}

// Where there is no ground below, it stands as high as this object. A body lies over cracks and joints: for it the
// middle one of three places counts.
Vec3 EnemyMovement::GroundBelow(const Object& probe) const {
    const Vec3 from = probe.Position();
    const auto heightAt = [&](float aside) {
        return HeightOfGround(from + Vec3{aside, 0, aside}, 300).value_or(Owner().Position().y);
    };
    const float here = heightAt(0);
    if (!GC || !GC->IsDead()) return {from.x, here, from.z};
    const auto [low, high] = std::minmax({heightAt(-0.2f), heightAt(0.2f)});
    const float ground = std::clamp(here, low, high);
    return {from.x, ground + LowThings(from), from.z};
}

Vec3 EnemyMovement::getPointTerrainHeight() const { return Blend(GroundBelow(*Left), GroundBelow(*Right), 0.5f); }

void EnemyMovement::Raycast() {
    using Move = Walk::Move;
    const bool attacks = GC->walk.move == Move::ToPlayer && !GC->stats.IsZombie(), falls = GC->walk.move == Move::Death;
    Vec3& at = Owner().at;
    at = {0, at.y, 0};
    if (!GC->IsDead() && !attacks) at.y = GC->stats.IsZombie() ? 0 : -offsetHeight;
    else if (animal && (attacks || falls)) {
        Object& model = animal->animator->Owner();
        model.at = MoveTowards(model.at, {0, offsetHeightDeath, 0}, 10 * FrameTime());
    }
}

float EnemyMovement::ClampAngle(float angle, float min, float max) {
    const auto around0 = [](float degrees) { return degrees > 180 ? degrees - 360 : degrees; };
    if (angle < 90 || angle >= 270) angle = around0(angle), min = around0(min), max = around0(max);
    const float clamped = std::clamp(angle, min, max);
    return clamped < 0 ? clamped + 360 : clamped;
}

// Its pitch and roll on the slope, in its own axes.
Quat EnemyMovement::FindTilt() {
    Raycast();
    // A body lies along the ground below it, also where its middle lies on a kerb.
    const auto slopeTo = [&](const Object& probe, const Object& opposite) {
        const Vec3 from = GC->IsDead() ? Owner().ToLocal(GroundBelow(opposite)) : Vec3();
        return Quat::Looking(Normalized(Owner().ToLocal(GroundBelow(probe)) - from)).ToEuler().x;
    };
    const float pitch = slopeTo(*Front, *Back), roll = slopeTo(*Left, *Right);
    if (GC->IsDead()) return Quat::FromEuler({pitch, 0, roll});  // also who stood upright
    return Quat::FromEuler({ClampAngle(pitch, -backLimit, forwardLimit), 0, ClampAngle(roll, -sideLimit, sideLimit)});
}

void EnemyMovement::RaycastFast(bool force) {
    if (CanFollow() && (force || !GC->isShowcase)) Rotation->turn = slope = FindTilt();
}

void EnemyMovement::FixedStep() {
    if (CanFollow() && !GC->body->IsVisible() && !GC->IsLying()) RaycastFast(false);
}

void EnemyMovement::LateFrame() {
    if (!CanFollow() || !GC->body->IsVisible() || GC->isShowcase) return;
    if (!GC->IsLying()) slope = FindTilt();  // the ground below a body stays the same, but it still settles there
    Rotation->turn = Blend(Rotation->turn, slope, 0.8f * FrameTime());
}

}
