/*
 * Traces one bullet and decides what it strikes. DetectCollision clears global<Shot>, measures how
 * far the ground is and tries the bodies in the order DRCS gives, until SearchBody reports that a
 * skin was met. DoQuickShot then applies the stored result to the body or the ground, and HitPoint
 * reads it, so both depend on a DetectCollision before them.
 */
#include "game/weapons/BulletHelper.h"

#include "engine/core/Log.h"
#include "game/foundation/Global.h"
#include "game/foundation/Ground.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/meshcast/DRCM.h"
#include "game/meshcast/DRCS.h"
#include "game/meshcast/IHittable.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/GroundHit.h"

namespace game {

namespace {

struct Candidate {
    const DRCHitInfo& hit;
    HitBoxType type;
    float modificator;
    bool isDesired;
};

void Take(Shot& shot, const Candidate& candidate) {
    shot.bestHit = candidate.hit;
    shot.type = candidate.type;
    shot.modificator = candidate.modificator;
}

bool IsOrgan(HitBoxType type) {
    return type == HitBoxType::BrainShot || type == HitBoxType::HeartShot || type == HitBoxType::LungShot;
}

// The best hit on this body; false when the ray does not meet its skin before `reach`.
bool SearchBody(Shot& shot, const IHittable& body, const DRCRay& ray, float reach) {
    Dictionary<int, DRCHitInfo> hits;
    bool isSkinHit = false;
    for (const Ref<DRCM>& box : body.GetOrderedHitboxes()) {
        const bool isSkin = box->GetObjectType() == ObjectType::SkinnedMesh;
        // The skin has to come first in the ordered hitboxes: an inner box reached before any skin
        // hit ends the search. On a dead body the search ends at the first inner box in any case.
        if (!isSkin && (!isSkinHit || body.IsDead())) break;
        if (!box->IsActiveInScene()) continue;
        // Spares the ray cast for a box that could not beat the best hit so far. An equal one is
        // still cast, since it may win the tie below.
        if (!isSkin && box->GetHitMod(HitBoxType::Any) < shot.modificator && !body.IsDesired(box->hitboxType)) continue;
        hits = {};
        if (!box->RayCastMultiHit(ray, global<Global>().firstRayLenght, hits)) continue;
        for (const auto& [tag, hit] : hits) {
            if (hit.hitObjectType == ObjectType::Collider || hit.hitDistance > reach) continue;
            // The nearest skin hit is kept as the point of entry. This has to stand before
            // isSkinHit is updated, because that flag tells whether firstHit can be read yet.
            if (isSkin && (!isSkinHit || hit.hitDistance < shot.firstHit->hitDistance)) shot.firstHit = hit;
            isSkinHit = isSkinHit || isSkin;

            const HitBoxType type = isSkin ? BulletHelper::GetHitType(hit.drcTag) : box->hitboxType;
            const Candidate candidate{hit, type, body.GetHitMod(type), body.IsDesired(type)};
            if (candidate.isDesired) {
                Take(shot, candidate);
                // A desired hit ends the search at once, even if another one has a higher
                // modificator.
                return true;
            }
            // The higher modificator wins, and a tie goes to the organ: after a BodyShot of 1.5 a
            // LungShot of 1.5 takes its place, but another BodyShot of 1.5 does not.
            if (!shot.bestHit || candidate.modificator > shot.modificator ||
                (candidate.modificator == shot.modificator && IsOrgan(type)))
                Take(shot, candidate);
        }
    }
    return isSkinHit;
}

}

bool BulletHelper::IsDesiredShot(HitBoxType hitType, int hitEnemyID) {
    const GameMissionData* mission = Level::Mission();
    // HitBoxType::Any as the mission's killType asks for no particular hit, so then no shot counts
    // as desired.
    return mission && mission->killType != HitBoxType::Any && mission->killType == hitType &&
           Level::GetTargetEnemyID() == hitEnemyID;
}

HitBoxType BulletHelper::GetHitType(std::string_view tag) {
    for (const auto& [name, value] : EnumNames(HitBoxType()))
        if (name == tag) return HitBoxType(value);
    global<Log>().Fault("no organ is called '" + std::string(tag) + "': it counts as body");
    return HitBoxType::BodyShot;
}

bool BulletHelper::DetectCollision(Vec3 from, Vec3 direction) {
    Shot& shot = global<Shot>() = {};
    const DRCRay ray(from, direction);
    const auto ground = CastRay(ray.ToRay(), global<Global>().firstRayLenght, sceneLayers);
    // Hits behind the ground are dropped; without ground the limit is so large that it drops none.
    const float reach = ground ? ground->distance : std::numeric_limits<float>::max();

    for (const Ref<IHittable>& body : DRCS::OrderHittables(from))
        if (SearchBody(shot, *body, ray, reach)) break;

    const bool isWinShot = shot.bestHit && shot.bestHit->drcmObject->hittable->WinsLevel(shot.type);
    // The ground is kept only when no body was hit, so a shot has one or the other.
    if (!shot.bestHit) shot.ground = ground;
    return isWinShot;
}

void BulletHelper::DoQuickShot() {
    const Shot shot = global<Shot>();  // what follows may lead to the next one
    if (shot.bestHit) shot.bestHit->drcmObject->hittable->ApplyHit(shot, Level::Current()->player);
    else if (shot.ground) GroundHit::Show(*shot.ground);
}

Vec3 BulletHelper::HitPoint() {
    const Shot& shot = global<Shot>();
    // A shot that met only the ground, or nothing, gives the zero vector.
    return shot.bestHit ? shot.bestHit->hitPoint : Vec3{};
}

}
