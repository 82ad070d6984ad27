// Whether the device is online. Changes are told by global<Global>().OnNetworkStateChanged.
#pragma once

#include "engine/program/Device.h"

namespace game {

struct ConnectionChecker {
    static bool IsInternet() { return engine::global<engine::Device>().network != engine::Device::Network::None; }
};

}
