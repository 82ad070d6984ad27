/*
 * Puts the player's settings on four sliders and writes each move of a slider straight back. While
 * the popup is enabled its handlers listen to the sliders; they change the preferences or the
 * controller at once, so the effect is felt without a press to confirm. Only when it is disabled
 * are the preferences saved.
 */
#include "game/pages/OptionsPopup.h"

#include "engine/core/Describe.h"
#include "engine/core/Engine.h"
#include "game/level/Level.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/UISlider.h"
#include "game/weapons/FPSController.h"

namespace game {

DESCRIBE(OptionsPopup, Popup) { FIELDS(soundSlider, musicSlider, mouseSlider, scopeSlider); }

void OptionsPopup::Enabled() {
    Popup::Enabled();
    // The sliders are filled before the handlers listen, so that filling them cannot pass for a
    // change by the player.
    Refresh();
    soundSlider->SetOnChangeEvent({this, &OptionsPopup::OnSoundChanged});
    musicSlider->SetOnChangeEvent({this, &OptionsPopup::OnMusicChanged});
    mouseSlider->SetOnChangeEvent({this, &OptionsPopup::OnAimChanged});
    scopeSlider->SetOnChangeEvent({this, &OptionsPopup::OnScopeChanged});
}

void OptionsPopup::Refresh() {
    const PrefsContainer& prefs = PlayerData::Prefs();
    // All sliders run from 0 to 100. The scope's speed is a fraction, so 0.35 is shown as 35, and
    // OnScopeChanged divides it again.
    const auto show = [](const Ref<UISlider>& slider, float value) {
        slider->SetMinMax(0, 100);
        slider->SetSliderValue(value);
    };
    show(soundSlider, prefs.soundVolume);
    show(musicSlider, prefs.musicVolume);
    show(mouseSlider, prefs.sensitivity);
    show(scopeSlider, 100 * FPSController::ScopeSensitivity());
}

void OptionsPopup::Disabled() {
    Popup::Disabled();
    soundSlider->RemoveListener({this, &OptionsPopup::OnSoundChanged});
    musicSlider->RemoveListener({this, &OptionsPopup::OnMusicChanged});
    mouseSlider->RemoveListener({this, &OptionsPopup::OnAimChanged});
    scopeSlider->RemoveListener({this, &OptionsPopup::OnScopeChanged});
    if (!Engine::IsQuitting()) PlayerPrefsController::ForceSavePrefs();  // also during a hunt
}

void OptionsPopup::OnSoundChanged(float value) { PlayerData::Prefs().soundVolume = value; }
void OptionsPopup::OnMusicChanged(float value) { PlayerData::Prefs().musicVolume = value; }
void OptionsPopup::OnAimChanged(float value) {
    // The preference keeps the slider's number while the pad takes a fraction: 40 is stored as 40
    // and handed on as 0.4. The running level, if there is one, must be told to take up the new
    // speed.
    PlayerData::Prefs().sensitivity = value;
    FPSController::SetPadSensitivity(value / 100);
    if (const auto level = Level::Current()) level->aim->RefreshSensitivity();
}
void OptionsPopup::OnScopeChanged(float value) { FPSController::SetScopeSensitivity(value / 100); }

}
