/*
 * Decides whether a press counts and how grey the button looks. Touches and keys arrive at Press,
 * which lets one press per frame through to Pressed; that checks the menu's input, the button's
 * state, the tutorial's locks and the listeners before it runs the click. Greyness is kept apart
 * from the ability to be pressed, since a button may be grey and still answer. SetGrayscale sets
 * the grey at once, FadeGrayscale over time, and both paint through ShowGreyness.
 */
#include "game/ui/UIButton.h"

#include "engine/canvas/Focus.h"
#include "engine/canvas/Layout.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "game/audiovisual/SoundManager.h"
#include "game/foundation/Global.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/TutorialPlaces.h"

namespace game {

DESCRIBE(UIButton, Button) {
    FIELDS(registerButton, buttonName, labelDisplay, chosenMark, selectionDarkMod, staysPressable, buttonActive);
    OPERATIONS(Click, Activate, Deactivate, Show, Hide);
}

namespace {

// Reached through global, so all buttons share it.
struct LastPress {
    unsigned frame = 0;
};

}

void UIButton::Enabled() {
    if (!buttonActive && !staysPressable) SetGrayscale(1);
    else ShowLock();
    if (registerButton) global<TutorialPlaces>().Add(buttonName, Owner());
}

void UIButton::Disabled() {
    // A fade cut short by hiding the button jumps to its end, or the button would come back half
    // grey.
    if (fading) SetGrayscale(wantedGreyness);
    if (registerButton) global<TutorialPlaces>().Remove(buttonName, Owner());
}

bool UIButton::IsLocked() const { return tutorialLocked || global<TutorialLock>().Holds(buttonName); }

// Needs a listener, which IsInteractive does not ask for; Pressed demands both.
bool UIButton::CanClick() const { return buttonActive && !IsLocked() && (!clicks.empty() || clicked.Count() > 0); }

bool UIButton::IsInteractive() const { return buttonActive && !IsLocked() && Button::IsInteractive(); }

bool UIButton::Answers() const { return global<Global>().InputEnabled() && IsInteractive(); }

bool UIButton::LeadOn(const std::vector<Ref<UIButton>>& buttons) {
    const auto next = std::ranges::find_if(buttons, [](const auto& button) { return button->IsInteractive(); });
    // Nothing is selected while the focus is hidden, even if a button was found.
    if (next == buttons.end() || !global<Focus>().IsShown()) return false;
    (*next)->Select();
    return true;
}

bool UIButton::Pressed() {
    if (!global<Global>().InputEnabled()) return false;
    if (!CanClick() || !IsInteractive()) {
        // A greyed or locked button sounds refused, one that merely has no listener stays silent.
        // Only a greyed one that isn't locked raises `refused`, so a lesson's lock brings up no
        // explanation.
        if (!buttonActive || IsLocked()) SoundManager::Play("Refused");
        if (!buttonActive && !IsLocked()) refused.Raise();
        return false;
    }
    SoundManager::PlayButtonClick();
    Button::Click();
    return true;
}

// Of two buttons that fingers or keys press at once, the first one counts.
void UIButton::Press() {
    const unsigned now = global<Clock>().frame;
    unsigned& last = global<LastPress>().frame;
    // The frame is marked only when the press counted, so a refused button does not use up the
    // turn of another one.
    if (last != now && Pressed()) last = now;
}

void UIButton::AddListener(Callback<> action) {
    if (action) clicked.Add(std::move(action));
}

void UIButton::RemoveAllListeners() { clicked.Clear(); }

void UIButton::Activate() {
    buttonActive = true;
    isOff = false;
    // A locked button becomes active but stays grey until ShowLock finds the lock gone.
    SetGrayscale(IsLocked() ? 1 : 0);
}

void UIButton::Deactivate() {
    // With staysPressable it still takes presses, and isOff alone remembers that it is grey.
    buttonActive = staysPressable;
    isOff = true;
    SetGrayscale(1);
}

void UIButton::SetButtonName(const std::string& name) {
    if (name == buttonName) return;
    TutorialPlaces& places = global<TutorialPlaces>();
    // Goes before the new name is stored, as the list knows the button by the old one.
    if (registerButton) places.Remove(buttonName, Owner());
    buttonName = name;
    registerButton = !name.empty();
    // An inactive button is added by Enabled later; adding it here as well would list it twice.
    if (registerButton && Owner().IsActiveInScene()) places.Add(name, Owner());
}

void UIButton::TutorialDisable() {
    tutorialLocked = true;
    ShowLock();
}

void UIButton::TutorialEnable() {
    tutorialLocked = false;
    ShowLock();
}

void UIButton::ShowLock() {
    const float wanted = isOff || (!buttonActive && !staysPressable) || IsLocked() ? 1 : 0;
    // Compares with the goal, not the present grey, so a fade already heading there runs on
    // undisturbed.
    if (wanted != wantedGreyness) SetGrayscale(wanted);
}

void UIButton::SetStateWithAnim(bool enable) {
    buttonActive = enable || staysPressable;
    isOff = !enable;
    const float wanted = enable && !IsLocked() ? 0 : 1;
    if (wanted == wantedGreyness) return;
    // Set before the fade starts, which takes its goal from here.
    wantedGreyness = wanted;
    Stop(fading);
    // An object that is not active in the scene gets the final grey without a fade.
    if (!Owner().IsActiveInScene()) return SetGrayscale(wanted);
    fading = FadeGrayscale();
    Start(fading);
}

void UIButton::SetGrayscale(float amount) {
    // Ends a running fade, which would otherwise paint over the new amount in the next frame.
    Stop(std::exchange(fading, {}));
    greyness = wantedGreyness = amount;
    ShowGreyness(Owner().GetAllBelow<Graphic>(true));
}

// A dark face, on which texts and signs of any colour stay readable.
void UIButton::ShowGreyness(const std::vector<Ref<Graphic>>& graphics) {
    constexpr Colour dark{0.38f, 0.41f, 0.45f, 1}, quiet{0.56f, 0.61f, 0.65f, 1};
    for (const Ref<Graphic>& graphic : graphics) {
        // A fade keeps its list of graphics for seconds, and some may be gone by then.
        if (!graphic) continue;
        graphic->SetGreyness(greyness);
        if (graphic == face) continue;
        const Ref<Image> image = graphic->Owner().Get<Image>();
        const bool isPlate = image && !image->Owner().Children().empty();  // a badge with its number, say
        if (isPlate) graphic->SetTint(Blend(Colour(), dark, greyness));
        else if (image && image->kind != Image::Kind::Simple) graphic->SetTint(Blend(Colour(), quiet, greyness));
        else graphic->SetCover(quiet, greyness);
    }
    // Kept from the first call on: normal and hovered are overwritten below, and blending from
    // those would darken the button further with every call.
    if (!ownTints) ownTints = {normal, hovered};
    normal = Blend(ownTints->first, dark, greyness);
    hovered = Blend(ownTints->second, dark, greyness);
    ShowState();
}

// Slow at first, then ever faster.
Sequence UIButton::FadeGrayscale() {
    constexpr float animTime = 3.4f;
    const float wanted = wantedGreyness;
    const std::vector<Ref<Graphic>> graphics = Owner().GetAllBelow<Graphic>(true);
    for (float time = 0; time < animTime; time += FrameTime()) {  // also while a hunt is paused
        // Starts from the grey already reached and covers a growing part of what is left: at 1.7
        // s, half of the remaining gap in one frame.
        greyness = Blend(greyness, wanted, time / animTime);
        ShowGreyness(graphics);
        co_await NextFrame();
    }
    // Emptied first, because SetGrayscale stops whatever is in it, and that would be this very
    // sequence.
    fading = {};
    SetGrayscale(wanted);
}

void UIButton::ClearText() {
    if (labelDisplay) labelDisplay->Clear();
}
void UIButton::SetButtonText(const std::string& text) {
    if (labelDisplay) labelDisplay->RefreshText(text);
}
void UIButton::SetButtonTextData(const StringData& data) {
    if (labelDisplay) labelDisplay->RefreshText(data);
}
void UIButton::RefreshWithId(const std::string& id) {
    if (labelDisplay) labelDisplay->RefreshWithId(id);
}
void UIButton::SetLabelColor(const Colour& colour) {
    if (labelDisplay) labelDisplay->SetColor(colour);
}

void UIButton::SetButtonWidth(float width) {
    Ref<WantedSize> wish = Owner().Get<WantedSize>();
    if (!wish) wish = Owner().Add<WantedSize>();
    wish->wanted.x = width;
    // A fixed width gives up its share of the spare room; a negative one leaves the share as it
    // is.
    if (width >= 0) wish->share.x = 0;
    wish->Changed();
}

void UIButton::SetColor(const Colour& colour) {
    // Remembered as the colour that ShowChosen darkens. The face shows it in full at once, even on
    // a chosen button, until ShowChosen is called again.
    ownColour = colour;
    if (face) face->SetColour(colour);
}

void UIButton::ShowChosen(bool isChosen) {
    if (chosenMark) chosenMark->SetActive(isChosen);
    if (!face) return;
    // Taken from the face once, so that repeated calls don't darken it further. At 0.7 a red of
    // 0.8 becomes 0.56, and back to 0.8 when another is chosen; alpha shrinks along with it.
    if (!ownColour) ownColour = face->colour;
    const float bright = isChosen ? selectionDarkMod : 1;
    const auto& [r, g, b, a] = *ownColour;
    face->SetColour({r * bright, g * bright, b * bright, a * bright});
}

void UIButton::SetImage(const Resource<Sprite>& sprite) {
    // Without a face, an image on it or a sprite, the button keeps its look.
    const Ref<Image> image = face ? face->Owner().Get<Image>() : nullptr;
    if (image && sprite) image->SetSprite(sprite);
}

}
