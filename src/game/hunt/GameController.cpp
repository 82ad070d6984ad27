/*
 * Moves a level through its phases and reacts to some of them. Methods ask for a phase with
 * Phase::Enter, and the handler added in Started answers KillCam and Result by starting the film
 * or the post-game. StartGame leads into Hunt, LaunchQTE into CloseFight, EndHunt through Ending
 * to Result, and UseRespawnItem from Result back to play. The back key and a lost focus both lead
 * towards the pause. The state of the try is shared through GameStatusHolder, the level's other
 * parts through Level::Current().
 */
#include "game/hunt/GameController.h"

#include "game/ads/AdManager.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/Mode.h"
#include "game/content/ModificatorsManager.h"
#include "game/economy/Deal.h"
#include "game/enemies/MissionProgressController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/Constants.h"
#include "game/foundation/Global.h"
#include "game/foundation/MenuInput.h"
#include "game/foundation/Phase.h"
#include "game/foundation/TimeManager.h"
#include "game/hud/GameGUI.h"
#include "game/hud/MissionGUIController.h"
#include "game/hud/MissionTimer.h"
#include "game/hunt/MapLoader.h"
#include "game/hunt/MissionInitializer.h"
#include "game/level/GameMissionData.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/moments/KillCamManager.h"
#include "game/moments/QTEManager.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/services/ModeAnalytics.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/Fighter.h"
#include "game/weapons/HeroAim.h"
#include "game/weapons/PlayerMoveController.h"
#include "game/weapons/Weapon.h"

#include "engine/core/Describe.h"
#include "engine/input/Input.h"

