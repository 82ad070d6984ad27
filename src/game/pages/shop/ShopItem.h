// A card of the shop: a row of its table with today's price, and the button that buys it. Popups about something that
// is missing show the same cards.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/ui/BaseItem.h"

namespace game {

class StringLabelTMP;
struct ShopItemData;

class ShopItem : public BaseItem {
public:
    void Init(const ShopItemData& row);
    void Refresh() override;

    // Of its buttons.
    void ClickAction();
    void ShowDescription();  // of a crate: what is in it

    Ref<UIButton> GetShownButton() const { return buttons.at(std::size_t(GetButton())); }
    void LeadUpTo(const Ref<UIButton>& tab) const;  // by keys and pad

    static bool IsOnSale(const ShopItemData& row);  // rows for real money need a store

    Event<> onPaid;    // it was bought for money
    Ref<Object> best;  // its mark
    DESCRIBED(ShopItem)

protected:
    void Created() override;

private:
    enum ButtonKind { Buy, Pay, Watch, Open };
    bool IsWaiting() const;  // for the free crate's time
    int OwnedCrates() const;
    bool IsTaught() const;  // the tutorial is about this one
    void LockWhileTaught();
    bool TakeTaught();  // false: it is sold as always
    ButtonKind GetButton() const;
    void ShowNote(int itemID);
    void ShowButton();
    static void PayForVideo(const ShopItemData& row);
    void ReportPurchase() const;

    const ShopItemData* row = nullptr;
    bool hasVideo = false;  // as last told
    Ref<StringLabelTMP> name, amount, description, note;
    Ref<Image> picture, ground;
    Ref<Object> details, pips, noAds, marketing;
    std::vector<Ref<UIButton>> buttons;  // by ButtonKind
};

}
