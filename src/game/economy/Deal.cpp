/*
 * Prices things and carries out a purchase. The price is asked for anew at each step, so a deal
 * holds no amount of its own. A waiting time is turned into diamonds by a tuned power of its
 * seconds. Do charges first, gives next and saves last.
 */
#include "game/economy/Deal.h"

#include "game/content/ModificatorsManager.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/player/Delivery.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerProgress.h"
#include "game/player/TierProgress.h"

#include <cmath>

namespace game {

bool Price::IsCovered() const { return PlayerItems::Get(itemID) >= amount; }

std::string Price::Number() const {
    return saysFree && amount == 0 ? StringManager::Get("other_free") : ToStringCurrency(amount);
}
std::string Price::Text() const { return WithIcon(Number(), itemID); }
std::string Price::ShortText() const { return WithIcon(std::to_string(amount), itemID); }

std::string Price::TellSource() const {
    if (itemID != Constants::PVP_CURRENCY || IsCovered()) return "";
    const Opening arena = global<Openings>().byMode[MissionModes::PvP];
    const bool isLocked = PlayerProgress::GetTierProgress(1).Locks(arena);
    return isLocked ? StringManager::Get("shop_tags_source_locked", {arena.afterStory})
                    : StringManager::Get("shop_tags_source");
}

int GetSkipCost(int secondsLeft, int maxCost) {
    // std::clamp below needs an upper bound that is not less than its lower one, 1.
    if (maxCost <= 0) return 0;
    // With an exponent of 0.5, 3600 seconds cost 60, or 40 if maxCost is 40; the last second still
    // costs 1.
    const double price = std::pow(std::max(secondsLeft, 0), ModificatorsManager::GetFloat("skip_wait_cost"));
    return RoundToInt(std::clamp(price, 1.0, double(maxCost)));
}

std::optional<Price> GetSkipPrice(const Delivery& delivery, int maxCost) {
    if (!delivery.IsOnItsWay()) return {};
    const int seconds = delivery.SecondsLeft();
    // GetSkipCost would ask at least 1 even for 0 seconds, so a delivery that is due gets its 0
    // here.
    return Price{Constants::DIAMOND_ID, seconds > 0 ? GetSkipCost(seconds, maxCost) : 0, true};
}

bool Deal::CanBePaid() const {
    const auto price = Ask();
    return price && price->IsCovered();
}

bool Deal::Do() const {
    const auto price = Ask();
    if (!price || !price->IsCovered()) return false;
    if (price->amount > 0) PlayerItems::Spend(price->itemID, price->amount);
    give();
    PlayerPrefsController::ForceSavePrefs();
    return true;
}

}
