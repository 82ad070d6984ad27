// The aiming mark of the unzoomed view. Its size is the spread of the next shot: it grows while the view turns, jumps
// at a shot, and shrinks while the aim rests.
#pragma once

#include "engine/core/Curve.h"
#include "game/weapons/Weapon.h"

namespace engine {
class Rectangle;
}

namespace game {

class Crosshair : public Component {
public:
    void Init();
    Vec2 GetShootPosition(ZoomStatus zoomStatus);  // on the screen; unzoomed it is a random one within the mark

    void EnableCrosshair();
    void DisableCrosshair();
    void ShowCrosshair();
    void HideCrosshair();
    void LockSize() { sizeLocked = true; }
    void UnlockSize() { sizeLocked = false; }
    void SetSizeToMax() { accuracy = 1; }
    void Reset();  // to its smallest

    DESCRIBED(Crosshair)

protected:
    void Frame() override;

private:
    void SetModificators(float gunStability);
    void UpdateSize();
    void WeaponStateChanged(Weapon::WeaponState state);
    Vec2 RandomPosition() const;

    std::vector<Ref<Rectangle>> sr;  // its pieces, each outwards along its parent's up
    float unitsOfSize = 60;          // of the canvas, from the centre at size 1
    Curve probabilityCurve;
    float accuracy = 0;  // 0 the smallest mark, 1 the largest
    float currentSize = 0;
    float minSize = 0, maxSize = 1, shrinkSpeed = 1, enlargeSpeed = 1;
    bool sizeLocked = false, canShowCrosshair = true;
};

}
