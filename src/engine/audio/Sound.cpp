/*
 * Loads sounds in two parts: Load finds the file and takes only its length, channels and rate, and
 * Buffer decodes the samples when they are first wanted. In a simulated run Buffer decodes at
 * once; otherwise it starts background work and returns null until that is done, so callers have
 * to ask again. A buffer belongs to the sound card that it was made for, and a decode that failed
 * is not tried again.
 */
#include "engine/audio/Sound.h"

#include "engine/audio/SoundCard.h"
#include "engine/audio/Voices.h"
#include "engine/core/Assets.h"
#include "engine/core/Background.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"

#include <cstring>
#include <fstream>
#include <iterator>
#include <optional>
#include <sndfile.h>

namespace engine {

namespace {

class OpenSound {
public:
    // facts is declared above file, so it is cleared before sf_open fills it; in the other order
    // its initialiser would wipe the result.
    explicit OpenSound(const std::string& file) : file(sf_open(file.c_str(), SFM_READ, &facts)) {
        if (!this->file) throw std::runtime_error(file + ": is no sound, or damaged");
        if (facts.channels > 2 || facts.frames <= 0)
            throw std::runtime_error(file + ": neither one nor two channels of sound");
    }
    std::vector<short> Read() {
        std::vector<short> samples(std::size_t(facts.frames) * std::size_t(facts.channels));
        const sf_count_t got = sf_readf_short(file.get(), samples.data(), facts.frames);
        // A damaged file can give fewer frames than it promises; the unread rest would play as
        // silence.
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

// An .ogg tells them in its first and last page. To open it takes milliseconds, since that prepares its decoding.
std::optional<SF_INFO> FactsOfOgg(const std::string& file) {
    constexpr std::streamoff longestPage = 65307;  // bytes
    std::ifstream input(file, std::ios::binary);
    std::string first(44, 0), last;
    input.read(first.data(), std::streamsize(first.size()));
    // An empty answer is no failure: Load then opens the file the slow way.
    if (!input || first.compare(0, 4, "OggS") != 0 || first.compare(28, 7, "\1vorbis") != 0) return {};
    input.seekg(0, std::ios::end);
    // No page is longer than this, so the tail holds the start of the last one: of 100,000 bytes
    // it reads from 34,693 on.
    input.seekg(std::max<std::streamoff>(input.tellg() - longestPage, 0));
    last.assign(std::istreambuf_iterator<char>(input), {});
    const std::size_t page = last.rfind("OggS");
    std::int64_t frames = 0;
    std::int32_t rate = 0;
    if (page == std::string::npos || page + 6 + sizeof frames > last.size()) return {};
    // These 8 bytes of a page are its position in the sound, which for the last page is the number
    // of frames.
    std::memcpy(&frames, &last[page + 6], sizeof frames);
    std::memcpy(&rate, &first[40], sizeof rate);
    if (frames <= 0 || rate <= 0 || first[39] < 1 || first[39] > 2) return {};
    return SF_INFO{.frames = frames, .samplerate = rate, .channels = first[39]};
}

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
    const std::optional<SF_INFO> known = FactsOfOgg(file);
    // OpenSound throws for a file that it cannot read, and Load lets that through; only a file
    // that is not found gives null.
    const SF_INFO facts = known ? *known : OpenSound(file).facts;
    const auto sound = std::make_shared<Sound>();
    sound->length = float(facts.frames) / float(facts.samplerate);
    sound->channels = facts.channels;
    sound->rate = facts.samplerate;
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
    // The work holds copies of the file name and the card and leaves its result in made; the
    // sound's own members change only in the second function.
    RunInBackground([card, made, file = file] { *made = Decode(file, *card); }, {this, [this, made] {
                                                                                     isDecoding = false;
                                                                                     buffer = *made;
                                                                                     isFaulty = !buffer;
                                                                                 }});
    return nullptr;
}

}
