/*
 * Moves each voice on by the clock and lets the card play the loudest. StartAudio puts Update into
 * the Layout stage, and a card is opened in the background unless the run is simulated. Update
 * first ages the voices and drops those that are over, then Hear places the rest and starts,
 * changes or hushes them on the card. A voice's number on the card means something to that card
 * alone, so it is cleared when the card goes. Simulated runs listen through an ear, whose samples
 * Update gathers for TakeHeard.
 */
#include "engine/audio/Voices.h"

#include "engine/audio/Mixer.h"
#include "engine/core/Background.h"
#include "engine/core/Engine.h"
#include "engine/core/Object.h"
#include "engine/draw/Camera.h"
#include "engine/program/Areas.h"

#include <cmath>
#include <filesystem>

namespace engine {

void Voices::StopAllOf(const SoundSource& source, bool alsoOnce) {
    for (Voice& voice : playing) {
        if (voice.source != &source || (voice.isOnce && !alsoOnce)) continue;
        // Only marked here; Update removes it later, so that loops and pointers into the list stay
        // valid.
        voice.isOver = true;
        Hush(voice);
    }
}

void Voices::MoveTo(Voice& voice, float seconds) {
    voice.time = double(Clamp(seconds, 0, voice.sound->length));
    // Off the card, so that Hear starts it again at its new time.
    Hush(voice);
}

void Voices::Hush(Voice& voice, bool letEnd) {
    // The number is forgotten first, so hushing twice is harmless and no source is given back
    // twice.
    const SoundCard::Voice onCard = std::exchange(voice.onCard, 0);
    if (!onCard) return;
    if (letEnd) card->LetEnd(onCard);
    else card->Stop(onCard);
}

void Voices::GoOn(Voice& voice, double seconds) const {
    // A new voice stands still for its first Update, as the time that has passed lies before it
    // began.
    if (std::exchange(voice.isNew, false) || voice.isPaused) return;
    // With a delay of 0.02 left and 0.05 seconds gone, the voice waits 0.02 and plays for 0.03,
    // which at pitch 2 moves it by 0.06.
    const double waited = std::min(voice.delay, seconds);
    voice.delay -= waited;
    voice.time += (seconds - waited) * double(voice.source->pitch * voice.pitch);
    const double length = double(voice.sound->length);
    if (voice.time < length) return;
    // Keeps what went past the end: 5.2 in a sound of 5 seconds goes on at 0.2.
    if (!voice.isOnce && voice.source->isLooping) voice.time = std::fmod(voice.time, length);
    else voice.isOver = true;
}

// How it sounds from where the listener is.
void Voices::Place(Voice& voice) const {
    const SoundSource& source = *voice.source;
    const Mixer::Effect effect = global<Mixer>().EffectOf(source.group);
    SoundCard::Look& look = voice.look;
    // Replaces the whole look, so that no place or spread lingers once inSpace is back at 0.
    look = {
        .pitch = source.pitch * voice.pitch, .treble = effect.treble, .isLooping = source.isLooping && !voice.isOnce};
    look.gain = source.isMuted ? 0 : source.volume * voice.volume * effect.gain;
    if (source.inSpace > 0) {
        const Vec3 place = source.Owner().Position();
        // Turned into the listener's own directions. Without a listener the place counts from the
        // origin.
        const Vec3 way = ear ? ear->Rotation().Inverse() * (place - ear->Position()) : place;
        const float distance = Length(way);
        // With a near distance of 1, a source 4 away gets 1/4. Nearer than 1 it stays at 1, and
        // beyond the far distance it falls no further.
        const float fade =
            source.volumeByDistance.keys.empty()
                ? source.nearDistance / std::max(source.nearDistance, std::min(distance, source.farDistance))
                : source.volumeByDistance.At(distance / source.farDistance);
        look.gain *= FreeBlend(1, fade, source.inSpace);
        look.hasPlace = true;
        look.direction = Normalized(way);
        look.spread = 1 - source.inSpace;
    }
}

void Voices::Update() {
    const double now = global<Clock>().realTime, seconds = now - lastTime;
    lastTime = now;
    for (Voice& voice : playing) {
        // Must come before GoOn and Hear, which read the source's fields.
        if (!voice.isOver && !voice.source->IsAlive()) {  // destroyed in this frame
            voice.isOver = true;
            Hush(voice);
        }
        if (!voice.isOver) GoOn(voice, seconds);
        // Stopped voices have left the card already. This is for those whose time ran out by the
        // clock, while the card may still have a little to play.
        if (voice.isOver) Hush(voice, true);
    }
    std::erase_if(playing, [](const Voice& voice) { return voice.isOver; });
    if (!card) {  // unplugged: another may come
        // Tries again every five seconds, but only where there once was a card.
        if (hadCard && now > cardChecked + 5) cardChecked = now, OpenCard();
        return;
    }
    card->Update(true);
    Hear();
    card->Update(false);
    if (isEar) {
        samplesDue += std::min(seconds, 1.0) * 48000;  // nobody listens while the window is minimised
        const auto more = card->Render(int(samplesDue));
        // The fraction is carried over: 801.6 samples due render 801 and leave 0.6 for the next
        // time.
        samplesDue -= double(more.size() / 2);
        heard.insert(heard.end(), more.begin(), more.end());
    } else if (now > cardChecked + 1) {
        cardChecked = now;
        if (card->IsGone()) OpenCard();
    }
}

void Voices::Hear() {
    ear = nullptr;
    std::erase_if(listeners, [](const Listener* listener) { return !listener->IsAlive(); });
    if (!listeners.empty()) ear = listeners.back()->Owner();
    else if (const Ref<Camera> camera = Camera::Main()) ear = camera->Owner();
    std::vector<Voice*> audible;
    for (Voice& voice : playing) {
        Place(voice);
        // Others lose their source but keep moving by the clock, so they come back at the right
        // moment of their sound.
        if (!voice.isPaused && voice.delay < 0.001 && voice.look.gain > softest) audible.push_back(&voice);
        else Hush(voice);
    }
    if (audible.size() > mostHeard) {
        const auto isLouder = [](const Voice* a, const Voice* b) { return a->look.gain > b->look.gain; };
        // Brings the loudest 64 to the front, in no order, which is cheaper than sorting. The rest
        // are hushed before anything starts, so their sources can be used again at once.
        std::nth_element(audible.begin(), audible.begin() + mostHeard, audible.end(), isLouder);
        for (std::size_t i = mostHeard; i < audible.size(); ++i) Hush(*audible[i]);
        audible.resize(mostHeard);
    }
    for (Voice* voice : audible) {
        if (voice->onCard) {
            card->Change(voice->onCard, voice->look);
        } else if (const auto buffer = voice->sound.Pointer()->Buffer()) {
            // One that had to be decoded first still begins at its beginning.
            const bool isLate = !std::exchange(voice->wasHeard, true) && voice->time < voice->from + 0.25;
            // With a start at 2, a voice first heard at 2.1 begins at 2, but one first heard at
            // 2.4 begins there, to keep up with the clock. One that returns also begins at its
            // present time.
            voice->onCard = card->Start(*buffer, float(isLate ? voice->from : voice->time), voice->look);
        }
    }
}

void Voices::OpenCard() {
    // No Stop here: the numbers belong to the card that is let go.
    for (Voice& voice : playing) voice.onCard = 0;
    card = nullptr;
    // One search at a time; a second call still lets go of the card.
    if (std::exchange(isOpening, true)) return;
    // Carries the result across: the background work writes only here, and Voices is changed by
    // the function that follows it.
    const auto opened = std::make_shared<std::shared_ptr<SoundCard>>();
    RunInBackground([opened] { *opened = SoundCard::Open(); }, {nullptr, [opened] {
                                                                    Voices& voices = global<Voices>();
                                                                    voices.isOpening = false;
                                                                    voices.card = *opened;
                                                                    voices.hadCard |= bool(voices.card);
                                                                }});
}

std::vector<float> Voices::TakeHeard() {
    if (!card) {
        // The first call therefore returns nothing; samples gather from the next Update on.
        card = SoundCard::OpenEar();
        isEar = true;
    }
    return std::exchange(heard, {});
}

void Voices::Silence(bool isSilent) {
    if (card && !isEar) card->Silence(isSilent);
}

void StartAudio(Engine& engine) {
    global<Mixer>().Read();
    engine.At(Engine::Stage::Layout, {nullptr, [] { global<Voices>().Update(); }});
    if (global<Clock>().isSimulated) return;
    // Without a card the search for one would fill the terminal.
    if (!std::filesystem::exists("/dev/snd")) setenv("ALSOFT_DRIVERS", "pulse", 0);
    // The choice of driver above has to be made before OpenAL is first used. Its last argument, 0,
    // leaves one that is already set.
    global<Voices>().OpenCard();
}

std::vector<float> TakeHeardSamples() { return global<Voices>().TakeHeard(); }

}
