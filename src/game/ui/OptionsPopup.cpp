#include "game/ui/OptionsPopup.h"

#include "engine/core/Describe.h"
#include "engine/core/Engine.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/UISlider.h"

namespace game {

DESCRIBE(OptionsPopup, Popup) { FIELDS(soundSlider, musicSlider); }

void OptionsPopup::Enabled() {
    Popup::Enabled();
    const PrefsContainer& prefs = PlayerData::Prefs();
    const float sound = prefs.soundVolume, music = prefs.musicVolume;  // a new range may move the sliders
    soundSlider->SetMinMax(0, 100);
    musicSlider->SetMinMax(0, 100);
    soundSlider->SetSliderValue(sound);
    musicSlider->SetSliderValue(music);
    soundSlider->SetOnChangeEvent({this, &OptionsPopup::OnSoundChanged});
    musicSlider->SetOnChangeEvent({this, &OptionsPopup::OnMusicChanged});
}

void OptionsPopup::Disabled() {
    Popup::Disabled();
    soundSlider->RemoveListener({this, &OptionsPopup::OnSoundChanged});
    musicSlider->RemoveListener({this, &OptionsPopup::OnMusicChanged});
    if (!Engine::IsQuitting()) PlayerData::Save();
}

void OptionsPopup::OnSoundChanged(float value) { PlayerData::Prefs().soundVolume = value; }
void OptionsPopup::OnMusicChanged(float value) { PlayerData::Prefs().musicVolume = value; }

}
