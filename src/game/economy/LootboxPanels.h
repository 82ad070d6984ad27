// The popups that tell what is in a crate: one that is for sale, the free one of each tier, and one won in the arena.
#pragma once

namespace game {

void OpenLootboxPanel(int lootboxId);
void OpenFreeboxPanel();
void OpenPvPLootboxPopup(int slot);  // nothing for an empty place

}
