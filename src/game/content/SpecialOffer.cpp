#include "game/content/SpecialOffer.h"

#include "game/backend/PlayFabConnection.h"
#include "game/content/BasicMission.h"
#include "game/content/GameDataHolder.h"
#include "game/content/RemoteConfigHelper.h"
#include "game/content/RewardedItem.h"
#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"
#include "game/level/GameStatusHolder.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/modes/MissionRequirements.h"
#include "game/player/OwnedGunData.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/tutorial/TutorialManager.h"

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

// Who has paid for a rifle and begins anew, on another device, say, has learnt it all before.
void RestoreSkipTutorial() {
    constexpr int firstRifle = 2;
    if (TutorialManager::IsMainDone()) return;
    PlayerData::BuyWeapon(WeaponType::SniperRifle, firstRifle);
    const Mission* first = global<GameDataHolder>().missions.Find(1);
    const auto fitting = first ? MissionRequirements::FindOwnedWeaponsSoftConditionCurrentStats(*first) : std::nullopt;
    PlayerData::EquipWeapon(WeaponType::SniperRifle,
                            PlayerData::GetOwnedWeaponData(WeaponType::SniperRifle, fitting.value_or(firstRifle)));
    TutorialManager::ChangeStep(TutorialStep::MainTutorialFinished);
    PlayerPrefsController::ForceSavePrefs();
}

}

void SpecialOffer::LoadData(const TSVRow& row) {
    row.Read({{"id", id},
              {"IAP_ID", iapID},
              {"popup_type", popupType},
              {"gun_id", gunID},
              {"increased_value", increasedValue},
              {"expected_price", expectedPrice},
              {"no_ads", noAds},
              {"duration", duration},
              {"tier_lock", tierLock},
              {"lock_head_hunting_id", lockHeadHuntingID},
              {"lock_gun_id", lockGunID},
              {"description_id", descriptionID}});
    increasedValueRemote.fill(increasedValue);
    for (std::size_t i = 0; i < 3; ++i) {
        const std::string number = std::to_string(i + 1);
        row.Read({{"item" + number + "_id", offerItems[i].itemID},
                  {"item" + number + "_amount", offerItems[i].itemAmount},
                  {"increased_value" + number, increasedValueRemote[i]}});
    }
}

void SpecialOffer::OfferBought(bool isNew) const {
    if (gunID > 0) {
        if (global<GameStatusHolder>().gameStatus == GameStatus::MainLoader) RestoreSkipTutorial();
        PlayerData::BuyWeapon(WeaponType::SniperRifle, gunID);
    }
    if (noAds) PlayerData::Prefs().noAds = true;
    if (!isNew) return;
    for (const OfferItem& item : offerItems) RewardedItem{RewardType::Item, item.itemID, item.itemAmount}.ClaimReward();
    if (gunID > 0) {  // it is looked at when the menu opens next
        global<MenuFlowTrigger>().forcePane = PaneType::WeaponUpgrades;
        global<MenuFlowTrigger>().forcedGunID = gunID;
    }
    SpecialOfferPrefs& offered = PlayerData::Prefs().specialOfferPrefs;  // its popup may have been closed meanwhile
    if (offered.currentOfferId == id) offered.currentOfferTimeStr = PlayFabConnection::ServerTime().Text();
}

float SpecialOffer::GetIncreasedValue() const {
    const int version = int(RemoteConfigHelper::GetIapVersion());
    return version == 0 ? increasedValue : increasedValueRemote[version - 1];
}

std::string SpecialOffer::GetOfferName() const { return StringManager::Get(descriptionID); }

const SpecialOffer* SpecialOffer::GetNewOffer(Kind& kind) {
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

const SpecialOffer* SpecialOffer::FindByIAPId(std::string_view product) {
    for (const auto& [id, offer] : global<GameDataHolder>().specialOffers)
        if (offer.iapID == product) return &offer;
    return nullptr;
}

}
