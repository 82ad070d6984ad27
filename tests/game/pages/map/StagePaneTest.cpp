/*
 * Drives the map page of the menu as a player would and checks what it offers, refuses and
 * charges. The fixture supplies a player past the tutorial with rifle 2 in hand; a test writes
 * progress, content or settings, builds the menu with ShowMap() and reads texts, badges, pins or
 * the chosen hunt. Many values are written through references into the live prefs, so whether a
 * line stands before or after ShowMap() decides whether the page starts with it or has to notice
 * it. Frames() gives the menu time between an action and its check.
 */
#include "game/pages/map/StagePane.h"
#include "../../player/PlayerTest.h"
#include "engine/canvas/Label.h"
#include "engine/program/Areas.h"
#include "game/backend/PlayFabHelper.h"
#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/backend/ServerTime.h"
#include "game/content/DailyHunting.h"
#include "game/content/RemoteConfigHelper.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/level/GameMissionData.h"
#include "game/menu/MenuControl.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/pages/map/GameModeStatsWindow.h"
#include "game/pages/map/MissionModePin.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/SurvivalLeaderboard.h"
#include "game/player/TierProgress.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/ItemLook.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace tests {

class StagePaneTest : public PlayerTest {
protected:
    // Leaves the menu unloaded, so that each test can still change progress or content before the
    // page is built. The expectations about hunts 9 and 10 rest on rifle 2 being in hand without
    // upgrades.
    StagePaneTest() {
        StartAreas(*running);
        PassTutorial();
        PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 2);
        PlayerWeapons::EquipWeapon(WeaponType::SniperRifle, 2);
    }
    // Loads the scene afresh at each call, so a second call within a test stands for coming back
    // to the menu from a hunt.
    void ShowMap() {
        global<Scenes>().Load("MenuCanvas");
        Frames(10);
        MenuControl::Instance()->ShowPane(PaneType::Stage);
        Frames(30);
    }
    // Presses the hunt button of the shown window and hands back whatever popup is on top
    // afterwards. Where a popup is essential, the caller asserts it before use.
    static Ref<Popup> PressHunt() {
        FindObject("Mission")->FindChild("Hunt")->Get<UIButton>()->Pressed();
        return PopupManager::Instance()->GetTopPopup();
    }
};

TEST_F(StagePaneTest, WhatIsMissingForTheHuntIsToldBeforeItCostsAnything) {
    PlayerProgress::GetTierProgress(1).tierStoryMissionNo = 10;  // asks for more damage than the first rifle does
    ShowMap();
    const Ref<Popup> tooWeak = PressHunt();
    ASSERT_TRUE(tooWeak);
    EXPECT_EQ(FindObject("Words")->FindChild("Text")->Get<StringLabelTMP>()->GetText(),
              StringManager::Get("popup_warning_challenge_required"));
    tooWeak->Close();

    // The rifle is still too weak, yet the popup now speaks of energy: a lack of energy is told
    // before a lack of damage.
    PlayerItems::Set(Constants::ENERGY_ID, 0);
    const Ref<Popup> tooTired = PressHunt();
    ASSERT_TRUE(tooTired);
    EXPECT_NE(tooTired->headerDisplay->GetText().find("energy"), std::string::npos);
    tooTired->Close();

    PlayerItems::Refill(Constants::ENERGY_ID);
    // With energy back, the warning about the rifle returns, and its button 1 leads to the
    // upgrades.
    PressHunt()->ButtonAction(1);
    Frames(10);
    EXPECT_EQ(MenuControl::Instance()->GetCurrentPaneType(), PaneType::WeaponUpgrades);
    // Neither the warnings nor the way to the upgrades may have used any energy.
    EXPECT_EQ(PlayerItems::Get(Constants::ENERGY_ID), PlayerItems::GetMost(Constants::ENERGY_ID));
}

