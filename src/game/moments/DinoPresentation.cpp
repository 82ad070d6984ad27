#include "game/moments/DinoPresentation.h"

#include "game/content/Enemy.h"
#include "game/content/GameDataHolder.h"
#include "game/enemies/EnemyProperties.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Ground.h"
#include "game/level/Level.h"

#include "engine/core/Describe.h"
#include "engine/draw/Light.h"

#include <cmath>

namespace game {

namespace {

constexpr float cameraWay = 0.12f;  // to each side, of its distance

std::vector<Ref<Object>> Places() {
    const Ref<Object> all = FindObject("dinoSpawnPos");
    const std::vector<Ref<Object>> places = all ? all->Children() : std::vector<Ref<Object>>();
    return places.empty() ? std::vector{all} : places;
}

bool IsOpen(Vec3 from, Vec3 to) {
    return !CastRay({from, Normalized(to - from)}, Distance(from, to), sceneLayers | leaves);
}

}

void DinoPresentation::PrepareShowcase(const Ref<Object>& enemyTemplate) {
    if (!enemyTemplate || !camera) return;
    shown = Copy(enemyTemplate);
    if (const auto enemy = shown->Get<NavPointEnemyController>()) {
        enemy->isShowcase = true;
        enemy->body->EnableRealTimeShadows();
        enemy->SetEnabled(false);  // it goes nowhere
        const Enemy* row = global<GameDataHolder>().enemies.Find(Level::GetTargetEnemyID());
        distance = std::max(5.f, enemy->length * 1.35f + (row ? row->height : 0) * 0.75f);
    }
    // Each kind has its place on the map; a long animal has the camera farther away, where a hill may rise.
    const std::vector<Ref<Object>> places = Places();
    const auto kind = std::size_t(std::max(0, Level::GetTargetEnemyID()));
    for (std::size_t tried = 0; tried <= places.size(); ++tried) {
        StandAt(places[(kind + tried) % places.size()]);
        if (IsInView()) break;
    }
    Level::Current()->animals->BeginFilm(nullptr);  // they may stand near
    SetMist(mist);
    shown->SetActive(true);
    camera->nearPlane = std::min(2.f, distance * 0.28f);  // else grass before it crosses the whole picture
    since = global<Clock>().time;
    camera->Owner().SetActive(true);
    Frame();
}

void DinoPresentation::StandAt(const Ref<Object>& place) {
    Vec3 at = place ? place->Position() : Vec3();
    if (const auto ground = FindGround(at + Vec3{0, 20, 0}, 60)) at = ground->point;
    const float swimsAt = Level::IsUnderwater() ? distance * 0.22f : 0;
    shown->SetPosition(at + Vec3{0, swimsAt, 0});
    // The place looks at the camera, low, so that the animal stands against the sky. It looks to the right, past the
    // mission's text.
    const Quat turn = place ? place->Rotation() : Quat();
    const Vec3 toCamera = turn * Normalized(Vec3{0.65f, 0, 0.75f});
    const Vec3 aside{-toCamera.z, 0, toCamera.x};
    shown->LookAt(at + toCamera * 0.45f + aside * 0.9f + Vec3{0, swimsAt, 0});
    base = at + toCamera * distance + Vec3{0, distance * 0.14f, 0};
    lookAt = at + Vec3{0, distance * 0.2f, 0} - aside * (distance * 0.2f);
}

// From both ends of the camera's way, from its head to the root of its tail.
bool DinoPresentation::IsInView() const {
    const Vec3 body = shown->Position() + Vec3{0, distance * 0.1f, 0}, ahead = shown->Forward() * distance;
    for (const float way : {-cameraWay, cameraWay})
        for (const float part : {-0.25f, 0.25f})
            if (!IsOpen(base + ahead * way, body + ahead * part)) return false;
    return true;
}

void DinoPresentation::Frame() {
    if (!shown || !camera) return;
    // As much to the sides on narrow screens as on wide ones.
    const Vec2 size = camera->Size();
    camera->fieldOfView = 40 * std::max(1.f, 16 / 9.f / (size.x / size.y));
    const float way = float(global<Clock>().time - since) * 0.12f;
    camera->Owner().SetPosition(base + shown->Forward() * (std::sin(way) * distance * cameraWay));
    camera->Owner().LookAt(lookAt);
}

// Behind the animal, until the hunt begins.
void DinoPresentation::SetMist(float more) {
    if (const auto air = Find<Air>()) air->fogDensity += more;
}

void DinoPresentation::HideShowcase() {
    if (shown) {
        Level::Current()->animals->EndFilm();
        SetMist(-mist);
        shown->Destroy();
    }
    if (camera) camera->Owner().SetActive(false);
    shown = nullptr;
}

DESCRIBE(DinoPresentation, Component) { FIELDS(camera, mist); }

}
