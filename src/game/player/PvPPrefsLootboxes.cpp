/*
 * Keeps crates in a fixed row of slots and moves them through their states. A new crate takes the
 * first empty slot; its unlocking ends through the timer, or in CheckLootboxes if the time ran out
 * before. The timer holds a slot's index and looks the slot up when it ends.
 */
#include "game/player/PvPPrefsLootboxes.h"

#include "engine/core/Describe.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

using SlotState = LootboxSlot::SlotState;

PvPPrefsLootboxes::PvPPrefsLootboxes() {
    for (int i = 0; i < MAX_SLOTS; ++i) pvpLootboxSlots[std::size_t(i)].slotId = i;
}

LootboxSlot* PvPPrefsLootboxes::Get(int index) {
    return index >= 0 && index < MAX_SLOTS ? &pvpLootboxSlots[std::size_t(index)] : nullptr;
}

bool PvPPrefsLootboxes::IsOpeningAny() const {
    return std::ranges::find(pvpLootboxSlots, SlotState::Unlocking, &LootboxSlot::state) != pvpLootboxSlots.end();
}

bool PvPPrefsLootboxes::AddLootbox(int lootboxId) {
    const auto empty = std::ranges::find(pvpLootboxSlots, SlotState::Empty, &LootboxSlot::state);
    if (empty == pvpLootboxSlots.end()) return false;
    empty->PutInSlot(lootboxId);
    // PutInSlot can leave the slot in another state; only Full counts as added.
    return empty->state == SlotState::Full;
}

void PvPPrefsLootboxes::CheckLootboxes() {
    for (LootboxSlot& slot : pvpLootboxSlots) {
        if (slot.state == SlotState::Full) slot.SetState(SlotState::Full);
        if (slot.state != SlotState::Unlocking) continue;
        // With 0 seconds left the timer is still restarted; from -1 down the unlocking ends here.
        if (slot.GetSecondsLeft() <= -1) slot.EndUnlocking();
        else slot.RestartTimer();
    }
}

void PvPLootboxTimer::EndTimer() {
    BaseItemTimer::EndTimer();
    if (LootboxSlot* slot = PlayerData::Prefs().pvpLootboxes.Get(lootboxSlotId)) slot->EndUnlocking();
}

DESCRIBE(PvPPrefsLootboxes) { FIELDS(pvpLootboxSlots); }

}
