// The hunter's perk slots, what the chosen one holds beside the card that is looked at, and the cards of the backpack.
#pragma once

#include "game/player/OwnedPerk.h"
#include "game/ui/Popup.h"

namespace game {

class GenericItemList;
class ScrollRectEnsureVisible;
struct PerkSlotPrefs;

class PerksPopup : public Popup {
public:
    static void Open(int slotID);  // of an unlocked one; another one tells what opens it

    // Of its buttons.
    void EquipPerk();
    void RemovePerkFromSlot();
    void OpenCrateShop();
    DESCRIBED(PerksPopup)

protected:
    void Enabled() override;
    void Disabled() override;

private:
    void Refresh();
    void SelectPerkSlot(int slotID);
    void OnPerkSelection(int place);
    PerkSlotPrefs& Slot() const;

    int selectedPerkSlot = 0;
    OwnedPerk selectedBackpackPerk;  // not valid: none
    Ref<GenericItemList> slots, perkList;
    Ref<ScrollRectEnsureVisible> perkScroll;
    Ref<Object> equippedPerk, selectedPerk;
    Ref<Object> noPerks;  // where there are more
    Ref<UIButton> removeButton, actionButton;
};

}
