/*
 * Finds a pool by type through the holder that was created last, so callers need no reference to
 * it.
 */
#include "game/foundation/GamePrefabHolder.h"

#include "engine/core/Describe.h"

namespace game {

namespace {

struct HolderOfScene {
    Ref<GamePrefabHolder> holder;
};

}

void GamePrefabHolder::Created() { global<HolderOfScene>().holder = this; }

Ref<PoolObject> GamePrefabHolder::GetPoolableObject(PoolableObject type) {
    const Ref<GamePrefabHolder> holder = global<HolderOfScene>().holder;
    const Ref<ObjectPool>* pool = holder ? holder->pools.Find(type) : nullptr;
    // An entry may exist and still hold no pool, so both are checked; a missing holder, entry or
    // pool gives null.
    return pool && *pool ? (*pool)->Pop() : nullptr;
}

Ref<PoolObject> GamePrefabHolder::GetPoolableObject(PoolableObject type, Vec3 position) {
    const Ref<PoolObject> item = GetPoolableObject(type);
    if (item) item->Owner().SetPosition(position);
    return item;
}

DESCRIBE(GamePrefabHolder, Component) { FIELDS(pools); }

}
