// The player's own copy of one piece of equipment. What it looks like and gives stands in the content, under the same
// part and order.
#pragma once

#include "game/content/CharacterEqPart.h"
#include "game/player/Delivery.h"

namespace game {

using namespace engine;

struct OwnedCharacterEquipment {
    static constexpr int maxLevel = 15;

    OwnedCharacterEquipment() = default;
    OwnedCharacterEquipment(CharacterEqPart partType, int orderId) : partType(partType), orderId(orderId) {}

    CharacterEqPart partType = {};
    int orderId = 0;
    int upgradeLevel = 0;
    Delivery delivery{ImportState::ReadyForImport};  // of its next level
    ItemStatus status = ItemStatus::NotOwned;
    bool equipped = false;

    bool IsOwned() const { return status != ItemStatus::NotOwned; }
    bool IsMaxed() const { return upgradeLevel >= maxLevel; }
    int GetCurrentRating() const;  // 0 when it is not part of the content
    int SecondsToImport() const { return delivery.SecondsLeft(); }

    void Buy();
    void Upgrade();                    // one level
    void StartImport(double seconds);  // the next level comes then
    void ContinueImport();             // after a start
    bool SkipImport();                 // it comes now. False when none is on its way
    void Reset();
    void SetMax();
    DESCRIBED(OwnedCharacterEquipment)
};

}
