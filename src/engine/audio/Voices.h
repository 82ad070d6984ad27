// All that plays at this moment. Each sound goes on by the clock, whether or not anybody hears it; the card plays the
// loudest. For the engine's own files.
#pragma once

#include "engine/audio/SoundCard.h"
#include "engine/audio/SoundSource.h"

namespace engine {

class Engine;

class Voices {
public:
    struct Voice {
        SoundSource* source;
        Resource<Sound> sound;
        float volume = 1, pitch = 1;  // times the source's
        bool isOnce = false, isPaused = false, isNew = true;
        double delay = 0, from = 0, time = from;  // in the sound: where it began and where it is
        bool isOver = false, wasHeard = false;
        SoundCard::Look look = {};
        SoundCard::Voice onCard = 0;
    };
    std::vector<Voice> playing;
    std::vector<Listener*> listeners;

    void MoveTo(Voice& voice, float seconds);
    void StopAllOf(const SoundSource& source, bool alsoOnce);

    const std::shared_ptr<SoundCard>& Card() const { return card; }
    void OpenCard();  // in the background
    std::vector<float> TakeHeard();
    void Update();
    void Silence(bool isSilent);  // while the program is paused

private:
    static constexpr std::size_t mostHeard = 64;
    static constexpr float softest = 0.0005f;

    void GoOn(Voice& voice, double seconds) const;
    void Place(Voice& voice) const;
    void Hear();
    void Hush(Voice& voice, bool letEnd = false);

    Ref<Object> ear;
    std::shared_ptr<SoundCard> card;
    bool isOpening = false, isEar = false, hadCard = false;
    double lastTime = 0, samplesDue = 0, cardChecked = 0;
    std::vector<float> heard;
};

}
