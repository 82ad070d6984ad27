// After a won daily hunt: the rifle that was on loan, cheaper than in the armory.
#pragma once

#include "game/economy/Deal.h"
#include "game/ui/Popup.h"

namespace game {

class Gun;
class RifleNumbers;
struct GameMissionData;

class DailyHuntingGunOfferPopup : public Popup {
public:
    // Opens it for the mission's rifle. False when the player has it already. onClose: bought or not.
    static bool TryShow(const GameMissionData& mission, Callback<> onClose);

    void BuyOffer();
    DESCRIBED(DailyHuntingGunOfferPopup)

private:
    void PrepareOffer(const Gun& gun, int discount);
    void AskToQuit();

    Ref<StringLabelTMP> weaponTierTMP, discountTMP, oldPriceTMP;
    Ref<UIButton> buyButton;
    Ref<Image> picture;
    Ref<RifleNumbers> numbers;
    int offerGunID = 0;
    Price price;
};

}
