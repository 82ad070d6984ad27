// Words of journeys for players who don't listen, and for one who does as the lesson says.
#pragma once

#include "engine/program/Journey.h"

namespace game {

std::vector<engine::JourneyWord> LessonWords();

}
