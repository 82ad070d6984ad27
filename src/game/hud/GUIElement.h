// One numbered part of the level's display. Its state has three sides: shown or hidden, the tutorial's switch, and
// whether its button works, which the weapon's state decides.
#pragma once

#include "game/Precompiled.h"
#include "game/player/TutorialStep.h"

namespace game {

class AbstractButton;

class GUIElement : public Component {
public:
    void Show() { hidden = false; }
    void Hide() { hidden = true; }
    void EnableTutorial() { tutorialEnabled = true; }
    void DisableTutorial() { tutorialEnabled = false; }
    void UpdateElement(bool state, float alpha);     // unless the tutorial has switched it off
    void TryUpdateElement(bool state, float alpha);  // if CanChangeState
    void ResetToDefault();

    virtual void SetElementState(bool state);
    virtual void SetStateForTutorial(bool state);
    virtual bool CanChangeState() const { return tutorialEnabled && !hidden; }
    virtual bool IsEnabled() const;

    DESCRIBED(GUIElement)

protected:
    Ref<AbstractButton> GetButton() const;  // beside it
    void SetElementsAlpha(float alpha);

    bool tutorialEnabled = true, hidden = false;
};

// Loses its colours while it can't be used, and gets them back, over a moment.
class GUIElementCanvasBtn : public GUIElement {
public:
    void SetElementState(bool state) override;
    DESCRIBED(GUIElementCanvasBtn)

protected:
    void Frame() override;

    float wait = 0;  // seconds until its colours begin to change

private:
    float grayscale = 0;
};

// Locked until the lesson is past one of its steps.
class GUIElementMenuBtn : public GUIElementCanvasBtn {
public:
    void SetElementState(bool state) override;
    bool IsTutorialLocked() const;
    DESCRIBED(GUIElementMenuBtn)

protected:
    void Created() override;

private:
    TutorialStep unlockStep = TutorialStep::NotStarted;
};

class GUIElementMoveBtn : public GUIElement {
public:
    bool CanChangeState() const override;
    DESCRIBED(GUIElementMoveBtn)
};

class GUIElementReloadBtn : public GUIElement {
public:
    bool CanChangeState() const override;
    DESCRIBED(GUIElementReloadBtn)
};

class GUIElementShootBtn : public GUIElement {
public:
    bool CanChangeState() const override;
    DESCRIBED(GUIElementShootBtn)
};

class GUIElementZoomBtn : public GUIElement {
public:
    void Activate() { ShowMark(true); }  // a zoom waits for the weapon
    void Deactivate() { ShowMark(false); }
    void SetElementState(bool state) override;
    bool CanChangeState() const override;
    bool IsEnabled() const override;
    DESCRIBED(GUIElementZoomBtn)

private:
    void ShowMark(bool isShown);
    Ref<Object> itemActivate;
};

}
