/*
 * Runs a popup from set-up to removal. Init finds the parts and wires the cancel button, and must
 * come before the setters that use them; these return the popup so that calls can be chained, and
 * Finish ends the chain. Buttons and Escape meet in ButtonAction, which runs an action, closes the
 * popup or both. Close starts the end once, with or without an animation, and FinishClosing hands
 * the keyboard focus on before the object is destroyed.
 */
#include "game/ui/Popup.h"

#include "engine/canvas/Focus.h"
#include "engine/canvas/Layout.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "game/audiovisual/SoundManager.h"
#include "game/foundation/CoroutineManager.h"
#include "game/ui/PopupBody.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

DESCRIBE(Popup, Component) {
    FIELDS(closeableViaEscape, closeableViaButtons, topBarVisible, visibleUnderPopup, showBlend, alwaysOnTop,
           alwaysOnTopPriority, animatedEntry, animatedExit, exitAnimationTime, headerBody, backgroundParent,
           popupBodyParent, buttonListParent, headerDisplay, background, popupBody, buttons, cancelButton, firstFocus);
    OPERATIONS(ButtonAction, Close);
}

void Popup::Init(PopupType popupType, int number) {
    type = popupType;
    id = number;
    FindParts();
    WireButton(cancelButton, CancelButtonIndex);
}

// Fills in by path only what the template left unset. A missing child leaves its part null, which
// is why the setters check before use.
void Popup::FindParts() {
    const auto find = [this]<class T>(Ref<T>& part, std::string_view path) {
        const Ref<Object> found = part ? nullptr : Owner().FindChild(path);
        // An Object is taken as found; for other types the component is fetched from it.
        if constexpr (std::is_same_v<T, Object>) part = found ? found : part;
        else if (found) part = found->Get<T>();
    };
    find(backgroundParent, "Background");
    find(background, "Window");
    find(headerBody, "Window/Header");
    find(headerDisplay, "Window/Header/Title");
    find(cancelButton, "Window/Header/Close");
    find(popupBodyParent, "Window/Body");
    find(buttonListParent, "Window/Buttons");
}

void Popup::Enabled() { EscapeButtonHandler::Register(*this); }
void Popup::Disabled() { EscapeButtonHandler::Deregister(*this); }

Popup& Popup::SetHeader(const std::string& labelId, const TextArguments& parameters) {
    // An empty label means no header at all, so the call also serves to hide it.
    if (labelId.empty()) return HideHeader();
    if (headerDisplay) headerDisplay->RefreshWithParams(labelId, parameters);
    return ShowHeader();
}

Popup& Popup::SetHeader(const StringData& labelData) {
    if (labelData.text.empty()) return HideHeader();
    if (headerDisplay) headerDisplay->RefreshText(labelData);
    return ShowHeader();
}

Popup& Popup::HideHeader() {
    if (headerBody) headerBody->SetActive(false);
    return *this;
}
Popup& Popup::ShowHeader() {
    if (headerBody) headerBody->SetActive(true);
    return *this;
}
Popup& Popup::SetHeaderColor(const Colour& colour) {
    if (headerDisplay) headerDisplay->SetColor(colour);
    return *this;
}

// Comes before the body's labels and images are set: without a body those calls do nothing.
Popup& Popup::SetBodyTemplate(const std::string& name) {
    popupBody = PopupBody::Create(name, popupBodyParent);
    return *this;
}
Popup& Popup::SetBodyLabel(std::string_view name, const StringData& textData) {
    if (popupBody) popupBody->SetBodyLabel(name, textData);
    return *this;
}
Popup& Popup::SetBodyLabel(std::string_view name, const StringData& textData, const Colour& colour) {
    if (popupBody) popupBody->SetBodyColor(name, colour);
    return SetBodyLabel(name, textData);
}
Popup& Popup::HideBodyLabel(std::string_view name) {
    if (popupBody) popupBody->HideBodyLabel(name);
    return *this;
}
Ref<StringLabelTMP> Popup::GetBodyLabel(std::string_view name) const {
    return popupBody ? popupBody->GetBodyLabel(name) : nullptr;
}
Popup& Popup::SetBodyImage(std::string_view name, const Resource<Sprite>& sprite) {
    if (popupBody) popupBody->SetBodyImage(name, sprite);
    return *this;
}
Popup& Popup::SetBodyRawImage(std::string_view name, const Resource<Texture>& texture) {
    if (popupBody) popupBody->SetBodyRawImage(name, texture);
    return *this;
}

void Popup::WireButton(const Ref<UIButton>& button, int index) {
    if (!button) return;
    // Wiring a button twice must not make it answer twice.
    button->RemoveAllListeners();
    // Only the index is kept; the action is looked up at the click.
    button->AddListener({this, [this, index] { ButtonAction(index); }});
}

