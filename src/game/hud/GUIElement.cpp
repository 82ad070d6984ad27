/*
 * Sets whether the elements of the display can be used and how opaque they are. UpdateElement asks
 * tutorialEnabled first, TryUpdateElement asks CanChangeState, and ResetToDefault asks nothing.
 * The state itself is kept in the element's AbstractButton, and an element without one counts as
 * enabled. The types further down add greying, locks during the lesson, and conditions on the
 * weapon and the player's steps.
 */
#include "game/hud/GUIElement.h"

#include "game/hud/AbstractButton.h"
#include "game/level/Level.h"
#include "game/player/Lesson.h"
#include "game/weapons/GunController.h"
#include "game/weapons/PlayerMoveController.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"

namespace game {

namespace {

using State = Weapon::WeaponState;

bool WeaponIsIn(std::initializer_list<State> states) {
    const auto weapon = Level::Current()->rifle;
    return std::ranges::any_of(states, [&](State state) { return weapon->IsInState(state); });
}

bool PlayerStands() { return !Level::Current()->steps->IsMoving(); }

}

void GUIElement::UpdateElement(bool state, float alpha) {
    if (!tutorialEnabled) return;
    SetElementsAlpha(alpha);
    SetElementState(state);
}

void GUIElement::TryUpdateElement(bool state, float alpha) {
    // A refusal blocks switching off as well as on: the element keeps its state and alpha until a
    // later call gets through.
    if (!CanChangeState()) return;
    // Alpha comes first because GUIElementMenuBtn may lower it while setting the state; the other
    // way round, its lock would lose the half alpha.
    SetElementsAlpha(alpha);
    SetElementState(state);
}

void GUIElement::ResetToDefault() {
    SetElementsAlpha(1);
    SetElementState(true);
}

Ref<AbstractButton> GUIElement::GetButton() const { return Owner().Get<AbstractButton>(); }

void GUIElement::SetElementsAlpha(float alpha) {
    if (const auto group = Owner().Get<Group>()) group->SetAlpha(alpha);
}

void GUIElement::SetElementState(bool state) {
    if (const auto button = GetButton()) button->btnEnabled = state;
}

void GUIElement::SetStateForTutorial(bool state) {
    if (const auto button = GetButton()) button->unlockForTutorial = state;
}

bool GUIElement::IsEnabled() const {
    const auto button = GetButton();
    return !button || button->btnEnabled;
}

void GUIElementCanvasBtn::SetElementState(bool state) {
    GUIElement::SetElementState(state);
    // Wakes Frame, which switches the component off once the grey has reached its goal.
    SetEnabled(true);
}

void GUIElementCanvasBtn::Frame() {
    if (wait > 0) wait -= FrameTime();
    // The grey stands still until the delay is over; the frame that ends it goes on to the fade.
    if (wait > 0) return;
    constexpr float seconds = 0.4f;
    const float wanted = IsEnabled() ? 0 : 1;
    grayscale = MoveTowards(grayscale, wanted, FrameTime() / seconds);
    for (const Ref<Graphic>& graphic : Owner().GetAllBelow<Graphic>(true)) graphic->SetGreyness(grayscale);
    // The exact comparison relies on MoveTowards ending on the wanted value itself.
    if (grayscale == wanted) SetEnabled(false);  // until the state changes
}

void GUIElementMenuBtn::Created() {
    global<Lesson::Events>().changed.Add(this, [this] { TryUpdateElement(true, 1); });
    // The event tells of later changes, so the present state of the lesson has to be applied once
    // here.
    TryUpdateElement(true, 1);
}

void GUIElementMenuBtn::SetElementState(bool state) {
    // The old state must be read before the call below overwrites it.
    const bool isLocked = state && IsTutorialLocked(), wasEnabled = IsEnabled();
    GUIElementCanvasBtn::SetElementState(state && !isLocked);
    // A real change delays the greying; setting the same state again doesn't, so repeated calls
    // can't put it off.
    if (IsEnabled() != wasEnabled) wait = 0.1f;
    if (isLocked) SetElementsAlpha(0.5f);
}

// The step itself must be passed: when reached equals unlockStep, the button is still locked.
bool GUIElementMenuBtn::IsTutorialLocked() const { return global<Lesson>().reached <= unlockStep; }

bool GUIElementMoveBtn::CanChangeState() const {
    // Zoomed is not among these states, so in the scope the button keeps what it had.
    return WeaponIsIn({State::Idle, State::Reload, State::Bolt}) && GUIElement::CanChangeState();
}

bool GUIElementReloadBtn::CanChangeState() const {
    // Leaves out Reload and Bolt, unlike moving and zooming: requests made in those states are
    // dropped, not saved up.
    return WeaponIsIn({State::Zoomed, State::Idle}) && GUIElement::CanChangeState();
}

bool GUIElementShootBtn::CanChangeState() const {
    return WeaponIsIn({State::Zoomed, State::Idle}) && PlayerStands() && GUIElement::CanChangeState();
}

bool GUIElementZoomBtn::CanChangeState() const {
    return WeaponIsIn({State::Zoomed, State::Idle, State::Reload, State::Bolt}) && PlayerStands() &&
           GUIElement::CanChangeState();
}

bool GUIElementZoomBtn::IsEnabled() const {
    // A queued zoom makes the element report itself as disabled, while btnEnabled stays as it was.
    return GUIElement::IsEnabled() && !Level::Current()->rifle->HasQueuedZoom();
}

void GUIElementZoomBtn::SetElementState(bool state) {
    GUIElement::SetElementState(state);
    // Hands on the requested state, even if the element has no button to switch.
    Level::Current()->hands->isZoomOffered = state;
}

void GUIElementZoomBtn::ShowMark(bool isShown) {
    // The mark is optional; without one the call does nothing.
    if (itemActivate) itemActivate->SetActive(isShown);
}

DESCRIBE(GUIElement, Component) {}
DESCRIBE(GUIElementCanvasBtn, GUIElement) {}
DESCRIBE(GUIElementMenuBtn, GUIElementCanvasBtn) { FIELDS(unlockStep); }
DESCRIBE(GUIElementMoveBtn, GUIElement) {}
DESCRIBE(GUIElementReloadBtn, GUIElement) {}
DESCRIBE(GUIElementShootBtn, GUIElement) {}
DESCRIBE(GUIElementZoomBtn, GUIElement) { FIELDS(itemActivate); }

}
