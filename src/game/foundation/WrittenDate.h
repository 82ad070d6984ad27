// A date as the device has it: by its language, in English also by its country.
#pragma once

#include "engine/core/Date.h"

namespace game {

std::string WriteDate(engine::Date date);         // 6/1/2020, 01.06.2020
std::string WriteDateAndTime(engine::Date date);  // 6/1/2020 1:05:09 PM, 01.06.2020 13:05:09

}
