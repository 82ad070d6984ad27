#include "game/foundation/Phase.h"

#include "engine/input/Input.h"

#include <algorithm>

template game::Phase& engine::global<game::Phase>();

namespace game {

const PhaseRules& Phase::Rules() {
    using enum LevelPhase;
    constexpr bool yes = true, no = false;
    static const PhaseRules rules[] = {
        // playing, control, back key, spawning, display, next
        /* Starting */ {no, no, no, no, no, {}},
        /* Menu */ {no, no, no, no, no, {}},
        /* LookOut */ {no, no, no, no, no, {BossEntrance, Hunt, Match}},
        /* BossEntrance */ {no, no, no, no, no, {Hunt}},
        /* Hunt */ {yes, yes, yes, yes, yes, {CloseFight, KillCam, Ending}},
        /* CloseFight */ {yes, no, no, yes, no, {Hunt, Result}},  // who is bitten sees the result at once
        /* KillCam */ {yes, no, no, no, no, {Hunt, Ending}},
        /* Ending */ {yes, no, no, no, yes, {Result}},
        /* Result */ {no, no, no, no, no, {}},
        /* Match */ {yes, yes, yes, no, yes, {Ending}},
    };
    return rules[int(Now())];
}

bool Phase::Enter(LevelPhase next) {
    const bool isAlwaysOpen = next == LevelPhase::Menu || next == LevelPhase::LookOut;
    if (!isAlwaysOpen && std::ranges::find(Rules().next, next) == Rules().next.end()) return false;
    global<Phase>().now = next;
    global<Input>().ScreenChanged();  // what is still held was meant for what was there before
    global<Phase>().onEntered.Raise();
    return true;
}

bool Phase::IsGameEnded() { return Now() == LevelPhase::KillCam || Now() == LevelPhase::Ending; }
bool Phase::IsEndPending() { return Now() == LevelPhase::Ending || Now() == LevelPhase::Result; }

}
