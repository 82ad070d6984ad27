// A rifle on its stand, before a camera of its own. It turns slowly, and with the finger.
#pragma once

#include "engine/canvas/Graphics.h"
#include "engine/canvas/Touching.h"

namespace game {

using namespace engine;

struct OwnedGunData;

class GunStage : public Component, public DragListener {  // beside the rectangle that is dragged
public:
    void ShowGun(const OwnedGunData& gun);
    static Resource<Sprite> TakePicture(int gunID);  // from the side, once for each
    void SetShown(bool isShown);
    void Dragged(const Touch& touch) override;
    DESCRIBED(GunStage)

protected:
    void Frame() override;
    void Destroyed() override;

private:
    void FitView() const;
    Ref<Object> stage;  // stands far from all else
    Ref<Object> gunModel;
    int shownGun = 0, shownScope = 0;
    float untouched = 0;  // seconds
};

}
