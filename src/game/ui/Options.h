// What the player has set for sound. The volumes themselves stand in the saved state: soundVolume, musicVolume.
#pragma once

#include "engine/core/Event.h"

namespace game {

using namespace engine;

struct Options {
    static bool MusicOn();
    static bool SoundOn();
    static void SetMusicOn(bool isOn);
    static void SetSoundOn(bool isOn);

    static void RefreshMixerVolume();  // the saved volumes are heard from now on

    Event<> muteSound;  // a switch may have changed: global<Options>().muteSound
};

}
