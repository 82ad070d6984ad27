#include "game/audiovisual/SoundManager.h"

#include "engine/audio/Mixer.h"
#include "engine/audio/SoundSource.h"
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "game/audiovisual/SoundEnemyManager.h"
#include "game/foundation/Global.h"
#include "game/foundation/Lists.h"
#include "game/level/GameStatusHolder.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/weapons/KillCamManager.h"
#include "game/weapons/Weapon.h"

#include <cmath>

namespace game {

DESCRIBE(SoundManager, Component) { FIELDS(airs, shortestAir, longestAir); }

void SoundManager::Play(const std::string& sound) {
    if (const Ref<SoundManager> manager = Instance())
        manager->Owner().Get<SoundSource>()->PlayOnce(Resource<Sound>(sound));
}

void SoundManager::Created() {
    auto& weapon = global<Weapon::Events>();
    weapon.onScopeEnabledStart.Add(this, [this] { wantedScopeDuck = 1; });
    weapon.onScopeEnabled.Add(this, [this] { PlayLayer(Layer::Scope, "ScopeBreath", 0.2f); });
    weapon.onScopeDisabledStart.Add(this, [this] { PlayLayer(Layer::Scope, "", 0.2f); });
    weapon.PostShoot.Add(this, [this] { PlayLayer(Layer::Scope, "", 0.2f); });
    weapon.onScopeDisabled.Add(this, [this] { wantedScopeDuck = 0; });
    auto& killCam = global<KillCamManager::Events>();
    killCam.StartKillCamEvent.Add(this, [this] { Hush(true); });
    killCam.EndKillCamEvent.Add(this, [this] { Hush(false); });
}

void SoundManager::PlayLayer(Layer layer, const std::string& sound, float fadeTime) {
    bool isFirst = true;
    Track* found = nullptr;
    for (Track& track : tracks) {
        if (track.layer != layer) continue;
        isFirst = false;
        track.isWanted = track.sound == sound;
        if (track.isWanted) found = &track;
        else track.fadeTime = fadeTime;
    }
    if (found || sound.empty()) return;
    static constexpr const char* groups[] = {"Music", "Music", "Background", "Effects"};
    const Ref<SoundSource> source = NewObject(sound, &Owner())->Add<SoundSource>();
    source->sound = Resource<Sound>(sound);
    source->group = groups[int(layer)];
    source->isLooping = sound != "WinMusic" && sound != "LoseMusic";
    source->volume = isFirst && layer == Layer::Music ? 1 : 0;
    source->Play();
    tracks.push_back({layer, sound, source, source->volume, fadeTime});
}

void SoundManager::Frame() {
    if (!global<Global>().prefsLoaded) return;
    FollowGame();
    FollowOptions();
    for (Track& track : tracks) {
        track.level = MoveTowards(track.level, track.isWanted ? 1.0f : 0.0f, FrameTime() / track.fadeTime);
        track.source->volume = track.level;
        if (track.level == 0 && !track.isWanted) track.source->Owner().Destroy();
    }
    std::erase_if(tracks, [](const Track& track) { return !track.source; });
}

void SoundManager::FollowGame() {
    const GameStatusHolder& game = global<GameStatusHolder>();
    const bool isInLevel = game.gameStatus == GameStatus::Pregame || game.gameStatus == GameStatus::Ingame ||
                           game.gameStatus == GameStatus::Postgame;
    switch (game.gameStatus) {
    case GameStatus::Pregame:
        PlayLayer(Layer::Music, "");
        PlayLayer(Layer::Bed, "CalmBed");
        break;
    case GameStatus::Ingame:
        PlayLayer(Layer::Music, game.ingameCombatEnabled ? "AlertMusic" : "IdleMusic", 1.5f);
        PlayLayer(Layer::Bed, game.ingameCombatEnabled ? "AlarmBed" : "CalmBed");
        break;
    case GameStatus::Postgame:
        Hush(false);
        PlayLayer(Layer::Music, game.levelCompleted ? "WinMusic" : "LoseMusic", 0.5f);
        PlayLayer(Layer::Bed, "");
        break;
    default:
        Hush(false);
        PlayLayer(Layer::Music, "MenuMusic");
        PlayLayer(Layer::Bed, "");
        break;
    }
    if (!isInLevel) {
        PlayLayer(Layer::Air, "");
        PlayLayer(Layer::Scope, "", 0.2f);
        wantedScopeDuck = 0;
        nextAir = 0;
    } else if (global<Clock>().time >= nextAir) ChangeAir();
}

void SoundManager::ChangeAir() {
    nextAir = global<Clock>().time + RandomReal(shortestAir, longestAir);
    for (const std::string& scene : global<Scenes>().Names())
        if (const auto* all = airs.Find(scene)) PlayLayer(Layer::Air, GetRandom(*all), 1.5f);
}

void SoundManager::Hush(bool wanted) {
    if (std::exchange(isHushed, wanted) == wanted) return;
    for (const Track& track : tracks) wanted ? track.source->Pause() : track.source->Resume();
}

// The scope lowers what it lowers beside the player's own volumes, and gives it back.
void SoundManager::FollowOptions() {
    const auto toDecibels = [](bool isOn, float volume) {
        return 20 * std::log(isOn ? Clamp(volume / 100, 0.001f, 1) : 0.001f);
    };
    const float before = scopeDuck;
    scopeDuck = MoveTowards(scopeDuck, wantedScopeDuck, 2 * FrameTime());
    const PrefsContainer& prefs = PlayerData::Prefs();
    Mixer& mixer = global<Mixer>();
    const auto set = [&](const char* value, float decibels) {
        if (mixer.Get(value) != decibels) mixer.Set(value, decibels);
    };
    const Ref<SoundEnemyManager> lowered =
        scopeDuck > 0 || before > 0 ? SoundEnemyManager::Instance() : Ref<SoundEnemyManager>();
    set("VolumeSound", toDecibels(prefs.soundEnabled, prefs.soundVolume));
    set("VolumeMusic",
        toDecibels(prefs.musicEnabled, prefs.musicVolume) - (lowered ? lowered->musicMute * scopeDuck : 0));
    if (!lowered) return;
    set("VolumeBg", -lowered->bqSoundsMute * scopeDuck);
    set("VolumeEnemies", -lowered->enemiesMute * scopeDuck);
}

}