Popup& Popup::AddButtons(std::vector<PopupButtonParams> params, bool areTexts) {
    static constexpr std::string_view templates[] = {"kit/SteelButton",  "kit/Button",      "kit/EmberButton",
                                                     "kit/VioletButton", "kit/GreenButton", "kit/MossButton"};
    buttonParams = std::move(params);
    for (std::size_t i = 0; i < buttonParams.size(); ++i) {
        const PopupButtonParams& wanted = buttonParams[i];
        // The variant's number is the index into `templates`, so the order there must follow the
        // variants, and a new variant needs an entry.
        const Ref<Object> original = global<Scenes>().FindTemplate(std::string(templates[std::size_t(wanted.variant)]));
        const Ref<UIButton> button = original ? Copy(original, buttonListParent)->Get<UIButton>() : nullptr;
        if (!button) continue;  // the others still answer
        // The index is that of the parameters, so a button that couldn't be made doesn't shift the
        // actions of those after it.
        WireButton(button, int(i));
        areTexts ? button->SetButtonText(wanted.labelId) : button->RefreshWithId(wanted.labelId);
        if (!button->Owner().Get<WantedSize>())
            button->Owner().Add<WantedSize>()->share.x = 1;  // what is left beside the others
        // A negative width leaves the template's own.
        if (wanted.width >= 0) button->SetButtonWidth(wanted.width);
        button->SetButtonName(wanted.name);
        // The last button made ends up with the focus.
        firstFocus = button;
    }
    return *this;
}

Popup& Popup::SetButtons(std::vector<PopupButtonParams> params) { return AddButtons(std::move(params), false); }
Popup& Popup::SetButtonsExplicitTexts(std::vector<PopupButtonParams> params) {
    return AddButtons(std::move(params), true);
}

// For a template that brings its own buttons: they are matched by position, and the shorter of the
// two lists sets how many are wired.
Popup& Popup::SetButtonDatas(std::vector<PopupButtonParams> params) {
    buttonParams = std::move(params);
    for (std::size_t i = 0; i < std::min(buttons.size(), buttonParams.size()); ++i) {
        WireButton(buttons[i], int(i));
        buttons[i]->RefreshWithId(buttonParams[i].labelId);
        if (buttonParams[i].width >= 0) buttons[i]->SetButtonWidth(buttonParams[i].width);
    }
    return *this;
}

Popup& Popup::SetCancelButton(bool active, Callback<> action) {
    // An empty action keeps the one set before, so the button can be shown or hidden without
    // losing it.
    if (action) cancelButtonAction = std::move(action);
    if (cancelButton) cancelButton->Owner().SetActive(active);
    return *this;
}

Popup& Popup::SetCloseableViaEscape(bool closeable) { return closeableViaEscape = closeable, *this; }
Popup& Popup::SetCloseableViaButtons(bool closeable) { return closeableViaButtons = closeable, *this; }
Popup& Popup::SetVisibleUnderPopup(bool visible) { return visibleUnderPopup = visible, *this; }
Popup& Popup::SetBlendState(bool shown) { return showBlend = shown, *this; }
Popup& Popup::SetTopBarVisibility(bool visible) { return topBarVisible = visible, *this; }

Popup& Popup::SetAlwaysOnTop(bool onTop, int priority) {
    alwaysOnTop = onTop;
    // A popup that isn't held on top has no priority of its own.
    alwaysOnTopPriority = onTop ? priority : -1;
    return *this;
}

Popup& Popup::SetOnClose(Callback<> action) {
    // Adds to what was there: several calls all take effect at closing. Whether the action can
    // still be raised is asked only then.
    if (action)
        ClosedEvent.Add(nullptr, [action = std::move(action)](const Ref<Popup>&) {
            if (action.CanBeRaised()) action();
        });
    return *this;
}

Popup& Popup::SetAnimated(bool entry, bool exit) {
    animatedEntry = entry;
    animatedExit = exit;
    return *this;
}
Popup& Popup::SetAnimatedExit(bool animated, float exitTime) {
    animatedExit = animated;
    exitAnimationTime = exitTime;
    return *this;
}
Popup& Popup::FlipBG() {
    if (background) {
        background->isMirrored = true;
        background->Changed();
    }
    return *this;
}

// Call this last: it picks the focus from the buttons made so far, and tells listeners that the
// popup is complete.
Popup& Popup::Finish() {
    const Ref<PopupManager> manager = PopupManager::Instance();
    if (HasBlend()) manager->LendBlend(backgroundParent);
    manager->SetSortingLayer(topBarVisible);
    const Ref<Popup> top = manager->GetTopPopup();
    if (!top || !IsBelow(*top)) LeadKeysIn();  // else once that one has closed
    SoundManager::Play("PopupMove");
    FinalizedEvent.Raise(this);
    return *this;
}

