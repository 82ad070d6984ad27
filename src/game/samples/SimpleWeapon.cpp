// A sample of casts with rays, by mouse and keys: a rifle that fires fast, or a shotgun. F changes them, G throws a
// grenade, B sends a bullet that one sees fly, and what is hit keeps a mark.
#include "engine/audio/SoundSource.h"
#include "engine/core/Random.h"
#include "engine/gui/Gui.h"
#include "engine/input/Input.h"
#include "engine/physics/Physics.h"
#include "game/meshcast/DRCMesh.h"
#include "game/meshcast/DRCS.h"
#include "game/samples/DRCSticker.h"
#include "game/samples/Projectile.h"
#include "game/samples/UIManager.h"

namespace game {

// Turns keys into shots from the main camera's eye. Frame picks one action: firing goes through
// RaycastFire or ShotgunFire to Fire, which casts a ray and deals with the hit at once, while
// Throw and Shoot let Send place a copy of a Projectile and then start it with Init. The kind of
// weapon chooses the sound, the way of firing and the pause between shots.
class SimpleWeapon : public Component {
public:
    // The order matters: the value is the index into fireRates.
    enum class WeaponType { sniper, shotgun };

    void RaycastFire() { Fire(DRCRay::RayCastMainCam()); }
    // Each ray hits by itself, so one shot of five rays can leave five marks and send the damage
    // five times.
    void ShotgunFire() {
        for (int i = 0; i < shotgunRays; ++i) Fire(ShotGunRay());
    }
    void Throw() { Send(grenade)->Init(0.1f, 14, true, true, ProjectileType::grenade); }
    void Shoot() { Send(bullet)->Init(0.05f, 20, false, false, ProjectileType::bullet); }
    void SwapWeapons() { weaponType = weaponType == WeaponType::sniper ? WeaponType::shotgun : WeaponType::sniper; }

protected:
    // A source that the object already has keeps its own group.
    void Created() override {
        if (!Owner().Get<SoundSource>()) Owner().Add<SoundSource>()->group = "Effects";
    }
    void Disabled() override {
        if (lockCursor) global<Input>().CaptureMouse(false);
    }
    void Frame() override {
        Input& input = global<Input>();
        // Asked for in every frame; Disabled lets the mouse go again.
        if (lockCursor) input.CaptureMouse(true);
        const auto isOnPanel = [](const Finger& finger) { return gui::Covers(finger.at); };
        // Holding the key keeps firing, whereas the other keys act once for each press. While it
        // is held off the panels, the branches below are not reached.
        if (input.IsDown(fireKey) && std::ranges::none_of(input.fingers, isOnPanel)) {
            const double now = global<Clock>().time;
            // One time serves both kinds, measured by the rate of the present one: 0.2 seconds
            // after a rifle shot the rifle may fire, but a shotgun just swapped in waits until 0.5
            // have passed. Each kind needs its entry, since at() throws without one.
            if (now - shootTime <= fireRates.at(std::size_t(weaponType))) return;
            shootTime = now;
            const bool isSniper = weaponType == WeaponType::sniper;
            Owner().Get<SoundSource>()->PlayOnce(isSniper ? sniperSFx : shotgunSFx);
            if (isSniper) RaycastFire();
            else ShotgunFire();
        } else if (input.WentDown(swapWeaponsKey)) {
            SwapWeapons();
        } else if (grenade && input.WentDown(throwKey)) {
            Throw();
        } else if (bullet && input.WentDown(shootKey)) {
            Shoot();
        }
    }

private:
    // The original must carry a Projectile, which is returned for the caller to start once it is
    // placed and turned.
    static Ref<Projectile> Send(const Ref<Object>& original) {
        const Object& eye = Camera::Main()->Owner();
        const Ref<Object> sent = Copy(original);
        // With a wall 0.6 ahead, a start at 1 would lie behind it, so the copy then starts at the
        // eye itself.
        const bool isAtWall = CastRay({eye.Position(), eye.Forward()}, 1).has_value();
        sent->SetPosition(eye.Position() + (isAtWall ? Vec3{} : eye.Forward()));  // ahead: else one looks out of it
        sent->SetRotation(eye.Rotation());
        return sent->Get<Projectile>();
    }

    DRCRay ShotGunRay() const {
        // Not an angle but the shift at a distance of 1, sideways and up each: 0.025 is about 1.4
        // degrees, or 2.5 aside at a distance of 100.
        const auto spread = [this] { return RandomReal(-shotgunRaysSpreadAngle, shotgunRaysSpreadAngle); };
        const Object& eye = Camera::Main()->Owner();
        return {eye.Position(), Normalized(eye.Rotation() * Vec3{spread(), spread(), 1})};
    }

    void Fire(const DRCRay& ray) {
        const std::optional<DRCHitInfo> hit = DRCS::RayCast(ray, shootingDistance);
        if (const auto console = Find<UIManager>(); console && hit) console->PrintHitsInformation(*hit);
        if (!hit || !hit->hitObject) return;
        // Only skinned meshes bleed, keep a mark and are told of the damage; for anything else the
        // surface effect is all.
        const bool isSkin = hit->hitObjectType == ObjectType::SkinnedMesh;
        if (const Ref<Object>& effect = isSkin ? bloodPS : surfaceHitPS) Copy(effect)->SetPosition(hit->hitPoint);
        if (!isSkin) return;
        // The mark gets the triangle and the place within it, not a point in space.
        if (mark)
            Copy(mark)->Get<DRCSticker>()->Load(hit->drcmObject->As<DRCMesh>(), hit->triangleIndex,
                                                hit->barycentricCoordinate);
        // The damage travels as text, 10 as "10"; below 1 the operation is called without an
        // argument.
        SendMessage(hit->hitObject, enemyDamageFunction,
                    damageValue >= 1 ? std::vector{Value(std::to_string(damageValue))} : std::vector<Value>());
    }

    bool lockCursor = true;
    std::string fireKey = "mouse left", swapWeaponsKey = "f", throwKey = "g", shootKey = "b";
    WeaponType weaponType = WeaponType::sniper;
    std::vector<float> fireRates{0.1f, 0.5f};  // seconds between two shots, of each kind
    float shootingDistance = 100;
    int shotgunRays = 5;
    float shotgunRaysSpreadAngle = 0.025f;
    Ref<Object> surfaceHitPS, bloodPS, mark, grenade, bullet;
    Resource<Sound> sniperSFx, shotgunSFx;
    std::string enemyDamageFunction;  // that those hear who are hit
    int damageValue = 0;
    double shootTime = 0;
    DESCRIBED(SimpleWeapon)
};
ENUM_NAMES(SimpleWeapon::WeaponType, sniper, shotgun)

DESCRIBE(SimpleWeapon, Component) {
    FIELDS(lockCursor, fireKey, swapWeaponsKey, throwKey, shootKey, weaponType, fireRates, shootingDistance,
           shotgunRays, shotgunRaysSpreadAngle, surfaceHitPS, bloodPS, mark, grenade, bullet, sniperSFx, shotgunSFx,
           enemyDamageFunction, damageValue);
    OPERATIONS(RaycastFire, ShotgunFire, Throw, Shoot, SwapWeapons);
}

}
