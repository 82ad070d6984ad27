// Values that many share, called by name. `colour: accent` in a scene is the line `accent` of assets/data/Colour.yaml,
// `Rectangle: fill` that of assets/data/Rectangle.yaml.
#pragma once

#include "engine/core/Maths.h"

#include <string>

namespace engine {

struct Value;

const Value* FindNamedValue(const std::string& type, const std::string& name);  // none when there is no such line

Colour NamedColour(const std::string& name);  // white, with a fault in the log, when there is none

}
