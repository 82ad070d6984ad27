/*
 * Keeps unanswered popups in a stack whose last entry is on top, on one canvas that outlives scene
 * loads. Spawn copies a template and waits for its FinalizedEvent; PopupFinalized then puts it on
 * the stack. WillCloseEvent takes it off and brings up the next, while ClosedEvent only tells the
 * input and the listeners of OnPopupChanged. A single blend image is shared and moved between
 * popups.
 */
#include "game/ui/PopupManager.h"

#include "engine/canvas/Rectangle.h"
#include "engine/core/Describe.h"
#include "engine/input/Input.h"
#include "game/content/StringManager.h"
#include "game/player/PlayerPrefsController.h"
#include "game/ui/CanvasCam.h"

namespace game {

DESCRIBE(PopupManager, Component) {
    FIELDS(popupHolders, blendImage);
    OPERATIONS(ClosePopup, CloseAllPopups, CloseLoadingPopup);
}

// The canvas is made on first use, when none is found.
Ref<PopupManager> PopupManager::Instance() {
    return FindOr([] {
        const Ref<Object> canvas = Copy(global<Scenes>().FindTemplate("Prefabs/Popup/PopupCanvas"));
        canvas->name = "PopupCanvas";
        canvas->KeepAcrossLoads();
        return canvas->Get<PopupManager>();
    });
}

void PopupManager::Created() {
    global<Scenes>().loaded.Add(this, [this](const std::string&) { RefreshCamera(); });
    // The event tells only of scenes loaded from now on, so the present one is handled here.
    RefreshCamera();
    global<PlayerPrefsController::Events>().prefsChanged.Add(this, &PopupManager::RefreshPopups);
    global<LangChangeHandler>().onRefresh.Add(this, &PopupManager::RefreshPopups);
}

void PopupManager::RefreshPopups() {
    // Goes over a copy, since a Refresh that opens or closes a popup would change the stack under
    // the loop.
    for (const Ref<Popup>& popup : std::vector(stack))
        if (popup) popup->Refresh();
}

// A scene with a camera of its own for menus shows popups through it too.
void PopupManager::RefreshCamera() {
    const Ref<CanvasCam> seen = CanvasCam::Instance();
    const Ref<Canvas> canvas = Owner().Get<Canvas>();
    canvas->camera = seen ? seen->cam : nullptr;
    canvas->place = canvas->camera ? Canvas::Place::Camera : Canvas::Place::Screen;
    canvas->Changed();
}

Ref<Popup> PopupManager::NewPopup(PopupType popupType) { return Spawn(popupType, &Owner()); }

Ref<Popup> PopupManager::NewPopup(PopupType popupType, int parentNo) {
    // A number without a holder isn't an error: with three holders, 3 puts the popup directly
    // under the canvas.
    if (parentNo < 0 || parentNo >= int(popupHolders.size())) return NewPopup(popupType);
    const Ref<Object>& holder = popupHolders[std::size_t(parentNo)];
    holder->SetPlace(int(Owner().Children().size()));  // in front
    return Spawn(popupType, holder);
}

// Null if there is no template, but a template without a Popup component throws. The popup isn't
// on the stack yet, so closing all popups passes it over until it is finished.
Ref<Popup> PopupManager::Spawn(PopupType popupType, const Ref<Object>& parent) {
    const std::string name = "Prefabs/Popup/" + NameOf(popupType);
    const Ref<Object> original = global<Scenes>().FindTemplate(name);
    if (!original) return nullptr;
    if (!original->Get<Popup>()) throw std::runtime_error("template " + name + " has no component Popup");
    const Ref<Popup> popup = Copy(original, parent)->Get<Popup>();
    popup->Init(popupType, ++popupCreatedCount);
    popup->FinalizedEvent.Add(this, &PopupManager::PopupFinalized);
    return popup;
}

void PopupManager::PopupFinalized(Ref<Popup> popup) {
    // Dropped first, so that finishing the popup again can't push it twice.
    popup->FinalizedEvent.Clear();
    popup->WillCloseEvent.Add(this, &PopupManager::PopupWillClose);
    popup->ClosedEvent.Add(this, &PopupManager::PopupClosed);
    PushPopup(popup);
    const Ref<Canvas> canvas = Owner().Get<Canvas>();
    // Has to follow the push, which the count takes in. Steps of two leave a free order above each
    // popup: with a count of 3 it gets the canvas's order plus 6, and plus 7 stays free.
    popup->SetupCanvas(canvas->order + 2 * Count(), canvas->camera);
    global<Input>().ScreenChanged();
    global<Events>().OnPopupChanged.Raise();
}

void PopupManager::PushPopup(const Ref<Popup>& popup) {
    const Ref<Popup> earlier = stack.empty() ? nullptr : stack.back();
    // The new popup goes right under the first one it ranks below, or on top if there is none.
    // With A and an always-on-top T standing, a plain N gives A, N, T.
    const auto place =
        std::find_if(stack.begin(), stack.end(), [&](const Ref<Popup>& other) { return popup->IsBelow(*other); });
    stack.insert(place, popup);
    // Not on top, so it waits hidden until PopupWillClose brings it up.
    if (stack.back() != popup) return popup->SetActive(false);
    if (earlier && !earlier->visibleUnderPopup) earlier->SetActive(false);
    popup->SetActive(true);
    popup->PrepareToShow();
}

void PopupManager::PopupWillClose(Ref<Popup> popup) {
    // A popup that isn't on the stack changes nothing. Otherwise the next one is shown at once,
    // without waiting for ClosedEvent.
    if (std::erase(stack, popup) == 0 || stack.empty()) return;
    const Ref<Popup> top = stack.back();
    top->SetActive(true);
    top->PrepareToShow();
}

void PopupManager::PopupClosed(Ref<Popup>) {
    global<Input>().ScreenChanged();
    global<Events>().OnPopupChanged.Raise();
}

// A top popup that is inactive counts as none.
Ref<Popup> PopupManager::GetTopPopup() const {
    return !stack.empty() && stack.back() && stack.back()->IsActive() ? stack.back() : nullptr;
}

bool PopupManager::HasActivePopups() {
    const auto popups = Instance();  // none while the game quits
    return popups && popups->GetTopPopup();
}

// One above the order of the top popup while the canvas stands at TOP_BAR_LAYER_TOP.
int PopupManager::OrderInFront() const { return TOP_BAR_LAYER_TOP + 2 * Count() + 1; }

void PopupManager::ClosePopup() { TryCloseTopPopup(); }

bool PopupManager::TryCloseTopPopup() {
    const Ref<Popup> top = GetTopPopup();
    if (!top) return false;
    top->ForceClose();
    return true;
}

void PopupManager::CloseAllPopups() {
    // Ends only because closing takes the popup off the stack through PopupWillClose, which also
    // activates the next one for GetTopPopup to find.
    while (TryCloseTopPopup()) {}
}

void PopupManager::CloseAllPopupsExcept(const std::vector<PopupType>& except) {
    // A copy, as each closing changes the stack, with the top one first. Hidden popups are in it
    // too.
    const std::vector<Ref<Popup>> standing(stack.rbegin(), stack.rend());
    for (const Ref<Popup>& popup : standing)
        if (popup && std::find(except.begin(), except.end(), popup->type) == except.end()) popup->ForceClose();
}

void PopupManager::KeepLoadingPopup(const Ref<Popup>& popup) {
    CloseLoadingPopup();
    loadingPopup = popup;
}

void PopupManager::CloseLoadingPopup() {
    // The field is emptied before the closing, so a call that comes back here meanwhile finds
    // nothing to close.
    if (const Ref<Popup> popup = std::exchange(loadingPopup, nullptr)) popup->ForceClose();
}

// First among the holder's children, the sheet lies behind the others.
void PopupManager::LendBlend(const Ref<Object>& holder) {
    blendImage->SetParent(holder, Transform::Keep::Local);
    blendImage->SetPlace(0);
    blendImage->SetActive(true);
}

void PopupManager::TakeBlendFrom(const Popup& popup) {
    const Ref<Popup> top = GetTopPopup();
    if (top && top->backgroundParent) return LendBlend(top->backgroundParent);
    // Another popup may have the sheet by now; it is put away only if it still hangs under this
    // one.
    if (blendImage->Parent() != popup.backgroundParent) return;
    blendImage->SetParent(&Owner(), Transform::Keep::Local);
    blendImage->SetActive(false);
}

void PopupManager::SetSortingLayer(bool topBarVisible) {
    const Ref<Canvas> canvas = Owner().Get<Canvas>();
    // The canvas goes under the top bar only while the stack is empty. Popups already pushed keep
    // the order they were given, so this has to be set before the push.
    canvas->order = topBarVisible && stack.empty() ? TOP_BAR_LAYER_UNDER : TOP_BAR_LAYER_TOP;
    canvas->Changed();
}

}
