// The shop's connection to the platform's store.
#pragma once

namespace game {

struct ShopController {
    static void Init();      // returns at once
    static void LateInit();  // when the network comes, once
    static bool IsReady();
};

}
