#include "game/economy/Deal.h"

#include "game/content/Mode.h"
#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/TierProgress.h"

namespace game {

bool Price::IsCovered() const { return PlayerData::GetItem(itemID) >= amount; }

std::string Price::Text() const {
    return amount == 0 ? StringManager::Get("other_free")
                       : GlobalHelper::ToStringCurrency(amount) + "\u00A0" + StringManager::GetSpriteFormat(itemID);
}
std::string Price::ShortText() const {
    return std::to_string(amount) + "\u00A0" + StringManager::GetSpriteFormat(itemID);
}

std::string Price::TellSource() const {
    if (itemID != Constants::PVP_CURRENCY || IsCovered()) return "";
    const Mode& arena = Mode::Of(MissionModes::PvP);
    const bool isLocked = PlayerData::GetTierProgress(1).Locks(arena);
    return isLocked ? StringManager::Get("shop_tags_source_locked", {arena.opensAfterStory})
                    : StringManager::Get("shop_tags_source");
}

bool Deal::CanBePaid() const {
    const auto price = Ask();
    return price && price->IsCovered();
}

bool Deal::Do() const {
    const auto price = Ask();
    if (!price || !price->IsCovered()) return false;
    if (price->amount > 0) PlayerData::SpendItem(price->itemID, price->amount);
    give();
    PlayerPrefsController::ForceSavePrefs();
    return true;
}

}