TEST_F(StagePaneTest, WhatIsOnlyRecommendedMayBePassedOver) {
    // One hunt before the one that demands more damage: rifle 2 is below what is recommended here
    // but meets what is required, so the popup offers to hunt anyway.
    PlayerProgress::GetTierProgress(1).tierStoryMissionNo = 9;
    PlayerItems::Set(Constants::GOLD_ID, 0);
    ShowMap();
    const Ref<Popup> couldBeBetter = PressHunt();
    ASSERT_TRUE(couldBeBetter);
    EXPECT_EQ(FindObject("Words")->FindChild("Text")->Get<StringLabelTMP>()->GetText(),
              StringManager::Get("popup_warning_challenge_new"));

    const int before = PlayerItems::Get(Constants::ENERGY_ID);
    constexpr int hunt = 2;  // beside "cancel" and "upgrade"
    couldBeBetter->ButtonAction(hunt);
    Frames(10);
    // The energy paid is the sign that the hunt has begun.
    EXPECT_LT(PlayerItems::Get(Constants::ENERGY_ID), before) << "he hunts";
}

TEST_F(StagePaneTest, TheMenuOpensWithoutANextHunt) {
    // Emptied before the menu is built, so the page finds no hunt for its window. It still has to
    // reach the menu phase, with a window that holds no mission.
    global<GameDataHolder>().missions = {};
    ShowMap();
    EXPECT_EQ(Phase::Now(), LevelPhase::Menu);
    EXPECT_FALSE(FindObject("Mission")->Get<GameModeStatsWindow>()->GetMission());
}

TEST_F(StagePaneTest, AHuntMayAskForAllThatARifleHas) {
    const auto place = [] { return FindObject("Mission")->Get<Rectangle>()->OnScreen(); };
    ShowMap();
    const Area before = place();
    // A value for each kind of demand gives the window its greatest height.
    const MissionRequirementsData all{.damage = 500,
                                      .stability = 40,
                                      .maxZoom = 12,
                                      .magazine = 4,
                                      .reload = 2.5f,
                                      .lifeDetection = 8,
                                      .tiers = {2, 3}};
    const auto window = FindObject("Mission")->Get<GameModeStatsWindow>();
    // Changes the mission the window already holds, both its required and its recommended side.
    // The window shows it after Refresh(), and the two frames let the layout settle before it is
    // measured.
    window->GetMission()->missionRequired = window->GetMission()->missionRecommended = all;
    window->Refresh();
    Frames(2);
    const Area after = place();
    // Keeps the top 100 of 720 units free for the purse: on a canvas 720 pixels high, the window
    // has to end below 620. The y axis points up, so high.y is the upper edge.
    const float purse = FindObject("Mission")->GetAbove<Canvas>()->SizeInPixels().y * (1 - 100 / 720.0f);
    EXPECT_GT(after.high.y, before.high.y);
    EXPECT_LT(after.high.y, purse);
    // The window may grow upwards only, its lower edge stays within a pixel.
    EXPECT_NEAR(after.low.y, before.low.y, 1);
}

TEST_F(StagePaneTest, AnExterminationIsDrawnWithEachLookAndNotTheOnePlayedLast) {
    ShowMap();
    const auto& panes = MenuControl::Instance()->panes;
    const auto pane =
        std::ranges::find(panes, PaneType::ExterminationStage, [](const auto& each) { return each->type; });
    // Extermination 1 counts as played last on the first map, so its id must not be among those
    // offered.
    Prefs().lastPlayedExtermination[0] = 1;
    std::set<int> offered;
    for (int look = 0; look < 20; ++look) {
        // A hunt is drawn when the pane opens, so each round has to leave it again. With twenty
        // looks, seeing a single id throughout would mean that it isn't drawn anew.
        MenuControl::Instance()->ShowPane(PaneType::ExterminationStage);
        Frames(10);
        offered.insert((*pane)->Owner().GetBelow<GameModeStatsWindow>()->GetMission()->id);
        MenuControl::Instance()->GoBack();
        Frames(10);
    }
    EXPECT_GT(offered.size(), 1u);
    EXPECT_FALSE(offered.contains(1));
}

