/*
 * Carries out what a finished timer means for the character. Each EndTimer lets the base class
 * take the timer out of GameTimers, then looks up its record in the saved state by the ids it
 * carries.
 */
#include "game/player/CharacterTimers.h"

#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

// A slot that was emptied or filled anew in the meantime is left alone.
template<class Slots> void EndSlot(Slots& slots, int slotId, int itemId) {
    for (auto& slot : slots)
        if (slot.slotId == slotId && slot.itemId == itemId) slot.OnTimerEnded();
    // Raised once for each timer that ends, even when no slot matched.
    global<CharacterEvents>().onPatternEnded.Raise();
}

}

void EquipmentPartTimer::EndTimer() {
    BaseItemTimer::EndTimer();
    CharacterPrefs& character = PlayerData::Prefs().characterPrefs;
    if (auto* element = character.GetCharacterEquipment(type, orderId)) element->Upgrade();
    // The stored rating must include the new level before listeners of the event read it.
    character.UpdateEquipmentRating();
    global<CharacterEvents>().onCharacterPartImported.Raise(type, orderId);
}

void TemporaryPerkTimer::EndTimer() {
    BaseItemTimer::EndTimer();
    PlayerData::Prefs().characterPrefs.OnTemporaryPerkEnded(perkId, slotId);
}

void CamouflageTimer::EndTimer() {
    BaseItemTimer::EndTimer();
    EndSlot(PlayerData::Prefs().characterPrefs.camouflageSlots, slotId, itemId);
}

void DecalTimer::EndTimer() {
    BaseItemTimer::EndTimer();
    EndSlot(PlayerData::Prefs().characterPrefs.decalSlots, slotId, itemId);
}

}
