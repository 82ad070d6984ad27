/*
 * Dims and wakes the level's touch buttons, opens and shuts the scope and passes orders to the
 * crosshair, largely in answer to events of the weapon and the player's steps. Created() stores
 * the object as the level's display, and the static operations find it there through Display().
 * UpdateElement sets a button's state without asking the weapon, while TryUpdateElement asks
 * CanChangeState first. For the scope, SetScope() switches its parts and ScaleScope() moves its
 * size over several frames; isScopeActive, which they share with UpdateScopeBlend(), keeps the
 * dark surroundings away while the scope is open.
 */
#include "game/hud/GameGUI.h"

#include "game/audiovisual/SceneLUT.h"
#include "game/content/AssetGPULoader.h"
#include "game/foundation/Phase.h"
#include "game/hud/GUIElement.h"
#include "game/hud/GUIFollow.h"
#include "game/hud/ItemUsageTutorial.h"
#include "game/level/Level.h"
#include "game/weapons/CameraHolder.h"
#include "game/weapons/Crosshair.h"
#include "game/weapons/PlayerMoveController.h"
#include "game/weapons/Weapon.h"
#include "game/weapons/WeaponShootHelper.h"

#include "engine/core/Describe.h"
#include "engine/draw/Screen.h"

#include <cmath>

