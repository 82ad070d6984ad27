// How a quality looks wherever it is shown: its colour, as many pips as it is high, and the light behind what
// is won.
#pragma once

#include "engine/core/Maths.h"
#include "game/content/Quality.h"

namespace engine {
class Object;
}

namespace game {

engine::Colour QualityColour(Quality quality, float alpha = 1);             // All: common; an unknown one: white
void ShowPips(const engine::Object& pips, Quality quality);                 // a kit/Pips
void ColourRays(const engine::Object& rays, const engine::Colour& colour);  // a kit/Rays

}
