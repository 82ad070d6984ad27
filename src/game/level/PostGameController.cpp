/*
 * Books the outcome of a level and then plays it out on the result screen. PreAnimationInit notes
 * the old amounts, settles and saves, and starts the counting of rewards; StatsEnded and
 * ExperienceEnded follow in turn and release the continue button. Two flags, animInProgress and
 * expAnimActive, keep the player on the screen until both steps are over. The way out runs through
 * LoadMenu. Settling needs the level's mission, so it must happen while the level is still there.
 */
#include "game/level/PostGameController.h"

#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/foundation/GlobalHelper.h"
#include "game/level/GameController.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/MissionInitializer.h"
#include "game/level/PostGameNormalRewards.h"
#include "game/player/ExperienceHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/services/ModeAnalytics.h"
#include "game/foundation/SessionInfo.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/EnergyStatus.h"
#include "game/ui/HideableCanvas.h"
#include "game/ui/StringManager.h"
#include "game/ui/MenuFlowTrigger.h"
#include "game/ui/TopBar.h"
#include "game/weapons/WeaponStats.h"

#include "engine/core/Describe.h"
#include "engine/canvas/Label.h"

#include <cmath>

namespace game {

namespace {

// NotDefined falls to the default, but ShowMissionStatus hides the label in that case and doesn't
// ask for a text.
const char* TextOf(LoseReason reason) {
    switch (reason) {
    case LoseReason::KilledByPredator: return "lose_condiotion_death";
    case LoseReason::PreysEscaped: return "lose_condiotion_run_away";
    case LoseReason::WrongShoots: return "lose_condiotion_organ";
    case LoseReason::UserCancel: return "lose_condiotion_cancel";
    case LoseReason::TimeEnded: return "lose_condiotion_time";
    default: return "";
    }
}

// A win ends the run of failures and a failure the run of wins. With 0, when there was no such
// fight, both counts stay.
void CountStreaks(int qteResult) {
    PrefsContainer& prefs = PlayerData::Prefs();
    if (qteResult > 0) ++prefs.qteWinCnt, prefs.qteFailCnt = 0;
    if (qteResult < 0) ++prefs.qteFailCnt, prefs.qteWinCnt = 0;
}

}

// Clearing visible lets Show work again. Hide alone leaves it set, and a later Show would then
// return at once.
void PostGameController::Init() {
    Hide();
    visible = false;
}

void PostGameController::Hide() {
    if (const auto bar = TopBar::Instance()) bar->Hide();
    if (hideableCanvas) hideableCanvas->HideCanvasGroup();
    if (missionStatusGroup) missionStatusGroup->SetActive(false);
}

void PostGameController::Show() {
    if (visible) return;
    visible = true;
    if (hideableCanvas) hideableCanvas->ShowCanvasGroup();
    if (missionStatusGroup) missionStatusGroup->SetActive(false);
    // The objective and the reason are shown after a defeat only; after a win the group stays
    // hidden.
    if (!global<GameStatusHolder>().levelCompleted) ShowMissionStatus();
    if (const auto bar = TopBar::Instance()) {
        bar->SetCurrentEnergyType(MissionInitializer::IsMode(MissionModes::Extermination) ? EnergyType::Extermination
                                                                                          : EnergyType::Normal);
        bar->DisableButtons();
        bar->ShowWithAnim(1);
    }
    Start(SlideIn());
}

// Without a mission the group stays as hidden as Show left it. A missing objective label doesn't
// keep the reason from being shown.
void PostGameController::ShowMissionStatus() {
    const GameMissionData* mission = MissionInitializer::Mission();
    if (!missionStatusGroup || !mission) return;
    missionStatusGroup->SetActive(true);
    if (missionObjectiveTMP)
        missionObjectiveTMP->SetText(
            mission->GetLevelDescriptionData(GameMissionData::DescriptionOccurence::Postgame).text);
    const LoseReason reason = global<GameStatusHolder>().loseReason;
    if (!loseReasonTMP) return;
    loseReasonTMP->Owner().SetActive(reason != LoseReason::NotDefined);
    if (reason != LoseReason::NotDefined) loseReasonTMP->SetText(StringManager::Get(TextOf(reason)));
}

// The pane starts its own width plus 40 to the side and slows down as it arrives, since the
// remaining share is cubed. With a width of 400 the way is 440; after 0.25 seconds half the time
// is left, and the shift is 440 * 0.125 = 55.
Sequence PostGameController::SlideIn() {
    if (!rightPane) co_return;
    const float way = rightPane->Size().x + 40;
    for (float time = 0; time < 0.5f; time += FrameTime()) {
        const float left = 1 - time / 0.5f;
        rightPane->Shift({way * left * left * left, 0});
        co_await NextFrame();
    }
    // The loop ends before the share reaches exactly 0, so the pane is put in its final place
    // here.
    rightPane->Shift({});
}

// All that the level changes is saved before anything is shown: leaving the program now loses nothing.
void PostGameController::PreAnimationInit() {
    const GameMissionData& mission = *MissionInitializer::Mission();
    const bool isWon = global<GameStatusHolder>().levelCompleted;
    animInProgress = expAnimActive = true;
    rewardsNormal->Prepare();
    rewardsNormal->SetContinueButton(false);
    rewardsNormal->UpdateMissionStatus(isWon);
    // Read before Settle pays the reward out, so that the counting can begin at the old amount.
    const int before = PlayerData::GetItem(mission.rewardID);
    // This too must precede Settle: it adds the gain to the stored experience itself, and would
    // count it twice afterwards.
    ShowExperience(isWon ? mission.xpSuccess : mission.xpFail);
    Settle(isWon);
    if (skipButton) skipButton->SetActive(true);
    Start(PostGameAnimation(before));
}

void PostGameController::Settle(bool isWon) {
    const GameMissionData& mission = *MissionInitializer::Mission();
    CountStreaks(global<GameStatusHolder>().thisMissionQTEResult);
    PlayerData::SaveLastMissionResult(isWon);
    auto& session = global<SessionInfo>();
    auto& player = global<PlayerData>();
    if (isWon) {
        if (TutorialManager::IsMainDone()) ++session.GameBalance, ++session.WonInARow;
        ++PlayerData::Prefs().rewardedGameplays;
        player.loseCnt = 0;
        mission.OnMissionComplete();
    } else {
        ++player.loseCnt;
        // The balance and the run of wins move only once the main tutorial is done. The balance
        // falls by 1 for a defeat but not below 0.
        if (TutorialManager::IsMainDone()) {
            session.GameBalance = std::max(0, session.GameBalance - 1);
            session.WonInARow = 0;
            session.WasGameLost = true;
        }
        // A defeat moves this tutorial step on as well, so the player isn't held at it until he
        // wins.
        if (TutorialManager::CurrentStep(TutorialStep::ShowIngameBossInfo))
            TutorialManager::ChangeStep(TutorialStep::BossCompleted);
    }
    // Won or lost, an unfinished main tutorial goes on to the menu step, which LoadMenu looks for.
    if (!TutorialManager::IsMainDone() && !TutorialManager::StepIsDone(TutorialStep::GoToMainMenu))
        TutorialManager::ChangeStep(TutorialStep::GoToMainMenu);
    ExperienceHelper::AddExperience(isWon ? mission.xpSuccess : mission.xpFail);
    PlayerData::AddRewardWithoutAnim(mission.rewardID, rewardsNormal->totalCollected);
    if (mission.rewardID == Constants::GOLD_ID)
        ModeAnalytics::ResetVariables(mission.type, rewardsNormal->totalCollected);
    // Comes last, so that the streaks, the tutorial step, the experience and the reward are all in
    // what is saved.
    PlayerPrefsController::ForceSavePrefs();
}

void PostGameController::ShowExperience(int gained) {
    // At least 1, because the fill below divides by it.
    const int needed = std::max(1, ExperienceHelper::LevelUpExpNeeded());
    // The bar stops at the end of the present level: with 80 of 100 and a gain of 50 it shows 100
    // of 100, and the other 30 don't appear here.
    const int reached = std::min(needed, ExperienceHelper::GetExperienceOfLevel() + gained);
    const auto text = [](int amount) { return GlobalHelper::ToStringCurrency(amount); };
    if (playerLevel) playerLevel->SetText(std::to_string(PlayerData::Prefs().rank));
    if (experienceTMP) experienceTMP->SetText("+" + StringManager::Get("xp_amount", {text(gained)}));
    if (experienceLeftTMP) experienceLeftTMP->SetText(StringManager::Get("xp_bar", {text(reached), text(needed)}));
    // This bar shows the share before the gain and experienceGain the share after it, so the
    // difference between them is what the level brought.
    if (experienceBar) experienceBar->SetFill(ExperienceHelper::PercentToLevelUp());
    if (experienceGain) experienceGain->SetFill(float(reached) / float(needed));
}

Sequence PostGameController::PostGameAnimation(int before) {
    co_await Seconds(1);
    // The counting runs on the rewards object, not on this one, and reports back through
    // StatsEnded.
    rewardsNormal->Start(rewardsNormal->RewardAnimation(0.5f, before, {this, &PostGameController::StatsEnded}));
}

void PostGameController::SkipAnimation() {
    if (!animInProgress) return;
    // This stops the first second's wait and the sliding pane, which therefore has to be put in
    // place by hand. The counting belongs to the rewards object and is skipped there separately.
    StopAll();
    if (rightPane) rightPane->Shift({});
    rewardsNormal->SkipAnimation();
    StatsEnded();
}

// New levels are told once the rewards have been counted.
void PostGameController::StatsEnded() {
    if (skipButton) skipButton->SetActive(false);
    animInProgress = false;
    const auto bar = TopBar::Instance();
    // Without a bar nobody would report the end, and the continue button would stay off; so the
    // next step is called directly.
    if (bar) bar->UpdateExperience({}, {this, &PostGameController::ExperienceEnded});
    else ExperienceEnded();
}

void PostGameController::ExperienceEnded() {
    expAnimActive = false;
    rewardsNormal->SetContinueButton(true);
    PlayerPrefsController::ForceSavePrefs();
}

// Normally both animations must be over and the level in its Postgame status. ForceMenuLoading
// lifts all three conditions.
bool PostGameController::CanProceed() const {
    return forceMenuLoad ||
           (!animInProgress && !expAnimActive && global<GameStatusHolder>().gameStatus == GameStatus::Postgame);
}

void PostGameController::TryGoToMenu() {
    // The isLeaving test keeps a second press from sending the events and loading the menu again.
    if (!CanProceed() || isLeaving) return;
    SendFinish();
    Start(LoadMenu());
}

void PostGameController::GoToUpgrades() {
    if (!CanProceed()) return;
    // The pane and the gun are noted before leaving, for the menu to open with. Without an
    // equipped gun only the pane is set.
    auto& flow = global<MenuFlowTrigger>();
    flow.forcePane = PaneType::WeaponUpgrades;
    if (const auto& gun = global<PlayerData>().equippedGun) flow.forcedGunID = gun->gunID;
    TryGoToMenu();
}

// Leaves at once, without waiting for the animations and without SendFinish.
void PostGameController::ForceMenuLoading() {
    forceMenuLoad = true;
    Start(LoadMenu());
}

// Reports won story and boss missions only. The amounts are the player's running totals, not what
// this level brought.
void PostGameController::SendFinish() {
    const GameMissionData& mission = *MissionInitializer::Mission();
    const bool isStory = mission.type == MissionModes::Mission;
    if (!global<GameStatusHolder>().levelCompleted || (!isStory && !mission.IsBoss())) return;
    const PrefsContainer& prefs = PlayerData::Prefs();
    AnalyticsHelper::Event((isStory ? "mission_finished_" : "boss_finished_") + std::to_string(mission.id),
                           {{"soft_earned_sum_noads", prefs.softEarnedNoAds},
                            {"soft_earned_sum_ads", prefs.softEarnedOnlyAds},
                            {"soft_spent_sum", prefs.softSpent},
                            {"hard_earned_sum_no_ads", prefs.hardEarnedNoAds},
                            {"hard_earned_sum", prefs.hardEarnedOnlyAds},
                            {"hard_spent_sum", prefs.hardSpent},
                            {"gameplay_counter_sum", prefs.rewardedGameplays}});
}

Sequence PostGameController::LoadMenu() {
    isLeaving = true;
    co_await Seconds(0.1f);
    // The step's time is sent before its timer is restarted, or it would be lost. The tutorial
    // then moves on to the daily reward, and the menu is told to open its main pane.
    if (TutorialManager::CurrentStep(TutorialStep::GoToMainMenu)) {
        AnalyticsHelper::Event("tutorial_mission1_finish",
                               {{"step_time", AnalyticsHelper::GetSeconds(TimeType::Step)}});
        AnalyticsHelper::RestartTimer(TimeType::Step);
        AnalyticsHelper::RestartTimer(TimeType::Complete);
        TutorialManager::ChangeStep(TutorialStep::ShowDailyReward);
        global<MenuFlowTrigger>().forcePane = PaneType::Main;
    }
    GameController::Instance()->GoToMenu();
}

DESCRIBE(PostGameController, Component) {
    FIELDS(hideableCanvas, missionStatusGroup, skipButton, missionObjectiveTMP, loseReasonTMP, playerLevel,
           experienceTMP, experienceLeftTMP, experienceBar, experienceGain, rightPane, rewardsNormal);
    UNSAVED(animInProgress, expAnimActive, visible);
    OPERATIONS(SkipAnimation, TryGoToMenu, GoToUpgrades);
}

}
