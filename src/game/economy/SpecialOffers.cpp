/*
 * Keeps the one timed offer that the saved preferences describe by its id, its kind and its end as
 * text. BeginNewOffer picks an offer, writes these and calls RunTimer, which rebuilds the timer
 * from them and does so again whenever the preferences change. An offer is ended by setting its
 * end to the present, so GetRunningOffer finds nothing from then on. GetCurrentOffer builds on
 * that and also wants an open shop.
 */
#include "game/economy/SpecialOffers.h"

#include "game/backend/ServerTime.h"
#include "game/content/GameDataHolder.h"
#include "game/content/SpecialOffer.h"
#include "game/economy/ClaimReward.h"
#include "game/economy/ShopController.h"
#include "game/foundation/Constants.h"
#include "game/player/GameTimers.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"
#include "game/player/ShopTimers.h"

namespace game {

namespace {

using Kind = SpecialOfferPrefs::OfferType;

SpecialOfferPrefs& Prefs() { return PlayerData::Prefs().specialOfferPrefs; }

std::optional<Date> GetEnd() { return Date::Parse(Prefs().currentOfferTimeStr); }

void EndWith(Date date) { Prefs().currentOfferTimeStr = date.Text(); }

void OfferEnded() { EndWith(ServerTime()); }

// Its time runs also while the shop is closed.
const SpecialOffer* GetRunningOffer() {
    const auto end = GetEnd();
    const SpecialOffer* offer = global<GameDataHolder>().specialOffers.Find(Prefs().currentOfferId);
    const bool runs =
        end && offer && *end > ServerTime() && !PlayerWeapons::IsOwned(WeaponType::SniperRifle, offer->GetOfferedGun());
    return runs ? offer : nullptr;
}

bool IsFor(const SpecialOffer& offer, Kind kind) {
    const PrefsContainer& prefs = PlayerData::Prefs();
    const auto isOwned = [](int gun) { return PlayerWeapons::IsOwned(WeaponType::SniperRifle, gun); };
    if (isOwned(offer.GetOfferedGun()) || offer.duration <= 0) return false;  // it would end at once
    const bool isPremium =
        std::ranges::find(Constants::premiumGunsArray, offer.gunID) != std::end(Constants::premiumGunsArray);
    // A gun pack needs a list of lock guns of which the player owns none; an empty list rules the
    // pack out.
    const bool isFree = !offer.lockGunID.empty() && std::ranges::none_of(offer.lockGunID, isOwned);
    switch (kind) {
    case Kind::GunPremium:
        return offer.popupType == SpecialOffer::GunPack && isPremium && isFree && offer.tierLock >= prefs.latestTier;
    case Kind::Gun:
        return offer.popupType == SpecialOffer::GunPack && !isPremium && isFree && offer.tierLock == prefs.latestTier;
    case Kind::Currency:
        return offer.popupType == SpecialOffer::CurrencyPack &&
               PlayerProgress::GetBossCompleted() >= offer.lockHeadHuntingID;
    case Kind::Items: return offer.popupType == SpecialOffer::ItemPack && offer.tierLock == prefs.latestTier;
    }
    return false;
}

}

const SpecialOffer* SpecialOffers::GetNewOffer(Kind& kind) {
    constexpr int kinds = 4;
    for (int tried = 0; tried < kinds; ++tried) {
        // Steps on before looking, so the given kind is tried last. From 2 the order is 3, 0, 1,
        // 2; if nothing fits, the kind is back where it began.
        kind = Kind((int(kind) + 1) % kinds);
        const bool isLastBest = kind == Kind::Gun || kind == Kind::Currency;  // the dearest stands last
        const SpecialOffer* found = nullptr;
        for (const auto& [id, offer] : global<GameDataHolder>().specialOffers)
            if ((!found || isLastBest) && IsFor(offer, kind)) found = &offer;
        if (found) return found;
    }
    return nullptr;
}

const SpecialOffer* SpecialOffers::GetCurrentOffer() { return ShopController::IsOpen() ? GetRunningOffer() : nullptr; }
bool SpecialOffers::IsOfferActive() { return GetCurrentOffer() != nullptr; }
int SpecialOffers::GetSecondsLeft() { return IsOfferActive() ? GetSecondsUntil(GetEnd()) : 0; }

void SpecialOffers::RunTimer() {
    auto& ended = global<ShopTimerEvents>().offerEnded;
    // RunTimer may be called many times; removing first keeps a single subscription to each event.
    ended.Remove(&OfferEnded);
    ended.Add(&OfferEnded);
    auto& changed = global<PlayerPrefsController::Events>().prefsChanged;
    changed.Remove(&RunTimer);
    changed.Add(&RunTimer);
    GameTimers::Remove<SpecialOfferTimer>();
    const SpecialOffer* offer = GetRunningOffer();
    if (!offer) return;
    // The saved end is cut to at most one full duration from now: an offer of 4 hours whose saved
    // end is 10 hours away keeps 4.
    EndWith(std::min(*GetEnd(), ServerTime() + offer->duration * 3600.0));  // the clock may have been ahead
    GameTimers::Start(std::make_shared<SpecialOfferTimer>(*GetEnd()));
}

bool SpecialOffers::BeginNewOffer() {
    PrefsContainer& prefs = PlayerData::Prefs();
    // A new tier puts the cycle back to Items, so the search starts with the kind after it.
    if (std::exchange(Prefs().lastTier, prefs.latestTier) != prefs.latestTier) Prefs().currentOfferType = Kind::Items;
    Kind kind = Prefs().currentOfferType;
    const SpecialOffer* offer = GetNewOffer(kind);
    if (!offer) return false;
    Prefs().currentOfferId = offer->id;
    Prefs().currentOfferType = kind;
    prefs.specialOfferOpenCount = 0;
    // The end must be written before RunTimer, which reads it back and starts no timer for an
    // offer that has run out.
    EndWith(ServerTime() + offer->duration * 3600.0);
    RunTimer();
    return true;
}

void SpecialOffers::OfferBought(const SpecialOffer& offer, bool isNew) {
    if (offer.gunID > 0) {
        global<Events>().rifleBought.Raise(offer.gunID);
        PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, offer.gunID);
    }
    if (offer.noAds) PlayerData::Prefs().noAds = true;
    // A purchase that isn't new gives just the lasting things again: the gun and the freedom from
    // ads.
    if (!isNew) return;
    for (const auto& [item, amount] : offer.offerItems) ClaimReward({RewardType::Item, item, amount});
    if (Prefs().currentOfferId == offer.id) OfferEnded();  // else another offer runs by now
}

}
