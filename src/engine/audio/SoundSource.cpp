/*
 * Turns what a source is told into entries of the shared list in Voices, which does the playing at
 * its next Update. A source has at most one main voice, made by Play, and any number of others
 * from PlayOnce beside it; they are found by the source's address. Listeners enter and leave a
 * list there in the same way.
 */
#include "engine/audio/SoundSource.h"

#include "engine/audio/Voices.h"
#include "engine/core/Describe.h"

namespace engine {

namespace {

// Finds the main voice, never one from PlayOnce. The pointer holds only until the list grows or
// shrinks.
Voices::Voice* VoiceOf(const SoundSource& source) {
    for (Voices::Voice& voice : global<Voices>().playing)
        if (voice.source == &source && !voice.isOnce && !voice.isOver) return &voice;
    return nullptr;
}

}

void SoundSource::Play(float delay, float from) {
    // Comes before the checks, so the old main voice ends even when no new one can start.
    global<Voices>().StopAllOf(*this, false);
    if (!sound || !IsEnabled() || !Owner().IsActiveInScene()) return;
    global<Voices>().playing.push_back(
        {.source = this, .sound = sound, .delay = double(delay), .from = double(Clamp(from, 0, sound->length))});
}

void SoundSource::PlayOnce(const Resource<Sound>& other, float itsVolume, float delay, float itsPitch) {
    if (!other || !IsEnabled() || !Owner().IsActiveInScene()) return;
    // Volume and pitch are multiplied with the source's own at each Update, so later changes to
    // the source reach this voice too. A later Play leaves it alone.
    global<Voices>().playing.push_back({.source = this,
                                        .sound = other,
                                        .volume = itsVolume,
                                        .pitch = itsPitch,
                                        .isOnce = true,
                                        .delay = double(delay)});
}

void SoundSource::Pause() {
    // Reaches those from PlayOnce as well. A paused voice keeps its time and what is left of its
    // delay; one added afterwards is not paused.
    for (Voices::Voice& voice : global<Voices>().playing)
        if (voice.source == this) voice.isPaused = true;
}

void SoundSource::Resume() {
    for (Voices::Voice& voice : global<Voices>().playing)
        if (voice.source == this) voice.isPaused = false;
}

void SoundSource::Stop() { global<Voices>().StopAllOf(*this, true); }

bool SoundSource::IsPlaying() const {
    const auto& playing = global<Voices>().playing;
    return std::any_of(playing.begin(), playing.end(), [this](const Voices::Voice& voice) {
        // A voice that still waits out its delay counts as playing.
        return voice.source == this && !voice.isPaused && !voice.isOver;
    });
}

float SoundSource::Time() const {
    const Voices::Voice* voice = VoiceOf(*this);
    return voice ? float(voice->time) : 0;
}

void SoundSource::SetTime(float seconds) {
    // Without a main voice nothing happens; the time is not kept for the next Play.
    if (Voices::Voice* voice = VoiceOf(*this)) global<Voices>().MoveTo(*voice, seconds);
}

void SoundSource::Enabled() {
    if (playsAtStart) Play();
}

void SoundSource::Disabled() { Stop(); }

DESCRIBE(SoundSource, Component) {
    FIELDS(sound, group, volume, pitch, isMuted, isLooping, playsAtStart, inSpace, nearDistance, farDistance,
           volumeByDistance);
    OPERATIONS(Play, Pause, Resume, Stop);
}

void Listener::Enabled() { global<Voices>().listeners.push_back(this); }
// When the last listener leaves, the one switched on before it hears again.
void Listener::Disabled() { std::erase(global<Voices>().listeners, this); }

DESCRIBE(Listener, Component) {}

}
