// What can be done with a crate of the arena now: let it open, hurry, or take what is in it.
#pragma once

namespace game {

void OpenPvPLootboxPopup(int slot);  // nothing for an empty place

}
