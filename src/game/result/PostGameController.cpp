/*
 * Runs the result screen from the level's PostGame event until the menu loads. The result is
 * settled and saved first, then two animations run side by side: the window counts the rewards and
 * ends in StatsEnded, the top bar tells the experience and ends in ExperienceEnded. Each clears
 * its own flag and asks TryEnableContinue, so the later one opens the way on. CanProceed guards
 * the player's ways out, and LoadMenu closes them by raising isLeaving. Entering the LookOut phase
 * hides the screen and resets the flags for the next level.
 */
#include "game/result/PostGameController.h"

#include "game/ads/AdManager.h"
#include "game/content/Mode.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/Deal.h"
#include "game/enemies/MissionProgressController.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/foundation/Phase.h"
#include "game/foundation/SessionInfo.h"
#include "game/hunt/GameController.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/level/TemporaryData.h"
#include "game/menu/EnergyStatus.h"
#include "game/menu/MenuFlowTrigger.h"
#include "game/menu/TopBar.h"
#include "game/moments/QTEGui.h"
#include "game/moments/QTEManager.h"
#include "game/player/EquippedGun.h"
#include "game/player/ExperienceHelper.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PrefsContainer.h"
#include "game/player/WeaponStats.h"
#include "game/result/DailyHuntingGunOfferPopup.h"
#include "game/result/PostGameWindow.h"
#include "game/services/AnalyticsHelper.h"
#include "game/services/ModeAnalytics.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/HideableCanvas.h"
#include "game/ui/Motions.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include "engine/canvas/Focus.h"
#include "engine/core/Describe.h"

