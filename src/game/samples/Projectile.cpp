/*
 * Flies an object forward or in an arc and tells what it meets. The object must be placed and
 * turned before Init, which takes the direction from it, and Init has to come before Started.
 * Started then runs two sequences side by side: Sweep moves it frame by frame and looks for hits,
 * and Fly ends it after its time. Hits go to Meet, which sends damage and shows effects, or for a
 * grenade to Explode, which sends "Kill" to everything in reach.
 */
#include "game/samples/Projectile.h"

#include "engine/core/Saved.h"
#include "engine/draw/Renderer.h"
#include "engine/physics/Physics.h"
#include "game/meshcast/DRCM.h"
#include "game/meshcast/DRCS.h"
#include "game/samples/DRCD.h"
#include "game/samples/UIManager.h"

namespace game {

void SendMessage(const Ref<Object>& object, const std::string& message, const std::vector<Value>& arguments) {
    if (!object) return;
    for (const Ref<Component>& component : object->GetAll<Component>()) {
        // The -1 of an empty entry matches neither case. With one argument to send, components
        // whose method takes none or one are called and others are passed over.
        const int wanted = component ? component->CountArguments(message) : -1;
        if (wanted == 0) component->Call(message);  // it may not care what hit it
        else if (wanted == int(arguments.size())) component->Call(message, arguments);
    }
}

void Projectile::Init(float radius, float speed, bool isThrown, bool useGravity, ProjectileType type) {
    projectileType = type;
    rBody = isThrown;
    sphereRadius = radius;
    sphereSpeed = speed;
    velocity = Owner().Forward() * speed;
    gravity = isThrown && useGravity ? 9.81f : 0;
    // One unit behind, so that the first cast of something thrown also covers what is right at its
    // start. Otherwise Sweep replaces it.
    oldPos = Owner().Position() - Owner().Forward();
    uiManager = Find<UIManager>();
}

void Projectile::Started() {
    constexpr int ownLayer = 9;
    Owner().layer = ownLayer;
    if (const auto children = Owner().Children(); !children.empty())
        if (const auto look = children.front()->Get<Renderer>()) look->SetEnabled(true);
    Start(Sweep());
    Start(Fly());
}

Sequence Projectile::Fly() {
    co_await Seconds(destroyAfter);
    // A grenade that has met nothing by then goes off where it is.
    if (projectileType == ProjectileType::grenade && !exploded) Explode(Owner().Position());
    Owner().Destroy();
}

Sequence Projectile::Sweep() {
    for (bool hasMet = false;; co_await NextFrame()) {
        const Vec3 start = Owner().Position();
        if (!rBody) oldPos = start;
        velocity.y -= gravity * FrameTime();
        // For example, a speed of 30 over 0.02 seconds makes a way of 0.6. With a radius of 0.1
        // the ray is 0.7 long, and a wall at 0.5 stops the centre after 0.4, so that the surface
        // just touches.
        const Vec3 way = (rBody ? velocity : Owner().Forward() * sphereSpeed) * FrameTime(), ahead = Normalized(way);
        // The ground, or a wall: it comes no farther, and meets nothing behind it.
        const std::optional<Hit> end = CastRay({start, ahead}, Length(way) + sphereRadius);
        // A wall nearer than the radius gives 0, not a step backwards.
        Owner().SetPosition(start + (end ? ahead * std::max(0.0f, end->distance - sphereRadius) : way));
        if (!hasMet) {
            const std::vector<DRCHitInfo> hits = DRCS::SphereCast(sphereRadius, oldPos, Owner().Position(), groupsIDs);
            hasMet = !hits.empty();
            if (hasMet) Meet(hits);
            // Otherwise hasMet stays true, so later frames only move it and damage is not sent
            // again.
            if (hasMet && (!rBody || destroyProjectile)) co_return;  // what is thrown flies on
        }
        oldPos = Owner().Position();
        if (!end) continue;
        velocity = {};  // what was thrown at a wall drops
        if (projectileType == ProjectileType::grenade) co_return Explode(Owner().Position());
        if (!destroyProjectile) continue;
        if (hitPS) Copy(hitPS)->SetPosition(Owner().Position());
        Owner().Destroy();
        co_return;
    }
}

void Projectile::Meet(const std::vector<DRCHitInfo>& hits) {
    if (projectileType == ProjectileType::grenade) return Explode(hits.front().hitPoint);
    if (uiManager) uiManager->PrintHitsInformation(hits);  // before anybody is destroyed by it
    for (const DRCHitInfo& hit : hits) {
        // The arguments are Values, so the hit goes through its saved form to become one.
        SendMessage(hit.hitObject, "ApplyDamage", {ParseJson(Save(hit))});
        // Skinned meshes bleed and other things get the plain effect. One that is not set is
        // skipped.
        const Ref<Object>& effect = hit.hitObjectType == ObjectType::SkinnedMesh ? bloodPS : hitPS;
        if (effect) Copy(effect)->SetPosition(hit.hitPoint);
        if (createDebugSphere) DRCD::CreateSphere(hit.hitPoint, 0.05f, "HitPoint");
        if (changeObjectsColor && hit.drcmObject)
            hit.drcmObject->renderComponent->values.Set("_Color", DRCColor::RandomColor());
    }
    if (destroyProjectile) Owner().Destroy();
}

void Projectile::Explode(Vec3 position) {
    constexpr float reach = 5;
    // Both Sweep and Fly can lead here; the flag lets only the first of them through.
    if (std::exchange(exploded, true)) return;
    const std::vector<Ref<DRCM>> found = DRCS::OverlapSphere(position, reach, false, false, groupsIDs);
    std::string names;
    // The names are read and printed before "Kill" goes out, whatever that does to the objects.
    for (const Ref<DRCM>& object : found)
        if (object->rootTransform) names += "You hit: " + object->rootTransform->name + "\n";
    if (uiManager) uiManager->PrintHitObjects(names);
    for (const Ref<DRCM>& object : found) SendMessage(object->rootTransform, "Kill");
    if (explosionPS) Copy(explosionPS)->SetPosition(Owner().Position());
    Owner().Destroy();
}

DESCRIBE(Projectile, Component) {
    FIELDS(createDebugSphere, changeObjectsColor, groupsIDs, destroyProjectile, explosionPS, hitPS, bloodPS,
           destroyAfter, sphereRadius, sphereSpeed, rBody, projectileType);
}

}
