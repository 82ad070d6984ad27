/*
 * Takes queued texts one at a time, in the order of Show, and gives each a cloud from the pool.
 * The cloud then rises by itself and goes back to the pool when its time is over.
 */
#include "game/pvp/ShootInfoClouds.h"

#include "engine/canvas/Rectangle.h"
#include "game/foundation/ObjectPool.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

namespace {

class ShootInfoCloud : public PoolObject {
public:
    // A pooled cloud still has the time and height of its last use, so both are reset before it is
    // seen.
    void SetLabel(const StringData& text) {
        Owner().GetBelow<StringLabelTMP>()->RefreshText(text);
        time = 0;
        Place();
    }

protected:
    void Frame() override {
        time += FrameTime();
        time < showTime ? Place() : ReturnToPool();
    }

private:
    void Place() const { Owner().Get<Rectangle>()->Shift({0, upMoveSpeed * time}); }

    float showTime = 3, upMoveSpeed = 10;  // seconds, units a second
    float time = 0;
    DESCRIBED(ShootInfoCloud)
};
DESCRIBE(ShootInfoCloud, PoolObject) { FIELDS(showTime, upMoveSpeed); }

}

void ShootInfoClouds::Frame() {
    constexpr double pause = 0.75;  // seconds between two of them
    const double now = global<Clock>().time;
    // With the defaults a cloud is 7.5 units up before the next one may start.
    if (queuedClouds.empty() || now - lastTime <= pause) return;
    lastTime = now;
    const Ref<PoolObject> cloud = Owner().Get<ObjectPool>()->Pop();
    dynamic_cast<ShootInfoCloud&>(*cloud).SetLabel(queuedClouds.front());
    queuedClouds.pop_front();
}

DESCRIBE(ShootInfoClouds, Component) {}

}
