#include "game/level/LevelPhase.h"

#include <algorithm>

namespace game {

const PhaseRules& PhaseRules::Of(LevelPhase phase) {
    using enum LevelPhase;
    using enum GameStatus;
    constexpr bool yes = true, no = false;
    static const PhaseRules rules[] = {
        // status, control, back key, spawning, display, stops time, next
        /* None */ {Menu, no, no, no, no, yes, {LookOut, Hunt, Match}},
        /* LookOut */ {Pregame, no, no, no, no, yes, {BossEntrance, Hunt, Match}},
        /* BossEntrance */ {Pregame, no, no, no, no, yes, {Hunt}},
        /* Hunt */ {Ingame, yes, yes, yes, yes, yes, {CloseFight, KillCam, Ending}},
        /* CloseFight */ {Ingame, no, no, yes, no, yes, {Hunt, Result}},  // who is bitten sees the result at once
        /* KillCam */ {Ingame, no, no, no, no, yes, {Hunt, Ending}},
        /* Ending */ {Ingame, no, no, no, yes, yes, {Result}},
        /* Result */ {Postgame, no, no, no, no, yes, {}},
        /* Match */ {Ingame, yes, yes, no, yes, no, {Ending}},
    };
    return rules[int(phase)];
}

bool PhaseRules::MayLeadTo(LevelPhase phase) const {
    return phase == LevelPhase::LookOut || std::ranges::find(next, phase) != next.end();
}

}
