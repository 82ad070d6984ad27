// A pool of copies of one template, for things that the level reset does not send back. Who takes one switches it on,
// who returns one switches it off.
//
//     class EnemyPool : public BasePool<Enemy> { … DESCRIBED(EnemyPool) };
//     DESCRIBE(EnemyPool, Component) { FIELDS(prefab, poolCount, autoLoad); }
#pragma once

#include "engine/core/Scenes.h"

#include <deque>

namespace game {

using namespace engine;

template<class T> class BasePool : public Component {
public:
    void Load(int count) {
        for (int i = 0; prefab && i < count; ++i) AddNewObject();
    }
    virtual Ref<T> AddNewObject() {
        const Ref<Object> copy = Copy(prefab, Owner());
        copy->SetActive(false);
        return pooledObjects.emplace_back(copy->Get<T>());
    }
    bool IsEmpty() const { return pooledObjects.empty(); }
    virtual Ref<T> Pop() {  // the one that has waited longest
        while (!pooledObjects.empty() && !pooledObjects.front()) pooledObjects.pop_front();
        if (pooledObjects.empty()) AddNewObject();
        const Ref<T> item = pooledObjects.front();
        pooledObjects.pop_front();
        return item;
    }
    void Push(const Ref<T>& item) {  // once is enough
        if (std::ranges::find(pooledObjects, item) != pooledObjects.end()) return;
        item->Owner().SetParent(Owner());
        pooledObjects.push_back(item);
    }

protected:
    void Started() override {
        if (autoLoad) Load(poolCount);
    }

    Ref<Object> prefab;
    int poolCount = 0;
    bool autoLoad = true;
    std::deque<Ref<T>> pooledObjects;
};

}
