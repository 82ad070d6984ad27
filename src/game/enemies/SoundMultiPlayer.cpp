/*
 * Plays one kind of an animal's sounds through the source on the same object. Created picks the
 * clips and keeps the source's pitch, which Play relies on later. Calls, alarms and steps first
 * ask SoundEnemyManager whether the animal is near enough, and changes of phase stop the sound or
 * take it up again.
 */
#include "game/enemies/SoundMultiPlayer.h"

#include "engine/audio/SoundSource.h"
#include "engine/core/Describe.h"
#include "game/audiovisual/SoundManager.h"
#include "game/enemies/EnemySounds.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/Phase.h"

namespace game {

DESCRIBE(SoundMultiPlayer, Component) { FIELDS(typ, playOnAwake); }

void SoundMultiPlayer::Created() {
    source = Owner().Get<SoundSource>();
    // Play overwrites the source's pitch, so the first value is kept: two plays at 1.2 both give
    // 1.2 times this, not 1.44.
    ownPitch = source->pitch;
    const Ref<EnemySounds> animal = Owner().GetAbove<EnemySounds>();
    clipList = SoundEnemyManager::GetSounds(typ, animal->Sound, animal->voice);
    global<Phase>().onEntered.Add(this, &SoundMultiPlayer::FollowPhase);
}

void SoundMultiPlayer::FollowPhase() {
    const LevelPhase phase = Phase::Now();
    // A kill cam returns before the flag is cleared, so a sound cut off by the fight can still
    // resume in a later hunt. Any other phase uses the flag up, whether the sound resumes or not.
    if (phase == LevelPhase::CloseFight) isInterrupted = IsPlaying();
    if (phase == LevelPhase::CloseFight || phase == LevelPhase::KillCam) return Stop();
    const Ref<NavPointEnemyController> enemy = Owner().GetAbove<NavPointEnemyController>();
    if (std::exchange(isInterrupted, false) && phase == LevelPhase::Hunt && enemy && !enemy->IsDead()) source->Play();
}

void SoundMultiPlayer::Enabled() {
    source->group = SoundManager::GroupHere("Enemies");
    if (playOnAwake) Play();
}

bool SoundMultiPlayer::PlayEnable() const {
    using enum SoundEnemyManager::typeSource;
    if (typ != General && typ != Alarm && typ != Step) return true;
    const Ref<SoundEnemyManager> budget = SoundEnemyManager::Instance();
    const Ref<NavPointEnemyController> animal = Owner().GetAbove<NavPointEnemyController>();
    // Without a manager or an animal above it, a limited kind stays silent.
    if (!budget || !animal) return false;
    return typ == Step ? budget->playStep(animal->Owner()) : budget->playGeneral(animal->Owner());
}

const Resource<Sound>& SoundMultiPlayer::AnyClip() const {
    if (clipList.empty()) return source->sound;  // its own
    return clipList[std::size_t(global<SoundChance>().Whole(0, int(clipList.size())))];
}

void SoundMultiPlayer::Play(float pitch) {
    if (!PlayEnable()) return;
    source->sound = AnyClip();
    source->pitch = ownPitch * pitch;
    source->Play();
}

void SoundMultiPlayer::PlayOnce(float pitch) {
    if (PlayEnable()) source->PlayOnce(AnyClip(), 1, 0, pitch);
}

void SoundMultiPlayer::Stop() { source->Stop(); }
bool SoundMultiPlayer::IsPlaying() const { return source->IsPlaying(); }

}
