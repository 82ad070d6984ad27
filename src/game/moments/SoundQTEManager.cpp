/*
 * Turns the events of the close fight into sound. The start brings up the tension and a heartbeat,
 * the tapping adds the stinger and the animal's cry and makes the heart race, and the end of the
 * tapping silences all of it. Frame produces the heartbeat itself from heartRate, which the event
 * handlers set.
 */
#include "game/moments/SoundQTEManager.h"

#include "engine/audio/SoundSource.h"
#include "engine/core/Describe.h"
#include "game/audiovisual/SoundManager.h"
#include "game/enemies/EnemySounds.h"
#include "game/foundation/TimeManager.h"

namespace game {

DESCRIBE(SoundQTEManager, Component) {
    FIELDS(snd_qte_start, snd_breath_heart, snd_qte_pitch, snd_qte_stinger, snd_enemy_attack, snd_qte_lose);
}

void SoundQTEManager::Init(const EnemySounds& attacker) {
    // One of the cries that fit this attacker is drawn at random. If there are none, the source
    // keeps the sound it had.
    const auto cries =
        SoundEnemyManager::GetSounds(SoundEnemyManager::typeSource::QTEAttack, attacker.Sound, attacker.voice);
    if (!cries.empty()) snd_enemy_attack->sound = cries[std::size_t(global<SoundChance>().Whole(0, int(cries.size())))];
}

void SoundQTEManager::Enabled() {
    Events& events = global<Events>();
    events.OnQTEStarted.Add(this, &SoundQTEManager::QTEStarted);
    events.OnPart1Started.Add(this, &SoundQTEManager::PartStarted);
    events.Part1Ended.Add(this, &SoundQTEManager::Part1QTEEnded);
    events.StartDeathQTEEvent.Add(this, &SoundQTEManager::StartDeathQTE);
}

void SoundQTEManager::Disabled() {
    Events& events = global<Events>();
    events.OnQTEStarted.Remove(this, &SoundQTEManager::QTEStarted);
    events.OnPart1Started.Remove(this, &SoundQTEManager::PartStarted);
    events.Part1Ended.Remove(this, &SoundQTEManager::Part1QTEEnded);
    events.StartDeathQTEEvent.Remove(this, &SoundQTEManager::StartDeathQTE);
}

std::array<Ref<SoundSource>, 5> SoundQTEManager::OfAttack() const {
    return {snd_qte_start, snd_breath_heart, snd_qte_pitch, snd_qte_stinger, snd_enemy_attack};
}

void SoundQTEManager::QTEStarted() {
    for (const Ref<SoundSource>& source : OfAttack()) source->group = SoundManager::GroupHere("Effects");
    snd_qte_start->Play();
    snd_breath_heart->Play();
    snd_qte_pitch->Play(0.3f);
    heartRate = 70;
}

void SoundQTEManager::PartStarted() {
    snd_qte_stinger->Play();
    // The delayed cry is a pending call, which Part1QTEEnded cancels if the tapping ends within
    // these 0.2 s.
    CallLater(&SoundQTEManager::StartEnemyAttack, 0.2f);
    isTapping = true;
}

void SoundQTEManager::Frame() {
    constexpr float fastest = 150, growth = 25;  // a second
    const float time = TimeManager::GetDeltaTime(Timelines::Global);
    // From 70 the rate reaches 150 after 80 / 25 = 3.2 s of tapping, then stays there.
    if (isTapping) heartRate = std::min(heartRate + growth * time, fastest);
    // At 70 a beat comes about every 0.86 s, at 150 every 0.4 s. At a rate of 0, outside a fight,
    // none comes.
    beat += heartRate / 60 * time;
    if (beat < 1) return;
    // Takes off one beat instead of starting from zero, so that the rest of the frame counts
    // towards the next and the rhythm doesn't lag.
    beat -= 1;
    SoundManager::Play("Heartbeat");
}

void SoundQTEManager::Part1QTEEnded() {
    isTapping = false;
    heartRate = beat = 0;
    CancelCalls();
    for (const Ref<SoundSource>& source : OfAttack()) source->Stop();
}

void SoundQTEManager::StartEnemyAttack() { snd_enemy_attack->Play(); }

void SoundQTEManager::StartDeathQTE() {
    // This source is not among those of OfAttack, so the end of the tapping doesn't cut it off.
    snd_qte_lose->group = SoundManager::GroupHere("Head");
    snd_qte_lose->Play();
}

}
