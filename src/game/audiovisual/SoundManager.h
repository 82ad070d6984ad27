// The sounds of the interface, and the music that goes with what is played: it follows the game's status by itself, as
// the mixer follows the player's options.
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
    static void Play(const std::string& sound, float delay = 0, float pitch = 1);
    static void PlayVaried(const std::string& sound);  // heard again and again: a little higher or lower each time
    static void AnswerShot(const std::string& sound) { Play(sound, 0.15f); }  // once its crack no longer hides it
    static void Tick(const std::string& sounds);
    static void PlayButtonClick() { PlayVaried("ButtonClick"); }
    static const char* EffectsGroup();  // of the mixer, in this level: under water all sounds dull
    void PlayMusic(const std::string& sound,
                   float fadeTime = 2);  // fades in while the other one fades out; empty: none

    void PlayTopBarChangeSound();  // several at once sound like one
    void TopBarChangeSoundEnded();

protected:
    void Created() override;
    void Frame() override;

private:
    struct Track {
        std::string sound;
        Ref<SoundSource> source;
        float fadeTime = 2;
        bool isWanted = true;
    };
    void FollowGame();
    static void FollowOptions();
    void Hush(bool wanted);  // while a kill cam or a close fight has the word

    Ref<SoundSource> scope;  // breath and cloth, while the player looks through it
    Ref<SoundSource> topBarChange;
    int topBarChangeSoundLoopCnt = 0;
    std::vector<Track> tracks;
    bool isKillCam = false, isHushed = false;
    std::map<std::string, double> lastPlayed;
    double nextTick = 0;
    int ticks = 0, varied = 0;
    DESCRIBED(SoundManager)
};

struct CountingSound {  // heard for as long as it lives
    CountingSound();
    ~CountingSound();
    CountingSound(const CountingSound&) = delete;
    CountingSound& operator=(const CountingSound&) = delete;
};

}
