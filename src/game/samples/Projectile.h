// A sample of casts with a sphere: a bullet that marks what it passes, or a grenade. Whoever is hit hears "ApplyDamage",
// with the DRCHitInfo, or "Kill": operations of any of its components.
//
//     Copy(template)->Get<Projectile>()->Init(0.1f, 60, false, false, ProjectileType::bullet);
#pragma once

#include "game/meshcast/DRCHitInfo.h"

namespace engine {
class Sound;
}

namespace game {

class UIManager;

enum class ProjectileType { bullet, grenade };
ENUM_NAMES(ProjectileType, bullet, grenade)

void SendMessage(const Ref<Object>& object, const std::string& message, const std::vector<Value>& arguments = {});

class Projectile : public Component {
public:
    // Thrown, it falls when gravity is used; else it flies straight on.
    void Init(float radius, float speed, bool isThrown, bool useGravity, ProjectileType type);
    void Explode(Vec3 position);
    DESCRIBED(Projectile)

protected:
    void Started() override;

private:
    Sequence Fly();
    Sequence Sweep();
    void Meet(const std::vector<DRCHitInfo>& hits);

    bool createDebugSphere = false, changeObjectsColor = true;
    std::vector<std::string> groupsIDs;  // none: all
    bool destroyProjectile = false;      // at what it meets first
    Ref<Object> explosionPS, hitPS, bloodPS;
    float destroyAfter = 2;
    float sphereRadius = 1, sphereSpeed = 100;
    bool rBody = false;
    ProjectileType projectileType = ProjectileType::bullet;

    Vec3 oldPos, velocity;
    float gravity = 0;
    bool exploded = false;
    Ref<UIManager> uiManager;
};

}
