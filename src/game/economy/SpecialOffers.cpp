#include "game/economy/SpecialOffers.h"

#include "game/backend/PlayFabConnection.h"
#include "game/content/GameDataHolder.h"
#include "game/content/SpecialOffer.h"
#include "game/economy/ClaimReward.h"
#include "game/foundation/Constants.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

using Kind = SpecialOfferPrefs::OfferType;

bool IsFor(const SpecialOffer& offer, Kind kind) {
    const PrefsContainer& prefs = PlayerData::Prefs();
    const auto isOwned = [](int gun) {
        const OwnedGunData* owned = PlayerData::GetOwnedWeaponData(WeaponType::SniperRifle, gun);
        return owned && owned->IsOwned();
    };
    const bool isPremium =
        std::ranges::find(Constants::premiumGunsArray, offer.gunID) != std::end(Constants::premiumGunsArray);
    const bool isFree = !offer.lockGunID.empty() && std::ranges::none_of(offer.lockGunID, isOwned);
    switch (kind) {
    case Kind::GunPremium:
        return offer.popupType == SpecialOffer::GunPack && isPremium && isFree && offer.tierLock >= prefs.latestTier;
    case Kind::Gun:
        return offer.popupType == SpecialOffer::GunPack && !isPremium && isFree && offer.tierLock == prefs.latestTier;
    case Kind::Currency:
        return offer.popupType == SpecialOffer::CurrencyPack &&
               PlayerData::GetBossCompleted() >= offer.lockHeadHuntingID;
    case Kind::Items: return offer.popupType == SpecialOffer::ItemPack && offer.tierLock == prefs.latestTier;
    }
    return false;
}

}

const SpecialOffer* SpecialOffers::GetNewOffer(Kind& kind) {
    constexpr int kinds = 4;
    for (int tried = 0; tried < kinds; ++tried) {
        kind = Kind((int(kind) + 1) % kinds);
        const bool isLastBest = kind == Kind::Gun || kind == Kind::Currency;  // the dearer ones stand below
        const SpecialOffer* found = nullptr;
        for (const auto& [id, offer] : global<GameDataHolder>().specialOffers)
            if ((!found || isLastBest) && IsFor(offer, kind)) found = &offer;
        if (found) return found;
    }
    return nullptr;
}

void SpecialOffers::OfferBought(const SpecialOffer& offer, bool isNew) {
    if (offer.gunID > 0) {
        global<Events>().rifleBought.Raise(offer.gunID, isNew);
        PlayerData::BuyWeapon(WeaponType::SniperRifle, offer.gunID);
    }
    if (offer.noAds) PlayerData::Prefs().noAds = true;
    if (!isNew) return;
    for (const auto& [item, amount] : offer.offerItems) ClaimReward({RewardType::Item, item, amount});
    SpecialOfferPrefs& offered = PlayerData::Prefs().specialOfferPrefs;  // its popup may have been closed meanwhile
    if (offered.currentOfferId == offer.id) offered.currentOfferTimeStr = PlayFabConnection::ServerTime().Text();
}

}
