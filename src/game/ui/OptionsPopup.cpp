/*
 * Shows saved settings on sliders while the popup is enabled and writes changes back as they
 * happen. The sliders run from 0 to 100: the volumes are kept on that scale, the mouse settings as
 * a part of 1, so these are converted both ways. Disabling the popup unhooks the sliders and saves
 * the player's data.
 */
#include "game/ui/OptionsPopup.h"

#include "engine/core/Describe.h"
#include "engine/core/Engine.h"
#include "engine/core/Settings.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/UISlider.h"

namespace game {

DESCRIBE(OptionsPopup, Popup) { FIELDS(soundSlider, musicSlider, mouseSlider, scopeSlider); }

namespace {

constexpr const char *mouseKey = "MouseSensitivity", *scopeKey = "MouseSensitivityZoomed";

}

void OptionsPopup::Enabled() {
    Popup::Enabled();
    const PrefsContainer& prefs = PlayerData::Prefs();
    const Settings& settings = global<Settings>();
    const auto show = [&](const Ref<UISlider>& slider, float value, void (OptionsPopup::*changed)(float)) {
        slider->SetMinMax(0, 100);
        slider->SetSliderValue(value);
        // The handler comes last, so that setting the range and value isn't taken for a change by
        // the player.
        slider->SetOnChangeEvent({this, changed});
    };
    // Read before the first range is set, which may move a slider.
    const float sound = prefs.soundVolume, music = prefs.musicVolume;
    // With nothing stored yet, 0.5 puts the slider at 50.
    const float mouse = 100 * settings.GetFloat(mouseKey, 0.5f), scope = 100 * settings.GetFloat(scopeKey, 0.5f);
    show(soundSlider, sound, &OptionsPopup::OnSoundChanged);
    show(musicSlider, music, &OptionsPopup::OnMusicChanged);
    show(mouseSlider, mouse, &OptionsPopup::OnMouseChanged);
    show(scopeSlider, scope, &OptionsPopup::OnScopeChanged);
}

void OptionsPopup::Disabled() {
    Popup::Disabled();
    soundSlider->RemoveListener({this, &OptionsPopup::OnSoundChanged});
    musicSlider->RemoveListener({this, &OptionsPopup::OnMusicChanged});
    mouseSlider->RemoveListener({this, &OptionsPopup::OnMouseChanged});
    scopeSlider->RemoveListener({this, &OptionsPopup::OnScopeChanged});
    // Saved once here rather than at each step of a slider.
    if (!Engine::IsQuitting()) PlayerData::Save();
}

void OptionsPopup::OnSoundChanged(float value) { PlayerData::Prefs().soundVolume = value; }
void OptionsPopup::OnMusicChanged(float value) { PlayerData::Prefs().musicVolume = value; }
// The slider's 75 is stored as 0.75.
void OptionsPopup::OnMouseChanged(float value) { global<Settings>().SetFloat(mouseKey, value / 100); }
void OptionsPopup::OnScopeChanged(float value) { global<Settings>().SetFloat(scopeKey, value / 100); }

}
