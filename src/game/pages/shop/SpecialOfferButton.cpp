// Leads back to the offer that is on, and tells how long it stays. Stands above its button, which is off without one.
#include "engine/core/Describe.h"
#include "engine/text/Paragraph.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/SpecialOffers.h"
#include "game/pages/shop/SpecialOfferController.h"
#include "game/player/ShopTimers.h"
#include "game/ui/UIButton.h"

namespace game {

class SpecialOfferButton : public Component {
public:
    void Refresh() {
        button->Owner().SetActive(SpecialOffers::IsOfferActive());
        const int seconds = SpecialOffers::GetSecondsLeft() - 1;  // the one that has begun is gone, as in the popup
        button->SetButtonText(AsWritten(ShortFormatTime(seconds)));
    }
    void Press() { SpecialOfferController::ShowCurrentOffer(); }

protected:
    void Created() override {
        global<ShopTimerEvents>().offerEnded.Add(this, &SpecialOfferButton::Refresh);
        CallLater(&SpecialOfferButton::Refresh, 0, 1);
    }

private:
    Ref<UIButton> button;
    DESCRIBED(SpecialOfferButton)
};
DESCRIBE(SpecialOfferButton, Component) {
    FIELDS(button);
    OPERATIONS(Press);
}

}
