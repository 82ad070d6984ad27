/*
 * Keeps the state of one piece of equipment through purchase, upgrades and timed deliveries. A
 * delivery lives in two places, as the state and date held here and as a running timer found by
 * part and order, so the methods that end or wipe a delivery remove the timer as well.
 */
#include "game/character/OwnedCharacterEquipment.h"

#include "engine/core/Describe.h"
#include "game/backend/PlayFabConnection.h"
#include "game/character/CharacterEquipmentContent.h"
#include "game/character/CharacterTimers.h"
#include "game/content/GameDataHolder.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/GameTimers.h"

namespace game {

int OwnedCharacterEquipment::GetCurrentRating() const {
    const auto* content = GameDataHolder::GetCharacterEquipment(partType, orderId);
    return content ? content->GetRating(upgradeLevel) : 0;
}

int OwnedCharacterEquipment::SecondsToImport() const { return GlobalHelper::GetSecondsUntil(importDate); }

void OwnedCharacterEquipment::Buy() {
    status = ItemStatus::Owned;
    importState = ImportState::ReadyForImport;
}

void OwnedCharacterEquipment::Upgrade() {
    // Stops at the last level: with a maxLevel of 5, a call at level 5 leaves 5 and marks the
    // piece as fully upgraded again.
    upgradeLevel = std::min(upgradeLevel + 1, maxLevel);
    importState = ImportState::ReadyForImport;
    if (IsMaxed()) status = ItemStatus::FullyUpgraded;
}

void OwnedCharacterEquipment::StartImport(double seconds) {
    importState = ImportState::Importing;
    // The state and the date must both be set before ContinueImport(), which builds the timer from
    // them. The date counts from the server's time.
    importDate = PlayFabConnection::ServerTime() + seconds;
    ContinueImport();
}

// A delivery without a date is due now.
void OwnedCharacterEquipment::ContinueImport() {
    if (importState == ImportState::Importing)
        GameTimers::Start(std::make_shared<EquipmentPartTimer>(partType, orderId, importDate.value_or(Date())));
}

bool OwnedCharacterEquipment::SkipImport() {
    // False tells the caller that no delivery was under way and nothing was changed.
    if (importState != ImportState::Importing) return false;
    GameTimers::Remove<EquipmentPartTimer>(partType, orderId);
    return true;
}

void OwnedCharacterEquipment::Reset() {
    // Comes first, while the state still says whether a timer runs; after the assignment that
    // would be lost and the timer would stay behind.
    SkipImport();
    *this = OwnedCharacterEquipment(partType, orderId);
}

void OwnedCharacterEquipment::SetMax() {
    SkipImport();
    upgradeLevel = maxLevel;
    importState = ImportState::ReadyForImport;
    importDate.reset();
    status = ItemStatus::FullyUpgraded;
}

DESCRIBE(OwnedCharacterEquipment) {
    FIELDS(partType, orderId, upgradeLevel, importState, importDate, status, equipped);
}

}
