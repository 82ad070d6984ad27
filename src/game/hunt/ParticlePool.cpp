// A burst of particles from a pool: it plays where it is put once it is taken, in the time of the level and its
// animals, and goes back when it is over.
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/draw/Particles.h"
#include "game/content/AssetGPULoader.h"
#include "game/foundation/ObjectPool.h"
#include "game/foundation/TimeManager.h"
#include "game/moments/KillCamManager.h"
#include "game/moments/QTEManager.h"

#include <algorithm>

namespace game {

class ParticlePool : public PoolObject {
    void Created() override {
        systems = Owner().GetAllBelow<Particles>(true);
        if (!systems.empty()) burst = systems.front();
    }

    // Drawn once behind the loading screen: else the first hit would stop play, or have no blood.
    void OnCreation(bool fromInit) override {
        if (!cacheOnCreation || !fromInit) return;
        burst->Play();
        AssetGPULoader::Instance()->PreLoadObject(Owner());
    }

    void OnPop() override {
        PoolObject::OnPop();
        isPlaying = false;
    }

    void Frame() override {
        const bool isNearView = QTEManager::IsActive() || KillCamManager::IsThirdPersonEnd();
        const Timelines bodies = isNearView ? Timelines::QTEDeath : Timelines::Enemy;  // of who falls there
        const float speed = std::min(TimeManager::GetTimeScale(Timelines::Global), TimeManager::GetTimeScale(bodies));
        for (const Ref<Particles>& particles : systems) particles->pace = speed;
        if (!std::exchange(isPlaying, true)) {
            burst->Play();
            left = burst->duration + 0.1f;
        }
        left -= FrameTime() * burst->timeScale * speed;
        if (left <= 0) ReturnToPool();
    }

    std::vector<Ref<Particles>> systems;
    Ref<Particles> burst;  // the first of them: it plays those below it
    bool cacheOnCreation = false;
    float left = 0;  // seconds
    bool isPlaying = false;
    DESCRIBED(ParticlePool)
};
DESCRIBE(ParticlePool, PoolObject) { FIELDS(cacheOnCreation); }

}
