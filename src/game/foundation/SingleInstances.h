// Managers that exist once and are made on first use:
//
//     class EnergyManager : public PersistentComponent<EnergyManager> { … DESCRIBED(EnergyManager) };
//     EnergyManager::Instance()->StartEnergyTimer();
//
// Instance() finds one that stands in a scene, or makes one; it gives none while the game quits. What only a scene can
// bring derives from SceneComponent: Instance() gives none where there is none.
#pragma once

#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"

namespace game {

using namespace engine;

template<class T> class SingleInstance : public Component {
protected:
    struct One {
        Ref<T> instance;
    };
    static std::string Name() { return std::string(T::StaticType().name); }

    template<class Make> static Ref<T> FindOr(Make make) {
        if (Engine::IsQuitting()) return nullptr;
        Ref<T>& instance = global<One>().instance;
        if (!instance) instance = Find<T>();
        if (!instance) instance = make();
        return instance;
    }
};

// On an object of its own, for the app's life.
template<class T> class PersistentComponent : public SingleInstance<T> {
public:
    static Ref<T> Instance() {
        return SingleInstance<T>::FindOr([] {
            const Ref<Object> object = NewObject(SingleInstance<T>::Name());
            object->KeepAcrossLoads();
            return object->template Add<T>();
        });
    }
};

// A copy of the template named after the type, for the app's life.
template<class T> class PersistentSingleton : public SingleInstance<T> {
public:
    static Ref<T> Instance() {
        return SingleInstance<T>::FindOr([] {
            const Ref<Object> object = Copy(global<Scenes>().FindTemplate(SingleInstance<T>::Name()));
            object->name = SingleInstance<T>::Name();
            object->KeepAcrossLoads();
            return object->template Get<T>();
        });
    }

protected:
    void Started() override {
        if (Instance() == static_cast<T*>(this)) this->Owner().KeepAcrossLoads();  // also one that stood in a scene
        else this->Owner().Destroy();
    }
};

// Stands in a scene, once; for the life of the scene.
template<class T> class SceneComponent : public SingleInstance<T> {
public:
    static Ref<T> Instance() {
        return SingleInstance<T>::FindOr([] { return Ref<T>(); });
    }
};

}