TEST_F(StagePaneTest, WhoIsSentToHuntsThatAreAllWonFindsTheNextOnes) {
    // One past the last story hunt means that they are all won. The menu is still told to open on
    // story hunts and has to move on to a boss instead of showing an empty window.
    PlayerProgress::GetTierProgress(1).tierStoryMissionNo = Constants::MISSIONS_PER_TIER + 1;
    global<MenuFlowTrigger>().forcedMissionMode = MissionModes::Mission;
    ShowMap();
    const auto shown = FindObject("Mission")->Get<GameModeStatsWindow>()->GetMission();
    ASSERT_TRUE(shown);
    EXPECT_EQ(shown->type, MissionModes::Boss);
}

TEST_F(StagePaneTest, ADailyHuntIsShownWithWhatItPays) {
    // Whichever daily hunt is drawn, its pay is known this way and its icon can be checked. It has
    // to be set before the page is built.
    for (auto& [id, hunt] : global<GameDataHolder>().dailyHuntingMissions) hunt.rewardID = Constants::PVP_CURRENCY;
    ShowMap();
    const Ref<Object> map = FindObject("Stage");
    map->Get<StagePane>()->SelectMode(MissionModes::DailyHunting);
    EXPECT_EQ(map->FindChild("Safe/DailyHunt/Body/Pay/Gold/Icon")->Get<Image>()->sprite,
              ItemIcon(Constants::PVP_CURRENCY));
}

TEST_F(StagePaneTest, WhoCannotGoOnIsLedBackToOpenHunts) {
    // Both the furthest map and the one played last are the second, so the page opens there and
    // the first map is the earlier one.
    Prefs().latestTier = global<PlayerData>().latestPlayedTier = 2;
    TierProgress &first = PlayerProgress::GetTierProgress(1), &second = PlayerProgress::GetTierProgress(2);
    second.unlocked = true;
    // Hunts remain on both maps, from 28 on the first and from 20 on the second, but rifle 2 is
    // too weak for them. Pointing back to the first map would be no help, so the badge stays off.
    first.tierStoryMissionNo = 28, first.tierBossMissionNo = 7;
    second.tierStoryMissionNo = 20, second.tierBossMissionNo = 5;
    ShowMap();
    const Ref<Object> badge = FindObject("Island")->FindChild("Back/Badge");
    EXPECT_FALSE(badge->IsActive()) << "his rifle will do for none of them";

    first.tierStoryMissionNo = 5;
    // Makes the badge count again without loading the scene a second time.
    global<StagePane::Events>().onMapShown.Raise();
    EXPECT_TRUE(badge->IsActive());
    // Story hunts 5 to 30 of the first map are open: 30 - 5 + 1 = 26. Its bosses add nothing,
    // since 7 is past the last one. The count includes hunts that the rifle isn't good enough for
    // yet.
    EXPECT_EQ(badge->FindChild("Number")->Get<StringLabelTMP>()->GetText(), "26");
    const Ref<Popup> popup = PressHunt();
    const Ref<Object> note = popup->Owner().FindChild("Window/Body/Earlier");
    EXPECT_TRUE(note->IsActive());
    // The popup has to give the same number as the badge.
    EXPECT_NE(note->Get<StringLabelTMP>()->GetText().find("26"), std::string::npos);
    popup->ButtonAction(0);
    Frames(60);

    // Now the second map has a hunt he can do, so there is no need to send him back, though the 26
    // hunts on the first map are still open. Owning rifle 14 is enough; the test doesn't equip it.
    second.tierStoryMissionNo = 1;
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 14);
    global<StagePane::Events>().onMapShown.Raise();
    EXPECT_FALSE(badge->IsActive()) << "he can go on here";
}

TEST_F(StagePaneTest, ADeliveryThatComesWhileTheMapIsLookedAtCounts) {
    PlayerProgress::GetTierProgress(1).tierStoryMissionNo = 9;
    ShowMap();
    const Ref<GameModeStatsWindow> window = FindObject("Mission")->Get<GameModeStatsWindow>();
    // Rifle 2 meets what hunt 9 requires, so this answer also takes in what is merely recommended.
    ASSERT_FALSE(window->IsRequirementsFullfilled());
    // Delivers six levels for each part of the rifle in hand.
    for (int part = 0; part < Constants::PARTS_UPGRADE_COUNT; ++part)
        for (int level = 0; level < 6; ++level)
            PlayerWeapons::ImportPartEnded(WeaponType::SniperRifle, 2, UpgradableParts(part));
    // Asked of the same window without a refresh: it must look at the rifle as it is now and not
    // at stats kept from when the map was opened.
    EXPECT_TRUE(window->IsRequirementsFullfilled());
}

