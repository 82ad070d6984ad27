/*
 * Holds the popup shut for a delay, then opens every way of closing it: its button, the header's
 * buttons and escape.
 */
#include "game/ui/TapToContinuePopup.h"

#include "engine/canvas/Focus.h"
#include "engine/core/Describe.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/MenuInput.h"
#include "game/ui/UIButton.h"

namespace game {

DESCRIBE(TapToContinuePopup, Popup) { OPERATIONS(EnableClose); }

Popup& TapToContinuePopup::SetTapDelay(float delay) {
    CoroutineManager::RunDelayed(delay, {this, &TapToContinuePopup::EnableClose});
    Owner().Get<UIButton>()->SetEnabled(false);
    return SetCloseableViaButtons(false).SetCloseableViaEscape(false).HideHeader();
}

void TapToContinuePopup::EnableClose() {
    // Stands before the check because it is global: it has to be cleared even if the popup is gone
    // when the delayed call comes.
    global<MenuInput>().EscapeSupressedByTutorial = false;
    if (!IsAlive()) return;
    Owner().Get<UIButton>()->SetEnabled(true);
    ShowHeader().SetCloseableViaButtons(true).SetCloseableViaEscape(true);
    global<Focus>().Select(firstFocus);
}

}
