// What a map's author can't see in it: the strip on which a player may step aside at each of his places, the distance
// that animals keep from there, and the routes that they walk.
#pragma once

namespace game {

void ShowSpawnViews(int routeID = 0);  // in the level that is there, or in the scene of a map; 0: all routes
void ShowSights(int place = -1);       // of the arena: which places are seen from this one; -1: from each
void HideSpawnViews();
bool AreSpawnViewsShown();

}
