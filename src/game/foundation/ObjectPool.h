// Short-lived things of a level that are made once and used again: particles, hit texts, notices. One that is in
// use goes back to its pool when the level is reset.
#pragma once

#include "game/foundation/ResetHandler.h"

#include "engine/core/Object.h"

#include <deque>

namespace game {

class ObjectPool;

class PoolObject : public Component, public IReset {
public:
    void ReturnToPool();
    virtual void OnPop();
    virtual void OnCreation(bool /*fromInit*/) {}  // true: while its pool loads, before play
    void ResetToDefault() override { ReturnToPool(); }

private:
    Ref<ObjectPool> pool;
    bool isPooled = false;  // waits there
    friend class ObjectPool;
    DESCRIBED(PoolObject)
};

class ObjectPool : public Component {
public:
    void Load(int count);
    void Push(PoolObject& item);  // once is enough
    Ref<PoolObject> Pop();        // active; the one that has waited longest

protected:
    void Started() override;

private:
    void AddNewObject(bool fromInit);

    Ref<PoolObject> prefab;
    int startPoolCapacity = 1;
    bool loadOnStart = true;
    std::deque<Ref<PoolObject>> pooledObjects;
    DESCRIBED(ObjectPool)
};

}