void Popup::LeadKeysIn() {
    // Runs once per popup. A second run would take its own button for the focus to go back to.
    if (std::exchange(hasKeys, true)) return;
    Focus& focus = global<Focus>();
    focusBefore = focus.selected;
    focus.Remember(cancelButton);  // gets the focus when the chosen button goes
    focus.Select(firstFocus ? firstFocus : cancelButton);
}

void Popup::SetupCanvas(int order, const Ref<Camera>& camera) {
    const Ref<Canvas> canvas = Owner().Get<Canvas>();
    if (!canvas) return;
    canvas->hasOwnOrder = true;
    canvas->order = order;
    canvas->camera = camera;
    canvas->Changed();
}

void Popup::PrepareToShow() {
    if (!animatedEntry || !background) return;
    // Put to 0 without delay first, so that the fade to 1 has somewhere to start.
    background->FadeTo(0, 0, true);
    background->FadeTo(1, 0.5f, true);
}

// Orders popups by being held on top, then by priority among those, then by id. One on top with
// priority 2 and id 5 stands above one with priority 1 and id 9; two ordinary ones go by id, the
// higher above.
bool Popup::IsBelow(const Popup& other) const {
    if (alwaysOnTop != other.alwaysOnTop) return other.alwaysOnTop;
    if (alwaysOnTop && alwaysOnTopPriority != other.alwaysOnTopPriority)
        return alwaysOnTopPriority < other.alwaysOnTopPriority;
    return id < other.id;
}

void Popup::ButtonAction(int buttonIndex) {
    // Further clicks during the exit animation are ignored.
    if (willClose) return;
    if (buttonIndex == EscapeButtonIndex) {
        if (!closeableViaEscape) return;
        const auto byDefault =
            std::find_if(buttonParams.begin(), buttonParams.end(), [](const auto& button) { return button.isDefault; });
        // Escape counts as the default button if that has an action. The popup isn't closed here
        // then: closing is up to the action.
        if (byDefault != buttonParams.end() && byDefault->action) return byDefault->action();
        return Close();
    }
    if (buttonIndex == CancelButtonIndex) {
        // As with Escape, an action of its own replaces closing.
        if (cancelButtonAction) return cancelButtonAction();
        return Close();
    }
    // Works on a copy, since the action may give the popup new buttons and so replace the list it
    // came from.
    if (buttonIndex >= 0 && buttonIndex < int(buttonParams.size()))
        if (const Callback<> action = buttonParams[std::size_t(buttonIndex)].action) action();
    // If the action has closed the popup already, this second call does nothing.
    if (closeableViaButtons) Close();
}

void Popup::Close() {
    // Only the first call goes on, so the sound, the events and the removal happen once.
    if (std::exchange(willClose, true)) return;
    SoundManager::Play("PopupClose");
    WillCloseEvent.Raise(this);
    // A popup that isn't active has nothing to animate and goes at once.
    if (IsActive() && animatedExit) CoroutineManager::LaunchCoroutine(Leave());
    else FinishClosing();
}

Sequence Popup::Leave() {
    if (background) background->FadeTo(0, 0.5f, true);
    // Real time, so the exit also ends while the game is paused. The popup may have been destroyed
    // during the wait, hence the check after it.
    co_await RealSeconds(exitAnimationTime);
    if (IsAlive()) FinishClosing();
}

// The focus goes back to where it was, unless it now lies in another popup, whose keys must not be
// taken away.
void Popup::FinishClosing() {
    Focus& focus = global<Focus>();
    const Ref<Popup> answered = focus.selected ? focus.selected->Owner().GetAbove<Popup>() : nullptr;
    const bool hasNext = answered && answered != this;  // another popup has opened meanwhile
    const Ref<PopupManager> manager = PopupManager::Instance();
    // The manager may be gone by now, so it is checked here and below.
    const Ref<Popup> behind = manager ? manager->GetTopPopup() : nullptr;
    if (focusBefore && !hasNext) focus.Select(focusBefore);
    // A popup finished underneath this one was refused the keys in Finish and gets them now; one
    // that had them before isn't changed.
    if (behind && !hasNext) behind->LeadKeysIn();
    // Raised before Destroy, so listeners still get a living popup.
    ClosedEvent.Raise(this);
    // The blend was lent to a part of this popup, so it is taken back before that part goes.
    if (manager) manager->TakeBlendFrom(*this);
    Owner().Destroy();
}

}
