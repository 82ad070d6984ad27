// What makes the sounds heard: the computer's sound card, or an ear for tests. For the engine's own files.
#pragma once

#include "engine/core/Maths.h"

#include <memory>
#include <vector>

namespace engine {

class SoundCard : public std::enable_shared_from_this<SoundCard> {
public:
    static std::shared_ptr<SoundCard> Open();     // none when the computer has none
    static std::shared_ptr<SoundCard> OpenEar();  // hears what Render is told to play
    ~SoundCard();

    std::shared_ptr<class SoundBuffer> Keep(const std::vector<short>& samples, int channels, int rate);

    struct Look {  // of one voice at this moment
        float gain = 1, pitch = 1, treble = 1;
        bool isLooping = false;
        bool hasPlace = false;
        Vec3 direction = {};  // from the listener
        float spread = 0;     // 0: a point, 1: all around
    };
    using Voice = unsigned;  // 0: none
    Voice Start(const SoundBuffer& buffer, float from, const Look& look);
    void Change(Voice voice, const Look& look);
    void Stop(Voice voice);
    void LetEnd(Voice voice);  // goes on to the end of its sound

    void Update(bool begins);  // changes between the two calls are heard together
    bool IsGone() const;       // unplugged
    void Silence(bool isSilent);
    std::vector<float> Render(int count);  // left and right in turn

private:
    struct Parts;
    struct Use;
    SoundCard();
    std::unique_ptr<Parts> parts;
    friend class SoundBuffer;
};

// A sound's samples on the card.
class SoundBuffer {
public:
    SoundBuffer(std::shared_ptr<SoundCard> card, unsigned id) : card(std::move(card)), id(id) {}
    ~SoundBuffer();
    const std::shared_ptr<SoundCard> card;
    const unsigned id;
};

}
