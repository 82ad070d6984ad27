// A burst of particles from a pool: it plays where it is put once it is taken, and goes back when its time is over.
#include "engine/core/Describe.h"
#include "engine/draw/Particles.h"
#include "game/foundation/ObjectPool.h"

namespace game {

class ParticlePool : public PoolObject {
    void OnPop() override {
        PoolObject::OnPop();
        CallLater("Play", 0);  // who takes it has placed it by then
        CallLater("ReturnToPool", Owner().GetBelow<Particles>()->duration + 0.1f);
    }
    void OnPush() override {
        CancelCalls();  // it may be taken again before its time is over
        PoolObject::OnPush();
    }
    void Play() { Owner().GetBelow<Particles>()->Play(); }
    DESCRIBED(ParticlePool)
};
DESCRIBE(ParticlePool, PoolObject) { OPERATIONS(Play); }

}
