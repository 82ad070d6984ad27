// The player's steps: two sounds in turn, on the source beside it.
#pragma once

#include "engine/audio/Sound.h"
#include "game/Precompiled.h"

namespace game {

class WalkSoundPlayer : public Component {
public:
    bool IsPlaying() const;
    void Play();

private:
    Resource<Sound> clip1, clip2;
    DESCRIBED(WalkSoundPlayer)
};

}
