// The players that are on, moved in their places of the frame.
#pragma once

#include "engine/animation/Animator.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/core/ActiveList.h"

namespace engine {

struct Players {
    ActiveList<Animator> animators;
    ActiveList<ClipPlayer> clipPlayers;
    double realTime = 0;  // up to which the clip players have come
};

}