namespace game {

namespace {

void SetPlayerActive(bool isActive) { Level::Current()->steps->Owner().SetActive(isActive); }

}

// From here on the loaders and MissionInitializer reach this object as Level::Current()->play.
void GameController::Created() { Level::Current()->play = this; }
void GameController::Started() {  // after all others: they have followed the phase when this acts on it
    global<Phase>().onEntered.Add(this, [this] {
        switch (Phase::Now()) {
        case LevelPhase::KillCam: return StartKillCam();
        case LevelPhase::Result: return GoToPostGame();
        default: return;
        }
    });
    global<Level::Events>().onAttack.Add(this, &GameController::LaunchQTE);
    global<Level::Events>().onDecided.Add(this, [] { Lesson::Tell(Happened::HuntDecided); });
}

void GameController::Enabled() {
    ResetHandler::Register(*this);
    global<Weapon::Events>().ShootAlertEvent.Add(this, &GameController::StartCombat);
}
void GameController::Disabled() {
    ResetHandler::Unregister(*this);
    global<Weapon::Events>().ShootAlertEvent.Remove(this, &GameController::StartCombat);
    // The back key is claimed in SwitchToGameGUI, not in Enabled, so a controller that is disabled
    // in mid-hunt has to give it up here. After a finished hunt LoadPostGame has done so already.
    EscapeButtonHandler::Deregister(*this);
}

void GameController::Init() { Level::Current()->film->Init(); }

void GameController::ResetToDefault() {
    // A pause that FocusChanged has put off must not open over the freshly reset level.
    CancelCalls();
    Phase::Enter(LevelPhase::LookOut);
    Level::Current()->player->body->HideHero();
    TimeManager::ResetTimelines();
    Level::Current()->display->EnableCrosshair();
    global<GameStatusHolder>().Reset();
}

void GameController::PreGamePage() {
    Phase::Enter(LevelPhase::LookOut);
    Level::Current()->rifle->Reset();
    // RestoreGameCamera brings them back, in SwitchToGameGUI or earlier in InitPlayer, when the
    // map has to be seen before play.
    Level::Current()->cameras->HideGameCameras();  // until the hunt begins
}

// Doesn't settle control itself: callers follow it with EnableControl, or with DisableControl
// while a boss's display still fades in. A bought second try comes through here as well and so
// adds to gameCount again.
void GameController::StartGame() {
    if (global<Lesson>().isOver) ++global<PlayerData>().gameCount;
    global<Level::Events>().onGameStart.Raise();
    SwitchToGameGUI();
}

void GameController::SwitchToGameGUI() {
    EscapeButtonHandler::Register(*this);
    Phase::Enter(LevelPhase::Hunt);
    auto& status = global<GameStatusHolder>();
    // Both flags start each try as false. UseRespawnItem raises saveProgress for its restart, and
    // here it ends at the latest.
    status.levelCompleted = status.saveProgress = false;
    SetPlayerActive(true);
    if (missionTimer && HaveMissionTimer()) missionTimer->Begin(float(Level::Mission()->timeForKill));
    Level::Current()->missionDisplay->EnableGameGUI();
    Level::Current()->animals->EnableShadows();
    Lesson::Tell(Happened::HuntBegan);
    Level::Current()->cameras->RestoreGameCamera();
}

void GameController::DisableControl() { Level::Current()->HoldControl(); }

void GameController::EnableControl() {
    // With a popup open, control stays held even though the caller asked for it. The lesson below
    // is told in both cases.
    if (PopupManager::HasActivePopups()) Level::Current()->HoldControl();  // its end brings control back
    else Level::Current()->ReturnControl();
    Lesson::Tell(Happened::ControlGiven);
}

// Shows the player and the map without entering Hunt, for a level that is seen while it still
// waits for its start.
void GameController::InitPlayer() {
    SetPlayerActive(true);
    Level::Current()->cameras->RestoreGameCamera();
}

// A limit counts only when it is above zero and the mode doesn't ignore it. Without a mission
// there is none.
bool GameController::HaveMissionTimer() {
    const GameMissionData* mission = Level::Mission();
    return mission && mission->timeForKill > 0 && mission->GetMode().timeUp != Mode::TimeUp::Ignored;
}

void GameController::LaunchQTE(Ref<NavPointEnemyController> enemy) {
    if (!QTEManager::IsActive()) Lesson::Tell(Happened::FightBegan);
    // Who comes during a fight waits for its end.
    if (QTEManager::IsActive() || Phase::Enter(LevelPhase::CloseFight)) Level::Current()->fight->PreStart(enemy);
}

void GameController::StartKillCam() {
    global<Level::Events>().onKillCam.Raise();
    TimeManager::SetTimeScale(Timelines::Global, 0);
    Level::Current()->film->StartKillCam();
}

void GameController::GoToPostGame() {
    // Drops a pause that was put off by 0.1 seconds, which would otherwise open over the result.
    CancelCalls();
    // Unfreezing has to be allowed before it is asked for, or a freeze could last into the result.
    TimeManager::SetCanUnfreeze(true);
    TimeManager::UnFreezeTime();
    if (const GameMissionData* mission = Level::Mission()) ModeAnalytics::SendEnd(*mission);
    // After a loss the enemies go here. After a win LoadPostGame removes the living ones, unless
    // the result follows a kill cam.
    if (!global<GameStatusHolder>().levelCompleted) Level::Current()->animals->DestroyEnemies();
    Lesson::Tell(Happened::ResultShown);
    LoadPostGame();
    // Raised last, so that listeners find the post-game cameras on and the level already cleared.
    global<Level::Events>().PostGame.Raise();
}

void GameController::LoadPostGame() {
    auto& status = global<GameStatusHolder>();
    EscapeButtonHandler::Deregister(*this);
    Level::Current()->rifle->ResetToDefault();
    const auto cameras = Level::Current()->cameras;
    cameras->EnableGUICam();
    if (status.postGameType != PostGameType::QTEDeath) SetPlayerActive(false);
    cameras->ShowPostgameMapCamera();
    Level::Current()->film->TryDisableKillCam();
    if (status.postGameType != PostGameType::KillCam) Level::Current()->animals->DestroyLiving();
    TimeManager::SetTimeScale(Timelines::Enemy, 1);
}

void GameController::EndHunt() {
    // Entering Ending is the guard: if the phase refuses, the hunt is ending some other way and
    // its lose reason stays untouched.
    if (Level::IsMatch() || !Phase::Enter(LevelPhase::Ending)) return;
    // Set before Result, because entering that phase leads to GoToPostGame.
    global<GameStatusHolder>().loseReason = LoseReason::UserCancel;
    Phase::Enter(LevelPhase::Result);
}

int GameController::GetRespawnPrice() {
    const GameMissionData* mission = Level::Mission();
    if (!mission) return 0;
    // The first kill adds nothing, and each further one raises the price. With a restartCost of
    // 10, 5 per animal and 3 kills it is 10 + 5 * 2 = 20.
    return mission->restartCost +
           ModificatorsManager::GetInt("AdditionalCostPerDino") * (Level::Current()->progress->GetCurrentKills() - 1);
}

void GameController::UseRespawnItem() {
    // After a successful purchase the phase is no longer Result, so a repeated press buys nothing.
    if (Phase::Now() != LevelPhase::Result) return;
    // The price is passed as a function and so is worked out when the deal asks for it, from the
    // kills at that time.
    const Deal secondTry([] { return std::optional(Price{Constants::DIAMOND_ID, GetRespawnPrice()}); },
                         [this] {
                             // Raised before the restart, which begins by resetting everything.
                             // The restart also leaves the objectives alone, and play follows at
                             // once because no loading screen stands in between.
                             global<GameStatusHolder>().saveProgress = true;
                             Level::Current()->progress->ForgetBonuses();  // the lost try's result has paid them
                             MissionInitializer::Instance()->SwitchToPreGameRestart();
                             StartGame();
                             EnableControl();
                         });
    if (!secondTry.Do()) PopupFactory::ShowNotEnoughResourcePopup(Constants::DIAMOND_ID, GetRespawnPrice());
}

// GameMusic reads this flag to change from the idle to the alert music. Further alerts set it
// again without effect.
void GameController::StartCombat() { global<GameStatusHolder>().ingameCombatEnabled = true; }

void GameController::EscapeButtonAction() {
    const auto display = Level::Current()->missionDisplay;
    // Asked before the suppression, so that the key can end a mini pause even where the full pause
    // is refused.
    if (display && display->IsMiniPauseShown()) return display->ContinueButton();
    if (!PauseSupressed()) ShowIngamePause();
}

bool GameController::PauseSupressed() const {
    return !Phase::Rules().backKey || !GameGUI::GetElementState(GameGUI::Pause) ||
           global<MenuInput>().EscapeSupressedByTutorial;
}

void GameController::ShowIngamePause() {
    // Checked here as well as by the callers, since a delayed call may arrive when another popup
    // has already opened.
    if (Level::IsMatch() || PopupManager::HasActivePopups()) return;  // the others play on
    SoundManager::PlayButtonClick();
    MissionGUIController::OnInGamePopupShow();
    PopupFactory::InGamePause({&MissionGUIController::OnIngamePopupClose});
}

void GameController::FocusChanged(bool isFocused) {
    // Each change of focus starts afresh, so no more than one retry is waiting at a time.
    CancelCalls(&GameController::PauseWhileAway);
    if (Level::IsMatch()) return;
    if (Phase::Now() == LevelPhase::CloseFight && !PopupManager::HasActivePopups()) {  // it waits, but can't be left
        const auto display = Level::Current()->missionDisplay;
        display->CancelCalls(&MissionGUIController::ContinueButtonClick);  // he had just ended the last pause
        // A close fight only freezes. The mini pause appears when the player is back, not while
        // the window is away.
        TimeManager::FreezeTime();
        if (isFocused) display->ShowMiniPause();
        return;
    }
    if (PopupManager::HasActivePopups()) return;
    if (!Phase::Rules().backKey || !GameGUI::GetElementState(GameGUI::Pause)) {
        // PauseWhileAway calls this method again, so it asks every 0.1 seconds until a pause is
        // possible or the focus returns. If the pause becomes possible after one second away,
        // about ten tries pass before time is frozen.
        if (!isFocused) CallLater(&GameController::PauseWhileAway, 0.1f);  // a boss makes his entrance, say
        return;
    }
    // Time stops and control is held at once in both directions of the change, but the popup opens
    // only after the return, 0.1 seconds later.
    TimeManager::FreezeTime();
    DisableControl();  // a click that brings the window back is no shot
    if (isFocused) CallLater(&GameController::ShowIngamePause, 0.1f);
}

void GameController::PauseWhileAway() { FocusChanged(false); }

void GameController::GoToMenu() {
    PlayerPrefsController::ForceSavePrefs();
    // Must name the menu before the loader starts. The ad is handed over as onFaded, so the loader
    // decides when it is tried.
    global<Global>().levelToLoad = "MenuCanvas";
    MapLoader::Load(true, &AdManager::TryShowAd);
}

DESCRIBE(GameController, Component) {
    UNSAVED(missionTimer);
    OPERATIONS(StartGame, EnableControl, ShowIngamePause, EscapeButtonAction, EndHunt, UseRespawnItem);
}

}
