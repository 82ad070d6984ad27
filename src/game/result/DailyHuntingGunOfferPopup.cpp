/*
 * Offers the mission's rifle at a discount, if the player doesn't own it yet and it has a price in
 * diamonds. TryShow checks this, makes the popup and has PrepareOffer fill it; the gun and the
 * price kept there are what BuyOffer later uses. Leaving goes through a question, while a purchase
 * closes the popup directly and leads to the weapon upgrades.
 */
#include "game/result/DailyHuntingGunOfferPopup.h"

#include "engine/core/Describe.h"
#include "game/armory/GunStage.h"
#include "game/armory/RifleNumbers.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/foundation/Constants.h"
#include "game/level/GameMissionData.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerWeapons.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

DESCRIBE(DailyHuntingGunOfferPopup, Popup) {
    FIELDS(weaponTierTMP, discountTMP, oldPriceTMP, buyButton, picture, numbers);
    OPERATIONS(BuyOffer);
}

// False means that no offer was set up, and onClose has then not been handed on: the caller has to
// go on by himself.
bool DailyHuntingGunOfferPopup::TryShow(const GameMissionData& mission, Callback<> onClose) {
    const OwnedGunData* owned = PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, mission.dailyGunID);
    const Gun* gun = GameDataHolder::GetGun(WeaponType::SniperRifle, mission.dailyGunID);
    if (!owned || owned->IsOwned() || !gun || gun->GetHardPrice() <= 0) return false;
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::DailyHuntOffer);
    const Ref<DailyHuntingGunOfferPopup> offer = popup ? popup->As<DailyHuntingGunOfferPopup>() : nullptr;
    if (!offer) return false;
    offer->PrepareOffer(*gun, mission.gunDiscount);
    // The cancel button and the back key share this, so neither gets past the question.
    const Callback<> quit{offer, &DailyHuntingGunOfferPopup::AskToQuit};
    offer->SetCancelButton(true, quit)
        .SetButtonDatas({{.action = quit, .isDefault = true}})  // of the back key
        .SetTopBarVisibility(true)
        .SetOnClose(std::move(onClose))
        .Finish();
    return true;
}

void DailyHuntingGunOfferPopup::PrepareOffer(const Gun& gun, int discount) {
    offerGunID = gun.gunID;
    // Computed as a real number and rounded once at the end: 99 at a discount of 10 gives 89.1, so
    // 89. The label and the deal both use this one value, so the player pays what he was shown.
    price = {Constants::DIAMOND_ID, RoundToInt(double(gun.GetHardPrice()) * (100 - discount) / 100)};
    SetHeader(StringData(gun.GetGunName()));
    weaponTierTMP->RefreshText(gun.GetWeaponTierName());
    discountTMP->RefreshWithParams("weapon_of_the_day_discount", {discount});
    oldPriceTMP->RefreshText(Price{Constants::DIAMOND_ID, gun.GetHardPrice()}.Text());
    buyButton->SetButtonText(price.Text());
    picture->SetSprite(GunStage::TakePicture(gun.gunID));
    numbers->Show(gun);
}

// Cancelling has no action of its own and leaves the offer open behind the question. Going on
// closes all popups, the offer among them.
void DailyHuntingGunOfferPopup::AskToQuit() {
    using enum PopupButtonParams::Variant;
    PopupManager::Instance()
        ->NewPopup(PopupType::Normal)
        ->SetHeader("")
        .SetBodyTemplate("Question")
        .SetBodyLabel("Text", StringManager::GetData("popup_quit"))
        .SetButtons(
            {{.variant = BlueButton, .labelId = "button_cancel"},
             {.action = {nullptr, [] { PopupManager::Instance()->CloseAllPopups(); }}, .labelId = "button_continue"}})
        .FlipBG()
        .Finish();
}

void DailyHuntingGunOfferPopup::BuyOffer() {
    // Price and gun are captured by value, so the deal doesn't depend on the popup's fields.
    const Deal offer([price = price] { return std::optional(price); },
                     [gun = offerGunID] { PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, gun); });
    // When the deal fails the offer stays open, and the player is told what he lacks.
    if (!offer.Do()) return PopupFactory::ShowNotEnoughResourcePopup(price.itemID, price.amount);
    auto& flow = global<MenuFlowTrigger>();
    // Set before Close, so that whatever runs on closing already finds the pane and the gun to
    // open.
    flow.forcePane = PaneType::WeaponUpgrades;
    flow.forcedGunID = offerGunID;
    Close();
}

}
