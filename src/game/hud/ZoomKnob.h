// The dial beside the scope: two wheels that turn as the zoom changes, by a drag up or down or by the mouse's wheel.
#pragma once

#include "game/hud/AbstractButton.h"

namespace engine {
class Image;
class Label;
class SoundSource;
}

namespace game {

class ZoomKnob : public AbstractButton {
public:
    void RotateKnob(float delta);  // pixels upwards

    void OnClick(Vec2 touchPos) override;
    void OnTouchDrag(Vec2 pos) override { RotateKnob(pos.y); }
    void OnRelease(Vec2 touchPos) override;
    DESCRIBED(ZoomKnob)

protected:
    void Enabled() override;
    void Disabled() override;

private:
    void ZoomChanged(float value);
    void SetZoomValue(float value);
    void Turn(float steps);
    bool CanClick() const;

    Ref<Image> knob1, knob2;
    std::vector<Resource<Sprite>> knob1Anims, knob2Anims;  // as they turn, from notch to notch
    float animTime = 0;                                    // of their pictures, 0 to 100
    float animSpeed = 0;                                   // how far they run on for one step of zoom
    float shownZoom = 0;
    Ref<Label> zoomValue;
    Ref<SoundSource> zoomSound;
    bool click = false;  // this touch has been heard
};

}
