// While the eye goes to the rifle's scope, the world around its glass grows dark. Stands beside a RawImage.
#pragma once

#include "game/Precompiled.h"

namespace engine {
class MeshRenderer;
class RawImage;
}

namespace game {

class GUIFollow : public Component {
public:
    void SetTarget(const Ref<MeshRenderer>& glass) { target = glass; }
    void UpdateBlend(float progress);  // of the eye's way, 0 to 1; told in each frame, else it goes back
    void DisableFollow() { UpdateBlend(0); }
    DESCRIBED(GUIFollow)

protected:
    void Created() override;
    void LateFrame() override;

private:
    Ref<RawImage> shade;
    Ref<MeshRenderer> target;
    float startTime = 0.4f, endAlpha = 0.8f;
    float mult = 1;  // how much wider than the glass the free part is
    float progress = 0;
    unsigned toldInFrame = 0;
};

}
