/*
 * Provides the one shared Global, reports changes of the network through its event, and gives the
 * scene names of the map groups.
 */
#include "game/foundation/Global.h"

#include "engine/core/Describe.h"
#include "engine/program/Device.h"
#include "game/foundation/CoroutineManager.h"

// Matches the extern template in the header, so that the instance is generated here alone.
template game::Global& engine::global<game::Global>();

namespace game {

namespace {

class NetworkWatch : public PersistentComponent<NetworkWatch> {
protected:
    void Created() override { Start(Watch()); }

private:
    Sequence Watch() {
        // Starting from false, the first look after 5 seconds raises the event only if the network
        // is there; a start without one stays silent.
        bool wasThere = false;
        for (float pause = 5;; pause = 30) {
            co_await Seconds(pause);
            const bool isThere = global<Device>().network != Device::Network::None;
            if (isThere != std::exchange(wasThere, isThere)) global<Global>().OnNetworkStateChanged.Raise(isThere);
        }
    }
    DESCRIBED(NetworkWatch)
};
DESCRIBE(NetworkWatch, Component) {}

}

void Global::Init() { NetworkWatch::Instance(); }

std::string Global::GetMapName(int mapGroupID) {
    switch (mapGroupID) {
    case 1: return "Map1Harbor";
    case 2: return "Rev2Edid";
    case 3: return "Map3Desert";
    case 4: return "Map4Temple";
    case 5: return "Map5Base";
    case 100: return "MapUnderwater";
    default: return "";
    }
}

}