namespace game {

namespace {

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

// A result of 0 leaves both streaks as they are. After two wins a failure turns 2 and 0 into 0 and
// 1.
void CountStreaks(int qteResult) {
    PrefsContainer& prefs = PlayerData::Prefs();
    if (qteResult > 0) ++prefs.qteWinCnt, prefs.qteFailCnt = 0;
    if (qteResult < 0) ++prefs.qteFailCnt, prefs.qteWinCnt = 0;
}

}

void PostGameController::Created() {
    global<Phase>().onEntered.Add(this, [this] {
        if (Phase::Now() != LevelPhase::LookOut) return;
        Hide();
        // Clearing wasEventSent lets the next level report its own finish; clearing visible lets
        // Show work again.
        visible = wasEventSent = isLeaving = false;
    });
    global<Level::Events>().PostGame.Add(this, [this] {
        Show();
        PreAnimationInit();
    });
}

void PostGameController::Hide() {
    if (const auto bar = TopBar::Instance()) bar->Hide();
    if (hideableCanvas) hideableCanvas->HideCanvasGroup();
    if (missionStatusGroup) missionStatusGroup->HideCanvasGroup();
    if (respawnButton) respawnButton->Owner().SetActive(false);
}

void PostGameController::Show() {
    if (visible) return;
    visible = true;
    // From 0 on, Frame keeps the global Focus off until half a second has gone by without a tap.
    restedFor = 0;
    if (hideableCanvas) hideableCanvas->ShowCanvasGroup();
    // Switched off first, since ShowMissionStatus brings it back only for a lost level that has a
    // mission.
    if (missionStatusGroup) missionStatusGroup->Owner().SetActive(false);
    if (!global<GameStatusHolder>().levelCompleted) ShowMissionStatus();
    constexpr float paneShowTime = 1;
    if (rightPane) Start(SlideIn(rightPane, Side::Right, paneShowTime));
    if (const auto bar = TopBar::Instance()) {
        const bool isNormal = Level::GetMode().energy == Constants::ENERGY_ID;
        bar->SetCurrentEnergyType(isNormal ? EnergyType::Normal : EnergyType::Extermination);
        bar->DisableButtons();
        bar->ShowWithAnim(paneShowTime);
    }
}

// Who still taps as in a close fight presses nothing here, nor on the pages behind.
void PostGameController::Frame() {
    constexpr float rest = 0.5f;
    // Once the rest is reached, Focus is left alone, so others may switch it. A tap after 0.4 s
    // starts the wait again from 0, and so does any method that sets restedFor to 0.
    if (restedFor >= rest) return;
    restedFor = QTEGui::IsKeyTapped() ? 0 : restedFor + FrameTime();
    global<Focus>().isOn = restedFor >= rest;
}

// Frame no longer runs then, and Focus is shared: left off, it would stay off for whatever comes
// next.
void PostGameController::Disabled() { global<Focus>().isOn = true; }

void PostGameController::ShowMissionStatus() {
    const GameMissionData* mission = Level::Mission();
    if (!missionStatusGroup || !mission) return;
    missionStatusGroup->Owner().SetActive(true);
    missionStatusGroup->FadeIn(1);
    const auto progress = Level::Current()->progress->GetProgress();
    const auto objective = mission->GetLevelDescriptionData(GameMissionData::DescriptionOccurence::Postgame, progress);
    if (missionObjectiveTMP) missionObjectiveTMP->RefreshText(objective);
    // A copy: the correction below changes what is shown, not what GameStatusHolder keeps.
    LoseReason reason = global<GameStatusHolder>().loseReason;
    // Where no shot was wrong, too few fell because the others had escaped.
    if (reason == LoseReason::WrongShoots && !Level::Current()->progress->HasWrongKills())
        reason = LoseReason::PreysEscaped;
    if (!loseReasonTMP) return;
    loseReasonTMP->Owner().Parent()->SetActive(reason != LoseReason::NotDefined);  // with its sign
    if (reason != LoseReason::NotDefined) loseReasonTMP->RefreshWithId(TextOf(reason));
}

// Who leaves the program here may not come back. But what a video brings belongs to the hunt.
void PostGameController::FocusChanged(bool isFocused) {
    if (isFocused || AdManager::IsVideoRunning()) return;
    // TryGoToMenu sends the same event later if the player does come back; wasEventSent keeps it
    // to one.
    if (Phase::Now() == LevelPhase::Result) SendFinish();
}

// All that the level changes is saved before anything is shown: leaving the program now loses nothing.
void PostGameController::PreAnimationInit() {
    const GameMissionData& mission = *Level::Mission();
    const bool isWon = global<GameStatusHolder>().levelCompleted;
    // Both flags go up before anything starts, so that neither animation can enable Continue while
    // the other still runs.
    animInProgress = expAnimActive = true;
    // Must come before Settle. PostGameExterminationRewards, for one, notes its total and the old
    // leaderboard in PrepareItems, and its Credit uses that total and changes the leaderboard.
    postGameWindow->PrepareItems(mission);
    postGameWindow->SetContinueButton(false);
    postGameWindow->UpdateMissionStatus(isWon);
    Settle(isWon);
    // Comes after Settle, because it reckons back from experience that has already been added.
    ShowExperience();
    if (skipButton) skipButton->SetActive(false);
    Start(PostGameAnimation());
}

// Books the result in one go, with the save last, so that streaks, experience and rewards are
// stored together. Anything new that the level changes belongs before ForceSavePrefs.
void PostGameController::Settle(bool isWon) {
    const GameMissionData& mission = *Level::Mission();
    Lesson::Tell(Happened::HuntOver);
    CountStreaks(global<GameStatusHolder>().thisMissionQTEResult);
    PlayerProgress::SaveLastMissionResult(isWon);
    auto& session = global<SessionInfo>();
    auto& player = global<PlayerData>();
    if (isWon) {
        // The balance and the row of wins move only once the lessons are over, while loseCnt and
        // rewardedGameplays count during them too. A win takes a balance of 2 to 3, a loss takes
        // it back to 2, and it is not lowered below 0.
        if (global<Lesson>().isOver) ++session.GameBalance, ++session.WonInARow;
        ++PlayerData::Prefs().rewardedGameplays;
        player.loseCnt = 0;
        mission.OnMissionComplete(Level::Current()->progress->GetTotalBadges());
    } else {
        ++player.loseCnt;
        if (global<Lesson>().isOver) {
            if (session.GameBalance > 0) --session.GameBalance;
            session.WonInARow = 0;
            session.WasGameLost = true;
        }
    }
    ExperienceHelper::AddExperience(isWon ? mission.xpSuccess : mission.xpFail);
    postGameWindow->Credit();
    PlayerPrefsController::ForceSavePrefs();
    PlayFabConnection::KeepCopy();
}

// Called before the animation and again when it has ended. The first bar shows the level's
// experience before this hunt, the second what has been reached. With 100 needed, 60 reached and
// 20 gained they stand at 0.4 and 0.6.
void PostGameController::ShowExperience() {
    const GameMissionData& mission = *Level::Mission();
    const int gained = global<GameStatusHolder>().levelCompleted ? mission.xpSuccess : mission.xpFail;
    // At least 1, as the bars divide by it. Experience beyond the need is cut for display: 120 of
    // 100 reads as 100 and fills the second bar.
    const int needed = std::max(1, ExperienceHelper::LevelUpExpNeeded());
    const int reached = ExperienceHelper::GetExperienceOfLevel(), shown = std::min(needed, reached);
    const auto text = [](int amount) { return ToStringCurrency(amount); };
    const bool isTop = ExperienceHelper::IsTopLevel();  // then nothing is gained
    if (playerLevel) playerLevel->SetText(std::to_string(PlayerData::Prefs().rank));
    if (experienceTMP && expAnimActive)  // it stays when it has led to the last level
        isTop ? experienceTMP->Clear() : experienceTMP->RefreshWithParams("xp_amount", {"+" + text(gained)});
    if (experienceLeftTMP)
        experienceLeftTMP->RefreshWithParams(isTop ? "maxed_id" : "xp_bar", {text(shown), text(needed)});
    // The gain can be greater than what this level holds so far; the bar then starts at 0.
    if (experienceBar) experienceBar->SetFill(isTop ? 1 : float(std::max(0, reached - gained)) / float(needed));
    if (experienceGain) experienceGain->SetFill(float(shown) / float(needed));
}

Sequence PostGameController::PostGameAnimation() {
    // SkipAnimation must not come during this second: its StopAll would end the sequence before
    // UpdateExperience is called, and ExperienceEnded, which Continue waits for, would not follow.
    // PreAnimationInit therefore switches the skip button off, and EnableSkip brings it back.
    co_await Seconds(1);  // who still taps as after a close fight skips nothing
    // Started on the window and not awaited, so that the experience runs at the same time. StopAll
    // on this controller does not reach it, which is why SkipAnimation also calls the window's
    // own.
    postGameWindow->Start(postGameWindow->RunRewardAnimation({this, &PostGameController::StatsEnded}));
    const auto bar = TopBar::Instance();
    if (!bar) {
        // Without a bar nobody would report the end, and expAnimActive would keep Continue closed
        // for good.
        ExperienceEnded();
        co_return;
    }
    // Held back while the rewards are counted; StatsEnded lets them be told.
    bar->LetLevelsBeTold(false);
    bar->UpdateExperience({}, {this, &PostGameController::ExperienceEnded});
}

void PostGameController::EnableSkip() {
    if (!skipButton) return;
    skipButton->SetActive(true);
    skipButton->Get<UIButton>()->Select();
}

void PostGameController::SkipAnimation() {
    if (!animInProgress) return;
    StopAll();
    restedFor = 0;  // pressed twice, Skip would lead on before anything is read
    // StopAll may have caught the pane halfway through its slide, so it is put in its place.
    if (rightPane) rightPane->Shift({});
    postGameWindow->SkipAnimation({this, &PostGameController::StatsEnded});
}

void PostGameController::StatsEnded() {
    if (skipButton) skipButton->SetActive(false);
    animInProgress = false;
    if (const auto bar = TopBar::Instance()) bar->LetLevelsBeTold(true);
    TryEnableContinue();
}

void PostGameController::ExperienceEnded() {
    // Lowered before ShowExperience, which then leaves the text of the gained amount alone.
    expAnimActive = false;
    if (global<TemporaryData>().levelUp) restedFor = 0;  // so would the Claim of a new level's prize
    ShowExperience();
    TryEnableContinue();
}

void PostGameController::TryEnableContinue() {
    // Both ends call this. If the rewards finish first, expAnimActive still refuses here, and the
    // call from ExperienceEnded gets through.
    if (!CanProceed()) return;
    postGameWindow->SetContinueButton(true);
    ShowRespawnButton();
    PlayerPrefsController::ForceSavePrefs();
}

// Where kills are what counts, a lost hunt can go on.
void PostGameController::ShowRespawnButton() {
    if (!Level::GetMode().canGoOn || global<GameStatusHolder>().levelCompleted || !global<Lesson>().isOver) return;
    const Price price{Constants::DIAMOND_ID, GameController::GetRespawnPrice()};
    respawnButton->SetButtonText(StringManager::Get("button_retry") + "  " + price.Text());
    respawnButton->Owner().SetActive(true);
}

void PostGameController::UseRespawnItem() {
    if (CanProceed()) Level::Current()->play->UseRespawnItem();
}

bool PostGameController::CanProceed() const {
    // Checked anew at each press, so a button that is still visible does nothing while the menu
    // loads or after the phase has changed.
    return !isLeaving && !animInProgress && !expAnimActive && Phase::Now() == LevelPhase::Result;
}

// Leads on in up to three steps: the finish event, the offer of the lent rifle after a won hunt,
// and whatever the window still has to tell. An offer that opens takes over, and closing it starts
// LoadMenu. When TryShow returns false, as for a rifle the player owns, the window is asked; if it
// answers true, no menu is loaded from here.
void PostGameController::TryGoToMenu() {
    if (!CanProceed()) return;
    SendFinish();
    const GameMissionData& mission = *Level::Mission();
    const bool hasOffer = mission.GetMode().lendsRifle && global<GameStatusHolder>().levelCompleted;
    if (hasOffer && DailyHuntingGunOfferPopup::TryShow(mission, {this, [this] { Start(LoadMenu()); }})) return;
    if (!postGameWindow->TellWhatWaits()) Start(LoadMenu());
}

void PostGameController::GoToUpgrades() {
    // Checked here as well as in TryGoToMenu, so that a refused press leaves no forced pane behind
    // for a later visit to the menu.
    if (!CanProceed()) return;
    auto& flow = global<MenuFlowTrigger>();
    flow.forcePane = PaneType::WeaponUpgrades;
    if (const auto gun = EquippedGun::Get()) flow.forcedGunID = gun->gunID;
    TryGoToMenu();
}

void PostGameController::ForceMenuLoading() {
    // Passes over CanProceed: running animations do not hold it up, and neither the finish event
    // nor an offer comes first. Only a departure already under way stops it.
    if (!isLeaving) Start(LoadMenu());
}

void PostGameController::SendFinish() {
    const GameMissionData& mission = *Level::Mission();
    // Sent once for a won level, and not for modes whose huntsPerMap is 0. Boss mission 7 gives
    // "boss_finished_7".
    if (wasEventSent || !global<GameStatusHolder>().levelCompleted || mission.GetMode().huntsPerMap == 0) return;
    wasEventSent = true;
    const PrefsContainer& prefs = PlayerData::Prefs();
    AnalyticsHelper::Event((mission.IsBoss() ? "boss_finished_" : "mission_finished_") + std::to_string(mission.id),
                           {{"soft_earned_sum_noads", prefs.softEarnedNoAds},
                            {"soft_earned_sum_ads", prefs.softEarnedOnlyAds},
                            {"soft_spent_sum", prefs.softSpent},
                            {"hard_earned_sum_no_ads", prefs.hardEarnedNoAds},
                            {"hard_earned_sum", prefs.hardEarnedOnlyAds},
                            {"hard_spent_sum", prefs.hardSpent},
                            {"gameplay_counter_sum", prefs.rewardedGameplays}});
}

Sequence PostGameController::LoadMenu() {
    // Raised before the wait, so that a second press in that tenth of a second is refused by
    // CanProceed.
    isLeaving = true;
    co_await Seconds(0.1f);
    Lesson::Tell(Happened::ResultLeft);
    // The mission is read before GoToMenu, while the level is certainly still there.
    if (Level::Mission()->IsSecondHunt()) AnalyticsHelper::StepEvent("tutorial_mission2_finish");
    Level::Current()->play->GoToMenu();
}

DESCRIBE(PostGameController, Component) {
    FIELDS(hideableCanvas, missionStatusGroup, skipButton, respawnButton, missionObjectiveTMP, loseReasonTMP,
           playerLevel, experienceTMP, experienceLeftTMP, experienceBar, experienceGain, rightPane, postGameWindow);
    UNSAVED(animInProgress, expAnimActive, visible);
    OPERATIONS(SkipAnimation, TryGoToMenu, GoToUpgrades, UseRespawnItem);
}

}
