// What a perk slot of the hunter holds beside the card that is looked at, and the cards of the backpack.
#pragma once

#include "game/player/OwnedPerk.h"
#include "game/ui/Popup.h"

namespace game {

class GenericItemList;
class ScrollRectEnsureVisible;
struct PerkSlotPrefs;

class PerksPopup : public Popup {
public:
    static Ref<PerksPopup> Open(int slotID);  // a locked slot only tells what opens it
    void SelectPerkSlot(int slotID);          // likewise
    int SelectedPerkSlot() const { return selectedPerkSlot; }
    void Refresh() override;  // the page behind does so each second, together with its own times
    Event<> slotSelected;

    // Of its buttons.
    void EquipPerk();
    void RemovePerkFromSlot();
    DESCRIBED(PerksPopup)

protected:
    void Enabled() override;

private:
    void OnPerkSelection(int place);
    PerkSlotPrefs& Slot() const;

    int selectedPerkSlot = 0;
    OwnedPerk selectedBackpackPerk;  // not valid: none
    Ref<GenericItemList> perkList;
    Ref<ScrollRectEnsureVisible> perkScroll;
    Ref<Object> equippedPerk, selectedPerk;
    Ref<Object> noPerks;  // where there are some
    Ref<UIButton> removeButton, actionButton;
};

}
