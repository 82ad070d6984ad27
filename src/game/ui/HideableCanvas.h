// Shows, hides and fades a Group. Fades go by game time.
#pragma once

#include "engine/canvas/Rectangle.h"
#include "engine/core/Curve.h"

namespace game {

using namespace engine;

class HideableCanvas : public Component {
public:
    Ref<Group> canvasGroup;             // beside it, when left out
    float fadeTime = 1;                 // seconds
    Curve fadeCurve{{{0, 1}, {1, 1}}};  // how far a fade has come after this part of its time; at once by default

    void ShowCanvasGroup();
    void HideCanvasGroup();
    void FadeIn(float alpha);  // both go from the alpha reached to the given one
    void FadeOut(float alpha) { FadeIn(alpha); }
    DESCRIBED(HideableCanvas)

protected:
    void Created() override;
    void Destroyed() override;

private:
    Group& TakeGroup();
    Sequence Fade(float alpha);
    Sequence fading;
};

}
