// Every button of the game. A press counts when the button is active, not locked by the tutorial, and somebody
// listens: `clicks` in the scene, or AddListener.
#pragma once

#include "engine/canvas/Widgets.h"
#include "game/content/StringData.h"
#include "game/ui/IHideable.h"

#include <optional>

namespace game {

using namespace engine;

class StringLabelTMP;

class UIButton : public Button, public IHideable {
public:
    bool registerButton = false;  // the tutorials know it by its name
    std::string buttonName;
    Ref<StringLabelTMP> labelDisplay;
    Ref<Object> chosenMark;         // active while it is the chosen one of several
    float selectionDarkMod = 0.7f;  // what is left of its face's colour meanwhile
    bool staysPressable = false;    // while it is greyed, to tell what is missing
    bool buttonActive = true, tutorialLocked = false;
    Event<> refused;  // pressed while it is greyed

    // Keys and pad go on to the first that can be pressed. False without one, or while neither is in use.
    static bool LeadOn(const std::vector<Ref<UIButton>>& buttons);

    bool Pressed();  // false: the press did not count
    void Click() { Pressed(); }
    bool CanClick() const;
    bool IsInteractive() const override;  // keys and pad pass by a greyed button
    bool Answers() const override;        // not while the menu is held
    void AddListener(Callback<> action);
    void RemoveAllListeners();  // not the `clicks` of the scene

    void Activate();
    void Deactivate();
    void SetState(bool enable) { enable ? Activate() : Deactivate(); }
    void ActivateWithAnim() { SetStateWithAnim(true); }
    void DeactivateWithAnim() { SetStateWithAnim(false); }
    void SetStateWithAnim(bool enable);
    void SetStateWaking(bool enable) { enable ? ActivateWithAnim() : Deactivate(); }  // slowly, but grey at once
    bool IsEnabled() const { return buttonActive; }
    bool IsGrayedOut() const { return wantedGreyness > 0; }
    void SetButtonName(const std::string& name);  // by which the tutorials find it from now on; empty: not at all
    void TutorialDisable();
    void TutorialEnable();
    void ShowLock();  // what a lesson's step locks is grey

    void ClearText();
    void SetButtonText(const std::string& text);
    void SetButtonTextData(const StringData& data);
    void RefreshWithId(const std::string& id);
    void SetLabelColor(const Colour& colour);
    void SetButtonWidth(float width);  // below 0: as its content wants
    void SetColor(const Colour& colour);
    void ShowChosen(bool isChosen);  // the chosen one of several lies deeper and is darker
    void SetImage(const Resource<Sprite>& sprite);

    void Show() override { Owner().SetActive(true); }
    void Hide() override { Owner().SetActive(false); }

    void Press() override;
    void Clicked(const Touch& /*touch*/) override { Press(); }
    DESCRIBED(UIButton)

protected:
    void Enabled() override;
    void Disabled() override;

private:
    bool IsLocked() const;
    void SetGrayscale(float amount);
    void ShowGreyness(const std::vector<Ref<Graphic>>& graphics);
    Sequence FadeGrayscale();

    bool isOff = false;  // grey, though it can be pressed
    float greyness = 0, wantedGreyness = 0;
    std::optional<Colour> ownColour;                    // of its face while it isn't chosen
    std::optional<std::pair<Colour, Colour>> ownTints;  // normal and hovered, as its template has them
    Sequence fading;
};

}
