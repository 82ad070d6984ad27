// Journeys' words for the backend and for other devices.
#pragma once

#include "engine/program/Journey.h"

namespace game {

std::vector<engine::JourneyWord> BackendWords();

}
