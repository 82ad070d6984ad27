// The ray of an exact hit test.
#pragma once

#include "engine/core/Object.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"

namespace game {

using namespace engine;

struct DRCRay {
    Vec3 P0, P1;  // where it begins, and its direction of length 1

    DRCRay() = default;
    DRCRay(Vec3 p0, Vec3 p1) : P0(p0), P1(p1) {}
    explicit DRCRay(const Ray& ray) : P0(ray.origin), P1(ray.direction) {}
    explicit DRCRay(const Object& t) : P0(t.Position()), P1(t.Forward()) {}  // the way it looks

    static DRCRay RayCastMainCam() { return DRCRay(Camera::Main()->Owner()); }
    static DRCRay RayCastMouseClick(Vec2 mousePos = global<Input>().mouse) {
        return RayCastMouseClick(*Camera::Main(), mousePos);
    }
    static DRCRay RayCastMouseClick(const Camera& cam, Vec2 mousePos) {  // meets nothing that is too near to be drawn
        return {cam.ToWorld({mousePos.x, mousePos.y, cam.nearPlane}), cam.ToRay(mousePos).direction};
    }

    bool Equals(const DRCRay& r) const { return Distance(P0, r.P0) < 0.00001f && Distance(P1, r.P1) < 0.00001f; }
    Vec3 GetPoint(float distance) const { return P0 + P1 * distance; }
    Ray ToRay() const { return {P0, Normalized(P1)}; }
};

}
