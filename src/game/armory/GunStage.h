// Rifles on their stands, each with the scope that it carries.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/audiovisual/BaseCameraFocus.h"

namespace game {

class GunPreview;
struct OwnedGunData;

class GunStage : public BaseCameraFocus {
public:
    void ShowGun(const OwnedGunData& gun);
    static Resource<Sprite> TakePicture(int gunID);  // from the side; shared while anybody shows it
    DESCRIBED(GunStage)

private:
    Dictionary<int, Ref<GunPreview>> guns;  // by their order
};

}
