// The sounds of the interface, and music: which one is heard, GameMusic says. The mixer follows the player's options.
//
//     SoundManager::Play("AddItem");  // once, over what else sounds
//     SoundManager::Tick("Notch");    // as often as one likes: Notch1 to Notch4 in turn, at a pace that stays clear
#pragma once

#include "game/foundation/SingleInstances.h"

#include <map>

namespace engine {
class SoundSource;
}

namespace game {

class SoundManager : public PersistentSingleton<SoundManager> {
public:
    static void Play(const std::string& sound, float delay = 0);
    // A moment after the shot, whose crack would hide the sound.
    static void AnswerShot(const std::string& sound) { Play(sound, 0.15f); }
    static void Tick(const std::string& sounds);
    static void PlayButtonClick() { Play("ButtonClick"); }
    static std::string GroupHere(const char* group);  // of the mixer, in this level: under water all sounds dull
    // The new music fades in while the present one fades out; empty: silence. When it changes again during a fade, the
    // oldest music ends at once, and the one that was fading in fades out from full loudness.
    void PlayMusic(const std::string& sound) { PlayMusic(sound, mainMusicFadeTime); }
    void PlayMusic(const std::string& sound, float fadeTime);
    void Hush(bool wanted);  // silence, after which the same music begins anew; after a hunt it is over
    bool IsHushed() const { return isHushed; }

    void PlayTopBarChangeSound();  // several at once sound like one
    void TopBarChangeSoundEnded();

protected:
    void Frame() override;

private:
    struct Track {
        std::string sound;
        Ref<SoundSource> source;
        float fadeTime = 2;
        bool isWanted = true;
    };
    static void FollowOptions();

    Ref<SoundSource> inLevel;  // what isn't of the interface
    Ref<SoundSource> topBarChange;
    float mainMusicFadeTime = 2;  // seconds from one music to the next
    int topBarChangeSoundLoopCnt = 0;
    std::vector<Track> tracks;
    bool isHushed = false;
    std::map<std::string, double> lastPlayed;
    double nextTick = 0;
    int ticks = 0;
    DESCRIBED(SoundManager)
};

struct CountingSound {  // heard for as long as it lives
    CountingSound();
    ~CountingSound();
    CountingSound(const CountingSound&) = delete;
    CountingSound& operator=(const CountingSound&) = delete;
};

}
