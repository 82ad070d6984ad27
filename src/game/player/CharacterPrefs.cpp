/*
 * Keeps the character's records and the ratings drawn from them. The getters for slots and
 * equipment add missing records, so asking for one can enlarge the saved state. Ratings are stored
 * sums: after a change of gear or decals they stay as they were until the matching Update method
 * runs, which Equip and Unequip do not do themselves. The Check methods bring a state into order,
 * and CheckPlaces matters to the rest, because records are fetched by place but named by number.
 */
#include "game/player/CharacterPrefs.h"

#include "engine/core/Describe.h"
#include "game/content/CharacterEquipmentContent.h"
#include "game/content/GameDataHolder.h"
#include "game/content/PatternContent.h"

namespace game {

namespace {

// Leaves out None, so GetEquipmentList finds a list for each entry; the loops below dereference
// its result on that ground.
constexpr CharacterEqPart allParts[] = {CharacterEqPart::Skin,     CharacterEqPart::Head, CharacterEqPart::Mask,
                                        CharacterEqPart::Backpack, CharacterEqPart::Body, CharacterEqPart::Pants,
                                        CharacterEqPart::Shoes};

// Index 2 on an empty list adds the slots 0, 1 and 2, each numbered by its place. A negative index
// adds nothing and makes at() throw.
template<class Slot> Slot& GetSlot(std::deque<Slot>& slots, int index) {
    for (int next = int(slots.size()); next <= index; ++next) slots.emplace_back().slotId = next;
    return slots.at(std::size_t(index));
}

}

CharacterPrefs::Equipment* CharacterPrefs::GetEquipmentList(CharacterEqPart part) {
    switch (part) {
    case CharacterEqPart::Skin: return &ownedSkin;
    case CharacterEqPart::Head: return &ownedHead;
    case CharacterEqPart::Mask: return &ownedMask;
    case CharacterEqPart::Backpack: return &ownedBackpack;
    case CharacterEqPart::Body: return &ownedBody;
    case CharacterEqPart::Pants: return &ownedPants;
    case CharacterEqPart::Shoes: return &ownedShoes;
    case CharacterEqPart::None: break;
    }
    return nullptr;
}

// Order 3 on an empty list creates the records 0 to 3, so a result does not mean that the player
// owns the item. Null comes only for an unknown part or a negative order.
OwnedCharacterEquipment* CharacterPrefs::GetCharacterEquipment(CharacterEqPart part, int order) {
    Equipment* list = GetEquipmentList(part);
    if (!list || order < 0) return nullptr;
    while (int(list->size()) <= order) list->emplace_back(part, int(list->size()));
    return &(*list)[std::size_t(order)];
}

OwnedCharacterEquipment* CharacterPrefs::GetEquipedElement(CharacterEqPart part) {
    if (Equipment* list = GetEquipmentList(part))
        for (OwnedCharacterEquipment& element : *list)
            if (element.equipped) return &element;
    return nullptr;
}

void CharacterPrefs::Equip(OwnedCharacterEquipment& element) {
    // Clears the whole list first, so at most one element of a part is worn. This relies on
    // partType naming the list that the element is in.
    Unequip(element.partType);
    element.equipped = true;
}

void CharacterPrefs::Unequip(CharacterEqPart part) {
    if (Equipment* list = GetEquipmentList(part))
        for (OwnedCharacterEquipment& element : *list) element.equipped = false;
}

int CharacterPrefs::GetEquippedPartRating(CharacterEqPart part) {
    const OwnedCharacterEquipment* worn = GetEquipedElement(part);
    return worn ? worn->GetCurrentRating() : 0;
}

PerkSlotPrefs& CharacterPrefs::GetPerkSlotPrefs(int slot) { return GetSlot(perks, slot); }
CamouflageSlotPrefs& CharacterPrefs::GetCamoSlotPrefs(int slot) { return GetSlot(camouflageSlots, slot); }
DecalSlotPrefs& CharacterPrefs::GetDecalSlotPrefs(int slot) { return GetSlot(decalSlots, slot); }

PerkSlotPrefs* CharacterPrefs::FindSlotWithPerk(PerkTypes type) {
    const auto found = std::ranges::find_if(perks, [&](const auto& slot) { return slot.GetPerkType() == type; });
    return found == perks.end() ? nullptr : &*found;
}

// The present rating counts what is worn, the other one the best owned of each part, worn or not.
// With a head of 10 worn, one of 15 owned and a body of 20 worn, the rating is 30 and the best 35.
// The maximum is only ever raised, so taking gear off does not lower it.
void CharacterPrefs::UpdateEquipmentRating() {
    equipmentRating = 0;
    int best = 0;
    for (const CharacterEqPart part : allParts) {
        equipmentRating += GetEquippedPartRating(part);
        int bestOfPart = 0;
        for (const OwnedCharacterEquipment& element : *GetEquipmentList(part))
            if (element.IsOwned()) bestOfPart = std::max(bestOfPart, element.GetCurrentRating());
        best += bestOfPart;
    }
    maxEquipmentRating = std::max(maxEquipmentRating, best);
}

void CharacterPrefs::UpdateDecalEqRating() {
    decalEquipmentMod = 0;
    // Percentages of several decals add up; ids without content and decals with another buff count
    // for nothing.
    for (const DecalSlotPrefs& slot : decalSlots)
        if (const auto* decal = PvPDecalContent::Get(slot.itemId);
            decal && decal->buffType == PvPDecalContent::BuffType::GearRating)
            decalEquipmentMod += decal->buffAmount;
}

int CharacterPrefs::GetDecalsEquipmentRating(int percent) const {
    // Divides as float, since whole numbers would turn any percentage below 100 into 0. With a
    // rating of 210 and 12 percent, 25.2 is rounded to 25, which makes 235 with decals.
    return RoundToInt(float(percent) / 100 * float(equipmentRating));
}
int CharacterPrefs::GetEquipmentRatingWithDecals() const { return equipmentRating + GetDecalsEquipmentRating(); }

void CharacterPrefs::OnPerkMerged(PerkCategory category, int oldId, int newId) {
    // The category must match too, so the same id in another category is left alone.
    for (PerkSlotPrefs& slot : perks)
        if (slot.category == category && slot.perkId == oldId) slot.perkId = newId;
}

void CharacterPrefs::OnTemporaryPerkEnded(int perkId, int slotId) {
    for (PerkSlotPrefs& slot : perks)
        if (slot.slotId == slotId && slot.perkId == perkId && slot.category == PerkCategory::Temporary)
            slot.OnPerkRemoval();
}

void CharacterPrefs::CheckPlaces() {
    for (const CharacterEqPart part : allParts) {
        int order = 0;
        for (OwnedCharacterEquipment& element : *GetEquipmentList(part)) {
            // Timers carry part and order and find their record by them later, so the numbers must
            // agree with the places.
            element.partType = part;
            element.orderId = order++;
            element.upgradeLevel = std::clamp(element.upgradeLevel, 0, OwnedCharacterEquipment::maxLevel);
        }
    }
    const auto number = [](auto& slots) {
        for (int id = 0; auto& slot : slots) slot.slotId = id++;
    };
    number(perks);
    number(camouflageSlots);
    number(decalSlots);
}

void CharacterPrefs::CheckEquipmentParts() {
    // Without content nothing can be given, and initialized stays false.
    if (!global<GameDataHolder>().initialized) return;
    for (const CharacterEqPart part : allParts) {
        const auto* content = global<GameDataHolder>().characterEquipment.Find(part);
        // Owning anything of a part rules out its free gear, so repeated calls give nothing twice.
        if (!content || std::ranges::any_of(*GetEquipmentList(part), &OwnedCharacterEquipment::IsOwned)) continue;
        for (const auto& [order, row] : *content) {
            if (!row.AvailableOnStart()) continue;
            OwnedCharacterEquipment& free = *GetCharacterEquipment(part, order);
            free.Buy();
            // All free items of a part are bought, but only the first is put on, and none if
            // something is worn already.
            if (!GetEquipedElement(part)) free.equipped = true;
        }
    }
    initialized = true;
    UpdateEquipmentRating();
}

void CharacterPrefs::CheckImports() {
    for (const CharacterEqPart part : allParts)
        for (OwnedCharacterEquipment& element : *GetEquipmentList(part)) element.ContinueImport();
}

void CharacterPrefs::CheckTimers() {
    for (PerkSlotPrefs& slot : perks) slot.CheckTemporaryTimer();
    for (CamouflageSlotPrefs& slot : camouflageSlots) slot.RunTimer();
    for (DecalSlotPrefs& slot : decalSlots) slot.RunTimer();
}

DESCRIBE(CharacterPrefs) {
    FIELDS(perks, ownedSkin, ownedHead, ownedMask, ownedBackpack, ownedBody, ownedPants, ownedShoes, camouflageSlots,
           decalSlots, decalEquipmentMod, maxEquipmentRating, equipmentRating, initialized);
}

}
