// Colours of the interface that change as a whole.
#include "engine/canvas/Graphics.h"
#include "engine/core/Curve.h"
#include "game/foundation/CoroutineManager.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

namespace {

// One colour for all texts below it, but for those that keep their own: canOverrideColor.
class UIColorEffectManager : public Component {
public:
    void SetColor(Colour colour) {
        for (const Ref<StringLabelTMP>& text : Owner().GetAllBelow<StringLabelTMP>()) text->ApplyColor(colour);
    }
    DESCRIBED(UIColorEffectManager)
};
DESCRIBE(UIColorEffectManager, Component) { OPERATIONS(SetColor); }

// Leads a picture from its colour to another; one that can't be seen is switched off.
class UIColorBlend : public Component {
public:
    void StartAnim(Colour colour) {
        StopAnim();
        blending = CoroutineManager::LaunchCoroutine(Change(colour));  // also while it is hidden
    }
    void StopAnim() { CoroutineManager::StopC(blending); }

protected:
    void Destroyed() override { StopAnim(); }

private:
    Sequence Change(Colour end) {
        const Ref<Graphic> picture = Owner().Get<Graphic>();
        const Colour start = picture->colour;
        const auto show = [&](float t) {
            if (picture) picture->SetColour(Blend(start, end, Clamp(animCurve.At(t), 0, 1)));
        };
        picture->SetEnabled(true);
        for (float t = 0; t < 1; t += TimeManager::GetDeltaTime(Timelines::Global) / animTime) {
            show(t);
            co_await NextFrame();
        }
        show(1);
        if (end.a == 0 && picture) picture->SetEnabled(false);
    }

    Curve animCurve{{{0, 1}, {1, 1}}};  // how far it has come after this part of the time; at once by default
    float animTime = 1;
    Run blending;
    DESCRIBED(UIColorBlend)
};
DESCRIBE(UIColorBlend, Component) {
    FIELDS(animCurve, animTime);
    OPERATIONS(StartAnim, StopAnim);
}

}

}