namespace game {

namespace {

// Each existing element whose number is not among the exceptions.
template<class Do> void ForEach(const std::vector<Ref<GUIElement>>& elements, GameGUI::Elements exceptions, Do act) {
    for (int number = 0; number < int(elements.size()); ++number)
        if (elements[std::size_t(number)] && std::ranges::find(exceptions, number) == exceptions.end())
            act(*elements[std::size_t(number)]);
}

Ref<GameGUI> Display() {
    const auto level = Level::Current();
    return level ? level->display : nullptr;
}

template<class Do> void ForEach(GameGUI::Elements exceptions, Do act) {
    if (const auto display = Display()) ForEach(display->GetElements(), exceptions, act);
}

// A number out of range, a missing element or a missing display all end here without a call, so
// callers need no checks of their own.
template<class Do> void With(int number, Do act) {
    const auto display = Display();
    if (const Ref<GUIElement> element = display ? display->FindElement(number) : nullptr) act(*element);
}

}

void GameGUI::Created() {
    Level::Current()->display = this;
    Weapon::Events& weapon = global<Weapon::Events>();
    weapon.InitEvent.Add(this, &GameGUI::RifleMade);
    weapon.onHandsBusy.Add(this, &GameGUI::GreyButtons);
    weapon.onHandsFree.Add(this, [] { EnableAllGUIElements(); });
    weapon.onScopeNears.Add(this, &GameGUI::UpdateScopeBlend);
    weapon.onScopeEnabled.Add(this, &GameGUI::OpenScope);
    weapon.onScopeShrinks.Add(this, &GameGUI::ShrinkScope);
    weapon.onScopeDisabled.Add(this, &GameGUI::CloseScope);
    PlayerMoveController::Events& steps = global<PlayerMoveController::Events>();
    steps.onStopped.Add(this, [] { EnableAllGUIElements(); });
    // The sign of side tells the direction: below 0 dims MoveLeft, anything else MoveRight.
    steps.onBlocked.Add(this, [](float side) { DisableGUIElement(side < 0 ? MoveLeft : MoveRight); });
}

void GameGUI::Enabled() {
    ResetHandler::Register(*this);
    // Added and removed with the component's enabled state, unlike the events in Created();
    // Disabled() must mirror both registrations.
    global<Weapon::Events>().onScopeEnabledStart.Add(this, &GameGUI::HideCrosshair);
}

void GameGUI::Disabled() {
    ResetHandler::Unregister(*this);
    global<Weapon::Events>().onScopeEnabledStart.Remove(this, &GameGUI::HideCrosshair);
}

void GameGUI::LateFrame() {
    const auto weapon = Level::Current()->rifle;
    // Asked anew in each frame, so the mark goes out by itself once the zoom is no longer queued
    // or there is no rifle.
    if (zoomBtn) weapon && weapon->HasQueuedZoom() ? zoomBtn->Activate() : zoomBtn->Deactivate();
}

void GameGUI::ShowUse(int number, bool isShown) {
    const auto display = Display();
    if (!display) return;
    // Any number but PowerRecharger gets the crystal bullet's sign.
    ItemUsageTutorial& sign = number == PowerRecharger ? *display->rechargerFake : *display->crystalBulletFake;
    isShown ? sign.Restart() : sign.Disable();
}

void GameGUI::Init() { HideScope(); }

void GameGUI::LateInit() {
    if (crossHair) crossHair->Init();
}

void GameGUI::ResetToDefault() {
    HideScope();
    if (crossHair) crossHair->Reset();
    ForEach(elements, {}, [](GUIElement& element) { element.ResetToDefault(); });
}

// Shows once, behind the loading screen, what play will need, so that the card knows it.
Sequence GameGUI::PreRender() {
    if (const auto colours = SceneLUT::Instance()) colours->Mix();
    // Must come before UpdateBlend(1) below, because SetScope() sets the blend back to 0.
    ShowScope();
    const auto cameras = Level::Current()->cameras;
    const Object& eye = *cameras->GetFPSCamTransform();
    const Ref<Weapon> rifle = Level::Current()->rifle;
    rifle->ShootHelper()->ChangeScopeState(true);  // shows its eyepiece
    AssetGPULoader::Instance()->PreLoadObject(rifle->Owner());
    rifle->ShootHelper()->ChangeScopeState(false);
    // Goes straight to the follower: UpdateScopeBlend() would turn the 1 into 0, as ShowScope()
    // has just set isScopeActive.
    scopeBlendFollow->UpdateBlend(1);
    co_await AssetGPULoader::Instance()->PreLoadScene(eye.Position(), eye.Euler());
    co_await NextFrame();
    // Heat comes first and plain sight last, so INFRA_ON is left off when the loop ends.
    for (const bool isHeat : {true, false}) {
        global<GlobalShaderValues>().Switch("INFRA_ON", isHeat);
        cameras->GetFPSCam()->Render(true);  // through the scope
        co_await NextFrame();
    }
    scopeBlendFollow->DisableFollow();
    HideScope();
    co_await Until([] { return global<Screen>().IsComplete(); });
}

Ref<GUIElement> GameGUI::FindElement(int number) const {
    return number >= 0 && number < int(elements.size()) ? elements[std::size_t(number)] : nullptr;
}

void GameGUI::RifleMade() { SetScopeBlendTarget(Level::Current()->rifle->ShootHelper()->GetGlass()); }

void GameGUI::GreyButtons(bool mayStepAside) {
    // The lists name the buttons that are left alone. Shoot, Reload, Infravision and Knob are
    // dimmed in both cases, and the two move buttons as well when the player may not step aside.
    if (mayStepAside)
        DisableGUIElements({StunGrenade, CrystalBullet, PowerRecharger, MoveLeft, MoveRight, Zoom, Pause});
    else DisableGUIElements({StunGrenade, CrystalBullet, PowerRecharger, Zoom, Pause});
}

void GameGUI::OpenScope() {
    ShowScope();
    GUIScopeZoomIn();
}

// ScopeHasClosed is called by ScaleScope() after its last step, so a run that is stopped on its
// way doesn't report to the weapon.
void GameGUI::ShrinkScope() { GUIScopeZoomOut({&*Level::Current()->rifle, &Weapon::ScopeHasClosed}); }

void GameGUI::CloseScope() {
    StopScope();
    HideScope();
}

void GameGUI::SetScope(bool isShown) {
    // Ends the darkness on opening and on closing alike; what should darken the picture after a
    // switch has to call UpdateBlend afterwards.
    scopeBlendFollow->DisableFollow();
    isScopeActive = isShown;
    if (scope) scope->SetActive(isShown);
    if (scopeGUI) scopeGUI->SetActive(isShown);
    for (const Ref<Object>& part : shownInScope) part->SetActive(isShown);
    for (const Ref<Object>& part : hiddenInScope) part->SetActive(!isShown);
}

void GameGUI::ShowScope() {
    if (const auto display = Display()) display->SetScope(true);
}

void GameGUI::HideScope() {
    const auto display = Display();
    if (!display) return;
    display->SetScope(false);
    display->ShowCrosshair();
}

void GameGUI::DisableGUIElement(int number, float alpha) {
    With(number, [&](GUIElement& element) { element.UpdateElement(false, alpha); });
}
void GameGUI::DisableGUIElements(Elements exceptions) {
    ForEach(exceptions, [](GUIElement& element) { element.UpdateElement(false, 0.5f); });
}
void GameGUI::EnableGUIElements(Elements exceptions) {
    ForEach(exceptions, [](GUIElement& element) { element.TryUpdateElement(true, 1); });
}

void GameGUI::EnableAllGUIElements() {
    // The move buttons are woken here too, so BlockMoveButton() has to come second: whatever it
    // dims would otherwise be lit again.
    EnableGUIElements();
    Level::Current()->steps->BlockMoveButton();
}

void GameGUI::EnableGameGUIButtons() {
    ForEach({}, [](GUIElement& element) {
        // Show() and EnableTutorial() go first because the basic CanChangeState() needs both; in
        // another order TryUpdateElement would leave a hidden button as it was.
        element.Show();
        element.EnableTutorial();
        element.TryUpdateElement(true, 1);  // not the trigger while the bolt moves
    });
}

void GameGUI::SetAllButtonsHidden() {
    ForEach({}, [](GUIElement& element) {
        // The state is set before the tutorial's switch goes off, since UpdateElement does nothing
        // after that and the button would keep its old look.
        element.UpdateElement(false, 0);
        element.Hide();
        element.DisableTutorial();
    });
}

// Here the numbers are the buttons to change, not exceptions. Even a state of false goes through
// TryUpdateElement, so an element that refuses a change keeps its state.
void GameGUI::SetButtonsVisible(bool state, float alpha, Elements numbers) {
    for (const int number : numbers)
        With(number, [&](GUIElement& element) {
            element.Show();
            element.EnableTutorial();
            element.TryUpdateElement(state, alpha);
        });
}

void GameGUI::TutorialEnableButton(int number) { SetButtonsVisible(true, 1, {number}); }

void GameGUI::TutorialDisableButton(int number) {
    With(number, [](GUIElement& element) {
        // Dim first, then lock: after DisableTutorial() the dimming would have no effect. The lock
        // also keeps a later EnableGUIElements() from waking a button that uses the basic
        // CanChangeState().
        element.UpdateElement(false, 0.5f);
        element.DisableTutorial();
    });
}

void GameGUI::TutorialDisableButtons(Elements exceptions) {
    ForEach(exceptions, [](GUIElement& element) {
        element.UpdateElement(false, 0.5f);
        element.DisableTutorial();
    });
}

void GameGUI::SetEnableForTutorial(int number, bool isEnabled) {
    With(number, [&](GUIElement& element) { element.SetStateForTutorial(isEnabled); });
}

bool GameGUI::GetElementState(int number) {
    // Stays false when there is no such element or no display.
    bool isEnabled = false;
    With(number, [&](const GUIElement& element) { isEnabled = element.IsEnabled(); });
    return isEnabled;
}

void GameGUI::GUIScopeZoomIn() {
    // Only one run may write the scope's scale. The new one reads the scale that the stopped one
    // left, so turning round midway makes no jump.
    Stop(scopeAnim);
    scopeAnim = Start(ScaleScope(1, nullptr));
}

void GameGUI::GUIScopeZoomOut(Callback<> onComplete) {
    Stop(scopeAnim);
    scopeAnim = Start(ScaleScope(0, std::move(onComplete)));
}

// While the scope is open the blend is held at 0, whatever progress is told.
void GameGUI::UpdateScopeBlend(float progress) { scopeBlendFollow->UpdateBlend(isScopeActive ? 0 : progress); }
void GameGUI::SetScopeBlendTarget(const Ref<MeshRenderer>& glass) { scopeBlendFollow->SetTarget(glass); }

void GameGUI::StopScope() { Stop(scopeAnim); }

// From the eyepiece of the rifle to the whole scope, or back; from where it stands now.
Sequence GameGUI::ScaleScope(float end, Callback<> onComplete) {
    const auto weapon = Level::Current()->rifle;
    // Kept below 1 so that the division by 1 - smallest is never by zero.
    const float smallest = std::clamp(weapon->GetMinimalScale(), 0.05f, 0.95f);
    const Curve& curve = end > 0 ? scopeScaleInCurve : scopeScaleOutCurve;
    // t is 0 at the eyepiece's size and 1 for the whole scope. With smallest 0.2, a scale of 0.6
    // gives 0.4 / 0.8 = 0.5, and the rest of the way takes half of animTime. Without scopeGUI, t
    // starts at end and the loop is skipped.
    float t = scopeGUI ? std::clamp((scopeGUI->scale.x - smallest) / (1 - smallest), 0.f, 1.f) : end;
    const auto shrink = [&](float share) {
        const float scale = std::lerp(1.f, smallest, share);
        if (scopeGUI) scopeGUI->scale = {scale, scale, 1};
    };
    // The exact comparison is sound because the clamp lands on precisely 0 or 1; an end between
    // them might never be met.
    while (t != end) {
        // The curves give the share of shrinking, which is why the plain line without keys is 1 -
        // t.
        shrink(curve.keys.empty() ? 1 - t : curve.At(t));
        co_await NextFrame();
        t = std::clamp(t + (end > 0 ? 1.f : -1.f) * FrameTime() / animTime, 0.f, 1.f);
    }
    // Sets the exact final size, even where the curve's last key is a little off or the loop
    // didn't run.
    shrink(1 - end);
    if (onComplete) onComplete();
    const LevelPhase phase = Phase::Now();
    if (end == 0 && (phase == LevelPhase::Hunt || phase == LevelPhase::Match))
        UpdateScopeBlend(1);  // the eye leaves it
}

void GameGUI::EnableCrosshair() {
    if (crossHair) crossHair->EnableCrosshair();
}
void GameGUI::ShowCrosshair() {
    if (crossHair) crossHair->ShowCrosshair();
}
void GameGUI::HideCrosshair() {
    if (crossHair) crossHair->HideCrosshair();
}

DESCRIBE(GameGUI, Component) {
    FIELDS(elements, zoomBtn, crossHair, rechargerFake, crystalBulletFake, scopeBlendFollow, scope, scopeGUI,
           shownInScope, hiddenInScope, scopeScaleInCurve, scopeScaleOutCurve, animTime);
    UNSAVED(isScopeActive);
}

}
