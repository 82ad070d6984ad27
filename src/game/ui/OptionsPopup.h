// A popup with the two volumes: heard at once, kept when it closes.
#pragma once

#include "game/ui/Popup.h"

namespace game {

class UISlider;

class OptionsPopup : public Popup {
public:
    Ref<UISlider> soundSlider, musicSlider;
    DESCRIBED(OptionsPopup)

protected:
    void Enabled() override;
    void Disabled() override;

private:
    void OnSoundChanged(float value);
    void OnMusicChanged(float value);
};

}
