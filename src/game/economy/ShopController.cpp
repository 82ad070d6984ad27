#include "game/economy/ShopController.h"

#include "game/foundation/Global.h"
#include "online/store/Store.h"

namespace game {

namespace {

void StartWhenOnline(bool isOnline) {
    global<Global>().OnNetworkStateChanged.Remove(&StartWhenOnline);
    if (isOnline) ShopController::Init();
    else ShopController::LateInit();
}

}

void ShopController::Init() {
    if (!IsReady()) global<online::Store>().open.Begin();
}
void ShopController::LateInit() { global<Global>().OnNetworkStateChanged.Add(&StartWhenOnline); }
bool ShopController::IsReady() { return global<online::Store>().open.HasSucceeded(); }

}
