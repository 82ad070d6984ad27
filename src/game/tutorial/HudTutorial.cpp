// The first-run tutorial in a level: what of the display and of the aim each step leaves to the player, what it
// explains in a popup, and what moves it on. It stands beside the display.
#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "engine/program/Device.h"
#include "game/content/StringManager.h"
#include "game/enemies/NavPointEnemyController.h"
#include "game/enemies/SpawnController.h"
#include "game/foundation/MenuHold.h"
#include "game/foundation/TimeManager.h"
#include "game/hud/EnemyDetect.h"
#include "game/hud/GameGUI.h"
#include "game/hud/MissionGUIController.h"
#include "game/level/GameStatusHolder.h"
#include "game/level/Level.h"
#include "game/moments/QTEGui.h"
#include "game/moments/QTEManager.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/services/PrivacyPolicy.h"
#include "game/tutorial/TutorialController.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/FPSController.h"
#include "game/weapons/PlayerSpawnHelper.h"
#include "game/weapons/Weapon.h"

#include <cmath>

namespace game {

namespace {

// Time stands still until it is read.
void Explain(const std::string& header, const std::string& text, TutorialStep next) {
    MissionGUIController::OnInGamePopupShow();
    PopupFactory::InfoPopup(header, text, "button_ok", {nullptr, [next] {
                                                            MissionGUIController::OnIngamePopupClose();
                                                            TutorialManager::ChangeStep(next);
                                                        }});
    // The popup just made is taken to be the top one. It is moved only while QTEManager is active.
    const auto popup = PopupManager::Instance()->GetTopPopup();
    if (!popup || !QTEManager::IsActive()) return;
    const auto window = popup->Owner().FindChild("Window")->Get<Rectangle>();
    window->at.y -= 180;  // the animal stays in view
    window->Changed();
}

bool NeedsConsent() { return !PrivacyPolicy::GetUrl().empty() && !PlayerData::Prefs().acceptedPolicy; }

// In the first words of the lesson, where there is a policy to agree to: who goes on accepts it.
void AskForConsent() {
    if (!NeedsConsent()) return;
    TutorialController::SetElementText(
        0, [] { return StringManager::Get("tutorial_9") + " " + StringManager::Get("privacy_popup"); },
        {nullptr, [] { global<Device>().OpenAddress(PrivacyPolicy::GetUrl()); }});
}

// TouchZoomBtn comes again whenever the scope is left during the practice, but by then the consent
// is recorded and this returns at once.
void TakeConsent() {
    if (!NeedsConsent()) return;
    PlayerData::Prefs().acceptedPolicy = true;
    PlayerPrefsController::ForceSavePrefs();
}

void ReportFirstHunt() {
    // Every set beyond the first counts as a failure: 3 sets give a fail_amount of 2, and 1 or
    // none gives 0.
    const int rounds = Level::Current()->fight->dinoSetAmount;
    AnalyticsHelper::Event("tutorial_mission1_qte_success", {{"step_time", AnalyticsHelper::GetSeconds(TimeType::Step)},
                                                             {"fail_amount", std::max(0, rounds - 1)}});
    // The event goes out later, but its time is taken now, since the arguments are built at the
    // call.
    AnalyticsHelper::DelayedEvent(1, "tutorial_mission1_win",
                                  {{"time_to_complete", AnalyticsHelper::GetSeconds(TimeType::Complete)}});
}

Ref<NavPointEnemyController> FindAnimal() {
    const auto animals = Level::Current()->animals;
    return !animals->GetTargetEnemies().empty() ? animals->GetTargetEnemies().front() : nullptr;
}

// The scope will open on it, but not with the cross on it already.
void FaceAnimal() {
    constexpr float beside = 1.8f;  // degrees
    const auto animal = FindAnimal();
    if (!animal) return;
    const auto aim = Level::Current()->aim;
    PlayerSpawnHelper::Face(animal->dinoCenter->Position());
    // Read after Face has turned him, so the 1.8 degrees count from the animal and not from where
    // he looked before.
    aim->SetRotationY(aim->GetRotationY() + beside);
}

// A distance of 1 means that nothing was found, and place is then of no use: check the distance
// before using it.
struct NearCross {
    float distance = 1;  // from the middle of the picture, in its heights
    Vec3 place;
};

NearCross FindTargetNearCross() {
    const auto animals = Level::Current()->animals;
    const auto cameras = Level::Current()->cameras;
    NearCross nearest;
    const Camera& eye = *cameras->GetFPSCam();
    for (const auto& animal : animals->GetTargetEnemies()) {
        const Vec3 place = animal->dinoCenter->Position(), seen = eye.ToScreen(place);
        // Measured in heights, so that a limit means the same on each screen: in a picture 1080
        // high, a target 108 pixels from the middle is at 0.1.
        const float distance = Distance(Vec2{seen.x, seen.y}, eye.Size() * 0.5f) / eye.Size().y;
        // A point behind the eye can also fall on the picture, hence the test of z. Targets a full
        // height away or more are not taken, as the search starts at 1.
        if (seen.z > 0 && distance < nearest.distance) nearest = {distance, place};
    }
    return nearest;
}

}

// Control comes in two ways. StepChanged answers a change of step by setting up aim, buttons and
// time for it; Frame watches the steps that end by what the player does with zoom and aim. A
// handler that calls ChangeStep leads back into StepChanged, so it has to expect a new step
// afterwards.
class HudTutorial : public Component {
protected:
    void Created() override;
    void Frame() override;

private:
    void StepChanged(TutorialStep step);
    void AnimalSeen();
    void AnimalLost();
    void PracticeZoom(TutorialStep step);
    bool HasTurned() const;
    void LookAround();
    void TurnToArrow();
    void EndTurn();
    void LetShoot();
    void ExplainFight(const std::string& text);
    Sequence AwaitRest();

