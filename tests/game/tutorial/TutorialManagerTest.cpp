// Where a later start goes on, and what counts as done.
#include "game/player/PlayerTest.h"

#include "game/player/PlayerWeapons.h"
namespace tests {

// Tests of the step at which play resumes, of what counts as done and of the jumps for developers.
// StartAgain stands for closing and opening the game, so what is checked after it has gone through
// the saved state.
class TutorialManagerTest : public PlayerTest {
protected:
    static TutorialManager& Tutorial() { return global<TutorialManager>(); }
};

TEST_F(TutorialManagerTest, EachExchangeBeginsAnewAfterAStart) {
    Prefs().tierProgress[0].tierStoryMissionNo = 2;  // the first level is won
    // Each pair is the step at closing and the step after the next start. Most go back to where
    // their exchange begins, as 130 does to 110, but some go forward, as 157 does to 160. 209, 300
    // and 590 can be resumed as they are.
    for (const auto& [closedAt, resumedAt] : std::vector<std::pair<int, int>>{{75, 79},
                                                                              {80, 79},
                                                                              {101, 90},
                                                                              {130, 110},
                                                                              {156, 130},
                                                                              {157, 160},
                                                                              {172, 161},
                                                                              {180, 179},
                                                                              {193, 190},
                                                                              {206, 201},
                                                                              {209, 209},
                                                                              {219, 211},
                                                                              {300, 300},
                                                                              {590, 590}}) {
        // Set places the step directly, so no step in between has to be played. The closing step
        // is printed on failure, since several pairs share a target.
        Tutorial().step.Set(TutorialStep(closedAt));
        StartAgain();
        EXPECT_EQ(Tutorial().step.Number(), resumedAt) << closedAt;
    }
}

TEST_F(TutorialManagerTest, WhoTakesOverAStateFromTheFirstResultGoesOnInTheMenu) {
    auto state = std::make_unique<PrefsContainer>();
    // This state comes from elsewhere and not from a start, but its step must be put right in the
    // same way. UsePrefs takes ownership of it.
    state->Init();
    state->tutorialProgress.step = TutorialStep::GoToMainMenu;
    PlayerPrefsController::UsePrefs(std::move(state));
    EXPECT_EQ(Tutorial().step, TutorialStep::ShowDailyReward);
}

// While the step waits for a level of rifle 2, buying rifle 3 must not pass for that level.
// Skipping the import of rifle 2 is what moves the step on.
TEST_F(TutorialManagerTest, ABoughtRifleIsNotTheLevelThatIsAwaited) {
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 2);
    OwnedGunData& rifle = *PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, 2);
    Tutorial().step.Set(TutorialStep::WaitOrSkipImportTime);
    rifle.StartLevelImport(100);
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 3);
    EXPECT_TRUE(TutorialManager::CurrentStep(TutorialStep::WaitOrSkipImportTime));
    EXPECT_TRUE(rifle.SkipLevelImport());
    EXPECT_TRUE(TutorialManager::CurrentStep(TutorialStep::WeaponAddonPopup));
}

TEST_F(TutorialManagerTest, ImportantStepsAreSavedAtOnce) {
    // Notes each change that listeners are told of, by its number: ShowDailyReward is 79 and
    // ClaimDailyReward 80.
    Tutorial().step.changed.Add(nullptr, [](TutorialStep step) { Note(std::to_string(int(step))); });
    TutorialManager::ChangeStep(TutorialStep::ShowDailyReward);
    Frames(1);
    // Taken after a frame, so that the save caused by the step before is not mistaken for the one
    // under test.
    const std::string before = SavedText();
    TutorialManager::ChangeStep(TutorialStep::ClaimDailyReward);
    // Changing to the step that already stands tells nobody, hence a single 80 in the notes.
    TutorialManager::ChangeStep(TutorialStep::ClaimDailyReward);
    Frames(1);
    EXPECT_NE(SavedText(), before);
    // The second argument delays the change. Three frames do not reach 0.35 seconds, so the notes
    // lack this step; two more do, and ClaimDailyReward then counts as done.
    TutorialManager::ChangeStep(TutorialStep::GoToStageMenu, 0.35f);
    Frames(3);
    EXPECT_EQ(TakeNotes(), "79 80");
    Frames(2);
    EXPECT_TRUE(TutorialManager::StepIsDone(TutorialStep::ClaimDailyReward));
    EXPECT_FALSE(TutorialManager::StepIsDone(TutorialStep::GoToStageMenu));
}

