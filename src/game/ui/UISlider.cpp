/*
 * Keeps a label in step with a Slider and lets code move that slider, at once or over time. The
 * slider's changed event leads to Moved, where isSetByCode holds back the tick for values that
 * code has set. An animation feeds SetSliderValue step by step until it ends or SkipAnimation cuts
 * it short.
 */
#include "game/ui/UISlider.h"

#include "engine/core/Describe.h"
#include "game/audiovisual/SoundManager.h"
#include "game/foundation/CoroutineManager.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

DESCRIBE(UISlider, Component) {
    FIELDS(slider, sliderValueLabel, decimals);
    OPERATIONS(SetSliderValue, SkipAnimation);
}

Slider& UISlider::TakeSlider() {
    // Looked up at first use, because the public methods may be called before Created has run.
    if (!slider) slider = Owner().Get<Slider>();
    return *slider;
}

void UISlider::Created() {
    TakeSlider().changed.Add(this, &UISlider::Moved);
    slider->Set(slider->value, false);  // into its range
    ShowValue(slider->value);
}

void UISlider::Moved(float value) {
    ShowValue(value);
    if (!isSetByCode) SoundManager::Tick("Notch");
}

void UISlider::ShowValue(float value) {
    if (!sliderValueLabel) return;
    if (decimals == 0) return sliderValueLabel->RefreshText(std::to_string(int(value)));
    sliderValueLabel->RefreshText(StringManager::WriteNumber(value, decimals));
}

void UISlider::SetMinMax(float min, float max) { TakeSlider().SetRange(min, max); }

void UISlider::SetSliderValue(float value) {
    isSetByCode = true;
    TakeSlider().Set(value);
    isSetByCode = false;
    // Reads the value back from the slider, which may have moved it into its range.
    ShowValue(slider->value);
}

void UISlider::SetOnChangeEvent(Callback<float> action) { TakeSlider().changed.Add(std::move(action)); }
void UISlider::RemoveListener(const Callback<float>& action) { TakeSlider().changed.Remove(action); }

void UISlider::AnimFromTo(float from, float to, Callback<> whenEnded, float time) {
    // The former run has to stop before its target and callback are overwritten, or two runs would
    // pull at one slider.
    CoroutineManager::StopC(currentAnimation);
    onEnded = std::move(whenEnded);
    desiredValue = to;
    const auto end = [this] {
        if (onEnded) onEnded();
    };
    const auto show = [this](float value) {  // it may be gone before the end
        if (IsAlive()) SetSliderValue(value);
    };
    currentAnimation = CoroutineManager::LerpFloatTo(from, to, time, {this, end}, {this, show});
}

void UISlider::SkipAnimation() {
    CoroutineManager::StopC(currentAnimation);
    // The slider stands at its target before the callback runs, so the callback already finds the
    // final value.
    SetSliderValue(desiredValue);
    if (onEnded) onEnded();
}

}
