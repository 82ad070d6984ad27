/*
 * Follows one bullet along a ray, picks the body and the organ it counts for, and later applies
 * the result. DetectCollision clears the global Shot and fills it again; DoQuickShot and HitPoint
 * read it, so they need that call first. Either a body or the ground ends up in it, not both.
 */
#include "game/enemies/BulletHelper.h"

#include "game/enemies/HitBoxes.h"
#include "game/enemies/MissionProgressController.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/Global.h"
#include "game/foundation/Ground.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/meshcast/DRCM.h"
#include "game/meshcast/DRCS.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/GroundHit.h"

namespace game {

namespace {

// Holds the hit by reference, so it may not outlive the dictionary of hits it came from; Take
// copies what is to stay.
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

// Decides between equal modifiers only: an organ then replaces what was found before it.
bool IsOrgan(HitBoxType type) {
    return type == HitBoxType::BrainShot || type == HitBoxType::HeartShot || type == HitBoxType::LungShot;
}

// The best hit on this body; false when the ray does not meet its skin before `reach`.
bool SearchBody(Shot& shot, const IHittable& body, const DRCRay& ray, float reach) {
    Dictionary<int, DRCHitInfo> hits;
    bool isSkinHit = false;
    for (const Ref<DRCM>& box : body.GetOrderedHitboxes()) {
        const Ref<NavPointEnemyController>& animal = box->enemyController;
        const auto isDesired = [&](HitBoxType type) {
            return animal && BulletHelper::IsDesiredShot(type, animal->GetEnemyID());
        };
        const bool isSkin = box->GetObjectType() == ObjectType::SkinnedMesh;
        // Inner boxes count only after the skin was met, so the skin has to come first in the
        // order. On a dead body the skin alone is searched.
        if (!isSkin && (!isSkinHit || body.IsDead())) break;
        if (!box->IsActiveInScene()) continue;
        // A box that can't beat the best so far is spared the ray cast. An equal one still gets
        // it, because an organ wins a tie, and so does the one the mission asks for.
        if (!isSkin && box->GetHitMod(HitBoxType::Any) < shot.modificator && !isDesired(box->hitboxType)) continue;
        hits = {};
        if (!box->RayCastMultiHit(ray, global<Global>().firstRayLenght, hits)) continue;
        for (const auto& [tag, hit] : hits) {
            if (hit.hitObjectType == ObjectType::Collider || hit.hitDistance > reach) continue;
            // Keeps the nearest entry through the skin. While isSkinHit is false firstHit may be
            // empty, so that test has to stand first.
            if (isSkin && (!isSkinHit || hit.hitDistance < shot.firstHit->hitDistance)) shot.firstHit = hit;
            isSkinHit = isSkinHit || isSkin;

            const HitBoxType type = isSkin ? HitBoxes::GetHitType(hit.drcTag) : box->hitboxType;
            const HitBoxes::HitBox* organ = HitBoxes::Get(type);
            const Candidate candidate{hit, type, organ ? organ->GetModifier(animal && animal->IsZombie()) : 1,
                                      isDesired(type)};
            // What the mission asks for ends the search at once, even if another organ would do
            // more damage.
            if (candidate.isDesired) {
                Take(shot, candidate);
                return true;
            }
            if (!shot.bestHit || candidate.modificator > shot.modificator ||
                (candidate.modificator == shot.modificator && IsOrgan(type)))
                Take(shot, candidate);
        }
    }
    // The first skin hit always fills bestHit, so true means that there is one, and false that
    // this body left the shot untouched.
    return isSkinHit;
}

// Needs a bestHit, and must run before the damage is applied: it compares the health still left
// with the damage to come. With 40 left, a hit of 40 is a kill.
bool WinsLevel(const Shot& shot) {
    const Ref<NavPointEnemyController>& enemy = shot.bestHit->drcmObject->enemyController;
    if (!enemy || enemy->IsDead()) return false;
    const auto progress = MissionProgressController::Instance();
    return progress && enemy->stats.hp <= HitBoxes::CalculateDamage(*enemy, shot.type, Level::Current()->player) &&
           progress->CompareKillAndMissionTarget(enemy->GetEnemyID(), shot.type);
}

}

bool BulletHelper::IsDesiredShot(HitBoxType hitType, int hitEnemyID) {
    const GameMissionData* mission = Level::Mission();
    return mission && mission->killType != HitBoxType::Any && mission->killType == hitType &&
           Level::GetTargetEnemyID() == hitEnemyID;
}

bool BulletHelper::DetectCollision(Vec3 from, Vec3 direction) {
    Shot& shot = global<Shot>() = {};
    const DRCRay ray(from, direction);
    const auto ground = CastRay(ray.ToRay(), global<Global>().firstRayLenght, sceneLayers);
    // The ground stops the bullet, so hits beyond it don't count; without ground there is no such
    // limit.
    const float reach = ground ? ground->distance : std::numeric_limits<float>::max();

    for (const Ref<IHittable>& body : DRCS::OrderHittables(from))
        if (SearchBody(shot, *body, ray, reach)) break;

    const bool isWinShot = shot.bestHit && WinsLevel(shot);
    if (!shot.bestHit) shot.ground = ground;
    return isWinShot;
}

void BulletHelper::DoQuickShot() {
    const Shot shot = global<Shot>();  // what follows may lead to the next one
    if (shot.bestHit) shot.bestHit->drcmObject->hittable->ApplyHit(shot, Level::Current()->player);
    else if (shot.ground) GroundHit::Show(*shot.ground);
}

// Without a body this is the zero vector, not the place on the ground.
Vec3 BulletHelper::HitPoint() {
    const Shot& shot = global<Shot>();
    return shot.bestHit ? shot.bestHit->hitPoint : Vec3{};
}

}
