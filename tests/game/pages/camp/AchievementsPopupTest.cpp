/*
 * Compares the rows of the achievements popup with the content table and the saved progress.
 * Progress is written before the menu scene is loaded, the popup is then opened through
 * PopupManager, and the expected order of keys is built from the same table that supplies the
 * expected texts and rewards. A change to the table therefore moves both sides together, while a
 * change to the sorting shows up here.
 */
#include "../../player/PlayerTest.h"
#include "engine/program/Areas.h"
#include "game/content/AchievementData.h"
#include "game/content/TimesAndAmounts.h"
#include "game/pages/camp/GoalsPopup.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace tests {

class AchievementsPopupTest : public PlayerTest {};

TEST_F(AchievementsPopupTest, WhatPaysStandsFirstWhatIsDoneLastAndTheRestInTheTablesOrder) {
    StartAreas(*running);
    PassTutorial();  // the last maps are still locked
    // Enough for its reward to be claimed, which is why this row is expected first and is the one
    // row whose button can be clicked.
    PlayerGoals::SetBountyProgress("open_freebox", 3);
    PlayerData::Prefs().bountiesData["kill_enemy_hunt"] = {.progress = 14, .level = 4};         // 8000 of gold
    PlayerData::Prefs().bountiesData["play_row"] = {.progress = 1, .level = 4, .maxed = true};  // he missed a day since
    global<Scenes>().Load("MenuCanvas");
    Frames(6);
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::Achievements);
    popup->Finish();
    Frames(3);
    std::vector<std::string> order{"open_freebox"};
    for (const auto& [key, bounty] : global<GameDataHolder>().achievements)
        if (key != "open_freebox" && key != "play_row") order.push_back(key);
    order.emplace_back("play_row");
    const GenericItemList& list = *popup->As<GoalsPopup>()->list;
    // Has to stop the test on a mismatch, since the loop uses the row number as an index into the
    // expected order.
    ASSERT_EQ(list.Count(), int(order.size()));
    for (int row = 0; row < list.Count(); ++row) {
        const std::string& key = order[std::size_t(row)];
        const AchievementData& bounty = *global<GameDataHolder>().achievements.Find(key);
        const GenericListItem& item = list.Item(row);
        const int level = PlayerGoals::GetAchievementLevel(key), target = bounty.GetRequiredAmount(level);
        EXPECT_EQ(item.labels[0]->GetText(), StringManager::Get("achievDesc_" + bounty.descriptionID, {target}));
        EXPECT_EQ(item.labels[2]->GetText(), WithIcon(std::to_string(bounty.GetReward(level)), bounty.rewardID)) << key;
        EXPECT_TRUE(item.button->Owner().IsActiveInScene()) << key;
        EXPECT_EQ(item.button->CanClick(), row == 0) << key;
    }
    // The maxed bounty has the last row, and its bar is full although its saved progress is just
    // 1.
    EXPECT_EQ(list.Item(list.Count() - 1).images[1]->fillAmount, 1);
}

}
