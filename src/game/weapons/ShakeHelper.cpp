/*
 * Shakes its object by a new random offset each frame, whose reach swells and dies away again over
 * the given time.
 */
#include "game/weapons/ShakeHelper.h"

#include "engine/core/Describe.h"
#include "game/level/Level.h"
#include "game/weapons/CameraHolder.h"

namespace game {

DESCRIBE(ShakeHelper, Component) {}

void ShakeHelper::ShakeCam(Vec3 amount, float time) {
    const auto helper = amount == Vec3{} ? nullptr : Instance();
    if (helper) helper->StartShake(time, amount);
}

void ShakeHelper::StartShake(float time, Vec3 amount) {
    const float present = percentage < 1 ? Length(newPos) * Strength() : 0;
    if (Length(amount) <= present) return;
    shakeAmount = amount;
    shakeTime = time;
    // The stronger the present shaking, the further on the new one starts: 0.01 against a new 0.04
    // gives 0.25. It stays below 1, which Frame takes as over.
    percentage = std::min(present / Length(amount), 0.99f);
}

void ShakeHelper::Frame() {
    if (percentage >= 1) return;
    // Ends at exactly 1, where Strength is 0, so the last frame puts the object back to zero.
    percentage = std::min(percentage + FrameTime() / shakeTime, 1.f);
    const auto either = [this](float most) { return most * Strength() * chance.Real(-1, 1); };
    Owner().at = newPos = {either(shakeAmount.x), either(shakeAmount.y), either(shakeAmount.z)};
    // A far view hardly shows the shaking, the rifle does; the bullet still goes where the player aims.
    const auto level = Level::Current();
    const Ref<Camera> rifleView = level && level->cameras ? level->cameras->gunViewCamera : nullptr;
    if (rifleView) rifleView->Owner().at = newPos * 0.2f;
}

}
