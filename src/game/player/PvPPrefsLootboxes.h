// The player's four places for crates, and the timer of the one that is being unlocked.
#pragma once

#include "game/player/BaseItemTimer.h"
#include "game/player/LootboxSlot.h"

#include <array>

namespace game {

struct PvPPrefsLootboxes {
    static constexpr int MAX_SLOTS = 4;
    static constexpr int MIN_VIDEO_TIME = 1800;  // seconds; with less left a video ends the unlocking

    PvPPrefsLootboxes();

    std::array<LootboxSlot, MAX_SLOTS> pvpLootboxSlots;

    LootboxSlot* Get(int index);  // none when there is no such
    bool IsOpeningAny() const;
    bool AddLootbox(int lootboxId);  // false when all places are taken, or the crate is unknown
    void CheckLootboxes();           // after a start
    DESCRIBED(PvPPrefsLootboxes)
};

class PvPLootboxTimer : public BaseItemTimer {
public:
    PvPLootboxTimer(int lootboxSlotId, Date date)
        : BaseItemTimer(Kind::PvPLootbox, date), lootboxSlotId(lootboxSlotId) {}
    bool Is(int slot) const { return lootboxSlotId == slot; }
    void EndTimer() override;

    const int lootboxSlotId;
};

}
