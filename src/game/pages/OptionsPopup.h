// A popup with volumes and the speed of aiming: felt at once, kept when it closes.
#pragma once

#include "game/ui/Popup.h"

namespace game {

class UISlider;

class OptionsPopup : public Popup {
public:
    Ref<UISlider> soundSlider, musicSlider, mouseSlider, scopeSlider;
    DESCRIBED(OptionsPopup)

protected:
    void Refresh() override;
    void Enabled() override;
    void Disabled() override;

private:
    void OnSoundChanged(float value);
    void OnMusicChanged(float value);
    void OnAimChanged(float value);  // by finger, mouse or pad
    void OnScopeChanged(float value);
};

}
