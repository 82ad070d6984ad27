/*
 * Plays random clips of one kind for an animal, on the source beside it. The clips are gathered
 * once at creation; both ways to play then ask PlayEnable whether this animal may be heard now. A
 * kill cam or the start of a QTE silences what is sounding.
 */
#include "game/audiovisual/SoundMultiPlayer.h"

#include "engine/audio/SoundSource.h"
#include "engine/core/Describe.h"
#include "game/enemies/EnemySounds.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/foundation/Lists.h"
#include "game/level/GameController.h"
#include "game/level/MissionInitializer.h"
#include "game/weapons/QTEManager.h"

namespace game {

DESCRIBE(SoundMultiPlayer, Component) { FIELDS(typ); }

void SoundMultiPlayer::Created() {
    source = Owner().Get<SoundSource>();
    clipList = SoundEnemyManager::GetSounds(typ, Owner().GetAbove<EnemySounds>()->Sound);
    global<GameController::Events>().onKillCam.Add(this, &SoundMultiPlayer::Stop);
    global<QTEManager::Events>().onQTEStarted.Add(this, &SoundMultiPlayer::Stop);
}

void SoundMultiPlayer::Enabled() {
    source->group = MissionInitializer::IsUnderwater() ? "Enemies under water" : "Enemies";
}

bool SoundMultiPlayer::PlayEnable() const {
    using enum SoundEnemyManager::typeSource;
    // Other kinds are heard however far down the list of the nearest the animal stands.
    if (typ != General && typ != Step) return true;
    const Ref<SoundEnemyManager> budget = SoundEnemyManager::Instance();
    const Ref<NavPointEnemyController> animal = Owner().GetAbove<NavPointEnemyController>();
    // Without its controller an animal can't be ranked, so it stays silent.
    if (!budget || !animal) return false;
    return typ == General ? budget->playGeneral(animal->Owner()) : budget->playStep(animal->Owner());
}

void SoundMultiPlayer::Play(float pitch, float volume) {
    if (clipList.empty() || !PlayEnable()) return;
    source->sound = GetRandom(clipList);
    source->pitch = pitch;
    source->volume = volume;
    source->Play();
}

void SoundMultiPlayer::PlayOnce(float pitch) {
    if (clipList.empty() || !PlayEnable()) return;
    // Sets the pitch alone: the source keeps its own sound and the volume that the last Play gave
    // it.
    source->pitch = pitch;
    source->PlayOnce(GetRandom(clipList));
}

void SoundMultiPlayer::Stop() { source->Stop(); }
bool SoundMultiPlayer::IsPlaying() const { return source->IsPlaying(); }

}
