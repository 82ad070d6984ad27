#include "engine/animation/Calls.h"

#include "engine/core/Event.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace engine {

std::vector<const Clip::Call*> CallsBetween(const Clip& clip, float from, float to, bool hasJustBegun) {
    std::vector<const Clip::Call*> passed;
    if (clip.calls.empty()) return passed;
    const bool isForwards = to >= from;
    const float startRound = isForwards ? std::floor(from) : std::ceil(from) - 1;
    const float first = clip.isLooping ? std::floor(std::min(from, to)) - 1 : 0;
    const float last = clip.isLooping ? std::floor(std::max(from, to)) : 0;
    for (float round = first; round <= last; ++round)
        for (const Clip::Call& call : clip.calls) {
            const float time = round + (clip.length > 0 ? std::min(call.time / clip.length, 1.0f) : 0);
            const bool isAtStart = hasJustBegun && time == from && round == startRound;
            if (isAtStart || (isForwards ? time > from && time <= to : time < from && time >= to))
                passed.push_back(&call);
        }
    if (!isForwards) std::reverse(passed.begin(), passed.end());
    return passed;
}

void MakeCall(const Clip::Call& call, Component& player) {
    try {
        for (const auto& component : player.Owner().Components())
            if (component->IsAlive() && component->CountArguments(call.operation) >= 0)
                return component->Call(call.operation, call.arguments);
        throw std::runtime_error("no component of its object has an operation '" + call.operation + "'");
    } catch (...) {
        ReportFault(player.GetKeeper(), "call of a clip");
    }
}

}
