// Words of journeys that hunt.
#pragma once

#include "engine/program/Journey.h"

namespace game {

struct GameMissionData;

std::vector<engine::JourneyWord> HuntWords();
GameMissionData MakeReefHunt(int number);  // no table leads there: the story's hunt of that number, moved

}
