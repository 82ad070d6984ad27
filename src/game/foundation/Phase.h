// Where we are: starting, in the menu, or how far a level has come; and what each phase allows. Everybody asks here:
//
//     if (Phase::Now() == LevelPhase::Hunt) …
//     if (Phase::Rules().spawning) …
//
// A pause or a popup lies over the phase and changes none.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Global.h"
#include "engine/core/Type.h"

#include <vector>

namespace game {

using namespace engine;

enum class LevelPhase {
    Starting,  // until the first menu stands
    Menu,
    LookOut,
    BossEntrance,
    Hunt,
    CloseFight,
    KillCam,
    Ending,  // it is decided; the last animal still falls
    Result,  // until the menu stands again
    Match
};
ENUM_NAMES(LevelPhase, Starting, Menu, LookOut, BossEntrance, Hunt, CloseFight, KillCam, Ending, Result, Match)

struct PhaseRules {
    bool playing;   // from the first moment of a hunt or match to its result
    bool control;   // the player may aim, shoot and step aside
    bool backKey;   // it and a lost focus pause
    bool spawning;  // further animals may come
    bool display;
    std::vector<LevelPhase> next;  // and from each to the menu, or back to the look-out
};

struct Phase {
    Event<> onEntered;  // global<Phase>()

    static LevelPhase Now() { return global<Phase>().now; }
    static bool Enter(LevelPhase next);  // false when the present phase does not lead there: nothing changes

    static const PhaseRules& Rules();
    static bool IsInMenu() { return Now() <= LevelPhase::Menu; }  // or on the way to its first time
    static bool IsPlaying() { return Rules().playing; }
    static bool IsGameEnded();   // the winning bullet flies, or the end is decided
    static bool IsEndPending();  // it is decided: nothing can change it

private:
    LevelPhase now = LevelPhase::Starting;
};

}

extern template game::Phase& engine::global<game::Phase>();
