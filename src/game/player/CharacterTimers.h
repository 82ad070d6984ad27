// What ends by itself on the character: the delivery of an equipment level, and a temporary perk, camouflage or
// decal in its slot.
#pragma once

#include "game/content/CharacterEqPart.h"
#include "game/player/BaseItemTimer.h"

namespace game {

// Brings one equipment level. Like the timers below it takes its identity first and the date last,
// the order in which Delivery constructs a timer.
class EquipmentPartTimer : public BaseItemTimer {
public:
    EquipmentPartTimer(CharacterEqPart type, int orderId, Date date)
        : BaseItemTimer(Kind::EquipmentPart, date), type(type), orderId(orderId) {}
    // Orders start at 0 in each part's list, so the order alone would not tell two deliveries
    // apart.
    bool Is(CharacterEqPart part, int order) const { return type == part && orderId == order; }
    void EndTimer() override;

    const CharacterEqPart type;
    const int orderId;
};

// Carries perk and slot, so that its end spares a slot that holds another perk by then.
class TemporaryPerkTimer : public BaseItemTimer {
public:
    TemporaryPerkTimer(int perkId, int slotId, Date date)
        : BaseItemTimer(Kind::TemporaryPerk, date), perkId(perkId), slotId(slotId) {}
    bool Is(int perk, int slot) const { return perkId == perk && slotId == slot; }
    void EndTimer() override;

    const int perkId, slotId;
};

class CamouflageTimer : public BaseItemTimer {
public:
    CamouflageTimer(int itemId, int slotId, Date date)
        : BaseItemTimer(Kind::Camouflage, date), itemId(itemId), slotId(slotId) {}
    // Item comes before slot, as in the constructor; both are plain ints, so a swapped pair would
    // compile unnoticed.
    bool Is(int item, int slot) const { return itemId == item && slotId == slot; }
    void EndTimer() override;

    const int itemId, slotId;
};

// Separate from CamouflageTimer because both lists number their slots from 0; this one ends in the
// decal slots.
class DecalTimer : public BaseItemTimer {
public:
    DecalTimer(int itemId, int slotId, Date date) : BaseItemTimer(Kind::Decal, date), itemId(itemId), slotId(slotId) {}
    bool Is(int item, int slot) const { return itemId == item && slotId == slot; }
    void EndTimer() override;

    const int itemId, slotId;
};

}
