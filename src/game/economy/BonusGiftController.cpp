/*
 * Looks up the steps of the gift by id, and notes when a new day of it has begun. CheckDate
 * compares server time with the date in the settings, writes a later day to the player's saved
 * state, and then takes the time for the controller.
 */
#include "game/economy/BonusGiftController.h"

#include "engine/core/Settings.h"
#include "game/backend/ServerTime.h"
#include "game/content/BonusGiftAdRewards.h"
#include "game/content/GameDataHolder.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

namespace {

// One search for all three getters, which pass the field that they want. An unknown id gives 0.
int Find(int id, int BonusGiftAdRewards::* field) {
    const BonusGiftAdRewards* step = global<GameDataHolder>().bonusGiftAdRewards.Find(id);
    return step ? step->*field : 0;
}

}

int BonusGiftAdRewards::GetRewardWait(int id) { return Find(id, &BonusGiftAdRewards::rewardWait); }
int BonusGiftAdRewards::GetRewardId(int id) { return Find(id, &BonusGiftAdRewards::rewardId); }
int BonusGiftAdRewards::GetRewardAmount(int id) { return Find(id, &BonusGiftAdRewards::rewardAmount); }

void BonusGiftController::CheckDate() {
    const Date last = Date::Parse(global<Settings>().GetText("lastDate", "0")).value_or(Date());
    const Date now = ServerTime();
    // Compares days, not hours: 23:50 and 00:10 are two days, 09:00 and 21:00 of one date are not.
    if (now.Midnight() > last.Midnight()) PlayerData::Prefs().bonusLastDate = now;
    SetNowTime();
}

void BonusGiftController::SetNowTime() { startTimeSeconds = ServerTime().seconds - Date::earliest; }

DESCRIBE(BonusGiftController, Component) { UNSAVED(startTimeSeconds, bonusGiftId); }

}
