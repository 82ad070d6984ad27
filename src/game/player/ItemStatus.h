// How far an item is the player's own, and its next level on the way. Saved states hold the numbers.
#pragma once

namespace game {

enum class ItemStatus { NotOwned, Owned, FullyUpgraded, Importing, Ready };
enum class ImportState { NoImport, ReadyForImport, Importing };

}
