// The dial beside the scope: its place shows the zoom, dragging it changes the zoom.
#pragma once

#include "game/hud/AbstractButton.h"

namespace engine {
class Label;
class Rectangle;
class SoundSource;
}

namespace game {

class ZoomKnob : public AbstractButton {
public:
    void RotateKnob(float delta);  // pixels upwards: it stays below the finger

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
    bool CanClick() const;

    Ref<Rectangle> knob, filled;  // the latter up to the knob
    Ref<Object> marks;            // along the knob's way
    Ref<Label> zoomValue, highestZoom, lowestZoom;
    Ref<SoundSource> zoomSound;
    bool click = false;  // this touch has been heard
};

}
