/*
 * Sorts the harm done in a match by its cause; NotSet is the zero value.
 */
#pragma once

namespace game {

enum class DamageType { NotSet, BodyShot, HeadShot, Bleeding };

}
