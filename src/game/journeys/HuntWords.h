// Words of journeys that hunt.
#pragma once

#include "engine/program/Journey.h"

namespace game {

struct GameMissionData;

std::vector<engine::JourneyWord> HuntWords();
engine::Sequence HuntOn(float chance = 1);  // a shot at a target, or a moment that leads there
engine::Sequence FightOn(float chance = 1, bool* hasShot = nullptr);  // the same at another hunter of a match
GameMissionData MakeReefHunt(int number);  // no table leads there: the story's hunt of that number, moved

}
