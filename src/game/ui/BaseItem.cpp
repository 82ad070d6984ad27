/*
 * Wires a row's click and selection mark, each passed over when its reference is empty.
 */
#include "game/ui/BaseItem.h"

#include "engine/core/Describe.h"
#include "game/ui/UIButton.h"

namespace game {

DESCRIBE(BaseItem, Component) { FIELDS(button, chosenMark); }

void BaseItem::SetOnClickAction(Callback<int> action) {
    if (!button) return;  // such a row is only looked at
    // Lists use rows again; a listener left from before would run as well.
    button->RemoveAllListeners();
    button->AddListener({this, [this, action = std::move(action)] { action(orderID); }});
}

void BaseItem::Select() {
    if (chosenMark) chosenMark->SetActive(true);
}
void BaseItem::Deselect() {
    if (chosenMark) chosenMark->SetActive(false);
}

}
