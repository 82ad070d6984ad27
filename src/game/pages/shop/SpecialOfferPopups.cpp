/*
 * Fills the offer popups and follows them until they close. OpenOfferPopup picks the popup type,
 * has PrepareOffer fill it and then calls Finish. PrepareOffer keeps the offer in the popup, where
 * BuyOffer and the event handlers find its product and rifle again. A completed purchase of that
 * product closes the popup and ends the offer's timer; the offerEnded event closes it as well.
 */
#include "game/pages/shop/SpecialOfferPopups.h"

#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "game/armory/GunStage.h"
#include "game/armory/RifleNumbers.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/RewardedItem.h"
#include "game/content/SpecialOffer.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/ShopController.h"
#include "game/economy/SpecialOffers.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/player/GameTimers.h"
#include "game/player/ShopTimers.h"
#include "game/ui/GenericListItem.h"
#include "game/ui/ItemLook.h"
#include "game/ui/PopupManager.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/TimerUpdater.h"
#include "game/ui/UIButton.h"

#include <cmath>
#include <regex>

namespace game {

namespace {

// A price as the store writes it, so many times as high. Empty when it is no plain number with cents.
std::string Times(const std::string& price, float factor) {
    // The groups are leading text, whole part, separator, two cents digits and trailing text.
    // "$4.99" fits; "1,234.50" does not, because digits would remain after the two that follow the
    // comma.
    static const std::regex form(R"(([^0-9]*)([0-9]+)([.,])([0-9]{2})([^0-9]*))");
    std::smatch part;
    if (!std::regex_match(price, part, form)) return "";
    // Counts in cents, so the separator need not be understood: "$4.99" three times as high is 499
    // * 3 = 1497, written "$14.97".
    std::string digits = std::to_string(std::lround(std::stod(part[2].str() + part[4].str()) * factor));
    // At least three digits are needed for one to stand before the separator: 0.05 doubled is 10
    // cents, padded to "010" and written "0.10".
    digits.insert(0, std::max(3 - int(digits.size()), 0), '0');
    return part[1].str() + digits.insert(digits.size() - 2, part[3]) + part[5].str();
}

}

class SpecialOfferBasePopup : public Popup {
public:
    void PrepareOffer(const SpecialOffer& shown, int secondsLeft) {
        // A copy, so that the handlers can still compare against it whatever becomes of the
        // caller's record.
        offer = shown;
        if (offer.GetOfferedGun() > 0) SetHeader(StringData(offer.GetOfferName()));
        // Stops at the shorter of the two lists: items beyond the rows are not shown, and rows
        // beyond the items are left untouched.
        for (std::size_t i = 0; i < std::min(goods.size(), offer.offerItems.size()); ++i) {
            const auto& [item, count] = offer.offerItems[i];
            const RewardedItem reward{RewardType::Item, item, count};
            // Only a thing with a count of zero is hidden; a currency row stays visible even at
            // zero.
            goods[i]->Owner().SetActive(count > 0 || !showsThings);
            goods[i]->SetLabel(0, showsThings ? "x" + std::to_string(count) : ToStringCurrency(count));
            if (const StringData name = reward.GetName(); !name.text.empty())  // else its template's stays
                goods[i]->SetLabel(1, name);
            if (showsThings) goods[i]->SetImage(0, ItemPicture(item));
        }
        value->RefreshWithParams("offer_increased_value", {offer.GetIncreasedValue()});
        const std::string price = ShopController::GetItemPrice(offer.iapID, offer.expectedPrice);
        buyButton->SetButtonText(price);
        oldPrice->RefreshText(Times(price, offer.GetIncreasedValue()));
        // Times gives an empty text for a price it can't read, and then no old price is shown at
        // all.
        oldPrice->Owner().SetActive(!oldPrice->GetText().empty());
        noAds->SetActive(offer.noAds);
        ColourRays(*rays, NamedColour(showsThings ? "special" : "accent"));
        timer->Run(secondsLeft);
        // gunPicture stands for the whole rifle block: a popup that has it must also have gunName,
        // gunTier and numbers, which ShowGun uses without asking.
        if (const Gun* gun = GameDataHolder::GetGun(WeaponType::SniperRifle, offer.gunID); gun && gunPicture)
            ShowGun(*gun);
        SoundManager::Play("SpecialOffer");
    }
    void BuyOffer() { ShopController::Purchase(offer.iapID); }

protected:
    void Enabled() override {
        Popup::Enabled();
        Start(StampValue());
    }
    void Created() override {
        global<ShopController::Events>().PurchaseCompleted.Add(this, [this](const std::string& product) {
            // The event names the product bought, which need not be the one on offer here.
            if (product == offer.iapID) OfferBought();
        });
        // Once the player has the rifle, its offer is over and this popup closed.
        global<SpecialOffers::Events>().rifleBought.Add(this, [this](int rifle) {
            if (rifle != offer.GetOfferedGun()) return;
            global<MenuFlowTrigger>().forcePane = PaneType::WeaponUpgrades;
            global<MenuFlowTrigger>().forcedGunID = rifle;
        });
        global<ShopTimerEvents>().offerEnded.Add(this, &Popup::Close);
    }

private:
    void OfferBought() {
        Close();
        GameTimers::End<SpecialOfferTimer>();
    }

