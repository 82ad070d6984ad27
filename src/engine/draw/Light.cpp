/*
 * Describes the fields of the sun, the lamps and the air, and lets Drawn::Keep bring its shared
 * lists up to date, with the component's own isListed, when the tree changes.
 */
#include "engine/draw/Drawn.h"

#include "engine/core/Describe.h"

namespace engine {

DESCRIBE(Sun, Component) { FIELDS(colour, strength, castsShadows, shadowReach); }
void Sun::TreeChanged() { Drawn::Keep(global<Drawn>().suns, *this, isListed); }

DESCRIBE(Lamp, Component) { FIELDS(colour, strength, reach); }
void Lamp::TreeChanged() { Drawn::Keep(global<Drawn>().lamps, *this, isListed); }

DESCRIBE(Air, Component) {
    FIELDS(skyTop, horizon, shade, groundDark, skyStrength, sunGlow, hasClouds, hasFog, fogDensity, exposure, fade,
           lightMaps);
}
void Air::TreeChanged() { Drawn::Keep(global<Drawn>().airs, *this, isListed); }

}
