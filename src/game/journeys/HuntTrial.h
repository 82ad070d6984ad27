// A word of journeys that tries a hunt: how hard and how long it is. tools/try-hunts makes a table of all.
#pragma once

#include "engine/program/Journey.h"

namespace game {

engine::JourneyWord TrialWord();

}
