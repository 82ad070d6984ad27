// Words of journeys that hunt.
#pragma once

#include "engine/program/Journey.h"

namespace game {

std::vector<engine::JourneyWord> HuntWords();

}
