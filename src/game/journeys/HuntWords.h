// Words of journeys that hunt.
#pragma once

#include "engine/program/Journey.h"

namespace game {

struct GameMissionData;

std::vector<engine::JourneyWord> HuntWords();
engine::Sequence HuntOn(float chance = 1);  // a shot at a target, or a moment that leads there
engine::Sequence FightOn(float chance = 1, bool* hasShot = nullptr);  // the same at another hunter of a match
engine::Sequence HuntToTheEnd(std::vector<std::string> words);        // of a hundred shots, so many hit
engine::Sequence WaitForLoader();                                     // until the last loading screen is gone
GameMissionData FindHunt(std::vector<std::string>& words);            // "boss 1", "daily 3", "5" of the story

}
