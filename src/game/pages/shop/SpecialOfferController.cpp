#include "game/pages/shop/SpecialOfferController.h"

#include "game/backend/PlayFabConnection.h"
#include "game/content/GameDataHolder.h"
#include "game/content/SpecialOffer.h"
#include "game/economy/ShopController.h"
#include "game/economy/SpecialOffers.h"
#include "game/foundation/GlobalHelper.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/pages/shop/SpecialOfferPopups.h"
#include "game/player/GameTimers.h"
#include "game/player/Lesson.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/player/ShopTimers.h"

namespace game {

namespace {

using Kind = SpecialOfferPrefs::OfferType;

struct Shown {
    bool popupShown = false;  // in this run
};

SpecialOfferPrefs& Prefs() { return PlayerData::Prefs().specialOfferPrefs; }

std::optional<Date> GetEnd() { return Date::Parse(Prefs().currentOfferTimeStr); }

void EndWith(Date date) { Prefs().currentOfferTimeStr = date.Text(); }

void OfferEnded() { EndWith(PlayFabConnection::ServerTime()); }

// After a start too, and when another copy of the saved state was chosen: its timer ends it while the program runs.
void RunTimer() {
    auto& ended = global<ShopTimerEvents>().offerEnded;
    ended.Remove(&OfferEnded);
    ended.Add(&OfferEnded);
    auto& changed = global<PlayerPrefsController::Events>().prefsChanged;
    changed.Remove(&RunTimer);
    changed.Add(&RunTimer);
    GameTimers::Remove<SpecialOfferTimer>();
    if (SpecialOfferController::IsOfferActive()) GameTimers::Start(std::make_shared<SpecialOfferTimer>(*GetEnd()));
}

bool BeginNewOffer() {
    PrefsContainer& prefs = PlayerData::Prefs();
    if (std::exchange(Prefs().lastTier, prefs.latestTier) != prefs.latestTier) Prefs().currentOfferType = Kind::Items;
    Kind kind = Prefs().currentOfferType;
    const SpecialOffer* offer = SpecialOffers::GetNewOffer(kind);
    if (!offer) return false;
    Prefs().currentOfferId = offer->id;
    Prefs().currentOfferType = kind;
    prefs.specialOfferOpenCount = 0;
    EndWith(PlayFabConnection::ServerTime() + offer->duration * 3600.0);
    return true;
}

}

void SpecialOfferController::Init() {
    global<SpecialOffers::Events>().rifleBought.Add(nullptr, [](int rifle, bool isNew) {
        if (!isNew) return;
        global<MenuFlowTrigger>().forcePane = PaneType::WeaponUpgrades;
        global<MenuFlowTrigger>().forcedGunID = rifle;
    });
}

const SpecialOffer* SpecialOfferController::GetCurrentOffer() {
    const auto end = GetEnd();
    const SpecialOffer* offer = global<GameDataHolder>().specialOffers.Find(Prefs().currentOfferId);
    const OwnedGunData* gun = offer ? PlayerData::GetOwnedWeaponData(WeaponType::SniperRifle, offer->gunID) : nullptr;
    const bool runs =
        end && offer && *end > PlayFabConnection::ServerTime() && ShopController::IsOpen() && !(gun && gun->IsOwned());
    return runs ? offer : nullptr;
}
bool SpecialOfferController::IsOfferActive() { return GetCurrentOffer() != nullptr; }
int SpecialOfferController::GetSecondsLeft() { return IsOfferActive() ? GlobalHelper::GetSecondsUntil(GetEnd()) : 0; }

Ref<Popup> SpecialOfferController::ShowOffer() {
    RunTimer();
    if (!global<Lesson>().isOver || !ShopController::IsOpen()) return nullptr;
    if (IsOfferActive()) {
        if (global<Shown>().popupShown) return nullptr;
        global<Shown>().popupShown = true;
        return ShowCurrentOffer();
    }
    if (!BeginNewOffer()) return nullptr;
    RunTimer();
    global<Shown>().popupShown = true;
    return OpenOfferPopup(*GetCurrentOffer(), GetSecondsLeft());
}

Ref<Popup> SpecialOfferController::ShowCurrentOffer() {
    const SpecialOffer* offer = GetCurrentOffer();
    if (!offer) return nullptr;
    ++PlayerData::Prefs().specialOfferOpenCount;
    return OpenOfferPopup(*offer, GetSecondsLeft());
}

}
