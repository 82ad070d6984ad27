/*
 * Each frame turns the owner about the vertical axis, by the force that drags have built up or
 * else by a speed of its own that eases in. enableRotation gates both the turning and the drags.
 * Going back to the front is a coroutine that writes the same turn, so starting again must first
 * stop it.
 */
#include "game/audiovisual/BaseFocusRotator.h"

#include "engine/core/Describe.h"
#include "engine/core/Object.h"

namespace game {

DESCRIBE(BaseFocusRotator, Component) {
    FIELDS(autoRotate, restsAtParts, speed, dragMod, slowDownMod);
    OPERATIONS(StartRotation, StopRotation, RotateToInitPos, CancelRotationToInit);
}

void BaseFocusRotator::Created() { initRotation = Owner().turn; }

void BaseFocusRotator::Enabled() { StartRotation(); }

void BaseFocusRotator::Disabled() {
    StopAll();
    enableRotation = dragged = false;
}

void BaseFocusRotator::StartRotation() {
    dragged = false;
    // A model that already turns keeps its pose and speed; one that stood still jumps to its
    // front.
    if (std::exchange(enableRotation, true)) return;
    Owner().turn = initRotation;
    currentSpeed = force = 0;
}

void BaseFocusRotator::TouchDragStarted() {
    if (!enableRotation) return;  // one of its parts is framed
    currentSpeed = force = 0;
    dragged = true;
}

void BaseFocusRotator::TouchDrag(float units) {
    constexpr float strongest = 5;
    if (!enableRotation) return;
    // Drags add up until the limit: 20 units to the right at a dragMod of 0.1 take 2 from the
    // force.
    force = Clamp(force - units * dragMod, -strongest, strongest);
}

void BaseFocusRotator::Frame() {
    if (!enableRotation || !autoRotate) return;
    float step = 0;
    if (std::abs(force) > 0.1f || dragged) {
        // A force of 2 turns 120 degrees a second. Once let go it loses 5 a second, and below 0.1
        // the model's own speed takes over.
        step = force * 60 * FrameTime();
        const float slower = slowDownMod * FrameTime();
        force = force > 0 ? std::max(force - slower, 0.0f) : std::min(force + slower, 0.0f);
    } else {
        currentSpeed = Blend(currentSpeed, speed, 0.2f);
        step = currentSpeed * FrameTime();
    }
    Owner().turn = Quat::About({0, 1, 0}, step) * Owner().turn;
}

void BaseFocusRotator::RotateToInitPos() {
    // Otherwise Frame would go on turning the model while the coroutine leads it back.
    if (restsAtParts) StopRotation();
    Start(RotateToInitPosC());
}

void BaseFocusRotator::CancelRotationToInit() {
    StopAll();
    StartRotation();
}

Sequence BaseFocusRotator::RotateToInitPosC() {
    const Quat from = Owner().turn;
    // Twice the frame time is added, so the way back takes half a second.
    for (float t = 0; t < 1; t += 2 * FrameTime()) {
        Owner().turn = Blend(from, initRotation, t);
        co_await NextFrame();
    }
    // The loop ends before t is 1, so the exact front is set here.
    Owner().turn = initRotation;
}

}
