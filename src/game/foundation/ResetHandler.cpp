/*
 * Holds the resettable objects in one global list and starts the timelines before going through
 * it, so that items reset on timelines already started.
 */
#include "game/foundation/ResetHandler.h"

#include "engine/core/Global.h"
#include "game/foundation/RefList.h"
#include "game/foundation/TimeManager.h"

namespace game {

void ResetHandler::Register(IReset& item) { global<RefList<IReset>>().Add(item); }
void ResetHandler::Unregister(IReset& item) { global<RefList<IReset>>().Remove(item); }

void ResetHandler::ResetAll() {
    TimeManager::ResetToDefault();
    global<RefList<IReset>>().ForEach("level reset", [](IReset& item) { item.ResetToDefault(); });
}

}
