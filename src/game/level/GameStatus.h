// What state the game is in, and how a level ended.
#pragma once

#include "engine/core/Type.h"

namespace game {

enum class GameStatus { MainLoader, Pregame, Ingame, Postgame, Menu, ForcedMenu };
enum class GameplayType { Campaign, Multiplayer };

// GameController::LoadPostGame switches on these values. One without a case there leaves the
// player active and shows no map camera.
enum class PostGameType {
    Undefined,
    KillCam,
    CloseWinCam,
    QTEDeath,
    LoseTimeEnded,
    WinTimeEnded,
    EscapeLose,
    QTEWin,
    UserEnd
};

enum class LoseReason { NotDefined, KilledByPredator, PreysEscaped, WrongShoots, UserCancel, TimeEnded };
// Repeats the names above, so a new reason belongs in both lists.
ENUM_NAMES(LoseReason, NotDefined, KilledByPredator, PreysEscaped, WrongShoots, UserCancel, TimeEnded)

}
