/*
 * Keeps the sound switches in the player's saved preferences. A setter stores the value and saves
 * it before it raises muteSound, so listeners that ask MusicOn or SoundOn get the new state.
 */
#include "game/ui/Options.h"

#include "engine/audio/Mixer.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

#include <cmath>

namespace game {

bool Options::MusicOn() { return PlayerData::Prefs().musicEnabled; }
bool Options::SoundOn() { return PlayerData::Prefs().soundEnabled; }

void Options::SetMusicOn(bool isOn) {
    PlayerData::Prefs().musicEnabled = isOn;
    PlayerData::Save();
    global<Options>().muteSound.Raise();
}

void Options::SetSoundOn(bool isOn) {
    PlayerData::Prefs().soundEnabled = isOn;
    PlayerData::Save();
    global<Options>().muteSound.Raise();
}

void Options::RefreshMixerVolume() {
    // The floor of 0.001 keeps a volume of 0 from giving minus infinity; 100 gives 0.
    const auto toDecibels = [](float volume) { return 20 * std::log(std::max(volume / 100, 0.001f)); };
    global<Mixer>().Set("VolumeSound", toDecibels(PlayerData::Prefs().soundVolume));
    global<Mixer>().Set("VolumeMusic", toDecibels(PlayerData::Prefs().musicVolume));
}

}
