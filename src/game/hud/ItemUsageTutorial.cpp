/*
 * Shows or hides the sign on an item's button, at once or after a delay that Frame counts down.
 */
#include "game/hud/ItemUsageTutorial.h"

#include "engine/canvas/Label.h"
#include "engine/core/Describe.h"

namespace game {

DESCRIBE(ItemUsageTutorial, Component) {
    FIELDS(sign, amount, realAmountLabel);
    OPERATIONS(Enable, Disable, Restart);
}

void ItemUsageTutorial::Enable() {
    amount->SetText(realAmountLabel->text);
    sign->SetActive(true);
}

void ItemUsageTutorial::Disable() {
    delay = 0;
    sign->SetActive(false);
}

void ItemUsageTutorial::Restart() {
    // Disable also clears the delay, so the new one must be set after it.
    Disable();
    delay = 2;
}

void ItemUsageTutorial::Frame() {
    if (delay <= 0) return;
    delay -= FrameTime();  // the game's time may wait until the item is used
    if (delay <= 0) Enable();
}

}
