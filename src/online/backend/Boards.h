// What the boards and the arena's leagues of the stand-in share.
#pragma once

#include "online/backend/Backend.h"

#include <span>

namespace online {

// Who else hunts. A file of accounts knows only the people of this device, and nobody climbs a board alone.
struct Rival {
    const char *name, *region;
};
std::span<const Rival> Rivals();
// How far a rival comes between a board's lowest and highest score: the same for a whole period, and half of them stay
// in the lowest third.
double RivalShare(std::size_t rival, long long period, std::size_t board);

long long PeriodOf(engine::Date now, int days);  // its number, when each lasts so long; a week begins on Monday
engine::Date BeginOf(long long period, int days);

// Answers.
engine::Value Record(std::initializer_list<std::pair<const char*, engine::Value>> fields);
ScriptResult Document(const engine::Value& value);  // in a text

}
