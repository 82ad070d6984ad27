// The pools of a level's scene, by what they hold: GamePrefabHolder::GetPoolableObject(PoolableObject::Blood, point).
#pragma once

#include "engine/core/Dictionary.h"
#include "game/foundation/ObjectPool.h"

namespace game {

enum class PoolableObject { None, Blood, GroundHit, StoneHit, WaterHit, BodyDust, HitCloud };
ENUM_NAMES(PoolableObject, None, Blood, GroundHit, StoneHit, WaterHit, BodyDust, HitCloud)

class GamePrefabHolder : public Component {
public:
    // None when the scene has no such pool.
    static Ref<PoolObject> GetPoolableObject(PoolableObject type);
    static Ref<PoolObject> GetPoolableObject(PoolableObject type, Vec3 position);

protected:
    void Created() override;

private:
    Dictionary<PoolableObject, Ref<ObjectPool>> pools;
    DESCRIBED(GamePrefabHolder)
};

}