    void ShowGun(const Gun& gun) {
        gunPicture->SetSprite(GunStage::TakePicture(gun.gunID));
        gunName->RefreshText(gun.GetGunName());
        gunTier->RefreshText(gun.GetWeaponTierName());
        numbers->Show(gun);
    }

    // Stamps the increased value onto the popup: it is invisible for 0.3 seconds, then shrinks
    // from 1.8 times its size to normal within 0.16 seconds, fast at first and slower towards the
    // end. Halfway, at t = 0.5, the size is 1 + 0.8 * 0.25 = 1.2. The label's parent is scaled, so
    // whatever else hangs on it moves along.
    Sequence StampValue() {
        Object& stamp = *value->Owner().Parent();
        stamp.scale = {0, 0, 1};
        co_await Seconds(0.3f);
        for (float t = 0; t < 1; t += FrameTime() / 0.16f) {
            const float size = 1 + 0.8f * (1 - t) * (1 - t);
            stamp.scale = {size, size, 1};
            co_await NextFrame();
        }
        // The loop ends without drawing t = 1, so the exact final size is set here.
        stamp.scale = {1, 1, 1};
    }

    SpecialOffer offer;
    bool showsThings = false;  // with a picture each; else they are diamonds and gold
    std::vector<Ref<GenericListItem>> goods;
    Ref<StringLabelTMP> value, oldPrice, gunName, gunTier;
    Ref<RifleNumbers> numbers;
    Ref<Image> gunPicture;
    Ref<Object> rays, noAds;
    Ref<TimerUpdater> timer;
    Ref<UIButton> buyButton;
    DESCRIBED(SpecialOfferBasePopup)
};
DESCRIBE(SpecialOfferBasePopup, Popup) {
    FIELDS(showsThings, goods, value, oldPrice, gunName, gunTier, numbers, gunPicture, rays, noAds, timer, buyButton);
    OPERATIONS(BuyOffer);
}

Ref<Popup> OpenOfferPopup(const SpecialOffer& offer, int secondsLeft) {
    static constexpr PopupType types[] = {PopupType::SpecialPack, PopupType::CurrencyPack, PopupType::ItemPackPopup};
    // A type outside the table is pulled to its nearest end: 7 opens the ItemPackPopup, -1 the
    // SpecialPack. Each type listed must be built on SpecialOfferBasePopup for the next step to
    // work.
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(types[std::clamp(offer.popupType, 0, 2)]);
    popup->As<SpecialOfferBasePopup>()->PrepareOffer(offer, secondsLeft);
    popup->Finish();
    return popup;
}

}
