/*
 * Puts perk cards into a character slot and takes them out, keeping the slot, the backpack, the
 * timer and the listeners in step. EquipPerk first empties what is in the way. RemovePerk cancels
 * a running timer and then shares OnPerkRemoval with a perk whose time has run out.
 */
#include "game/player/PerkSlotPrefs.h"

#include "engine/core/Describe.h"
#include "game/backend/ServerTime.h"
#include "game/content/PerkContentData.h"
#include "game/player/CharacterPrefs.h"
#include "game/player/CharacterTimers.h"
#include "game/player/GameTimers.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"

namespace game {

PerkTypes PerkSlotPrefs::GetPerkType() const {
    const PerkContentData* content = IsEmpty() ? nullptr : GetPerkContent(category, perkId);
    return content ? content->type : PerkTypes::None;
}

int PerkSlotPrefs::GetTemporarySecondsLeft() const { return GetSecondsUntil(endDateEpoch); }

// The slot that already holds a perk of this type is emptied first, then this one, so placing a
// card doesn't leave its type in two slots.
void PerkSlotPrefs::EquipPerk(const OwnedPerk& card) {
    if (!card.valid || !Unlocked || card.category == PerkCategory::Any) return;
    const PerkContentData* content = GetPerkContent(card.category, card.id);
    if (!content) return;
    if (PerkSlotPrefs* holder = PlayerData::Prefs().characterPrefs.FindSlotWithPerk(content->type))
        holder->RemovePerk();
    RemovePerk();
    category = card.category;
    perkId = card.id;
    endDateEpoch.reset();
    // The row can't be null for a temporary card, as GetPerkContent has just found it. At 1000
    // seconds, a duration of 3600 ends at 4600.
    if (const auto* temporary = TemporaryPerkContentData::Get(perkId); category == PerkCategory::Temporary)
        endDateEpoch = static_cast<long long>((ServerTime() + temporary->TemporaryDuration).seconds);
    CheckTemporaryTimer();
    PlayerData::Prefs().itemsBackPack.PerkUsed(card, slotId);
    PlayerPrefsController::ForceSavePrefs();
    global<CharacterEvents>().onPerkStateChanged.Raise(GetPerkType(), perkId, slotId);
}

void PerkSlotPrefs::RemovePerk() {
    if (IsEmpty()) return;
    // The timer is found by perkId, so it must go before OnPerkRemoval sets that to -1.
    GameTimers::Remove<TemporaryPerkTimer>(perkId, slotId);
    OnPerkRemoval();
}

void PerkSlotPrefs::OnPerkRemoval() {
    PlayerData::Prefs().itemsBackPack.RemovePerkFromSlot(category, perkId);
    // Read before perkId is cleared, since an empty slot has the type None.
    const PerkTypes type = GetPerkType();
    const int id = std::exchange(perkId, -1);
    global<CharacterEvents>().onPerkStateChanged.Raise(type, id, slotId);
}

void PerkSlotPrefs::CheckTemporaryTimer() {
    if (category != PerkCategory::Temporary || IsEmpty() || !endDateEpoch) return;
    if (GetTemporarySecondsLeft() < 1) OnPerkRemoval();
    else GameTimers::Start(std::make_shared<TemporaryPerkTimer>(perkId, slotId, Date{double(*endDateEpoch)}));
}

DESCRIBE(PerkSlotPrefs) { FIELDS(slotId, perkId, category, endDateEpoch, Unlocked); }

}
