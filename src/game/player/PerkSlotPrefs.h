// A slot of the character for a perk card. A temporary card is used up when it is placed.
#pragma once

#include "game/player/OwnedPerk.h"

namespace game {

struct PerkSlotPrefs {
    int slotId = -1;
    int perkId = -1;  // of the content row; -1: empty
    PerkCategory category = PerkCategory::Any;
    std::optional<long long> endDateEpoch;  // of a temporary perk, seconds since 1970
    bool Unlocked = false;

    bool IsEmpty() const { return perkId == -1; }
    PerkTypes GetPerkType() const;
    int GetTemporarySecondsLeft() const;

    void EquipPerk(const OwnedPerk& card);  // only into an unlocked slot
    void RemovePerk();
    void OnPerkRemoval();        // its timer has ended
    void CheckTemporaryTimer();  // after a start
    DESCRIBED(PerkSlotPrefs)
};

}
