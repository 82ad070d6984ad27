/*
 * Finds the calls of a clip that fall on a moment or on a stretch of time, and makes them on the
 * player's object. Times count in rounds, so 2.25 is a quarter into the third round; PlaceOf turns
 * a call's seconds into such a place.
 */
#include "engine/animation/Calls.h"

#include "engine/core/Event.h"
#include "engine/core/Log.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace engine {

namespace {

constexpr float mostRounds = 100;  // whose calls are made at once, however fast a clip goes

struct Unanswered {  // a model may be shown without all that it does in play: one line is enough
    std::set<std::string> lines;
};

float PlaceOf(const Clip::Call& call, const Clip& clip) {
    return clip.length > 0 ? std::min(call.time / clip.length, 1.0f) : 0;
}

}

Calls CallsAt(const Clip& clip, float start, bool isForwards) {
    Calls calls;
    // Forwards, a start at 2 takes the calls at the beginning of round 2; backwards it takes those
    // at the end of round 1.
    const float round = isForwards ? std::floor(start) : std::ceil(start) - 1;
    for (const Clip::Call& call : clip.calls)
        if (round + PlaceOf(call, clip) == start) calls.push_back(&call);
    return calls;
}

Calls CallsBetween(const Clip& clip, float from, float to) {
    Calls calls;
    if (clip.calls.empty() || from == to) return calls;
    const bool isForwards = to > from;
    // One round early, since a call at the very end of a round lies on the whole number where the
    // next begins: going back from 1.2 to 1 must meet it.
    const float first = clip.isLooping ? std::floor(std::min(from, to)) - 1 : 0;
    const float last = clip.isLooping ? std::floor(std::max(from, to)) : 0;
    const int rounds = int(std::min(mostRounds, last - first));
    for (int round = 0; round <= rounds; ++round)
        for (const Clip::Call& call : clip.calls) {
            const float time = first + float(round) + PlaceOf(call, clip);
            // The start is left out and the end counts, so that steps that follow each other make
            // a call on their border once.
            if (isForwards ? time > from && time <= to : time < from && time >= to) calls.push_back(&call);
        }
    if (!isForwards) std::reverse(calls.begin(), calls.end());
    return calls;
}

void MakeCall(const Clip::Call& call, Component& player) {
    if (!player.IsAlive()) return;  // an earlier call has destroyed it
    try {
        for (const auto& component : player.Owner().Components())
            if (component->IsAlive() && component->CountArguments(call.operation) >= 0)
                return component->Call(call.operation, call.arguments);
        const std::string line =
            "'" + player.Owner().name + "' has no operation '" + call.operation + "' for its clips";
        if (global<Unanswered>().lines.insert(line).second) global<Log>().Write(line);
    } catch (...) {
        ReportFault(player.GetKeeper(), "call of a clip");
    }
}

}
