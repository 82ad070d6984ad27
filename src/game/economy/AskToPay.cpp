#include "game/economy/AskToPay.h"

#include "engine/core/NamedValues.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/tutorial/PopupSteps.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringManager.h"

namespace game {

namespace {

std::string InItsColour(const Price& price) {
    return StringManager::ColoredText(price.Text(),
                                      NamedColour(price.itemID == Constants::DIAMOND_ID ? "diamond" : "gold"));
}

Sequence KeepPrice(Ref<Popup> popup, Deal deal, std::function<int()> secondsLeft) {
    for (; const auto price = deal.Ask(); co_await Seconds(1)) {
        popup->SetBodyLabel(1, InItsColour(*price));
        if (secondsLeft)
            popup->SetBodyLabel(
                2, StringManager::GetData("upgrade_to_deliver", {GlobalHelper::FormatLength(secondsLeft())}));
    }
    popup->Close();
}

}

Ref<Popup> AskToPay(const Deal& deal, const PurchaseTexts& texts) {
    const auto price = deal.Ask();
    if (!price) return nullptr;
    if (!price->IsCovered()) {
        PopupFactory::ShowNotEnoughResourcePopup(price->itemID, price->amount, {}, texts.notEnough);
        return nullptr;
    }
    const auto buy = [deal, onBought = texts.onBought] {
        if (deal.Do() && onBought.CanBeRaised()) onBought();
    };
    if (PassPopup() || price->amount == 0) {
        buy();
        return nullptr;
    }
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::Normal, 0);
    popup->SetHeader(texts.header)
        .SetBodyTemplate(3)
        .SetBodyLabel(0, texts.what)
        .SetBodyLabel(2, texts.note)
        .SetBodyImage(0, texts.picture)
        .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton, .labelId = "button_cancel"},
                     {.action = {nullptr, buy}, .labelId = texts.button}})
        .SetTopBarVisibility(true)  // with what he has
        .FlipBG()
        .Finish();
    popup->Start(KeepPrice(popup, deal, texts.secondsLeft));
    return popup;
}

}
