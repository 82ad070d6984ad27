/*
 * Plays single sounds and keeps the music as a list of tracks, each with a source object of its
 * own. PlayMusic leaves at most one track wanted and sets the time of the fade; Frame then moves
 * the volumes a little at a time, destroys unwanted tracks that have become silent and drops them
 * from the list. A destroyed source leaves its Ref empty, which is how finished tracks are
 * recognised afterwards. Play and Tick do nothing while there is no manager.
 */
#include "game/audiovisual/SoundManager.h"

#include "engine/audio/Mixer.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "game/foundation/Global.h"
#include "game/foundation/Phase.h"
#include "game/level/Level.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

#include <cmath>

namespace game {

DESCRIBE(SoundManager, Component) { FIELDS(inLevel, topBarChange, mainMusicFadeTime); }

namespace {

bool IsInLevel(const std::string& sound) { return Phase::Now() == LevelPhase::CloseFight || sound == "Flashbang"; }

}

void SoundManager::Play(const std::string& sound, float delay) {
    constexpr double soonest = 0.04;  // the same sound twice at once would only be louder
    const Ref<SoundManager> manager = Instance();
    const double now = global<Clock>().realTime;
    if (!manager) return;
    const auto [last, isFirst] = manager->lastPlayed.try_emplace(sound, now);
    // Played at 10.00, a sound is refused at 10.03 and heard again at 10.05, as a refusal doesn't
    // move the time on. The first request passes, though its new entry already holds this very
    // moment.
    if (!isFirst && now < last->second + soonest) return;
    last->second = now;
    const bool isInLevel = IsInLevel(sound);
    const Ref<SoundSource> source = isInLevel ? manager->inLevel : manager->Owner().Get<SoundSource>();
    if (isInLevel) source->group = GroupHere("Effects");
    source->PlayOnce(Resource<Sound>(sound), 1, delay);
}

void SoundManager::Tick(const std::string& sounds) {
    constexpr double pause = 0.065;
    const Ref<SoundManager> manager = Instance();
    const double now = global<Clock>().realTime;
    if (!manager || now < manager->nextTick) return;
    // Pace and counter are shared by all names. The pause is longer than the 0.04 seconds in Play,
    // so a tick isn't refused there.
    manager->nextTick = now + pause;
    Play(sounds + std::to_string(1 + manager->ticks++ % 4));
}

std::string SoundManager::GroupHere(const char* group) {
    return Level::IsUnderwater() ? std::string(group) + " under water" : group;
}

void SoundManager::PlayTopBarChangeSound() {
    const bool isHunt = Phase::IsPlaying();  // there he listens for animals
    // Counted during a hunt too, so that the call at the end has its match; the first of several
    // starts the sound, the last one stops it.
    if (topBarChangeSoundLoopCnt++ == 0 && !isHunt) topBarChange->Play();
}
void SoundManager::TopBarChangeSoundEnded() {
    if (--topBarChangeSoundLoopCnt == 0) topBarChange->Stop();
}

CountingSound::CountingSound() {
    if (const auto manager = SoundManager::Instance()) manager->PlayTopBarChangeSound();
}
CountingSound::~CountingSound() {
    if (const auto manager = SoundManager::Instance()) manager->TopBarChangeSoundEnded();
}

void SoundManager::PlayMusic(const std::string& sound, float fadeTime) {
    const auto present = std::ranges::find_if(tracks, &Track::isWanted);
    if (present != tracks.end() ? present->sound == sound : sound.empty()) return;
    if (present != tracks.end() && !sound.empty() && tracks.size() > 1) {
        for (const Track& track : tracks)
            if (!track.isWanted) track.source->Owner().Destroy();
        present->source->volume = 1;
    }
    // Kept as a copy, since erasing may move the tracks and present no longer holds then. Music
    // that has run out counts as silence.
    const std::string before = present != tracks.end() && present->source->IsPlaying() ? present->sound : "";
    std::erase_if(tracks, [](const Track& track) { return !track.source; });
    for (Track& track : tracks) track.isWanted = false, track.fadeTime = fadeTime;
    if (sound.empty()) return;
    const Ref<SoundSource> source = NewObject(sound, &Owner())->Add<SoundSource>();
    source->sound = Resource<Sound>(sound);
    source->group = sound == "MenuMusic" ? "Music" : GroupHere("Music");
    source->isLooping = sound != "WinMusic" && sound != "LoseMusic";
    // From silence WinMusic starts at full volume, while IdleMusic fades in; after IdleMusic,
    // WinMusic and LoseMusic come in at once.
    const bool startsAtOnce = sound == "MenuMusic" || (before.empty() && sound != "IdleMusic") ||
                              (before == "IdleMusic" && !source->isLooping);
    source->volume = startsAtOnce ? 1 : 0;
    source->Play();
    tracks.push_back({sound, source, fadeTime});
}

void SoundManager::Frame() {
    if (!global<Global>().prefsLoaded) return;
    FollowOptions();
    for (Track& track : tracks) {
        SoundSource& source = *track.source;
        // With a fade of 2 seconds, a frame of 0.02 seconds moves the volume by 0.01.
        source.volume = MoveTowards(source.volume, track.isWanted ? 1.0f : 0.0f, FrameTime() / track.fadeTime);
        if (source.volume == 0 && !track.isWanted) source.Owner().Destroy();
    }
    std::erase_if(tracks, [](const Track& track) { return !track.source; });
}

void SoundManager::Hush(bool wanted) {
    // A repeated call must not start the music anew.
    if (std::exchange(isHushed, wanted) == wanted) return;
    const bool isHuntOver = !Phase::IsPlaying();
    for (const Track& track : tracks)
        if (wanted) track.source->Stop();
        else if (isHuntOver) track.source->Owner().Destroy();
        else track.source->Play();
    std::erase_if(tracks, [](const Track& track) { return !track.source; });
}

void SoundManager::FollowOptions() {
    const auto set = [](const char* value, bool isOn, float volume) {
        // The lower limit keeps the logarithm away from zero; a volume of 100 gives 0 decibels.
        const float decibels = 20 * std::log(isOn ? Clamp(volume / 100, 0.001f, 1) : 0.001f);
        if (global<Mixer>().Get(value) != decibels) global<Mixer>().Set(value, decibels);
    };
    const PrefsContainer& prefs = PlayerData::Prefs();
    set("VolumeSound", prefs.soundEnabled, prefs.soundVolume);
    set("VolumeMusic", prefs.musicEnabled, prefs.musicVolume);
}

}
