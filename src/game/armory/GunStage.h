// Rifles on their stands, each with the scope that it carries.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/audiovisual/BaseCameraFocus.h"

namespace game {

struct OwnedGunData;

class GunStage : public BaseCameraFocus {
public:
    void ShowGun(const OwnedGunData& gun);
    static Resource<Sprite> TakePicture(int gunID);  // from the side, once for each
    DESCRIBED(GunStage)

protected:
    void Frame() override;

private:
    struct Shown {
        Ref<Object> model;
        int scopeID = 0, scopeSlot = 0;
    };
    Dictionary<int, Shown> guns;  // by their order
    Ref<Object> fitted;           // a scope on its way to its place
    Vec3 fittedAt;
    float fittedTime = 0;
};

}
