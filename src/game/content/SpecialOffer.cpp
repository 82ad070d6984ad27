/*
 * Loads offers of packs, picks the value to advertise for the current bundle version, and finds an
 * offer by its product. The version comes from RemoteConfigHelper, so GetIncreasedValue can change
 * once the remote values are read.
 */
#include "game/content/SpecialOffer.h"

#include "game/content/GameDataHolder.h"
#include "game/content/RemoteConfigHelper.h"
#include "game/content/StringManager.h"

namespace game {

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
    // Must stand between the two reads: it spreads the common value to all three versions, and the
    // loop then replaces those that have a column of their own.
    increasedValueRemote.fill(increasedValue);
    for (std::size_t i = 0; i < 3; ++i) {
        const std::string number = std::to_string(i + 1);
        row.Read({{"item" + number + "_id", offerItems[i].itemID},
                  {"item" + number + "_amount", offerItems[i].itemAmount},
                  {"increased_value" + number, increasedValueRemote[i]}});
    }
}

float SpecialOffer::GetIncreasedValue() const {
    const int version = int(RemoteConfigHelper::GetIapVersion());
    // Versions start at 1 and the array at 0, so v2 reads index 1. Version 0 is the default and
    // must not reach the array.
    return version == 0 ? increasedValue : increasedValueRemote[version - 1];
}

std::string SpecialOffer::GetOfferName() const { return StringManager::Get(descriptionID); }

const SpecialOffer* SpecialOffer::FindByIAPId(std::string_view product) {
    // Goes through the offers one by one, as they are keyed by id and not by product. The pointer
    // refers to the holder's own entry.
    for (const auto& [id, offer] : global<GameDataHolder>().specialOffers)
        if (offer.iapID == product) return &offer;
    return nullptr;
}

}
