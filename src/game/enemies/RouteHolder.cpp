/*
 * Finds a route of one spawn group by its id; an id that the dictionary lacks gives a null
 * reference.
 */
#include "game/enemies/RouteHolder.h"

#include "engine/core/Describe.h"

#include "game/enemies/NavPointRoute.h"

namespace game {

Ref<NavPointRoute> RouteHolder::FindRoute(int routeID) const {
    const Ref<NavPointRoute>* route = navPointSpawnDict.Find(routeID);
    return route ? *route : nullptr;
}

DESCRIBE(RouteHolder, Component) { FIELDS(spawnerNumber, navPointSpawnDict); }

}