    static constexpr float rest = 0.8f;  // seconds: longer than between two taps of who is too slow

    Ref<Object> drag;     // shows a finger's way
    float passed = 0;     // seconds at the zoom
    float restedFor = 0;  // seconds without a shot or a tap
    // The rotation at which TouchToAim or InfraAimAtTarget began; HasTurned measures from it.
    Vec2 firstLook;
    bool hasLookedAround = false, hasAimed = false;  // reported in this level
    DESCRIBED(HudTutorial)
};
DESCRIBE(HudTutorial, Component) { FIELDS(drag); }

void HudTutorial::Created() {
    // Switched off before it subscribes, so once the main lesson is done none of the handlers
    // below are attached.
    if (TutorialManager::IsMainDone()) return Owner().SetActive(false);
    global<TutorialManager>().step.changed.Add(this, &HudTutorial::StepChanged);
    global<EnemyDetect::Events>().onDetected.Add(this, &HudTutorial::AnimalSeen);
    global<EnemyDetect::Events>().onFocusLost.Add(this, &HudTutorial::AnimalLost);
    global<QTEManager::Events>().onTooFewTaps.Add(this, [this] {
        // Outside the tapping step the event is ignored. Inside it another text is explained, and
        // the lesson goes on in the same step.
        if (TutorialManager::CurrentStep(TutorialStep::QTETapPhase)) ExplainFight("tutorial_36");
    });
}

void HudTutorial::StepChanged(TutorialStep step) {
    if (step == TutorialStep::MissionInfo) AskForConsent();
    if (step == TutorialStep::TouchZoomBtn) TakeConsent();
    if (step == TutorialStep::GoToMainMenu && global<GameStatusHolder>().levelCompleted) ReportFirstHunt();
    const auto aim = Level::Current()->aim;
    const auto weapon = Level::Current()->rifle;
    // PracticeZoom counts its patience from here, so ZoomIn and ZoomOut have ten seconds each.
    passed = 0;
    switch (step) {
    case TutorialStep::TouchZoomBtn:
        FaceAnimal();
        aim->DisableAim();
        GameGUI::SetAllButtonsHidden();
        GameGUI::SetButtonsVisible(true, 1, {GameGUI::Pause, GameGUI::Zoom});
        break;
    case TutorialStep::TouchZoomKnob:
        AnalyticsHelper::StepEvent("tutorial_mission1_zoom");
        GameGUI::TutorialDisableButton(GameGUI::Zoom);
        GameGUI::TutorialEnableButton(GameGUI::Knob);
        break;
    case TutorialStep::ZoomIn: AnalyticsHelper::StepEvent("tutorial_mission1_swipe_up"); break;
    case TutorialStep::TouchToAim:
        AnalyticsHelper::StepEvent("tutorial_mission1_swipe_down");
        aim->EnableAim();
        firstLook = {aim->GetRotationX(), aim->GetRotationY()};
        GameGUI::TutorialDisableButton(GameGUI::Zoom);
        break;
    case TutorialStep::AimAtTarget:
        // AimAtTarget and Shoot alternate each time the animal slips from the cross and is found
        // again; the two flags let each be reported once in a level.
        if (!std::exchange(hasLookedAround, true)) AnalyticsHelper::StepEvent("tutorial_mission1_rotate");
        GameGUI::TutorialDisableButton(GameGUI::Shoot);
        break;
    case TutorialStep::Shoot:
        if (!std::exchange(hasAimed, true)) AnalyticsHelper::StepEvent("tutorial_mission1_aim_target");
        GameGUI::TutorialEnableButton(GameGUI::Shoot);
        break;
    case TutorialStep::ShowQTEInfoPopup: ExplainFight("tutorial_92"); break;
    case TutorialStep::ShowLifeDetectionPopup:
        Explain("tutorial_95", "tutorial_26", TutorialStep::InfraAimAtTarget);
        break;
    case TutorialStep::InfraAimAtTarget:
        AnalyticsHelper::StepEvent("tutorial_mission2_popup");
        firstLook = {aim->GetRotationX(), aim->GetRotationY()};
        GameGUI::TutorialDisableButtons({GameGUI::Pause});
        break;
    case TutorialStep::InfraZoomIn:  // time stands still from here until he may shoot
        AnalyticsHelper::StepEvent("tutorial_mission2_aim");
        // What is switched here for aim and time has its counterpart in LetShoot. A change on one
        // side needs the other, or the player is left without them after the lesson.
        weapon->DisableTimeManipulations();
        aim->EnableAimOverride();
        aim->DisableAim();
        TimeManager::SetCanUnfreeze(false);
        TimeManager::FreezeTime();
        GameGUI::TutorialEnableButton(GameGUI::Zoom);
        GameGUI::SetEnableForTutorial(GameGUI::Zoom);
        break;
    case TutorialStep::InfraTurnOn:
        AnalyticsHelper::StepEvent("tutorial_mission2_zoom");
        GameGUI::TutorialDisableButton(GameGUI::Zoom);
        GameGUI::SetEnableForTutorial(GameGUI::Zoom, false);  // else he could leave the scope again
        GameGUI::TutorialEnableButton(GameGUI::Infravision);
        GameGUI::SetEnableForTutorial(GameGUI::Infravision);
        break;
    case TutorialStep::InfraAimAtLung: LetShoot(); break;
    case TutorialStep::QTETapPhase:  // the time of the whole fight is told when it is won
        AnalyticsHelper::Event("tutorial_mission1_warning",
                               {{"step_time", AnalyticsHelper::GetSeconds(TimeType::Step)}});
        break;
    default: break;
    }
}

// In other steps the sight of an animal changes nothing. LookAround calls this itself for one that
// was seen too early.
void HudTutorial::AnimalSeen() {
    if (TutorialManager::CurrentStep(TutorialStep::AimAtTarget)) TutorialManager::ChangeStep(TutorialStep::Shoot);
    if (TutorialManager::CurrentStep(TutorialStep::InfraAimAtTarget))
        TutorialManager::ChangeStep(TutorialStep::InfraZoomIn);
}

// InfraZoomIn has no such way back: time stands still, and EndTurn brings the cross to the animal.
void HudTutorial::AnimalLost() {
    if (TutorialManager::CurrentStep(TutorialStep::Shoot)) TutorialManager::ChangeStep(TutorialStep::AimAtTarget);
}

void HudTutorial::ExplainFight(const std::string& text) {
    Explain("tutorial_57", text, TutorialStep::QTETapPhase);
    // A tap 0.3 seconds ago starts the wait, one a full second ago does not.
    if (restedFor < rest) Start(AwaitRest());
}

// Who still shoots or taps would press OK before he has read a word.
Sequence HudTutorial::AwaitRest() {
    // The hold lasts as long as this local lives, that is until the wait below ends.
    const MenuHold hold;
    // The time before the popup does not count. Frame sets this back to 0 at each further tap, so
    // the 0.8 seconds must pass without a break.
    restedFor = 0;
    co_await Until([this] { return restedFor >= rest; });
}

void HudTutorial::Frame() {
    restedFor = QTEGui::IsKeyTapped() ? 0 : restedFor + FrameTime();
    // A copy from the start of the frame: when PracticeZoom changes to TouchToAim, LookAround and
    // the finger's way follow in the next frame.
    const TutorialStep step = global<TutorialManager>().step;
    if (step == TutorialStep::ZoomIn || step == TutorialStep::ZoomOut) PracticeZoom(step);
    if (step == TutorialStep::TouchToAim) LookAround();
    if (step == TutorialStep::InfraAimAtTarget) TurnToArrow();
    if (step == TutorialStep::InfraZoomIn || step == TutorialStep::InfraTurnOn) EndTurn();
    drag->SetActive(step == TutorialStep::TouchToAim && global<Input>().inUse == Input::Fingers);
}

// All the way in, then all the way out. Who takes his time is told again.
void HudTutorial::PracticeZoom(TutorialStep step) {
    constexpr float patience = 10;
    const auto weapon = Level::Current()->rifle;
    const bool isIn = step == TutorialStep::ZoomIn;
    const float zoom = weapon->GetCurrentZoom();
    if (isIn ? zoom >= weapon->GetMaxZoom() : zoom <= weapon->GetMinimalZoom()) {
        // If he leaves the scope during ZoomOut, Lesson::Tell uses this to bring him back there
        // without asking for the zoom in again.
        if (isIn) global<TutorialManager>().zoomInCompleted = true;
        return TutorialManager::ChangeStep(isIn ? TutorialStep::ZoomOut : TutorialStep::TouchToAim);
    }
    passed += TimeManager::GetDeltaTime(Timelines::Global);
    if (passed >= patience) TutorialManager::ChangeStep(TutorialStep::TouchZoomKnob);
}

bool HudTutorial::HasTurned() const {
    constexpr float enough = 1;  // degrees: more than his breath moves the scope
    const auto aim = Level::Current()->aim;
    return Distance(firstLook, Vec2{aim->GetRotationX(), aim->GetRotationY()}) > enough;
}

void HudTutorial::LookAround() {
    const bool isOnAnimal = Level::Current()->sight->IsDetected();  // with the first push
    if (!isOnAnimal && !HasTurned()) return;
    TutorialManager::ChangeStep(TutorialStep::AimAtTarget);
    // The event may have come while the step was still TouchToAim, where AnimalSeen ignores it.
    // Called after the change, it leads on to Shoot; before the change it would do nothing.
    if (isOnAnimal) AnimalSeen();
}

void HudTutorial::TurnToArrow() {
    constexpr float nearly = 0.12f;  // an arrow stands above its animal
    // The turn is required as well, or an animal that stands near the middle from the start would
    // end the step without him. In a picture 1000 high the target has to be less than 120 pixels
    // away.
    if (HasTurned() && Level::HasControl() && FindTargetNearCross().distance < nearly)
        TutorialManager::ChangeStep(TutorialStep::InfraZoomIn);
}

// The player had nearly turned to the animal when time stopped: the scope opens on it.
void HudTutorial::EndTurn() {
    const NearCross target = FindTargetNearCross();
    // The share of the way depends on the frame's length, so the speed is the same at each frame
    // rate: about 0.125 in a sixtieth of a second and 0.234 in a thirtieth, as much as two of the
    // shorter frames give. Without a target, place is not set and the aim stays.
    if (target.distance < 1) Level::Current()->aim->LookTowards(target.place, 1 - std::exp(-8 * FrameTime()));
}

// The step InfraAimAtLung is told again whenever the scope opens.
void HudTutorial::LetShoot() {
    // InfraZoomIn withdrew this permission. If it is back, the release was done before, and doing
    // it again would repeat the report and reset the buttons.
    if (TimeManager::CanUnfreeze()) return;
    AnalyticsHelper::StepEvent("tutorial_mission2_life_detection");
    Level::Current()->rifle->EnableTimeManipulations();
    Level::Current()->aim->DisableAimOverride();
    Level::Current()->aim->EnableAim();
    GameGUI::EnableGameGUIButtons();
    for (const int number : {GameGUI::Zoom, GameGUI::Infravision}) GameGUI::SetEnableForTutorial(number, false);
    for (const int item : {GameGUI::StunGrenade, GameGUI::CrystalBullet, GameGUI::PowerRecharger})
        GameGUI::TutorialDisableButton(item);
    // The permission has to be back before time is asked to run.
    TimeManager::SetCanUnfreeze(true);
    TimeManager::UnFreezeTime();
}

}
