/*
 * Changes the level, status and delivery of one owned piece of equipment. Delivery does the
 * waiting, and its EquipmentPartTimer is found again by part and order, which therefore have to
 * stay the same while one runs. StartImport and ContinueImport set the waiting up; the level
 * itself rises only in Upgrade or SetMax.
 */
#include "game/player/OwnedCharacterEquipment.h"

#include "engine/core/Describe.h"
#include "game/content/CharacterEquipmentContent.h"
#include "game/content/EquipmentUpgradeContent.h"
#include "game/content/GameDataHolder.h"
#include "game/player/CharacterTimers.h"

namespace game {

int OwnedCharacterEquipment::GetCurrentRating() const {
    const auto* content = GameDataHolder::GetCharacterEquipment(partType, orderId);
    return content ? content->GetRating(upgradeLevel) : 0;
}

void OwnedCharacterEquipment::Buy() {
    status = ItemStatus::Owned;
    delivery.state = ImportState::ReadyForImport;
}

void OwnedCharacterEquipment::Upgrade() {
    // Stops at maxLevel: 14 becomes 15 and the status FullyUpgraded, and a further call leaves
    // both as they are.
    upgradeLevel = std::min(upgradeLevel + 1, maxLevel);
    delivery.state = ImportState::ReadyForImport;
    if (IsMaxed()) status = ItemStatus::FullyUpgraded;
}

void OwnedCharacterEquipment::StartImport(double seconds) {
    delivery.Start<EquipmentPartTimer>(seconds, partType, orderId);
}

void OwnedCharacterEquipment::ContinueImport() {
    const auto* content = GameDataHolder::GetCharacterEquipment(partType, orderId);
    // The wait belongs to the level being delivered, one above the present one. Without content or
    // a next level, 0 is passed on.
    const auto* next = content ? EquipmentUpgradeContent::Get(content->upgradeRouteId, upgradeLevel + 1) : nullptr;
    delivery.Continue<EquipmentPartTimer>(next ? next->UpgradeTime : 0, partType, orderId);
}

bool OwnedCharacterEquipment::SkipImport() { return delivery.Skip<EquipmentPartTimer>(partType, orderId); }

void OwnedCharacterEquipment::Reset() {
    // The timer is not part of this object, so assigning a fresh one wouldn't stop it. The new
    // object keeps part and order, but loses level, status and equipped.
    GameTimers::Remove<EquipmentPartTimer>(partType, orderId);
    *this = OwnedCharacterEquipment(partType, orderId);
}

void OwnedCharacterEquipment::SetMax() {
    GameTimers::Remove<EquipmentPartTimer>(partType, orderId);
    upgradeLevel = maxLevel;
    // Replaces the whole delivery, so its date is cleared as well, and the timer has to be gone
    // before.
    delivery = {ImportState::ReadyForImport};
    status = ItemStatus::FullyUpgraded;
}

DESCRIBE(OwnedCharacterEquipment) {
    FIELDS(partType, orderId, upgradeLevel);
    // The delivery is saved as two plain fields of the piece itself; states already saved are read
    // by these names.
    SAVED_AS(delivery.state, "importState");
    SAVED_AS(delivery.date, "importDate");
    FIELDS(status, equipped);
}

}
