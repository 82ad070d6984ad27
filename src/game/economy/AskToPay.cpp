/*
 * Opens a confirmation popup for a deal and keeps it up to date while it is open. AskToPay asks
 * the deal for its price, turns away who can't cover it, and otherwise builds the popup and starts
 * two sequences on it. KeepPrice fills in the price and closes the popup once the deal has none;
 * OfferToKeys holds back the key focus for a moment. The purchase itself happens in the button's
 * action, through the deal.
 */
#include "game/economy/AskToPay.h"

#include "engine/canvas/Focus.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/player/PlayerItems.h"
#include "game/ui/ItemLook.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"

namespace game {

namespace {

// Blueprints are collected: how many of those that it takes are there.
std::string Write(const Price& price) {
    return price.itemID == Constants::SNIPER_RIFLE_BLUEPRINT ? ToProgress(PlayerItems::Get(price.itemID), price.amount)
                                                             : price.Text();
}

Colour ColourOf(const Price& price) {  // tags are written like gold
    return ItemColour(price.itemID == Constants::PVP_CURRENCY ? Constants::GOLD_ID : price.itemID);
}

// Takes its arguments by value, since it runs on after AskToPay has returned and the caller's
// texts may be gone. The price is asked for anew each second.
Sequence KeepPrice(Ref<Popup> popup, Deal deal, PurchaseTexts texts) {
    for (; const auto price = deal.Ask(); co_await Seconds(1)) {
        popup->SetBodyLabel("Price", Write(*price), texts.priceColour.value_or(ColourOf(*price)));
        if (texts.secondsLeft)
            popup->SetBodyLabel("Note",
                                StringManager::GetData("upgrade_to_deliver", {FormatTime(texts.secondsLeft())}));
    }
    popup->Close();
}

}

Sequence OfferToKeys(Ref<Popup> popup) {
    constexpr float doublePress = 0.3f;
    Focus& focus = global<Focus>();
    focus.Select(nullptr);
    co_await Seconds(doublePress);
    // The focus is given only if the player hasn't selected something else in the meantime and no
    // other popup has opened above this one.
    if (!focus.selected && PopupManager::Instance()->GetTopPopup() == popup) focus.Select(popup->firstFocus);
}

// Gives null both when the deal has no price and when the player can't cover it; in the second
// case the popup about the missing resource is shown instead.
Ref<Popup> AskToPay(const Deal& deal, const PurchaseTexts& texts) {
    const auto price = deal.Ask();
    if (!price) return nullptr;
    if (!price->IsCovered()) {
        PopupFactory::ShowNotEnoughResourcePopup(price->itemID, price->amount, {}, texts.notEnough);
        return nullptr;
    }
    // Runs later than this call, so it holds copies of the deal and the callback. onBought is
    // raised only if the deal goes through.
    const auto buy = [deal, onBought = texts.onBought] {
        if (deal.Do() && onBought.CanBeRaised()) onBought();
    };
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::Normal, 0);
    popup->SetHeader(texts.header)
        .SetHeaderColor(texts.headerColour)
        .SetBodyTemplate(texts.header.empty() ? "TextAlone" : "Price")
        .SetBodyLabel("Text", texts.what)
        .SetBodyLabel("Note", texts.note)
        .SetBodyImage("Picture", texts.picture ? texts.picture : ItemIcon(price->itemID))
        .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton,
                      .action = texts.onCancelled,
                      .labelId = "button_cancel"},
                     {.action = {nullptr, buy}, .labelId = texts.button}})
        .SetTopBarVisibility(texts.showsTopBar)
        .Finish();
    popup->Start(KeepPrice(popup, deal, texts));
    popup->Start(OfferToKeys(popup));
    return popup;
}

}
