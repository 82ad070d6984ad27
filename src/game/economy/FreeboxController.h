// The free crate: one for each wait, whose length and content the player's tier decides. Who shows it listens to
// ShopTimerEvents.
#pragma once

namespace game {

struct Freebox;

struct FreeboxController {
    static void Init();  // when the menu opens: the first wait begins with a new player's first one
    static bool IsAvailable();
    static double GetSecondsToFreeBox();  // 0 when it can be opened
    static void SetFreeboxAvailable();    // now
    static void SetFreeboxClaimed();      // it was opened: the next wait begins
    static const Freebox* GetFreebox();   // of the player's tier
};

}
