// What a map's author can't see in it: the strip on which a player may step aside at each of his places, the distance
// that animals keep from there, and the routes that they walk.
#pragma once

namespace game {

void ShowSpawnViews();  // in the level that is there, or in the scene of a map
void HideSpawnViews();
bool AreSpawnViewsShown();

}
