// A pack of the store that is offered for some hours. economy/SpecialOffers.h tells to whom.
#pragma once

#include "game/content/TSVData.h"

#include <array>

namespace game {

struct SpecialOffer {
    struct OfferItem {
        int itemID = 0, itemAmount = 0;
    };
    enum PopupType { GunPack = 0, CurrencyPack = 1, ItemPack = 2 };

    int id = 0;
    std::string iapID;  // the product
    int popupType = GunPack;
    int gunID = 0;  // a sniper rifle; 0: none
    std::array<OfferItem, 3> offerItems;
    float increasedValue = 0;                     // how many times its price it is worth
    std::array<float, 3> increasedValueRemote{};  // for the bundle versions v1 to v3
    float expectedPrice = 0;                      // dollars, until the store tells its price
    bool noAds = false;
    int duration = 0;            // hours
    int tierLock = 0;            // the tier that it belongs to
    int lockHeadHuntingID = 0;   // bosses that must be beaten
    std::vector<int> lockGunID;  // who owns one of them is not offered it; none: nobody is
    std::string descriptionID;

    void LoadData(const TSVRow& row);
    float GetIncreasedValue() const;
    int GetOfferedGun() const { return popupType == GunPack ? gunID : 0; }  // other packs may hold one, too
    std::string GetOfferName() const;

    static const SpecialOffer* FindByIAPId(std::string_view product);  // the first; none when there is no such
};

}
