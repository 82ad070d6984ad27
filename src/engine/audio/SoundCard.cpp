/*
 * Plays voices on OpenAL sources. Opening a card makes a device, a context and one filter; Start
 * then lends out a source as a voice, Change sets how it sounds, and Stop or LetEnd takes it back
 * for reuse. A round of changes lies between Update(true) and Update(false), and the second call
 * also collects the voices that have ended. Each buffer shares ownership of its card, so a card
 * that was replaced lives until its last buffer is gone.
 */
#include "engine/audio/SoundCard.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>

#include <algorithm>
#include <utility>

namespace engine {

namespace {

constexpr float loudest = 4;  // gain of one voice; the card itself knows none above 1

}

struct SoundCard::Parts {
    ~Parts() {
        // The order matters: a context has to stop being current before it is destroyed, and a
        // device closes only after its context is gone. The checks allow for an opening that
        // failed halfway.
        if (context && alcGetCurrentContext() == context) alcMakeContextCurrent(nullptr);
        if (context) alcDestroyContext(context);
        if (device) alcCloseDevice(device);
    }
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    ALuint filter = 0;
    // Stopped sources wait in the first list for reuse. Those in the second play to their end
    // though nobody holds their voice any more.
    std::vector<ALuint> free, ending;  // sources
};

// Another card may have taken this one's place while its last sounds were decoded or let go.
struct SoundCard::Use {
    // A thread's own context goes before the one of the whole process, and null gives the thread
    // back to the latter.
    explicit Use(const SoundCard& card) { alcSetThreadContext(card.parts->context); }
    ~Use() { alcSetThreadContext(nullptr); }
    Use(const Use&) = delete;
    Use& operator=(const Use&) = delete;
};

SoundCard::SoundCard() : parts(std::make_unique<Parts>()) {}

SoundCard::~SoundCard() {
    // This ends with the body, before parts is destroyed, so the context is no longer the thread's
    // when it goes.
    const Use use(*this);
    alDeleteSources(ALsizei(parts->free.size()), parts->free.data());
    alDeleteSources(ALsizei(parts->ending.size()), parts->ending.data());
    alDeleteFilters(1, &parts->filter);
}

namespace {

bool MakeCurrent(ALCdevice* device, ALCcontext*& context, ALuint& filter, const ALCint* wishes) {
    // Stored before the check, so that a failed opening still leaves it to Parts to destroy.
    context = device ? alcCreateContext(device, wishes) : nullptr;
    if (!context || !alcMakeContextCurrent(context)) return false;
    alDistanceModel(AL_NONE);  // the sources know their own
    alListenerf(AL_GAIN, loudest);
    alGenFilters(1, &filter);
    alFilteri(filter, AL_FILTER_TYPE, AL_FILTER_LOWPASS);
    return true;
}

}

std::shared_ptr<SoundCard> SoundCard::Open() {
    const std::shared_ptr<SoundCard> card(new SoundCard());
    card->parts->device = alcOpenDevice(nullptr);
    const ALCint wishes[] = {ALC_OUTPUT_LIMITER_SOFT, ALC_TRUE, 0};  // many loud voices at once don't crack
    return MakeCurrent(card->parts->device, card->parts->context, card->parts->filter, wishes) ? card : nullptr;
}

std::shared_ptr<SoundCard> SoundCard::OpenEar() {
    const std::shared_ptr<SoundCard> card(new SoundCard());
    // A loopback device plays nothing by itself. It mixes when Render asks, in the format wished
    // for here, which has to match the pairs of floats that Render takes.
    card->parts->device = alcLoopbackOpenDeviceSOFT(nullptr);
    // Nothing that would change samples by more than the game asked for.
    const ALCint wishes[] = {ALC_FORMAT_CHANNELS_SOFT,
                             ALC_STEREO_SOFT,
                             ALC_FORMAT_TYPE_SOFT,
                             ALC_FLOAT_SOFT,
                             ALC_FREQUENCY,
                             48000,
                             ALC_HRTF_SOFT,
                             ALC_FALSE,
                             ALC_OUTPUT_LIMITER_SOFT,
                             ALC_FALSE,
                             0};
    return MakeCurrent(card->parts->device, card->parts->context, card->parts->filter, wishes) ? card : nullptr;
}

std::shared_ptr<SoundBuffer> SoundCard::Keep(const std::vector<short>& samples, int channels, int rate) {
    const Use use(*this);
    ALuint id = 0;
    alGenBuffers(1, &id);
    // The size is in bytes, both channels counted: 48,000 stereo shorts are 96,000 bytes, half a
    // second at a rate of 48,000. Any channel count but 1 is taken as stereo.
    alBufferData(id, channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16, samples.data(),
                 ALsizei(samples.size() * sizeof(short)), rate);
    return std::make_shared<SoundBuffer>(shared_from_this(), id);
}

SoundBuffer::~SoundBuffer() {
    // The context must be there to delete from. The member card is let go after this body, so even
    // the last buffer still finds it.
    const SoundCard::Use use(*card);
    alDeleteBuffers(1, &id);
}

SoundCard::Voice SoundCard::Start(const SoundBuffer& buffer, float from, const Look& look) {
    ALuint source = 0;
    if (parts->free.empty()) {
        alGenSources(1, &source);
        // The card has no source left. The caller gets 0 and may try again later.
        if (!source) return 0;
        // Set once, as it stays with the source through every reuse: positions count from the
        // listener.
        alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    } else {
        source = parts->free.back();
        parts->free.pop_back();
    }
    alSourcei(source, AL_BUFFER, ALint(buffer.id));
    // Before it plays, so that its first samples already have the right gain and place.
    Change(source, look);
    alSourcef(source, AL_SEC_OFFSET, from);
    alSourcePlay(source);
    return source;
}

void SoundCard::Change(Voice voice, const Look& look) {
    // The listener multiplies by loudest again: a gain of 2 is set as 0.5 and heard as 2, while 6
    // is held at 1 and heard as 4.
    alSourcef(voice, AL_GAIN, std::min(look.gain / loudest, 1.0f));
    // OpenAL takes no pitch of zero or below.
    alSourcef(voice, AL_PITCH, std::max(look.pitch, 0.01f));
    alSourcei(voice, AL_LOOPING, look.isLooping);
    alSourcei(voice, AL_SOURCE_SPATIALIZE_SOFT, look.hasPlace);
    // OpenAL's listener looks along negative z, so a direction of (0, 0, 1) becomes (0, 0, -1),
    // straight ahead.
    alSource3f(voice, AL_POSITION, look.direction.x, look.direction.y, -look.direction.z);
    // The direction has length 1, so a radius of 1 reaches the listener and the sound comes from
    // all around.
    alSourcef(voice, AL_SOURCE_RADIUS, look.spread);
    // One filter serves all voices, because a source copies its settings when it is attached. A
    // changed treble therefore needs the attaching below each time.
    alFilterf(parts->filter, AL_LOWPASS_GAINHF, look.treble);
    alSourcei(voice, AL_DIRECT_FILTER, look.treble < 1 ? ALint(parts->filter) : AL_FILTER_NULL);
}

void SoundCard::Stop(Voice voice) {
    alSourceStop(voice);
    // OpenAL refuses to delete a buffer that a source still holds.
    alSourcei(voice, AL_BUFFER, 0);
    parts->free.push_back(voice);
}

void SoundCard::LetEnd(Voice voice) {
    alSourcei(voice, AL_LOOPING, AL_FALSE);
    parts->ending.push_back(voice);
}

void SoundCard::Update(bool begins) {
    if (begins) {
        alDeferUpdatesSOFT();
        return;
    }
    alProcessUpdatesSOFT();
    // The list is taken out first, since the loop fills it anew with those still playing.
    for (const Voice voice : std::exchange(parts->ending, {})) {
        ALint state = 0;
        alGetSourcei(voice, AL_SOURCE_STATE, &state);
        if (state == AL_PLAYING) parts->ending.push_back(voice);
        else Stop(voice);
    }
}

bool SoundCard::IsGone() const {
    // Stays true when the device can't answer, which then counts as connected.
    ALCint isConnected = ALC_TRUE;
    alcGetIntegerv(parts->device, ALC_CONNECTED, 1, &isConnected);
    return !isConnected;
}

void SoundCard::Silence(bool isSilent) {
    if (isSilent) alcDevicePauseSOFT(parts->device);
    else alcDeviceResumeSOFT(parts->device);
}

std::vector<float> SoundCard::Render(int count) {
    // The count is of moments, each with a left and a right sample: 480 give 960 floats, a
    // hundredth of a second.
    std::vector<float> samples(std::size_t(count) * 2);
    alcRenderSamplesSOFT(parts->device, samples.data(), count);
    return samples;
}

}
