/*
 * Runs a level from the pre-game page through the hunt to the result page. The stage itself lives
 * in the shared GameStatusHolder, while this component keeps its own flags for the escape button
 * and a finished game. StartGame opens the hunt and EnableControl later hands over the input. An
 * ending goes through TryGoToPostGame or EndHunt, which mark the level as ending, and then
 * GoToPostGame, which cleans up and calls LoadPostGame. Quick-time fights, the kill camera and
 * pause popups suspend control in between and must give it back.
 */
#include "game/level/GameController.h"

#include "game/content/ModificatorsManager.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/foundation/TimeManager.h"
#include "game/hud/GameGUI.h"
#include "game/hud/MissionGUIController.h"
#include "game/hud/MissionTimer.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/MapLoader.h"
#include "game/level/MissionInitializer.h"
#include "game/level/MissionProgressController.h"
#include "game/level/PlayerMoveController.h"
#include "game/menu/MenuInput.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/result/PostGameController.h"
#include "game/services/ModeAnalytics.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/KillCamManager.h"
#include "game/weapons/QTEManager.h"
#include "game/weapons/Weapon.h"

#include "engine/core/Describe.h"

namespace game {

namespace {

// True from the moment TryGoToPostGame or EndHunt has claimed the ending, which can be well before
// the result page appears. Without a progress controller no end is pending.
bool IsEndPending() {
    const auto progress = MissionProgressController::Instance();
    return progress && progress->waitingForLevelEnd;
}

bool IsPopupOpen() {
    const auto popups = PopupManager::Instance();
    return popups && popups->HasActivePopups();
}

// Switches the whole object that owns the controller, not just the component.
void SetPlayerActive(bool isActive) {
    if (const auto player = PlayerMoveController::Instance()) player->Owner().SetActive(isActive);
}

// The first test wins, so a boss hunt that still stands at the objective step gets the life
// detection popup and not the boss one.
void StartSideTutorials(MissionModes mode) {
    if (TutorialManager::IsAllDone()) return;
    if (TutorialManager::CurrentStep(TutorialStep::ShowMissionObjective))
        TutorialManager::ChangeStep(TutorialStep::ShowLifeDetectionPopup);
    else if (mode == MissionModes::Boss && TutorialManager::CurrentStep(TutorialStep::WaitForBossLoad))
        TutorialManager::ChangeStep(TutorialStep::ShowIngameBossInfo);
}

}

void GameController::SetInGameControl(bool isActive) { global<Events>().inGameControlActive = isActive; }

// Control starts off and stays off until EnableControl, so loading a level gives no input by
// itself.
void GameController::Created() { SetInGameControl(false); }
void GameController::Enabled() {
    ResetHandler::Register(*this);
    global<Weapon::Events>().ShootAlertEvent.Add(this, &GameController::StartCombat);
}
// Undoes Enabled, and also drops the escape handler that SwitchToGameGUI registered, in case the
// component goes away in the middle of a hunt.
void GameController::Disabled() {
    ResetHandler::Unregister(*this);
    global<Weapon::Events>().ShootAlertEvent.Remove(this, &GameController::StartCombat);
    EscapeButtonHandler::Deregister(*this);
    SetInGameControl(false);
}

void GameController::SetGameEnded(bool hasEnded) {
    gameEnded = hasEnded;
    if (!hasEnded) return;
    // Ending stops spawning, but passing false does not start it again. KillCamEnded lifts the
    // flag itself, and otherwise GameStatusHolder::Reset does.
    global<GameStatusHolder>().spawningDisabled = true;
    if (TutorialManager::CurrentStep(TutorialStep::InfraAimAtLung))
        TutorialManager::ChangeStep(TutorialStep::InfraCompleted);
}

void GameController::Init() {
    if (postGameController) postGameController->Init();
    if (const auto killCam = KillCamManager::Instance()) killCam->Init();
    // Drops the listeners of an earlier level, so whoever wants onGameStart has to subscribe after
    // Init.
    global<Events>().onGameStart.Clear();
}

void GameController::ResetToDefault() {
    // Comes first so that a pending GoToPostGame or DelayedPause from the old run can't fire into
    // the new one.
    CancelCalls();
    gameEnded = false;
    canRunAction = true;
    if (const auto hero = Find<HeroAim>()) hero->HideHero();
    TimeManager::ResetTimelines();
    if (const auto display = GameGUI::Instance()) display->EnableCrosshair();
    global<GameStatusHolder>().Reset();
}

void GameController::PreGamePage() {
    SetInGameControl(false);
    global<GameStatusHolder>().gameStatus = GameStatus::Pregame;
    if (const auto display = MissionGUIController::Instance()) display->HideGameGUI();
    if (postGameController) postGameController->Hide();
    if (const auto weapon = Weapon::Instance()) weapon->Reset();
    CameraHolder::HideGameCameras();  // until the hunt begins
}

void GameController::StartGame() {
    if (TutorialManager::IsMainDone()) ++global<PlayerData>().gameCount;
    // Listeners run before SwitchToGameGUI sets the status to Ingame, so they still see the
    // earlier status.
    global<Events>().onGameStart.Raise();
    SwitchToGameGUI();
}

void GameController::SwitchToGameGUI() {
    EscapeButtonHandler::Register(*this);
    auto& status = global<GameStatusHolder>();
    status.gameStatus = GameStatus::Ingame;
    // Each start begins as not won. EndHunt relies on this: it never writes levelCompleted, so a
    // cancelled hunt counts as lost.
    status.levelCompleted = status.saveProgress = false;
    SetPlayerActive(true);
    if (missionTimer && HaveMissionTimer()) missionTimer->Begin(float(MissionInitializer::Mission()->timeForKill));
    if (const auto display = MissionGUIController::Instance()) display->EnableGameGUI();
    if (const auto spawns = SpawnController::Instance()) spawns->EnableShadows();
    StartSideTutorials(MissionInitializer::MissionType());
    CameraHolder::RestoreGameCamera();
    // The escape button works from here on, although shooting and aiming wait for EnableControl.
    backActionEnabled = true;
}

void GameController::EnableControl() {
    SetInGameControl(true);
    // Past the MissionInfo step this method merely turns the control on. At that step it also
    // records the accepted policy and saves at once, before the tutorial moves on.
    if (!TutorialManager::CurrentStep(TutorialStep::MissionInfo)) return;
    PlayerData::Prefs().acceptedPolicy = true;
    PlayerPrefsController::ForceSavePrefs();
    TutorialManager::ChangeStep(TutorialStep::TouchZoomBtn);
}

void GameController::InitPlayer() {
    SetPlayerActive(true);
    CameraHolder::RestoreGameCamera();
}

void GameController::SetStartHeroRotation() {
    const GameMissionData* mission = MissionInitializer::Mission();
    const auto view = FPSController::Instance();
    if (mission && view) view->SetRotationY(float(mission->playerStartRot));
}

// A limit of 0 means no clock. Boss and survival missions run without one even if their row holds
// a limit.
bool GameController::HaveMissionTimer() {
    const GameMissionData* mission = MissionInitializer::Mission();
    return mission && mission->timeForKill > 0 && mission->type != MissionModes::Boss &&
           mission->type != MissionModes::Survival;
}

void GameController::LaunchQTE(const Ref<NavPointEnemyController>& enemy) {
    if (const auto controller = Instance()) controller->StartQTE(enemy);
}

void GameController::StartQTE(const Ref<NavPointEnemyController>& enemy) {
    const auto fight = QTEManager::Instance();
    // A fight must not start once the level is over or ending, since PreStart would run against a
    // level that is being closed.
    if (gameEnded || IsEndPending() || !fight) return;
    // Both flags and the control stay off until CheckPostQTEMissionProgress finds that the hunt
    // goes on.
    backActionEnabled = canRunAction = false;
    SetInGameControl(false);
    fight->PreStart(enemy);
}

// Returns true when the fight completed the mission. Control then stays off, because the level is
// about to end; otherwise everything StartQTE took away is given back.
bool GameController::CheckPostQTEMissionProgress() {
    const auto progress = MissionProgressController::Instance();
    if (progress && progress->KillCondiction()) return true;
    backActionEnabled = canRunAction = true;
    SetInGameControl(true);
    return false;
}

void GameController::StartKillCam() {
    // Raised first, while time still runs and the game does not yet count as ended.
    global<Events>().onKillCam.Raise();
    SetInGameControl(false);
    backActionEnabled = false;
    TimeManager::SetTimeScale(Timelines::Global, 0);
    // Marks the game as ended without setting waitingForLevelEnd. That difference lets
    // KillCamEnded resume the hunt when the kill was not the last one.
    SetGameEnded(true);
    if (const auto killCam = KillCamManager::Instance()) killCam->StartKillCam();
}

void GameController::KillCamEnded() {
    // With an end pending, or outside the hunt, nothing is resumed: giving back control here would
    // let the player act in a finished level.
    if (IsEndPending() || global<GameStatusHolder>().gameStatus != GameStatus::Ingame) return;
    SetGameEnded(false);
    global<GameStatusHolder>().spawningDisabled = false;
    TimeManager::SetTimeScale(Timelines::Global, 1);
    SetInGameControl(true);
    backActionEnabled = true;
    if (const auto display = MissionGUIController::Instance()) display->ShowGameGUI();
}

// The first caller decides the result. Later calls return false while waitingForLevelEnd is set,
// so a loss can't overwrite a win during the delay before GoToPostGame.
bool GameController::TryGoToPostGame(bool levelCompleted, float invokeTime) {
    const auto progress = MissionProgressController::Instance();
    if (!progress || progress->waitingForLevelEnd) return false;
    SetGameEnded(true);
    global<GameStatusHolder>().levelCompleted = levelCompleted;
    progress->waitingForLevelEnd = true;
    SetInGameControl(false);
    CallLater("GoToPostGame", invokeTime);
    return true;
}

void GameController::GoToPostGameDelayed(float delay, bool cancelInvoke) {
    // Without cancelInvoke, an earlier scheduled call stays and the sooner one takes effect, as
    // GoToPostGame ignores a second run.
    if (cancelInvoke) CancelCalls("GoToPostGame");
    CallLater("GoToPostGame", delay);
}

void GameController::GoToPostGame() {
    auto& status = global<GameStatusHolder>();
    // Several paths can lead here, by delay or directly. This keeps the analytics, the cleanup and
    // the PostGame event to one run per level.
    if (status.gameStatus == GameStatus::Postgame) return;
    CancelCalls();
    // A hold on unfreezing must not outlast the level, so it is lifted before time is released.
    TimeManager::SetCanUnfreeze(true);
    TimeManager::UnFreezeTime();
    if (const GameMissionData* mission = MissionInitializer::Mission()) ModeAnalytics::SendEnd(*mission);
    // After a loss the animals go whatever the ending was. LoadPostGame would leave them in place
    // for KillCam and QTEDeath.
    if (!status.levelCompleted)
        if (const auto spawns = SpawnController::Instance()) spawns->DestroyEnemies();
    LoadPostGame();
    global<Events>().PostGame.Raise();
}

void GameController::LoadPostGame() {
    auto& status = global<GameStatusHolder>();
    EscapeButtonHandler::Deregister(*this);
    if (const auto weapon = Weapon::Instance()) weapon->ResetToDefault();
    global<Global>().SetActivePage(Global::MenuPages::PostGame);
    status.gameStatus = GameStatus::Postgame;
    const auto cameras = CameraHolder::Instance();
    if (cameras) cameras->EnableGUICam();
    SetInGameControl(false);
    // These endings leave the scene for the map camera, so player and animals are removed. KillCam
    // hides just the player, and the rest, such as QTEDeath, keep the scene as it is.
    switch (status.postGameType) {
    case PostGameType::Undefined:
    case PostGameType::CloseWinCam:
    case PostGameType::LoseTimeEnded:
    case PostGameType::WinTimeEnded:
    case PostGameType::EscapeLose:
    case PostGameType::QTEWin:
    case PostGameType::UserEnd:
        SetPlayerActive(false);
        if (cameras) cameras->ShowPostgameMapCamera();
        if (const auto spawns = SpawnController::Instance()) spawns->DestroyEnemies();
        break;
    case PostGameType::KillCam: SetPlayerActive(false); break;
    default: break;
    }
    if (const auto display = MissionGUIController::Instance()) display->EnablePostGame();
    // Clears the flag for the next run, but leaves spawning disabled behind the result page.
    SetGameEnded(false);
    if (postGameController) postGameController->PreAnimationInit();
}

void GameController::EndHunt() {
    const auto progress = MissionProgressController::Instance();
    if (!progress || progress->waitingForLevelEnd) return;
    // Set by hand because the player's own exit skips TryGoToPostGame and its delay. It blocks any
    // other ending from being scheduled.
    progress->waitingForLevelEnd = true;
    global<GameStatusHolder>().loseReason = LoseReason::UserCancel;
    GoToPostGame();
}

int GameController::GetRespawnPrice() {
    const GameMissionData* mission = MissionInitializer::Mission();
    const auto progress = MissionProgressController::Instance();
    if (!mission || !progress) return 0;
    // The first kill is covered by the base cost and later ones add to it. With a restart cost of
    // 5, an extra of 2 and 4 kills, the price is 5 + 2 * 3 = 11.
    return mission->restartCost +
           ModificatorsManager::GetInt("AdditionalCostPerDino") * (progress->GetCurrentKills() - 1);
}

void GameController::UseRespawnItem() {
    const int price = GetRespawnPrice();
    if (global<GameStatusHolder>().gameStatus != GameStatus::Postgame) return;
    if (PlayerData::GetDiamonds() < price)
        return PopupFactory::ShowNotEnoughResourcePopup(Constants::DIAMOND_ID, price);
    PlayerData::SpendItem(Constants::DIAMOND_ID, price);
    // Has to be set before the restart call, and holds just until StartGame, where SwitchToGameGUI
    // clears it again.
    global<GameStatusHolder>().saveProgress = true;
    MissionProgressController::Instance()->ForgetBonuses();  // they have been paid
    MissionInitializer::Instance()->SwitchToPreGameRestart();
    StartGame();
    EnableControl();
}

// Runs on the first shot alert and on later ones alike. The flag stays up until
// GameStatusHolder::Reset.
void GameController::StartCombat() { global<GameStatusHolder>().ingameCombatEnabled = true; }

void GameController::EscapeButtonAction() {
    if (!PauseSupressed()) ShowIngamePause();
}

// Unlike CanShowPauseFromBackGround, this also respects backActionEnabled and the tutorial's
// block, but does not look at open popups; ShowIngamePause does that.
bool GameController::PauseSupressed() const {
    return !backActionEnabled || global<GameStatusHolder>().gameStatus != GameStatus::Ingame || IsEndPending() ||
           !GameGUI::GetElementState(GameGUI::Pause) || global<MenuInput>().EscapeSupressedByTutorial;
}

void GameController::ShowIngamePause() {
    if (IsPopupOpen()) return;
    OnInGamePopupShow();
    PopupFactory::InGamePause({nullptr, [] { OnIngamePopupClose(); }});
}

void GameController::OnInGamePopupShow() {
    if (const auto display = MissionGUIController::Instance()) display->HideGameGUI();
    SetInGameControl(false);
    TimeManager::FreezeTime();
}

void GameController::OnIngamePopupClose() {
    // While another popup is open, the level stays frozen and the last one to close resumes it.
    // Outside Ingame the result page owns the screen.
    if (IsPopupOpen() || global<GameStatusHolder>().gameStatus != GameStatus::Ingame) return;
    // If something else holds the time, the display returns but time and control stay off.
    if (TimeManager::CanUnfreeze()) {
        SetInGameControl(true);
        TimeManager::UnFreezeTime();
    }
    if (const auto display = MissionGUIController::Instance()) display->ShowGameGUI();
}

bool GameController::CanShowPauseFromBackGround() const {
    return !IsPopupOpen() && !IsEndPending() && global<GameStatusHolder>().gameStatus == GameStatus::Ingame &&
           GameGUI::GetElementState(GameGUI::Pause);
}

// Time freezes on losing focus as well as on regaining it. The popup is put off until the focus is
// back, and comes 0.1 later.
void GameController::FocusChanged(bool isFocused) {
    if (!CanShowPauseFromBackGround() || !backActionEnabled || !Weapon::Instance()) return;
    TimeManager::FreezeTime();
    if (isFocused) CallLater("DelayedPause", 0.1f);
}

void GameController::DelayedPause() { ShowIngamePause(); }

void GameController::GoToMenu() {
    // The result page can refuse to be left. Without one, nothing holds the player back.
    if (postGameController && !postGameController->CanProceed()) return;
    PlayerPrefsController::ForceSavePrefs();
    global<Global>().levelToLoad = "MenuCanvas";
    MapLoader::Load(true);
}

DESCRIBE(GameController, Component) {
    UNSAVED(postGameController, missionTimer, backActionEnabled, canRunAction);
    // GoToPostGame and DelayedPause are also named as strings in CallLater and CancelCalls, so
    // renaming either means changing those strings too.
    OPERATIONS(StartGame, EnableControl, GoToPostGame, DelayedPause, EscapeButtonAction, EndHunt, UseRespawnItem,
               GoToMenu);
}

}
