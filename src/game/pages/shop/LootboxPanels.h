// The popups that tell what is in a crate: one that is for sale, and the free one of each tier.
#pragma once

namespace game {

void OpenLootboxPanel(int lootboxId);
void OpenFreeboxPanel();

}
