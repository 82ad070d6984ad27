/*
 * Alternates two clips, with the sound the source holds as the sole memory of whose turn it is.
 */
#include "game/audiovisual/WalkSoundPlayer.h"

#include "engine/audio/SoundSource.h"
#include "engine/core/Describe.h"
#include "game/audiovisual/SoundManager.h"

namespace game {

DESCRIBE(WalkSoundPlayer, Component) { FIELDS(clip1, clip2); }

bool WalkSoundPlayer::IsPlaying() const { return Owner().Get<SoundSource>()->IsPlaying(); }

void WalkSoundPlayer::Play() {
    const auto source = Owner().Get<SoundSource>();
    // A source that holds neither clip yet begins with clip2.
    source->sound = source->sound == clip2 ? clip1 : clip2;
    source->group = SoundManager::GroupHere("Effects");
    source->Play();
}

}
