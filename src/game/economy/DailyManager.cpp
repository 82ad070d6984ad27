/*
 * Works out which day of the calendar is due from two saved values, the last tier and the last
 * date, and hands out that day's reward. The date is read through LastTime, which may correct the
 * saved one. Days are compared by their midnights on the server's clock, so a reward claimed at
 * 23:50 can be followed by the next one ten minutes later.
 */
#include "game/economy/DailyManager.h"

#include "game/backend/ServerTime.h"
#include "game/content/DailyRewardData.h"
#include "game/content/GameDataHolder.h"
#include "game/economy/ClaimReward.h"
#include "game/player/Period.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"

namespace game {

// The calendar greets only players who know it.
void DailyManager::Init() { global<DailyManager>().canShowDaily = GetLastDaily() != 0; }

int DailyManager::GetLastDaily() {
    const int last = PlayerData::Prefs().lastDailyRewardTier;
    // With 9 saved and only 7 days left in the calendar, day 10 is not found and the round starts
    // again at day 1.
    return global<GameDataHolder>().dailyRewards.Find(last + 1) ? last : 0;  // the calendar may have become shorter
}

Date DailyManager::LastTime() {
    const Date now = ServerTime();
    auto& last = PlayerData::Prefs().lastDailyDate;
    // Without a date, yesterday stands in, so the first reward is due at once.
    if (!last) return now - Date::oneDay;
    last = std::min(*last, now);  // if the clock was wrong, the date would block the rewards until it is reached
    return *last;
}

bool DailyManager::CanCollectDaily() {
    return !global<GameDataHolder>().dailyRewards.IsEmpty() && ServerTime().Midnight() > LastTime().Midnight();
}
int DailyManager::GetActiveDaily() { return CanCollectDaily() ? GetLastDaily() + 1 : 0; }
bool DailyManager::NewDaily() { return GetActiveDaily() != 0 && global<DailyManager>().canShowDaily; }

void DailyManager::CollectDaily() {
    const auto& rewards = global<GameDataHolder>().dailyRewards;
    const DailyRewardData* reward = rewards.Find(GetActiveDaily());
    if (!reward) return;
    PrefsContainer& prefs = PlayerData::Prefs();
    const bool isLast = reward->id >= rewards.Count();
    // Tier and date are set before ClaimReward, whose save then writes them together with the
    // reward.
    prefs.lastDailyRewardTier = isLast ? 0 : reward->id;
    prefs.lastDailyDate = ServerTime();
    if (isLast) {
        static constexpr const char* days[] = {"Sunday",   "Monday", "Tuesday", "Wednesday",
                                               "Thursday", "Friday", "Saturday"};
        AnalyticsHelper::Event("daily_quests_complete",
                               {{"day_of_week", days[Date::Now().ToLocal().ToCalendar().weekDay]}});
    }
    ClaimReward(reward->reward);
    AnalyticsHelper::Event("daily_rewards_claim", {{"day_no", reward->id}});
}

void DailyManager::SetDebugDay() {
    PlayerData::Prefs().lastDailyDate = LastTime() - Date::oneDay;
    PlayerPrefsController::ForceSavePrefs();
    global<PeriodEvents>().onNewDay.Raise();
}

// Collected at 20:00, this gives 7200 at 22:00; it is 0 or less once the next day has begun.
int DailyManager::GetSecondsToNextDay() { return int(LastTime().Midnight() + Date::oneDay - ServerTime()); }

}
