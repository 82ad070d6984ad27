/*
 * Keeps inactive copies of a prefab in a queue. Pop takes the front one and calls its OnPop, which
 * here registers it for the level reset and activates it; ReturnToPool, which that reset also
 * calls, puts it at the back and ends the registration. The isPooled flag keeps a second return
 * from queueing an item twice.
 */
#include "game/foundation/ObjectPool.h"

#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"

namespace game {

void PoolObject::ReturnToPool() {
    if (!pool) return;
    pool->Push(*this);
    ResetHandler::Unregister(*this);
}

void PoolObject::OnPop() {
    ResetHandler::Register(*this);
    Owner().SetActive(true);
}

void ObjectPool::Started() {
    if (loadOnStart) Load(startPoolCapacity);
}

void ObjectPool::Load(int count) {
    if (!prefab) return;
    for (int i = 0; i < count; ++i) AddNewObject(true);
}

void ObjectPool::AddNewObject(bool fromInit) {
    const Ref<PoolObject> item = Copy(prefab, Owner());
    item->pool = this;
    item->OnCreation(fromInit);
    Push(*item);
}

void ObjectPool::Push(PoolObject& item) {
    if (item.isPooled) return;
    item.isPooled = true;
    item.Owner().SetParent(Owner());
    item.Owner().SetActive(false);
    pooledObjects.emplace_back(item);
}

Ref<PoolObject> ObjectPool::Pop() {
    while (!pooledObjects.empty() && !pooledObjects.front()) pooledObjects.pop_front();
    // A new item goes through Push like a returned one, so the queue holds it when front() is read
    // below.
    if (pooledObjects.empty()) AddNewObject(false);
    const Ref<PoolObject> item = pooledObjects.front();
    pooledObjects.pop_front();
    item->isPooled = false;
    item->OnPop();
    return item;
}

DESCRIBE(PoolObject, Component) { OPERATIONS(ReturnToPool); }
DESCRIBE(ObjectPool, Component) {
    FIELDS(prefab, startPoolCapacity, loadOnStart);
    OPERATIONS(Load, Pop);
}

}
