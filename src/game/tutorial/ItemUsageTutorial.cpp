/*
 * Shows the sign two seconds after Restart, counted on the global timeline; a delay of zero means
 * nothing is pending, so Disable also cancels a restart.
 */
#include "game/tutorial/ItemUsageTutorial.h"

#include "engine/core/Describe.h"
#include "game/foundation/TimeManager.h"

namespace game {

DESCRIBE(ItemUsageTutorial, Component) { FIELDS(sign); }

void ItemUsageTutorial::Disable() {
    delay = 0;
    sign->SetActive(false);
}

void ItemUsageTutorial::Restart() {
    Disable();
    delay = 2;
}

void ItemUsageTutorial::Frame() {
    if (delay <= 0) return;
    delay -= TimeManager::GetDeltaTime(Timelines::Global);
    if (delay <= 0) Enable();
}

}
