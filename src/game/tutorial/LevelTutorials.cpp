/*
 * Tells the short lessons that come up during a hunt and hands over the item a lesson is about. At
 * the start of a hunt one function is chosen by mode and by the steps reached so far, and a
 * coroutine holds it back until the player has control; the recharger's lesson skips that wait.
 * The button of a lesson's last popup moves its step on and lets the hunt continue. The steps live
 * in TutorialManager, and the signs on the buttons follow from their change events, so Init has to
 * come before Hear.
 */
#include "game/tutorial/LevelTutorials.h"

#include "game/content/RewardedItem.h"
#include "game/economy/ClaimReward.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/Phase.h"
#include "game/foundation/SessionInfo.h"
#include "game/foundation/TimeManager.h"
#include "game/hud/GameGUI.h"
#include "game/hud/MissionGUIController.h"
#include "game/hunt/GameController.h"
#include "game/level/Level.h"
#include "game/moments/QTEManager.h"
#include "game/player/PlayerPrefsController.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/weapons/FPSController.h"

namespace game {

namespace {

// As soon as the player has the rifle in hand.
Sequence TellInPlay(void (*tell)(), float delay) {
    co_await Seconds(delay);
    // A level that is gone ends the wait as well, otherwise the coroutine would go on waiting for
    // control that cannot come. The next line tells the two cases apart.
    co_await Until([] { return !Level::Current() || Level::HasControl(); });
    if (!Level::Current()) co_return;
    // Paired with OnIngamePopupClose, which is called only from the button of the last popup.
    // HelpAfterLoss passes through a second popup before it gets there, so a new lesson must keep
    // that call at its very end.
    MissionGUIController::OnInGamePopupShow();
    tell();
}

// Keeps the handle outside the coroutine so that Hear can stop the wait at HuntOver. There is one
// place for it, and a later BeginToTell overwrites it.
struct WaitingToTell {
    Run run;
};

void BeginToTell(void (*tell)(), float delay) {
    global<WaitingToTell>().run = CoroutineManager::LaunchCoroutine(TellInPlay(tell, delay));
}

void GiveCrystalBullet() {
    global<TutorialManager>().boostTutStep.Change(BoostTutStep::ShowPopup);
    PopupFactory::ShowBoostTutorialInfoPopup("", "tutorial_21", "button_continue",
                                             {nullptr, [] {
                                                  // The bullet is handed over before the step changes,
                                                  // because ShowIndicator makes ShowUses put the sign
                                                  // on its button.
                                                  ClaimReward({RewardType::Item, Constants::CRYSTAL_BULLET_ITEM_ID, 1});
                                                  global<TutorialManager>().boostTutStep.Change(
                                                      BoostTutStep::ShowIndicator);
                                                  MissionGUIController::OnIngamePopupClose();
                                              }});
}

// Shows the lesson's cloud again once what has covered it is gone.
void RemindOfBullet() {
    auto& lesson = global<TutorialManager>().boostTutStep;
    if (lesson != BoostTutStep::ShowIndicator) return;
    // The step stays the same here, so the event is raised by hand to make its listeners, ShowUses
    // among them, run again.
    lesson.changed.Raise(lesson);
    TutorialManager::RefreshStep();
}

void HelpAfterLoss() {
    // Once the step is InGame neither condition in NeedsHelp holds, so the help is not begun a
    // second time.
    global<TutorialManager>().boostTutStep.Change(BoostTutStep::InGame);
    PopupFactory::TapToContinuePopup(1, {nullptr, &GiveCrystalBullet});
}

bool WasHelpInterrupted() { return global<TutorialManager>().boostTutStep == BoostTutStep::TutorialStarted; }

// A course that stands at TutorialStarted is taken up whatever the last result was. A new one
// needs a lost game and a finished main tutorial.
bool NeedsHelp() {
    const bool hasLost = TutorialManager::IsMainDone() && global<SessionInfo>().WasGameLost;
    const bool isNew = global<TutorialManager>().boostTutStep == BoostTutStep::NotTrigerred;
    return WasHelpInterrupted() || (isNew && hasLost);
}

void EndNews(bool needsHelp) {
    MissionGUIController::OnIngamePopupClose();
    // Runs from a popup's button, when the coroutine that told the news has already ended, so the
    // one handle is free again. The help then waits for control anew.
    if (needsHelp) BeginToTell(&HelpAfterLoss, 1);
}

void TellOfWanted() {
    PopupFactory::InfoPopup("", "tutorial_62", "button_continue", {nullptr, [] { EndNews(NeedsHelp()); }});
    // Set as soon as the popup is up, not by its button. Survival's lesson differs: only its
    // button brings it to ShowInfoCloud, the step from which Begin no longer tells it.
    global<TutorialManager>().wantedStep.Change(WantedTutorialStep::TutorialCompleted);
}

void TellOfSurvival() {
    auto& lesson = global<TutorialManager>().survivalIngameStep;
    lesson.Change(SurvivalIngameTutorialStep::ShowPopup);
    const auto end = [&lesson] {
        lesson.Change(SurvivalIngameTutorialStep::ShowInfoCloud);
        // Asks only for interrupted help and not NeedsHelp, in line with Begin, where a loss does
        // not start the help in Survival.
        EndNews(WasHelpInterrupted());
    };
    PopupFactory::InfoPopup("", "tutorial_76", "button_ok", {nullptr, end});
}

bool KnowsRecharger() {
    return global<TutorialManager>().powerRechargerTutorialStep != PowerRechargerTutorialStep::NotTrigerred;
}

void ShowRecharger() {
    auto& lesson = global<TutorialManager>().powerRechargerTutorialStep;
    // Moves the step first, which makes KnowsRecharger true, so heat running out again does not
    // open a second popup.
    lesson.Change(PowerRechargerTutorialStep::ShowPopup);
    MissionGUIController::OnInGamePopupShow();
    PopupFactory::ShowPowerRechargerInfoPopup("tutorial_32", "tutorial_33", "button_continue",
                                              {nullptr, [&lesson] {
                                                   ClaimReward({RewardType::Item, Constants::RECHARGER_ITEM_ID, 1});
                                                   lesson.Change(PowerRechargerTutorialStep::ShowArrow);
                                                   // LetUseRecharger undoes what is held from here on:
                                                   // the time, the buttons and the aim. Anything more
                                                   // that is locked here has to be released there.
                                                   TimeManager::SetCanUnfreeze(
                                                       false);  // until he uses it; nothing else can be pressed
                                                   MissionGUIController::OnIngamePopupClose();
                                                   GameGUI::TutorialDisableButtons({GameGUI::PowerRecharger});
                                                   Level::Current()->aim->DisableAim();
                                               }});
}

void Begin(MissionModes mode) {
    if (Level::IsMatch()) return;  // a match waits for nobody
    auto& lessons = global<TutorialManager>();
    // Interrupted help is the default, and a mode's own news takes its place. It is not lost: in
    // Wanted at TutorialStarted, TellOfWanted comes first, and its button finds NeedsHelp true and
    // begins HelpAfterLoss a second later.
    void (*tell)() = WasHelpInterrupted() ? &HelpAfterLoss : nullptr;
    if (mode == MissionModes::Extermination) {
        if (lessons.exterminationIngameStep == ExterminationIngameTutorialStep::NotTrigerred) {
            lessons.exterminationIngameStep.Change(ExterminationIngameTutorialStep::ShowInfoCloud);
            PlayerPrefsController::ForceSavePrefs();
        }
    } else if (mode == MissionModes::Survival) {
        if (lessons.survivalIngameStep < SurvivalIngameTutorialStep::ShowInfoCloud) tell = &TellOfSurvival;
    } else if (mode == MissionModes::Wanted && lessons.wantedStep != WantedTutorialStep::TutorialCompleted) {
        tell = &TellOfWanted;
    } else if (NeedsHelp()) {
        tell = &HelpAfterLoss;
    }
    if (tell) BeginToTell(tell, 0.1f);
}

// The crystal bullet's sign waits until the power recharger has been pressed.
void ShowUses() {
    const auto& lessons = global<TutorialManager>();
    const bool isRecharger = lessons.powerRechargerTutorialStep == PowerRechargerTutorialStep::ShowArrow;
    GameGUI::ShowUse(GameGUI::PowerRecharger, isRecharger);
    // Both signs are set each time, so the one that no longer applies goes out. With the courses
    // at ShowArrow and ShowIndicator only the recharger's sign shows; finishing that course runs
    // this again and brings the bullet's.
    GameGUI::ShowUse(GameGUI::CrystalBullet, !isRecharger && lessons.boostTutStep == BoostTutStep::ShowIndicator);
}

void LetUseRecharger() {
    // The permission is given back before UnFreezeTime asks for it.
    TimeManager::SetCanUnfreeze(true);
    TimeManager::UnFreezeTime();
    Level::Current()->aim->EnableAim();
    GameGUI::EnableGameGUIButtons();
    global<TutorialManager>().powerRechargerTutorialStep.Change(PowerRechargerTutorialStep::TutorialCompleted);
}

}

void LevelTutorials::Init() {
    auto& lessons = global<TutorialManager>();
    lessons.powerRechargerTutorialStep.changed.Add(nullptr, [](auto) { ShowUses(); });
    lessons.boostTutStep.changed.Add(nullptr, [](auto) { ShowUses(); });
    global<QTEManager::Events>().onQTEEnded.Add(nullptr, &RemindOfBullet);
    global<PopupManager::Events>().OnPopupChanged.Add(nullptr, [] {
        if (!PopupManager::HasActivePopups()) RemindOfBullet();
    });
}

void LevelTutorials::Hear(Happened what, bool counts) {
    // When the main lesson has counted the start of the hunt for itself, the small ones keep
    // quiet.
    if (what == Happened::HuntBegan && !counts && !TutorialManager::IsAllDone()) Begin(Level::MissionType());
    if (what == Happened::ItemPressed &&
        global<TutorialManager>().powerRechargerTutorialStep == PowerRechargerTutorialStep::ShowArrow)
        LetUseRecharger();
    const bool canRecharge = Phase::Now() == LevelPhase::Hunt;  // not once it is decided
    if (what == Happened::HeatRanOut && canRecharge && TutorialManager::IsMainDone() && !KnowsRecharger())
        ShowRecharger();
    // Who left before it was told hears it in the next level.
    if (what == Happened::HuntOver) CoroutineManager::StopC(global<WaitingToTell>().run);
}

}