TEST_F(TutorialManagerTest, SideTutorialsCountOnceAndKeepWhatMayGoOn) {
    PassTutorial();
    // Four side tutorials are left at different points. Boost and level-up have reached the step
    // that completes them; energy and survival have not.
    Tutorial().energyTutStep.Change(EnergyTutStep::BuyEnergyRefill);
    Tutorial().boostTutStep.Change(BoostTutStep::ShowIndicator);
    Tutorial().survivalMenuStep.Change(SurvivalMenuTutorialStep::WaitForLoad);
    Tutorial().levelUpTutStep.Change(LevelupTutStep::WaitingForRoll);
    Tutorial().levelUpTutStep.Change(LevelupTutStep::ShowInfoClaim);
    // The comparison is exact: each completed tutorial is listed once, in the order of completion.
    EXPECT_EQ(Tutorial().completedEvents,
              (std::vector{TutorialCompleteEvent::BoostTutorial, TutorialCompleteEvent::LeveulUpTutorial}));
    StartAgain();
    // Energy was under way and falls back to Triggered, so it can be shown again. Survival was
    // only waiting for its load and falls back to the very beginning.
    EXPECT_EQ(Tutorial().energyTutStep, EnergyTutStep::Triggered);
    EXPECT_EQ(Tutorial().boostTutStep, BoostTutStep::TutorialCompleted);
    EXPECT_EQ(Tutorial().survivalMenuStep, SurvivalMenuTutorialStep::NotTrigerred);
    EXPECT_EQ(Tutorial().levelUpTutStep, LevelupTutStep::TutorialCompleted);
    // Restoring the completed steps must not list them a second time.
    EXPECT_EQ(Tutorial().completedEvents.size(), 2u);

    for (int event = 0; event < int(TutorialCompleteEvent::Count); ++event)
        TutorialManager::TutorialEventCompleted(TutorialCompleteEvent(event));
    EXPECT_TRUE(TutorialManager::IsAllDone());
    // All being done does not depend on the main step standing at TutorialFinished.
    EXPECT_FALSE(TutorialManager::CurrentStep(TutorialStep::TutorialFinished));
}

TEST_F(TutorialManagerTest, WhatALevelTeachesIsDoneWhenTheLevelEnds) {
    Tutorial().survivalIngameStep.Change(SurvivalIngameTutorialStep::ShowInfoCloud);
    Tutorial().exterminationIngameStep.Change(ExterminationIngameTutorialStep::ShowInfoCloud);
    // Both tutorials are still at their info cloud; this one event completes them together.
    Lesson::Tell(Happened::HuntOver);
    EXPECT_TRUE(TutorialManager::HasCompleted(TutorialCompleteEvent::SurvivalIngameTutorial));
    EXPECT_TRUE(TutorialManager::HasCompleted(TutorialCompleteEvent::ExterminationIngameTutorial));
}

TEST_F(TutorialManagerTest, AJumpOfTheDevelopersBringsTheRifleThatBelongsToTheStep) {
    PlayerWeapons::BuyWeapon(WeaponType::SniperRifle, 3);
    // Rifle 3 belongs to the player at this step, so the jump leaves it. The jump to
    // PlayMainContract takes it away and equips rifle 2 instead.
    TutorialManager::DebugSetStep(TutorialStep::BuyFirstGun);
    EXPECT_TRUE(PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, 3)->IsOwned());
    TutorialManager::DebugSetStep(TutorialStep::PlayMainContract);
    // A rifle that is not owned still has a record, so IsOwned has to be asked; a pointer that is
    // not null proves nothing.
    EXPECT_FALSE(PlayerWeapons::GetOwnedWeaponData(WeaponType::SniperRifle, 3)->IsOwned());
    EXPECT_EQ(PlayerWeapons::GetEquipedWeapon(WeaponType::SniperRifle), 2);

    Tutorial().wantedStep.Change(WantedTutorialStep::TutorialCompleted);
    // Must clear both the steps of the side tutorials and the list of completed ones, or a reset
    // tutorial would still count as done.
    TutorialManager::ResetTriggerProgress();
    EXPECT_EQ(Tutorial().wantedStep, WantedTutorialStep::NotTrigerred);
    EXPECT_TRUE(Tutorial().completedEvents.empty());
}

TEST_F(TutorialManagerTest, AnewStartOfTheLessonKeepsThePlayersSettings) {
    // These values must differ from those of a new state, or the checks below would hold even if
    // the settings were lost.
    Prefs().musicEnabled = false;
    Prefs().soundVolume = 12;
    Prefs().sensitivity = 80;
    Prefs().acceptedPolicy = true;
    Prefs().totalShots = 4;
    Tutorial().step.Set(TutorialStep::Shoot);
    StartAgain();
    EXPECT_EQ(Tutorial().step, TutorialStep::TutorialStarted);
    // The shots are progress and not a setting; their loss shows that the state really was begun
    // anew.
    EXPECT_EQ(Prefs().totalShots, 0);
    EXPECT_FALSE(Prefs().musicEnabled);
    EXPECT_EQ(Prefs().soundVolume, 12);
    EXPECT_EQ(Prefs().sensitivity, 80);
    EXPECT_TRUE(Prefs().acceptedPolicy);
}

}
