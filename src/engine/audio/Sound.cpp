#include "engine/audio/Sound.h"

#include "engine/audio/SoundCard.h"
#include "engine/audio/Voices.h"
#include "engine/core/Assets.h"
#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"

#include <sndfile.h>

namespace engine {

namespace {

class OpenSound {
public:
    explicit OpenSound(const std::string& file) : file(sf_open(file.c_str(), SFM_READ, &facts)) {
        if (!this->file) throw std::runtime_error(file + ": is no sound, or damaged");
        if (facts.channels > 2 || facts.frames <= 0)
            throw std::runtime_error(file + ": neither one nor two channels of sound");
    }
    std::vector<short> Read() {
        std::vector<short> samples(std::size_t(facts.frames) * std::size_t(facts.channels));
        const sf_count_t got = sf_readf_short(file.get(), samples.data(), facts.frames);
        samples.resize(std::size_t(std::max<sf_count_t>(got, 0)) * std::size_t(facts.channels));
        return samples;
    }
    SF_INFO facts{};

private:
    struct Close {
        void operator()(SNDFILE* open) const { sf_close(open); }
    };
    const std::unique_ptr<SNDFILE, Close> file;
};

std::shared_ptr<SoundBuffer> Decode(const std::string& file, SoundCard& card) {
    try {
        OpenSound open(file);
        return card.Keep(open.Read(), open.facts.channels, open.facts.samplerate);
    } catch (const std::exception& error) {
        global<Log>().Fault(error.what());
        return nullptr;
    }
}

}

std::shared_ptr<Sound> Sound::Load(const std::string& name) {
    const Assets& assets = global<Assets>();
    std::string file = assets.Find("sounds/" + name + ".ogg");
    if (file.empty()) file = assets.Find("sounds/" + name + ".wav");
    if (file.empty()) return nullptr;
    const OpenSound open(file);
    const auto sound = std::make_shared<Sound>();
    sound->length = float(open.facts.frames) / float(open.facts.samplerate);
    sound->channels = open.facts.channels;
    sound->rate = open.facts.samplerate;
    sound->file = file;
    return sound;
}

void Sound::Prepare() { Buffer(); }

std::shared_ptr<SoundBuffer> Sound::Buffer() {
    const std::shared_ptr<SoundCard> card = global<Voices>().Card();
    if (buffer && buffer->card != card) buffer = nullptr;  // of a card that is gone
    if (buffer || !card || isDecoding || isFaulty) return buffer;
    if (global<Clock>().isSimulated) {  // heard from the moment that it plays
        buffer = Decode(file, *card);
        isFaulty = !buffer;
        return buffer;
    }
    isDecoding = true;
    const auto made = std::make_shared<std::shared_ptr<SoundBuffer>>();
    RunInBackground([card, made, file = file] { *made = Decode(file, *card); }, {this, [this, made] {
                                                                                     isDecoding = false;
                                                                                     buffer = *made;
                                                                                     isFaulty = !buffer;
                                                                                 }});
    return nullptr;
}

}