TEST_F(StagePaneTest, AfterTheStoryComeBossesThenWantedAnimals) {
    TierProgress& tier = PlayerProgress::GetTierProgress(1);
    // Asks afresh at each call for the default kind of hunt and its next mission, so it follows
    // the numbers written to the tier in between.
    const auto next = [&] { return GameMissionData::CreateNext(tier.GetDefaultMode(), tier); };
    // The last story hunt is open while the page is built, so the page settles on story hunts. The
    // changes below come behind its back.
    tier.tierStoryMissionNo = 30;
    ShowMap();
    tier.tierStoryMissionNo = 31;
    tier.tierBossMissionNo = 6;
    EXPECT_TRUE(next()->IsBoss() && next()->id == 6);
    // The kind chosen on the page has no hunts left, and the choice has to move on to the boss
    // without a refresh.
    EXPECT_TRUE(StagePane::FindChosenHunt()->IsBoss()) << "before the map is seen again";
    // Boss 6 was the last one of the map, so 7 stands for all of them won.
    tier.tierBossMissionNo = 7;
    EXPECT_EQ(next()->type, MissionModes::Wanted);
    // Two separate calls have to give the same animal, so it can't be drawn anew each time.
    EXPECT_EQ(next()->id, next()->id) << "until it is won";
}

TEST_F(StagePaneTest, TheChosenKindOfHuntStaysWhileThereAreSuchHunts) {
    Prefs().latestTier = global<PlayerData>().latestPlayedTier = 2;
    TierProgress& second = PlayerProgress::GetTierProgress(2);
    second.unlocked = true;
    // No boss is left on the second map, while the first one still has some. The way between the
    // two maps below relies on this difference.
    second.tierBossMissionNo = Constants::BOSSES_PER_TIER + 1;
    ShowMap();
    const auto map = Find<StagePane>();
    const auto shown = [] { return StagePane::FindChosenHunt()->type; };
    map->PrevMap();
    map->SelectMode(MissionModes::Boss);
    // Moves the server's clock by a day and gives the page time to notice. Whatever it refreshes
    // then must not undo the player's choice.
    SetServerTime(ServerTime() + Date::oneDay);
    Frames(70);
    EXPECT_EQ(shown(), MissionModes::Boss) << "a new day";
    map->NextMap();
    // The choice gives way only where it has no hunts: bosses are gone on this map, so the story
    // takes over.
    EXPECT_EQ(shown(), MissionModes::Mission) << "no boss is left here";
    map->SelectMode(MissionModes::Wanted);
    map->PrevMap();
    EXPECT_EQ(shown(), MissionModes::Wanted);
    // The newly built page starts with the default kind again, the choice of wanted animals isn't
    // kept.
    ShowMap();
    EXPECT_EQ(shown(), MissionModes::Mission) << "back from a hunt";
}

TEST_F(StagePaneTest, AHuntTellsItsExperienceAtEveryLevel) {
    // The line must neither vanish nor change its form at a high rank. The page is built again for
    // each rank, since the rank is set before it.
    for (const int rank : {1, 50}) {
        Prefs().rank = rank;
        ShowMap();
        const Ref<Object> experience = FindObject("Mission")->FindChild("Body/Pay/Experience/Number");
        EXPECT_TRUE(experience->IsActiveInScene()) << rank;
        EXPECT_EQ(experience->Get<StringLabelTMP>()->GetText(),
                  std::to_string(StagePane::FindChosenHunt()->xpSuccess) + " XP");
    }
}

