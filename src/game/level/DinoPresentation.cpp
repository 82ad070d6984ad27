/*
 * Sets a copy of an animal on the ground at the "Showcase" object and films it with a slowly
 * swaying camera. Preparing works out a fixed base and a point to look at, both scaled by the
 * animal's length; each Frame then derives the camera's place from these and the time passed.
 */
#include "game/level/DinoPresentation.h"

#include "game/content/GameDataHolder.h"
#include "game/enemies/Enemy.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/Constants.h"

#include "engine/core/Describe.h"
#include "engine/physics/Physics.h"

#include <cmath>

namespace game {

void DinoPresentation::PrepareShowcase(const Ref<Object>& enemyTemplate) {
    if (!enemyTemplate || !camera) return;
    const Ref<Object> place = FindObject("Showcase");
    shown = Copy(enemyTemplate);
    if (const auto enemy = shown->Get<NavPointEnemyController>()) {
        // Set while the copy is not yet activated below, so that it wakes as a showpiece.
        enemy->isShowcase = true;
        enemy->EnableShadows();
        // A length of 10 gives a distance of 16; a length of 2 would give 3.2 and is raised to 5.
        distance = std::max(5.f, enemy->length * 1.6f);
    }
    Vec3 at = place ? place->Position() : Vec3();
    // The ray starts 20 above the place and reaches 40 below it, and meets only terrain. Without a
    // hit the place's own height stays.
    if (const auto ground = CastRay({at + Vec3{0, 20, 0}, {0, -1, 0}}, 60, 1 << Constants::terrainLayer))
        at = ground->point;
    shown->SetPosition(at);
    shown->SetRotation(place ? place->Rotation() : Quat());
    shown->SetActive(true);
    // From before it and a little to its right, low, so that it stands against the sky.
    const Vec3 ahead = shown->Forward(), right = shown->Right();
    // At a distance of 10 the camera stands 7.5 ahead, 6.5 to the right and 1.6 up, and looks at a
    // point 2.2 up and 1 to the left.
    base = at + ahead * (distance * 0.75f) + right * (distance * 0.65f) + Vec3{0, distance * 0.16f, 0};
    lookAt = at + Vec3{0, distance * 0.22f, 0} - right * (distance * 0.1f);
    since = global<Clock>().time;
    camera->Owner().SetActive(true);
    // Places the camera at once, so that its first picture is right.
    Frame();
}

void DinoPresentation::Frame() {
    if (!shown || !camera) return;
    const float way = float(global<Clock>().time - since) * 0.12f;
    // Measured from the fixed base, so the sway doesn't add up. It goes 12% of the distance to
    // either side.
    camera->Owner().SetPosition(base + shown->Right() * (std::sin(way) * distance * 0.12f));
    camera->Owner().LookAt(lookAt);
}

void DinoPresentation::HideShowcase() {
    if (shown) shown->Destroy();
    if (camera) camera->Owner().SetActive(false);
    shown = nullptr;
}

DESCRIBE(DinoPresentation, Component) { FIELDS(camera); }

}
