// What can be done with the garment or the pattern that is looked at: put it on, pay for it, wait for it.
#pragma once

#include "game/economy/AskToPay.h"

namespace game {

class StringLabelTMP;
class UIButton;
struct CharacterEquipmentContent;
struct PatternContent;
struct TimedSlot;

class CharacterActionWindow : public Component {
public:
    Event<> onChanged;  // something was bought or put on

    void ShowNothing();
    void ShowGarment(const CharacterEquipmentContent& garment);
    void ShowPattern(const PatternContent& pattern, const TimedSlot& slot, bool isDecal);

    bool LeadKeysOn() const;  // to what can be done; false when there is nothing, or neither keys nor pad are in use

    // Of its buttons.
    void EquipButtonAction();
    void SoftButtonAction() { Ask(soft); }
    void HardButtonAction() { Ask(hard); }
    DESCRIBED(CharacterActionWindow)

private:
    struct Offer {
        Deal deal;
        PurchaseTexts texts;
    };
    void Clear();
    void ShowOwned(const CharacterEquipmentContent& garment);
    void ShowLocked(int rankRequired);
    void ShowState(const std::string& textId, const std::string& icon);  // nothing can be done
    void Show(std::optional<Offer>& offer, UIButton& button, Offer offered);
    void Ask(const std::optional<Offer>& offer);

    std::optional<Offer> soft, hard;
    const CharacterEquipmentContent* viewed = nullptr;
    Ref<StringLabelTMP> title, level, note;
    Ref<Object> line, buyNow;  // above everything; below the price of a pattern
    Ref<UIButton> equipButton, softButton, hardButton, lockedButton;
};

}
