// What a shot and a falling body do to the picture: a shot kicks it up and lets it settle, from the hip it also widens
// for a moment; a heavy animal that falls near by shakes it, also in a kill cam, and there the hit does, too.
#include "engine/animation/ClipPlayer.h"
#include "engine/core/Curve.h"
#include "engine/core/Describe.h"
#include "game/enemies/EnemyEventReceiver.h"
#include "game/foundation/Global.h"
#include "game/hud/EnemyDetect.h"
#include "game/level/Level.h"
#include "game/moments/KillCamManager.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/Weapon.h"

namespace game {

struct Tremor {  // of the picture, over its time; both curves end at 0
    Curve x, y;
    float time = 0.6f;       // seconds
    Vec2 force{0.5f, 0.5f};  // at 4:3 and 16:9
    DESCRIBED(Tremor)
};

DESCRIBE(Tremor) { FIELDS(x, y, time, force); }

class ShakeFPSCamera : public Component {
public:
    void ShakeDeathFake() {  // as if what he aims at fell now
        const auto sight = Level::Current()->sight;
        ShakeDeath(sight->GetHitDistance(), sight->GetBoundsSize());
    }

protected:
    void Enabled() override {
        global<Weapon::Events>().PostShoot.Add(this, &ShakeFPSCamera::Shoot);
        global<KillCamManager::Events>().BulletHitEvent.Add(this, &ShakeFPSCamera::BulletHit);
        global<EnemyEventReceiver::Events>().ShakeDeathEvent.Add(this, &ShakeFPSCamera::ShakeDeath);
    }
    void Disabled() override {
        global<Weapon::Events>().PostShoot.Remove(this, &ShakeFPSCamera::Shoot);
        global<KillCamManager::Events>().BulletHitEvent.Remove(this, &ShakeFPSCamera::BulletHit);
        global<EnemyEventReceiver::Events>().ShakeDeathEvent.Remove(this, &ShakeFPSCamera::ShakeDeath);
    }

private:
    void Shoot() {
        if (Zoom) Zoom->Play();
        const auto weapon = Level::Current()->rifle;
        if (weapon->IsZoomed()) return;
        kickDegrees = KickOf(weapon->EquippedGun().gunID);
        Start(TimeCoroutine(Timelines::Global, kickTime, {this, &ShakeFPSCamera::Kick}));
    }
    float KickOf(int gunID) const {
        const auto isKnown = [this](int id) { return id >= 1 && id <= int(weaponKicks.size()); };
        if (DebugMode && isKnown(GunID)) gunID = GunID;
        if (gunID == 15) gunID = 13;
        const Vec2 degrees = weaponKicks.at(isKnown(gunID) ? std::size_t(gunID - 1) : 0);
        return Weapon::ForScreen(degrees.x, degrees.y);
    }
    void Kick(float t) {
        const auto weapon = Level::Current()->rifle;
        const auto cameras = Level::Current()->cameras;
        if (weapon->Scope() != ScopeState::Closed) return;
        cameras->SetFPSCamFov(global<Global>().fpsCameraFOV + kick.At(std::min(t, 1.f)) * kickDegrees);
        if (cameras->gunViewCamera)
            cameras->gunViewCamera->fieldOfView =
                weapon->GetGunCamBaseFov() + gunKick.At(std::min(t, 1.f)) * kickDegrees;
    }

    void BulletHit() { Shake(hit, 1); }
    void ShakeDeath(float distance, float size) {
        if (distance > farthestFall) return;
        Shake(fall, force.At(distance / farthestFall) * size * forceBySize);
    }
    void Shake(const Tremor& tremor, float strength) {
        strength *= Weapon::ForScreen(tremor.force.x, tremor.force.y);
        Start(TimeCoroutine(Timelines::Global, tremor.time,
                            {this, [this, &tremor, strength](float t) {
                                 const float part = std::min(t, 1.f);
                                 MoveViews(Vec3{tremor.x.At(part), tremor.y.At(part), 0} * strength);
                             }}));
    }
    void MoveViews(Vec3 aside) {
        const auto cameras = Level::Current()->cameras;
        cameras->GetFPSCamTransform()->at = aside;
        if (cameras->gunViewCamera) cameras->gunViewCamera->Owner().at = aside * weaponForce;  // the rifle sways back
        if (killCam) killCam->at = aside;
    }

    Ref<ClipPlayer> Zoom;  // of every shot
    Ref<Object> killCam;   // the view beside the animal
    Curve kick, gunKick;   // over the time of the kick; both end at 0
    float kickTime = 0.35f, kickDegrees = 0;
    std::vector<Vec2> weaponKicks{{0.5f, 0.5f}};  // degrees by gun id, from 1, at 4:3 and 16:9
    bool DebugMode = false;                       // every rifle kicks as the one with this id
    int GunID = 0;
    Tremor hit, fall;  // of the bullet in a kill cam, and of the animal
    Curve force;       // of a fall, over its distance
    float farthestFall = 60, forceBySize = 0.004f, weaponForce = 0.25f;
    DESCRIBED(ShakeFPSCamera)
};

DESCRIBE(ShakeFPSCamera, Component) {
    FIELDS(Zoom, killCam, kick, gunKick, kickTime, weaponKicks, DebugMode, GunID, hit, fall, force, farthestFall,
           forceBySize, weaponForce);
    OPERATIONS(ShakeDeathFake);
}

}
