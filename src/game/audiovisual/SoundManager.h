// The sounds of the interface, and the music and air that go with what is played: they follow the game's status by
// themselves, as the mixer follows the player's options.
//
//     SoundManager::Play("AddItem");  // once, over what else sounds
#pragma once

#include "engine/core/Dictionary.h"
#include "game/foundation/SingleInstances.h"

namespace engine {
class SoundSource;
}

namespace game {

class SoundManager : public PersistentSingleton<SoundManager> {
public:
    static void Play(const std::string& sound);
    static void PlayButtonClick() { Play("ButtonClick"); }

    // Of a layer one sound is heard at a time; the next one fades in while it fades out.
    enum class Layer { Music, Bed, Air, Scope };
    void PlayLayer(Layer layer, const std::string& sound, float fadeTime = 2);  // empty: silence

protected:
    void Created() override;
    void Frame() override;

private:
    struct Track {
        Layer layer = {};
        std::string sound;
        Ref<SoundSource> source;
        float level = 0, fadeTime = 2;
        bool isWanted = true;
    };

    void FollowGame();
    void FollowOptions();
    void ChangeAir();
    void Hush(bool isHushed);  // while a kill cam has the word

    Dictionary<std::string, std::vector<std::string>> airs;  // by the map's scene
    float shortestAir = 20, longestAir = 40;                 // seconds

    std::vector<Track> tracks;
    double nextAir = 0;
    float scopeDuck = 0, wantedScopeDuck = 0;  // 0 to 1: other sounds are lower while the scope is up
    bool isHushed = false;
    DESCRIBED(SoundManager)
};

}
