/*
 * Takes a page of the menu in and out, each in two steps: the first switches its group at once,
 * the second comes after showTime or hideTime and reports to MenuControl. Setting out one way
 * cancels the pending second step of the other, so a page turned round midway does not report a
 * state it has already left. Init has run by the time the group is first shown here.
 */
#include "game/menu/Pane.h"

#include "engine/canvas/Focus.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "game/menu/MenuControl.h"
#include "game/ui/PopupManager.h"

namespace game {

DESCRIBE(Pane, Component) {
    FIELDS(type, showTime, hideTime, firstFocus);
    OPERATIONS(Refresh, ShowFinished, HideFinished, OpenPane, OpenPopup);
}

void Pane::Created() {
    canvasGroup = Owner().Get<Group>();
    canvasGroup->Show(false);
    Owner().Get<Rectangle>()->SetEdges(0, 0, 0, 0);  // wherever it stands in its scene
}

void Pane::Frame() {
    const Input& input = global<Input>();
    // Both shoulders in the same frame cancel out: 1 - 1 = 0, and no tab turns.
    const int by = int(input.WentDown("pad right shoulder")) - int(input.WentDown("pad left shoulder"));
    if (by != 0 && IsVisible() && MenuInput::InputEnabled() && !PopupManager::HasActivePopups()) Turn(by);
}

void Pane::InitOnce() {
    if (!std::exchange(isInitialized, true)) Init();
}

bool Pane::IsVisible() const { return canvasGroup->alpha > 0; }

void Pane::WillShow() {
    InitOnce();
    canvasGroup->Show(true);
    global<MenuControl::Events>().PaneWillShowEvent.Raise(type);
}

void Pane::Show() {
    CancelCalls(&Pane::HideFinished);
    CallLater(&Pane::ShowFinished, showTime);  // first: the way back is open also from a page that has a fault
    WillShow();
}

// leftBy is used up here, so it counts for one return; after that firstFocus is chosen again until
// leftBy is set anew. With a popup open the choice is only remembered, which leaves the keys to
// the popup.
void Pane::LeadKeysIn() {
    Focus& focus = global<Focus>();
    const Ref<Selectable> left = std::exchange(leftBy, nullptr), chosen = left ? left : firstFocus;
    PopupManager::HasActivePopups() ? focus.Remember(chosen) : focus.Select(chosen);
}

void Pane::ShowFinished() {
    canvasGroup->Show(true);  // a clip may have faded it meanwhile
    LeadKeysIn();
    if (const Ref<MenuControl> menu = MenuControl::Instance()) menu->PaneShown(*this);
}

void Pane::WillHide() {
    StopAll();
    CancelCalls(&Pane::ShowFinished);
    canvasGroup->Show(false);
    if (const Ref<MenuControl> menu = MenuControl::Instance()) menu->PaneWillHide(*this);
}

void Pane::Hide() {
    WillHide();
    CallLater(&Pane::HideFinished, hideTime);
}

void Pane::HideFinished() {
    canvasGroup->Show(false);
    if (const Ref<MenuControl> menu = MenuControl::Instance()) menu->PaneHidden(*this);
}

void Pane::OpenPane(PaneType other) {
    const Ref<MenuControl> menu = MenuControl::Instance();
    if (menu && MenuInput::InputEnabled()) menu->ShowPane(other);
}

void Pane::OpenPopup(PopupType popup) {
    if (const Ref<Popup> opened = PopupManager::Instance()->NewPopup(popup)) opened->Finish();
}

}
