// The status of the running level, for the whole game: global<GameStatusHolder>().gameStatus.
#pragma once

#include "engine/core/Global.h"
#include "game/level/GameStatus.h"

namespace game {

using namespace engine;

struct GameStatusHolder {
    GameplayType gameplayType = GameplayType::Campaign;
    GameStatus gameStatus = GameStatus::MainLoader;
    PostGameType postGameType = PostGameType::Undefined;
    LoseReason loseReason = LoseReason::NotDefined;
};

}
