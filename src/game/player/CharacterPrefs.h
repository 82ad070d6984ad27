// The character in the saved state: equipment, perks, camouflages and decals, and the ratings that follow from them.
#pragma once

#include "engine/core/Event.h"
#include "game/player/OwnedCharacterEquipment.h"
#include "game/player/PerkSlotPrefs.h"
#include "game/player/TimedSlotPrefs.h"

#include <deque>

namespace game {

struct CharacterEvents {
    Event<PerkTypes, int, int> onPerkStateChanged;        // kind, card, slot
    Event<CharacterEqPart, int> onCharacterPartImported;  // a delivery has come
    Event<> onPatternEnded;                               // a camouflage or decal has run out
};

struct CharacterPrefs {
    // Lists by slot or by order; they grow as they are asked for, and references to their records stay valid.
    std::deque<PerkSlotPrefs> perks;
    std::deque<OwnedCharacterEquipment> ownedSkin, ownedHead, ownedMask, ownedBackpack, ownedBody, ownedPants,
        ownedShoes;
    std::deque<CamouflageSlotPrefs> camouflageSlots;
    std::deque<DecalSlotPrefs> decalSlots;
    int decalEquipmentMod = 0;   // percent that the decals add to the rating
    int maxEquipmentRating = 0;  // the best ever: unlocks perk slots
    int equipmentRating = 0;
    bool initialized = false;  // the free starting gear was given

    using Equipment = std::deque<OwnedCharacterEquipment>;
    Equipment* GetEquipmentList(CharacterEqPart part);  // none for an unknown part
    OwnedCharacterEquipment* GetCharacterEquipment(CharacterEqPart part, int order);
    OwnedCharacterEquipment* GetEquipedElement(CharacterEqPart part);  // none when nothing is worn
    void Equip(OwnedCharacterEquipment& element);
    void Unequip(CharacterEqPart part);
    int GetEquippedPartRating(CharacterEqPart part);

    PerkSlotPrefs& GetPerkSlotPrefs(int slot);
    CamouflageSlotPrefs& GetCamoSlotPrefs(int slot);
    DecalSlotPrefs& GetDecalSlotPrefs(int slot);
    PerkSlotPrefs* FindSlotWithPerk(PerkTypes type);  // one kind of perk is never in two slots

    void UpdateEquipmentRating();
    void UpdateDecalEqRating();
    int GetDecalsEquipmentRating() const { return GetDecalsEquipmentRating(decalEquipmentMod); }
    int GetDecalsEquipmentRating(int percent) const;  // what decals add
    int GetEquipmentRatingWithDecals() const;

    void OnPerkMerged(PerkCategory category, int oldId, int newId);
    void OnTemporaryPerkEnded(int perkId, int slotId);

    void CheckPlaces();          // numbers all records by where they stand, whatever a damaged state says
    void CheckEquipmentParts();  // gives the free gear of each part to who has nothing for it
    void CheckImports();         // starts the timers of what is under way
    void CheckTimers();
    DESCRIBED(CharacterPrefs)
};

}
