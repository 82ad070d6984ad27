// How far a level has come, and what each phase allows. GameController::Enter leads from one to the next; everybody
// else only asks. A pause or a popup lies over the phase and changes none.
#pragma once

#include "engine/core/Type.h"
#include "game/level/GameStatus.h"

#include <vector>

namespace game {

enum class LevelPhase {
    None,  // no level is played
    LookOut,
    BossEntrance,
    Hunt,
    CloseFight,
    KillCam,
    Ending,  // it is decided; the last animal still falls
    Result,
    Match
};
ENUM_NAMES(LevelPhase, None, LookOut, BossEntrance, Hunt, CloseFight, KillCam, Ending, Result, Match)

struct PhaseRules {
    GameStatus status;
    bool control;   // the player may aim, shoot and step aside
    bool backKey;   // it and a lost focus pause
    bool spawning;  // further animals may come
    bool display;
    bool stopsTime;                // popups and a lost focus do; in a match the others play on
    std::vector<LevelPhase> next;  // and from each back to the look-out

    static const PhaseRules& Of(LevelPhase phase);
    bool MayLeadTo(LevelPhase phase) const;
};

}
