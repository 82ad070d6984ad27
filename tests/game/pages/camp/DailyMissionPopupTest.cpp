/*
 * Checks the daily missions popup and the badge that announces it, from progress added through
 * PlayerGoals to the texts and buttons on screen. The popup tests add progress first, then load
 * the menu, open the popup and let some frames pass before they read its rows. The badge test does
 * without the popup and loads a tiny scene of its own, so it depends on nothing but the notifier
 * and the player's goals.
 */
#include "../../player/PlayerTest.h"
#include "engine/program/Areas.h"
#include "game/content/DailyMissionData.h"
#include "game/level/GameMissionData.h"
#include "game/pages/camp/GoalsPopup.h"
#include "game/player/PlayerGoals.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace tests {

class DailyMissionPopupTest : public PlayerTest {};

TEST_F(DailyMissionPopupTest, ADailyMissionTellsAllThatWasDone) {
    StartAreas(*running);
    PassTutorial();
    // Takes the second mission of the table, so the table needs at least two.
    const auto& [id, mission] = *std::next(global<GameDataHolder>().dailyMissions.begin());
    // Goes past the target by two: a target of 5 has to read "7/5" and must not be cut down to
    // "5/5". Being finished also brings the mission to row 0, where it is looked up below.
    PlayerGoals::AddDailyMissionProgress(id, mission.targetQuantity + 2);
    global<Scenes>().Load("MenuCanvas");
    Frames(6);
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::DailyMissions);
    popup->Finish();
    Frames(3);
    const std::string target = std::to_string(mission.targetQuantity);
    EXPECT_EQ(popup->As<GoalsPopup>()->list->Item(0).labels[1]->GetText(),
              std::to_string(mission.targetQuantity + 2) + "/" + target);
}

TEST_F(DailyMissionPopupTest, WhatIsNotReadyStandsInTheTablesOrderWithAGreyedButton) {
    StartAreas(*running);
    PassTutorial();  // the daily hunt and exterminations are still locked
    PlayerGoals::AddDailyMissionProgress(DailyMissionData::FreeCrate, 1);
    global<Scenes>().Load("MenuCanvas");
    Frames(6);
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::DailyMissions);
    popup->Finish();
    Frames(3);
    const GenericItemList& list = *popup->As<GoalsPopup>()->list;
    // The free crate has been moved up to row 0, so the loop skips it in the table and counts the
    // remaining missions from row 1 without a gap.
    int row = 1;  // below the one that can be claimed
    for (const auto& [id, mission] : global<GameDataHolder>().dailyMissions) {
        if (id == DailyMissionData::FreeCrate) continue;
        const GenericListItem& item = list.Item(row++);
        EXPECT_EQ(item.labels[0]->GetText(),
                  StringManager::Get("dailyMissionDescription_" + std::to_string(mission.descriptionID),
                                     {mission.targetQuantity}));
        // Both halves matter: a hidden button would also refuse clicks, but the player should see
        // that there is something to claim later.
        EXPECT_TRUE(item.button->Owner().IsActiveInScene() && !item.button->CanClick()) << id;
        EXPECT_EQ(item.button->labelDisplay->GetText(), "Claim") << id;
    }
}

TEST_F(DailyMissionPopupTest, AClaimedRowStaysUntilTheListIsOpenedAgain) {
    StartAreas(*running);
    PassTutorial();
    PlayerGoals::AddDailyMissionProgress(DailyMissionData::FreeCrate, 1);
    global<Scenes>().Load("MenuCanvas");
    Frames(6);
    const auto open = [] {
        const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::DailyMissions);
        popup->Finish();
        return popup;
    };
    const Ref<Popup> popup = open();
    Frames(3);
    // Refers to the list inside the first popup, so it is read only until that popup is closed.
    // The second opening is checked through its own list.
    const GenericItemList& list = *popup->As<GoalsPopup>()->list;
    const std::string mission = list.Item(0).labels[0]->GetText();
    const int all = list.Count();
    list.Item(0).button->Click();
    Frames(20);
    // The claimed row keeps its place and its text, so the rows don't jump under the player's
    // finger. Just the button changes, and the row is gone when a new popup builds its list.
    EXPECT_EQ(list.Count(), all);
    EXPECT_EQ(list.Item(0).labels[0]->GetText(), mission);
    EXPECT_EQ(list.Item(0).button->labelDisplay->GetText(), "Claimed");
    EXPECT_FALSE(list.Item(0).button->CanClick());
    popup->Close();
    Frames(20);
    const Ref<Popup> again = open();
    Frames(3);
    EXPECT_EQ(again->As<GoalsPopup>()->list->Count(), all - 1);
}

TEST_F(DailyMissionPopupTest, WhatWasClaimedLeavesTheBadgeAtOnce) {
    PlayerGoals::AddDailyMissionProgress(DailyMissionData::Kill, 30);
    // A button with a notifier that waits for daily missions and a badge from the kit are all this
    // scene needs. The progress is added before it is loaded, so the badge is on from the start.
    WriteFile("scenes/Menu", "name: Button\nRectangle: {}\nCanvas: {}\n"
                             "Notifier: {waiting: DailyMissions, notificationHolder: Badge, number: Badge/Number}\n"
                             "children: [{name: Badge, from: kit/Badge}]\n");
    global<Scenes>().Load("Menu");
    Frames(2);
    const Ref<Object> badge = FindObject("Badge");
    EXPECT_TRUE(badge->IsActive());
    PlayerGoals::SetDailyMissionClaimed(DailyMissionData::Kill);
    // No frame runs between the claim and this check: the notifier has to react within the call
    // and not at its next update.
    EXPECT_FALSE(badge->IsActive());
}

}