TEST_F(StagePaneTest, AKindOfHuntStandsOutFromWhenItIsChosenAndNotAsItOpens) {
    ShowMap();
    const auto pane = Find<StagePane>();
    // Takes both signs together, the larger pin and its glow, so a pin with just one of them
    // counts as not chosen.
    const auto standsOut = [&](const char* name) {
        const Ref<Object> pin = pane->Owner().FindChild("Pins/Modes")->FindChild(name);
        return pin->scale.x > 1 && pin->FindChild("Glow")->IsActive();
    };
    // Progress moves on while the page is open. After the refresh, the story pin must still be the
    // marked one, and the daily hunt gets its mark from being chosen, not from the progress.
    PlayerProgress::GetTierProgress(1).tierStoryMissionNo = 10;
    pane->Refresh();
    Frames(30);
    EXPECT_TRUE(standsOut("Story"));
    EXPECT_FALSE(standsOut("DailyHunt"));
    pane->SelectMode(MissionModes::DailyHunting);
    Frames(30);
    EXPECT_FALSE(standsOut("Story"));
    EXPECT_TRUE(standsOut("DailyHunt"));
}

TEST_F(StagePaneTest, WhoTakesOverAnotherProgressSeesItsMap) {
    ShowMap();
    const Ref<Object> pins = Find<StagePane>()->Owner().FindChild("Pins");
    // Looks the label up again at each call, so it is right even if the page has replaced its
    // contents.
    const auto island = [&] { return pins->FindChild("Island/Name")->Get<StringLabelTMP>()->GetText(); };
    ASSERT_EQ(island(), StringManager::Get("mapName_0"));
    // Goes through text to get a separate copy of the current progress, which can be changed
    // before it is put to use.
    auto other = PlayerPrefsController::ReadPrefs(PlayerPrefsController::GetPrefsText());
    other->latestTier = 2;
    // The list starts at 0, so index 1 is the second map, just as "mapName_1" is its name.
    other->tierProgress[1].unlocked = true;
    PlayerPrefsController::UsePrefs(std::move(other));
    // The open page is refreshed in place. It must move to the second map even though it was
    // showing the first one.
    MenuControl::Instance()->RefreshCurrentPane();
    EXPECT_EQ(island(), StringManager::Get("mapName_1"));
}

TEST_F(StagePaneTest, AProgressThatHasNotComeAsFarAsTheOpenPageLeadsToTheMap) {
    // Reads the text again for each use, so changes made while one progress is in use can't leak
    // into the next.
    const auto use = [this](const std::string& text) {
        PlayerPrefsController::UsePrefs(PlayerPrefsController::ReadPrefs(text));
        Frames(30);
    };
    const std::string beginner = PlayerPrefsController::GetPrefsText();
    PlayerProgress::GetTierProgress(1).tierStoryMissionNo = Constants::MISSIONS_PER_TIER;
    const std::string expert = PlayerPrefsController::GetPrefsText();
    // The page opened first isn't the map, so there is no map to go back to. The switch to the
    // beginner has to open it by itself.
    global<MenuFlowTrigger>().forcePane = PaneType::SurvivalStage;  // by a reminder: he hasn't seen the map
    global<Scenes>().Load("MenuCanvas");
    Frames(30);
    const auto menu = MenuControl::Instance();
    use(beginner);
    EXPECT_EQ(menu->GetCurrentPaneType(), PaneType::Stage);

    use(expert);
    menu->ShowPane(PaneType::PvPArena);
    Frames(30);
    // Taking over a progress that has come just as far must not throw the player out of the page
    // he is on.
    use(expert);
    EXPECT_EQ(menu->GetCurrentPaneType(), PaneType::PvPArena) << "which is open there, too";
    use(beginner);
    EXPECT_EQ(menu->GetCurrentPaneType(), PaneType::Stage);

    use(expert);
    // Opens the character page on top of the arena. The beginner may stay on it, but the arena
    // behind it is closed to him, so the way back has to be corrected as well as the open page.
    menu->ForceCharacterPane();
    Frames(30);
    use(beginner);
    EXPECT_EQ(menu->GetCurrentPaneType(), PaneType::Character);
    menu->GoBack();
    EXPECT_EQ(menu->GetCurrentPaneType(), PaneType::Stage) << "not the arena";
}

