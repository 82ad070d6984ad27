// How a local stand-in for a service answers: at once, late, with a failure or never, as tests and journeys wish.
//
//     service.start.Begin();
//     while (!service.start.IsOver() && waited < 5) …
#pragma once

#include "engine/core/Clock.h"

#include <limits>

namespace online {

struct Attempt {
    static constexpr double never = std::numeric_limits<double>::infinity();

    double answerTime = 0;  // seconds that the answer takes
    bool fails = false;

    void Begin() { answersAt = Now() + answerTime; }
    bool IsOver() const { return Now() >= answersAt; }
    bool HasSucceeded() const { return IsOver() && !fails; }
    void Undo() { answersAt = never; }

private:
    static double Now() { return engine::global<engine::Clock>().realTime; }
    double answersAt = never;
};

}
