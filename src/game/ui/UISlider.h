// A slider that shows its value and can run to one.
#pragma once

#include "engine/canvas/Widgets.h"
#include "engine/core/Event.h"

namespace game {

using namespace engine;

class StringLabelTMP;

class UISlider : public Component {
public:
    Ref<Slider> slider;  // beside it, when left out
    Ref<StringLabelTMP> sliderValueLabel;
    int decimals = 0;  // of the shown value

    void SetMinMax(float min, float max);
    void SetSliderValue(float value);
    void SetOnChangeEvent(Callback<float> action);
    void RemoveListener(const Callback<float>& action);

    void AnimFromTo(float from, float to, Callback<> onEnded = {}, float time = 1);
    void SkipAnimation();
    DESCRIBED(UISlider)

protected:
    void Created() override;

private:
    Slider& TakeSlider();
    void ShowValue(float value);
    void Moved(float value);

    Run currentAnimation;
    Callback<> onEnded;
    float desiredValue = 0;
    bool isSetByCode = false;
};

}
