// By what the game tells two copies of a player's progress apart.
#pragma once

#include <string>

namespace game {

struct PrefsContainer;

// Copies have the same mark when the player has won, bought, spent and opened nothing between them. What time alone
// brings, such as energy, deliveries or a new day, doesn't change it; nor does what he has only looked at or put on.
std::string MarkOf(const PrefsContainer& progress);

// What never becomes less is nowhere more in the copy than in the other: as far as that tells, the other goes on from it.
bool IsNoFurther(const PrefsContainer& copy, const PrefsContainer& other);

}
