// The routes of one spawn group of a map, by the ids that missions use:
//
//     RouteHolder: {navPointSpawnDict: {1: Route1, 8: Boss, 20: FirstMeeting}}
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Dictionary.h"

namespace game {

using namespace engine;

class NavPointRoute;

class RouteHolder : public Component {
public:
    int spawnerNumber = 0;  // its spawn group
    Dictionary<int, Ref<NavPointRoute>> navPointSpawnDict;

    Ref<NavPointRoute> FindRoute(int routeID) const;
    DESCRIBED(RouteHolder)
};

}
