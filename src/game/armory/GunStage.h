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
    static Ref<GunPreview> MakeGun(int gunID, int scope, int scopeSlot, const Ref<Object>& place);
    static void Prepare();  // reads all rifles meanwhile, so that the armory opens at once

    // From the side; shared.
    static Resource<Sprite> TakePicture(int gunID);                // as it is sold
    static Resource<Sprite> TakePicture(const OwnedGunData& gun);  // as the player has it
    DESCRIBED(GunStage)

private:
    static Resource<Sprite> TakePicture(int gunID, int scope, int scopeSlot);

    Dictionary<int, Ref<GunPreview>> guns;  // by their order
};

}