TEST_F(StagePaneTest, WantedAnimalsWaitOnTheFirstMapForTheLessonsBoss) {
    using enum TutorialStep;
    using Status = MissionModePin::MissionModeStatus;
    ShowMap();
    const auto pin = Find<StagePane>()->Owner().FindChild("Pins/Modes/Wanted")->Get<MissionModePin>();
    // The same step, ShowIngameBossInfo, blocks the pin on the first map and not on the second:
    // the lesson holds back wanted animals only on the map where it takes place.
    for (const auto& [step, map, status] : {std::tuple{BossHunt2, 1, Status::Disabled},
                                            {ShowIngameBossInfo, 1, Status::Disabled},
                                            {BossCompleted, 1, Status::Available},
                                            {ShowIngameBossInfo, 2, Status::Available}}) {
        // A tier made for this check alone, so the map's number and the step of the lesson are
        // what differ between the cases.
        TierProgress tier(map);
        tier.unlocked = true;
        global<Lesson>().reached = step;
        pin->Refresh(tier);
        EXPECT_EQ(pin->GetStatus(), status) << int(step) << " " << map;
    }
}

TEST_F(StagePaneTest, SurvivalThatIsSwitchedOffComesSoonAndCantBeChosen) {
    // Switched off before the page is built; the pin then has to say so on either map.
    global<RemoteConfigHelper>().survivalEnabled = false;
    ShowMap();
    const Ref<Object> pin = Find<StagePane>()->Owner().FindChild("Pins/Modes/Survival");
    for (const int map : {1, 2}) {  // on the first one it would still be locked
        TierProgress tier(map);
        tier.unlocked = true;
        pin->Get<MissionModePin>()->Refresh(tier);
        // Being switched off uses the status Completed, so it's the note on the pin that tells the
        // player what is meant.
        EXPECT_EQ(pin->Get<MissionModePin>()->GetStatus(), MissionModePin::MissionModeStatus::Completed) << map;
        EXPECT_EQ(pin->FindChild("Plate/Note")->Get<StringLabelTMP>()->GetText(), StringManager::Get("comming_soon"));
    }
    // A click on the pin has to leave the player where he is.
    pin->Get<UIButton>()->Click();
    Frames(10);
    EXPECT_EQ(MenuControl::Instance()->GetCurrentPaneType(), PaneType::Stage);
}

TEST_F(StagePaneTest, ThePrizeOfADayWaitsOnItsPinAlsoWhileTheArenasLeagueFails) {
    global<RemoteConfigHelper>().survivalEnabled = true;
    PlayerProgress::GetTierProgress(1).tierStoryMissionNo = Constants::MISSIONS_PER_TIER;
    // The score below needs the connection, so this is started before the page is built and gets
    // its time from the frames that ShowMap() runs.
    CoroutineManager::LaunchCoroutine(PlayFabConnection::Init());
    ShowMap();
    PlayfabPrizeLeaderboard::SubmitScore(SurvivalLeaderboard::GetLeaderBoardName(1), 700);
    Frames(30);
    // The arena's league fails from here on, before the day ends, so the prize of the survival
    // board has to arrive without it.
    global<PlayFabHelper>().servisAvailable[ScriptType::PlayFabLeagueLeaderboard] = false;
    // Lets a whole day pass in frames of 100 each instead of moving the clock in one jump, so what
    // runs in the menu sees the change of day. The 60 frames after it leave time for the answer
    // and the pin.
    Frames(int(Date::oneDay / 100), 100);
    Frames(60);
    const Ref<Object> pin = Find<StagePane>()->Owner().FindChild("Pins/Modes/Survival");
    EXPECT_EQ(pin->FindChild("Plate/Note")->Get<StringLabelTMP>()->GetText(), StringManager::Get("claim_rewards"));
}

TEST_F(StagePaneTest, AHuntThatIsPressedTwiceBeginsOnce) {
    ShowMap();
    const int before = PlayerItems::Get(Constants::ENERGY_ID);
    PressHunt();
    const int after = PlayerItems::Get(Constants::ENERGY_ID);
    EXPECT_LT(after, before);
    // One short frame lies between the presses, so the second one comes while the hunt is still
    // starting. It must not take energy again.
    Frames(1, 0.02);
    PressHunt();
    EXPECT_EQ(PlayerItems::Get(Constants::ENERGY_ID), after);
}

}
